namespace Artwork.World;

/// <summary>
/// Houses by level and variant: "human-hut/1/0" is the first look of the second level, "human-hut/1/site/0" the same while it is built.
/// A house stands on the middle of its lowest row of tiles. "human-quarry/1/turned/0" faces the other way: the game mirrors all buildings
/// but those in rock, whose light would come from the east.
/// </summary>
public static class BuildingSprites
{
    public static void AddTo(Atlas atlas)
    {
        void draw(string name, int i, Carpenter built, bool isTurned = false)
        {
            var house = built.Finish().Trimmed(out int left, out int top);
            Canvas? cut(Canvas? part) => part?.Cut(left, top, house.Width, house.Height);
            var rock = cut(built.Bedrock);
            // The game draws the shadows of houses, but not those of rocks
            void stand(string sprite, Canvas look) =>
                atlas.Add(sprite, rock is null ? look : Outcrop.Shaded(look), pivotY: rock is null ? 1 : 1 + Outcrop.ShadowReach);
            stand($"{name}/{i}", house);
            if (built.Hearth is var (x, y)) AddHearth(atlas, house, x + 1 - left, y + 1 - top);
            // Houses are built from the left, and turned ones from the right
            stand($"{name}/site/{i}", !isTurned ? BuildingSite.Draw(house, rock)
                : BuildingSite.Draw(house.Mirrored(), rock?.Mirrored()).Mirrored());
            stand($"{name}/{i}/ruin/0", Ruin(house, rock, cut(built.CavedRock)));
            stand($"{name}/{i}/snow", UnderSnow(house, rock is not null));
            if (built.Turned is { } turned) draw(name + "/turned", i, turned, isTurned: true);
        }
        void add(string name, params Carpenter[][] levels)
        {
            for (int level = 0; level < levels.Length; level++)
                for (int i = 0; i < levels[level].Length; i++) draw($"{name}/{level}", i, levels[level][i]);
        }
        add("human-main-hut", [Houses.Hall()], [Houses.MainHut()], [Houses.Castle()]);
        add("human-hut", [Houses.StrawHut(false), Houses.StrawHut(true)], [Houses.TiledHut(false), Houses.TiledHut(true)],
            [Houses.StoneHouse(false), Houses.StoneHouse(true)]);
        add("human-warehouse", [Houses.Warehouse()], [Houses.Storehouse()]);
        add("human-archer-tower", [Houses.WatchTower()], [Houses.StoneTower()]);
        add("human-barrack", [Houses.Barrack(false)], [Houses.Barrack(true)]);
        add("human-laboratory", [Houses.Laboratory(false)], [Houses.Laboratory(true)]);
        add("human-mine", [Houses.Mine(false, false), Houses.Mine(false, true)], [Houses.Mine(true, false), Houses.Mine(true, true)]);
        add("human-sawmill", [Houses.Sawmill(false)], [Houses.Sawmill(true)]);
        add("human-quarry", [Houses.Quarry(false)], [Houses.Quarry(true)]);
        add("shipyard", [Houses.Shipyard()]);
        // The crater must lie 2.75 tiles above the volcano's tile, since the game throws lava from there
        foreach (bool isTurned in new[] { false, true })
        {
            var volcano = Crags.Volcano(isTurned);
            atlas.Add(isTurned ? "volcano/0/turned/0" : "volcano/0/0", volcano, pivotY: 1 + Crags.Ash);
            AddHearth(atlas, volcano, volcano.Width / 2, 4 + Crags.Ash);
        }
        add("zombie-house", [Houses.Crypt()]);
        atlas.AddStanding("well/0", new Carpenter(16, 14).Add(0, 0, "well").Canvas);
        // The number of a wall or pier sprite depends on its neighbours: up counts 1, down 2, left 4, right 8, and the number is the sum
        // less 1
        for (int joined = 1; joined < 16; joined++)
        {
            atlas.AddStep($"wooden-wall/{joined - 1}", Wall(joined), 8, 31);
            atlas.Add($"wooden-pier/{joined - 1}", Pier(joined), 8, 10);
        }
    }

    // Adds a transparent pixel whose pivot marks where the smoke comes out, relative to the foot of the house
    static void AddHearth(Atlas atlas, Canvas house, int x, int y) =>
        atlas.Add(atlas.Sprites[^1].Name + "/chimney", new Canvas(1, 1), house.Width / 2 - x, y + 2 - house.Height);

    // Snow lies on everything that is open to the sky, thickest on roofs
    static Canvas UnderSnow(Canvas house, bool isRock) => new Canvas(house.Width, house.Height).Paint((x, y, _) =>
    {
        int top = 0;
        while (house.IsClear(x, top)) top++;
        int deep = y - top, thick = 5 + (int)(Chance.Smooth(x / 2.5, 1, house.Width) * 8);
        // Thin things carry little, cloth none. Rock has no outline
        if (house.IsClear(x - 2, top + 2) || house.IsClear(x + 2, top + 2)) thick = Math.Min(thick, 3);
        bool isCloth = house[x, y] == Palette.Of('2') || house[x, y] == Palette.Of('3');
        bool isOutline = (!isRock || house[x, y] == Palette.Of('a')) && (house.IsClear(x - 1, y) || house.IsClear(x + 1, y));
        if (deep < 1 || deep > thick || isCloth || isOutline || house.IsClear(x, y)) return house[x, y];
        return deep == thick ? 'V' : deep == thick - 1 ? 'v' : 'W';
    });

    // Fire leaves the rock of a mine or quarry as it is, but without its supports it caves in
    static Canvas Ruin(Canvas house, Canvas? rock, Canvas? cavedRock)
    {
        if (rock is null || cavedRock is null) return Ruin(house);
        var built = house.Copy().Paint((x, y, color) => color == rock[x, y] ? Pixel.Clear : color);
        var (walls, high) = (Ruin(built), house.Height * 7 / 10);
        return cavedRock.Cut(0, house.Height - high, house.Width, high).Stamp(walls, 0, high - walls.Height);
    }

    // Broken walls, black with soot, and what fell down between them
    static Canvas Ruin(Canvas house)
    {
        const string soot = "WkYKzcycxbdbcabaLDXDFDEDUSTRSRtrsrNkMk5k3k2kCmBm";
        int width = house.Width, high = house.Height * 4 / 10;
        double wall(int x) => high * (.25 + .75 * Chance.Smooth(x / 5.0, 3, width)) * (x < 5 || x > width - 6 ? .8 : 1);
        var low = house.Cut(0, house.Height - high, width, high).Paint((x, y, color) => high - y > wall(x) ? Pixel.Clear : color);
        var burnt = low.Recoloured(soot).Paint((x, y, color) =>
            color.A == 0 ? color : low.IsClear(x, y - 1) ? 'a' : Chance.At(x / 2, y / 2, width) > .8 ? 'K' : color);
        for (int x = 3; x < width - 6; x += 5)
        {
            double chance = Chance.At(x, 1, width);
            if (chance > .7) burnt.Fill(x, high - 4, 4, 3, 'R').Fill(x, high - 4, 3, 1, 'S');
            else if (chance > .35) burnt.Fill(x - 1, high - 3, 6, 2, 'a').Fill(x, high - 3, 4, 1, 'b');
        }
        return burnt;
    }

    // Stakes stand along the way of the wall through its tile: straight on, or in a bend from one side to the next
    static Canvas Wall(int joined)
    {
        const int margin = 4, high = 44;
        bool isRight = (joined & 8) > 0;
        var b = new Carpenter(16 + 2 * margin + 1, high);
        foreach (var (x, y) in Stakes(joined).OrderBy(foot => (foot.Y, foot.X)))
        {
            int left = margin + x - 2, top = y + 1 + (x + y) / 4 % 2, foot = y + 22;
            b.Put(left, top, "..a..", ".axa.")
                .Box(left, top + 2, 5, foot - top - 1, (i, j) => (j == 7 ? "aUTSa" : j == 8 ? "abaaa" : "axdca")[i])
                .Box(left, foot, 5, 1, 'a');
        }
        // What lies beyond the tile belongs to the next part
        return b.Canvas.CastShadow(4).Cut(margin, 0, isRight ? 16 : 19, high);
    }

    // Where the stakes of a part of a wall stand in its tile of 16 x 16 pixels, and the first ones of the next parts
    static IEnumerable<(int X, int Y)> Stakes(int joined)
    {
        const int middle = 8;
        bool isUp = (joined & 1) > 0, isDown = (joined & 2) > 0, isLeft = (joined & 4) > 0, isRight = (joined & 8) > 0;
        if (isUp != isDown && isLeft != isRight)
        {
            int aside = isLeft ? -1 : 1, along = isUp ? -1 : 1;
            return [(middle + 2 * aside, middle + 5 * along), (middle + 6 * aside, middle + along)];
        }
        // The wall ends at the edge of its tile, or in the middle where another part leads on
        bool isRow = isLeft || isRight, isColumn = isUp || isDown;
        int west = isLeft ? -2 : isColumn ? 10 : 2, east = isRight ? 18 : isColumn ? 6 : 14;
        int north = isUp || !isRow ? 0 : middle, south = isDown || !isRow ? 16 : middle;
        var row = Enumerable.Range(0, isRow ? (east - west) / 4 + 1 : 0).Select(i => (west + 4 * i, middle));
        // Stakes stand alternately left and right, because a single line of them would look like a rope
        var column = Enumerable.Range(north / 4, (south - north) / 4).Select(i => (i % 2 == 0 ? middle + 2 : middle - 2, i * 4));
        return row.Concat(column);
    }

    static Canvas Pier(int joined)
    {
        bool isUp = (joined & 1) > 0, isDown = (joined & 2) > 0, isLeft = (joined & 4) > 0, isRight = (joined & 8) > 0;
        var b = new Carpenter(16, 22);
        // Planks lie across the way
        b.Box(0, 0, 16, 16, (x, y) =>
        {
            var (along, across) = isLeft || isRight ? (x, y) : (y, x);
            return along % 4 == 3 ? 'b' : Chance.At(along / 4, across / 3, joined) > .8 ? 'd' : along % 4 == 0 ? 'y' : 'x';
        });
        if (!isUp) b.Box(0, 0, 16, 2, (_, y) => y > 0 ? 'z' : 'a');
        if (!isLeft) b.Box(0, 0, 2, 16, (x, _) => x > 0 ? 'y' : 'a');
        if (!isRight) b.Box(14, 0, 2, 16, (x, _) => x > 0 ? 'a' : 'c');
        if (!isDown)
        {
            b.Box(0, 14, 16, 3, (_, y) => "cba"[y]);
            foreach (int x in new[] { 2, 11 }) b.Box(x, 17, 3, 4, (i, y) => y == 3 ? 'W' : i > 0 ? 'a' : 'b');
        }
        // Thick posts where the pier ends
        if (joined == 1) b.Add(0, 9, "pier-post").Add(11, 9, "pier-post");
        if (joined == 2) b.Add(0, 0, "pier-post").Add(11, 0, "pier-post");
        if (joined == 4) b.Add(11, 0, "pier-post").Add(11, 9, "pier-post");
        if (joined == 8) b.Add(0, 0, "pier-post").Add(0, 9, "pier-post");
        return b.Canvas;
    }
}
