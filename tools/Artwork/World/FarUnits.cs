namespace Artwork.World;

/// <summary>
/// Units in the far view: "pig/walk-side/0/far/0" is that picture at the first turn of the wheel, "pig/0" the dot from farthest away.
/// All sizes are made from the pictures up close. People face the player; the dead lie there.
/// </summary>
public static class FarUnits
{
    static readonly (string Name, char Dot)[] units =
    [
        ("human", '3'), ("human-warrior", '3'), ("human-archer", '3'), ("human-heavy-warrior", '3'), ("zombie", 'Z'),
        ("chicken", 'W'), ("pig", 'Q'), ("sheep", 'W'), ("wolf", 'T'), ("bear", 'c'), ("acid-slime", 'B'), ("ancient-cockroach", 'b'),
    ];

    // How wide a person is in each size, and which of his rows are left. He always has a face and the colour of his village, and as long as
    // there is room for them, eyes and hands
    static readonly (int Width, int[] Rows)[] sizes =
    [
        (9, [0, 1, 2, 3, 4, 6, 7, 8, 9, 11, 12]), (7, [0, 2, 3, 4, 6, 7, 8, 11, 12]), (7, [0, 2, 3, 4, 6, 7, 8, 12]),
        (5, [0, 1, 3, 4, 8, 9, 12]), (5, [0, 1, 4, 8, 9, 12]), (5, [0, 1, 4, 8, 9]), (4, [0, 4, 8, 9]), (4, [0, 4, 8, 9]),
    ];

    // The height of a person, and where its parts begin, in rows from the top. Only the crest of a helmet is higher
    const int Height = 13, Face = 4, Arms = 8, Legs = 11, Feet = 12, LeastBeast = 5;

    public static void AddTo(Atlas atlas)
    {
        foreach (var (name, color) in units) atlas.Add(name + "/0", Dot(color, isArmed: name.StartsWith("human-")), 2, 1);
        var grids = Grid.Load("folk.txt", "far.txt");
        var near = new Atlas("units", 0);
        UnitSprites.AddTo(near);
        var pictures = near.Sprites.ToDictionary(sprite => sprite.Name);
        foreach (var dead in near.Sprites.Where(sprite => sprite.Name.EndsWith("/dead/0")))
        {
            string look = dead.Name[..^"/dead/0".Length];
            if (look == "fishing-boat") AddBoat(atlas, look, grids, Upright(pictures["human/4/dead/0"]));
            else if (pictures.TryGetValue(look + "/walk-down/0", out var person)) AddPerson(atlas, look, grids, person, dead);
            else foreach (var picture in new[] { pictures[look + "/walk-side/0"], dead }) AddBeast(atlas, grids, picture);
        }
        foreach (var bones in near.Sprites.Where(sprite => sprite.Name.StartsWith("bones/"))) AddBeast(atlas, grids, bones);
    }

    // Soldiers are taller, and their helmets shine
    static Canvas Dot(char color, bool isArmed) => (isArmed ? new Canvas(2, 3).Fill(0, 0, 2, 1, 'U').Fill(0, 1, 2, 2, color)
        : new Canvas(2, 2).Fill(0, 0, 2, 2, color)).Outlined();

    // The picture of a dead person, turned upright: he looks as when he stood, but without what he held
    static Canvas Upright(AtlasSprite dead) => dead.Canvas.Turned().Turned().Turned();

    static void AddPerson(Atlas atlas, string look, Dictionary<string, Grid> grids, AtlasSprite person, AtlasSprite dead)
    {
        var standing = Upright(dead);
        atlas.AddStep(person.Name + "/far/0", Largest(person), person.PivotX - 1);
        foreach (var (size, (width, rows)) in sizes.Index())
        {
            // A dead person is drawn narrower, so that he lies flat on the ground when he is turned
            atlas.AddStanding($"{dead.Name}/far/{size}", Small(standing, Math.Max(4, width - 2), rows).Turned());
            if (size == 0) continue;
            const int reach = 4;
            var small = new Canvas(width + 2 * reach, rows.Length).Stamp(Small(standing, width, rows), reach, 0);
            if (grids.TryGetValue($"{look.Split('/')[0]}/{width}", out var held))
                small.Stamp(held, reach + (width - held.Width) / 2, rows.Length - held.Height);
            atlas.AddStep($"{person.Name}/far/{size}", small, reach + width / 2);
        }
    }

    // The largest size keeps what the person holds. Left out are the column between his eyes, and the rows of his cheeks and his hem
    static Canvas Largest(AtlasSprite person)
    {
        var near = person.Canvas;
        int top = near.Height - Height;
        int[] columns = [.. Enumerable.Range(0, near.Width).Where(x => x != person.PivotX)];
        int[] rows = [.. Enumerable.Range(0, near.Height).Where(y => y < top || sizes[0].Rows.Contains(y - top))];
        // Dark hair shines a little, or it would be seen before the houses
        return new Canvas(columns.Length, rows.Length).Paint((x, y, _) =>
            near[columns[x], rows[y]] is var color && y is 1 or 2 && color == 'a' ? 'b' : color);
    }

    static Canvas Small(Canvas person, int width, int[] rows)
    {
        int top = person.Height - Height;
        var small = new Canvas(width, rows.Length).Paint((x, y, _) =>
        {
            // Arms, long hair and brims are wider than a head
            bool isWide = !person.IsClear(0, top + rows[y]), isCloth = rows[y] is Arms or Arms + 1;
            // Whether this is the only row of the face that is left. Then no hair is drawn beside it
            bool isFace = rows[y] == Face && rows[y + 1] == Arms;
            int left = isWide ? 0 : 1, right = 9 - left;
            int[] columns = width switch
            {
                9 => [0, 1, 2, 3, 4, 6, 7, 8, 9],
                7 => isWide ? [0, 1, 3, 4, 6, 8, 9] : [1, 2, 3, 4, 6, 7, 8],
                5 => isCloth ? [2, 3, 4, 6, 7] : isFace ? [left, 4, 4, 5, right] : [left, left + 1, 4, right - 1, right],
                _ => isCloth ? [2, 4, 5, 7] : [left, 4, 5, right],
            };
            var color = person[columns[x], top + rows[y]];
            if (width >= 7) return color;
            // Brown faces and the colour of the village get lighter, since they would be too dark in so few pixels
            return isFace && color == 'c' ? 'd' : (rows[y] == Arms || width == 4) && color == '2' ? '3' : color;
        });
        if (rows is not [.., < Legs, Feet]) return small;
        // If the rows of the legs are left out, a gap between the feet shows that there are two
        return small.Paint((x, y, color) => y == rows.Length - 1 && (x == 0 || x == width - 1 || 2 * x == width - 1) ? '.' : color);
    }

    // Fisher and boat are made smaller separately, so that he keeps his face. When he is too small for eyes, a sail shows better that it is
    // a boat
    static void AddBoat(Atlas atlas, string look, Dictionary<string, Grid> grids, Canvas fisher)
    {
        foreach (var (size, (width, rows)) in sizes.Index())
        {
            double part = (double)rows.Length / Height;
            var hull = grids["hull-side"].Draw();
            // An odd width, so that the fisher sits in the middle
            hull = hull.WithoutLines((int)(hull.Width * part) / 2 * 2 + 1, Round(hull.Height * part), bright: "2");
            int top = Round(Arms * part);
            // Foam is cut off, since it would look like teeth if lines were left out
            var foam = grids["foam-side0"].Draw().Cut(0, 0, hull.Width, 2);
            var boat = grids.TryGetValue($"boat/{hull.Width}", out var sailing) ? sailing.Draw()
                : new Canvas(hull.Width, top + hull.Height + 1).Stamp(Small(fisher, width, rows), (hull.Width - width) / 2, 0)
                    .Stamp(hull, 0, top).Stamp(foam, 0, top + hull.Height - 1);
            atlas.AddStep($"{look}/walk-down/0/far/{size}", boat, hull.Width / 2);
            atlas.AddStanding($"{look}/dead/0/far/{size}", hull.UpsideDown());
        }
    }

    // Adds smaller pictures of an animal. When the player zooms out farther, it is a dot
    static void AddBeast(Atlas atlas, Dictionary<string, Grid> grids, AtlasSprite near)
    {
        var (_, grid, recolour) = UnitSprites.Beasts.FirstOrDefault(beast => near.Name == beast.Name + "/walk-side/0");
        for (int size = 0; sizes[size].Rows.Length >= LeastBeast; size++)
        {
            double part = (double)sizes[size].Rows.Length / Height;
            int width = Round(near.Canvas.Width * part), height = Round(near.Canvas.Height * part);
            atlas.AddStanding($"{near.Name}/far/{size}", grids.TryGetValue($"{grid}/far/{size}", out var drawn) ? drawn.Draw(recolour)
                : near.Name.StartsWith("acid-slime") ? Creatures.Slime(width - 2, height - 2) : near.Canvas.WithoutLines(width, height));
        }
    }

    static int Round(double value) => (int)Math.Floor(value + 0.5);
}
