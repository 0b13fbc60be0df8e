namespace Artwork.World;

/// <summary>
/// Houses by level and variant: "human-hut/1/0" is the first look of the second level, "human-hut/1/site/0" the same while it is built.
/// A house stands on the middle of its lowest tiles; where their number is even, its own tile is the right one of the middle two.
/// </summary>
public static class BuildingSprites
{
    public static void AddTo(Atlas atlas)
    {
        void add(string name, int tiles, params Carpenter[][] levels)
        {
            for (int level = 0; level < levels.Length; level++)
                for (int i = 0; i < levels[level].Length; i++)
                {
                    var house = levels[level][i].Finish().Trimmed();
                    int pivot = house.Width / 2 + (tiles % 2 == 0 ? 8 : 0);
                    atlas.Add($"{name}/{level}/{i}", house, pivot, 1);
                    atlas.Add($"{name}/{level}/site/{i}", Site(house), pivot, 1);
                }
        }
        add("human-main-hut", 3, [Hall()], [MainHut()], [Castle()]);
        add("human-hut", 2, [StrawHut(false), StrawHut(true)], [TiledHut(false), TiledHut(true)], [StoneHouse(false), StoneHouse(true)]);
        add("human-warehouse", 3, [Warehouse()], [Storehouse()]);
        add("human-archer-tower", 1, [WatchTower()], [StoneTower()]);
        add("human-barrack", 3, [Barrack(false)], [Barrack(true)]);
        add("human-laboratory", 2, [Laboratory(false)], [Laboratory(true)]);
        add("human-mine", 3, [Mine(false)], [Mine(true)]);
        add("human-sawmill", 3, [Sawmill(false)], [Sawmill(true)]);
        add("human-quarry", 3, [Quarry(false)], [Quarry(true)]);
        add("shipyard", 4, [Shipyard()]);
        // Lava is thrown from 2.75 tiles above its own tile
        atlas.Add("volcano/0/0", Volcano(), 40, 1);
        add("zombie-house", 2, [Crypt()]);
        atlas.AddStanding("well/0", Grid.Load("buildings.txt")["well"].Draw());
        // Walls and piers join their neighbours: one up counts 1, down 2, left 4, right 8, and the picture's number is the sum less 1
        for (int joined = 1; joined < 16; joined++)
        {
            atlas.Add($"wooden-wall/{joined - 1}", Wall(joined), 8, 1);
            atlas.Add($"wooden-pier/{joined - 1}", Pier(joined), 8, 10);
        }
    }

    // Posts and beams in the outline of the house to come, its lowest wall already standing
    static Canvas Site(Canvas house)
    {
        int top = 0, wall = house.Height / 5;
        while (Enumerable.Range(0, house.Width).Count(x => !house.IsClear(x, top)) < house.Width * .5) top++;
        top += house.Height / 8;
        return new Canvas(house.Width, house.Height).Paint((x, y, _) =>
        {
            int height = house.Height - 1 - y;
            if (house.IsClear(x, y) || y < top) return Pixel.Clear;
            if (height < wall) return house[x, y] == Palette.Of('Y') || house[x, y] == Palette.Of('W') ? 'a' : house[x, y];
            bool isMissing = Chance.At((x + 4) / 9, height / 9, house.Width) > .8;
            return (x % 9) switch { 3 => 'd', 4 => 'c', 5 => 'a', _ => isMissing ? Pixel.Clear : (height % 9) switch { 2 => 'x', 1 => 'c', 0 => 'a', _ => Pixel.Clear } };
        });
    }

    static Carpenter Hall()
    {
        var b = new Carpenter(54, 52);
        b.Logs(7, 30, 40, 19).Box(7, 47, 40, 2, (i, _) => i % 5 == 4 ? 'r' : i % 5 > 0 ? 's' : 't').WideWindow(11, 36).WideWindow(37, 36);
        b.Roof(2, 11, 50, 22, .3, "cxyz", RoofKind.Straw).Under(7, 33, 40, 3).Box(9, 10, 36, 2, (i, j) => j > 0 ? 'c' : i % 5 == 0 ? 'c' : 'x');
        b.Gable(27, 19, 15, "cxyz", "bcd").Box(19, 34, 17, 1, 'a').Box(20, 35, 15, 14, (i, j) => i % 4 == 3 || j < 2 ? 'b' : 'd').Box(19, 34, 2, 15, (i, _) => i > 0 ? 'b' : 'x').Box(34, 34, 2, 15, (i, _) => i > 0 ? 'a' : 'c');
        b.Door(23, 38).Flag(27, 2, 18);
        return b;
    }

    static Carpenter MainHut()
    {
        var b = new Carpenter(54, 56);
        b.Logs(7, 31, 40, 21).Box(7, 50, 40, 2, (i, _) => i % 5 == 4 ? 'r' : i % 5 > 0 ? 's' : 't').WideWindow(10, 38).WideWindow(38, 38);
        b.Roof(2, 10, 50, 24, .3, "DXLL").Under(7, 34, 40, 3).Box(9, 9, 36, 2, (_, j) => j > 0 ? 'c' : 'd').Chimney(37, 3, 12);
        b.Gable(27, 18, 17).Box(17, 35, 21, 1, 'a').Box(18, 36, 19, 16, (i, j) => (i + 2) % 4 == 3 || j < 2 ? 'b' : 'd').Box(17, 36, 2, 16, (i, _) => i > 0 ? 'b' : 'x').Box(36, 36, 2, 16, (i, _) => i > 0 ? 'a' : 'c');
        b.Put(25, 25, ".aaa.", "aYWYa", "aYYYa", ".aaa.");
        b.Put(22, 40, "..aaaaaa..", ".abbbbbba.", "abcbccbcba", "abcbccbcba", "abcbccbcba", "abcbccbcba", "abcbccYcba", "abcbccbcba", "abcbccbcba", "abcbccbcba", "tttttttttt", "ssssssssss");
        b.Flag(12, 0);
        return b;
    }

    static Carpenter Castle()
    {
        var b = new Carpenter(58, 68);
        // Two towers hold the hall between them
        b.Stones(11, 38, 36, 26, "RSTU").Roof(8, 20, 42, 21, .22, "DXLL").Under(11, 41, 36, 3).Box(13, 19, 32, 2, (_, j) => j > 0 ? 'c' : 'd');
        b.Gable(29, 24, 17).Put(27, 31, ".aaa.", "aYWYa", "aYYYa", ".aaa.").Box(19, 41, 21, 1, 'a').Stones(20, 42, 19, 22, "STUW");
        b.Put(23, 49, "..aaaaaaaa..", ".abbbbbbbba.", "abcbbccbbcba", "abcbbccbbcba", "abcbbccbbcba", "abcbbccbbcba", "abcbbccbbcba", "abcbbcYbbcba", "abcbbccbbcba", "abcbbccbbcba", "abcbbccbbcba",
            "abcbbccbbcba", "abcbbccbbcba", "tttttttttttt", "ssssssssssss");
        foreach (int x in new[] { 1, 44 })
        {
            b.Stones(x, 28, 13, 36, "RSTU").Box(x + 11, 28, 2, 36, (i, j) => j % 4 == 3 ? 'R' : i > 0 ? 'R' : 'S').Roof(x - 1, 12, 15, 17, .42, "DXLL").Under(x, 29, 13);
            b.Window(x + 4, 34).Banner(x + 3, 46);
        }
        b.Flag(7, 2).Flag(50, 2);
        return b;
    }

    static Carpenter StrawHut(bool isOther)
    {
        var b = new Carpenter(36, 36);
        b.Clay(5, 20, 26, 13, 0, 9, 18, 24).Roof(2, 4, 32, 18, .42, "cxyz", RoofKind.Straw).Under(5, 22, 26);
        for (int i = 2; i < 34; i++)
            if (Chance.At(i, 1, 4) > .45) b.Box(i, 22, 1, 1, Chance.At(i, 2, 4) > .5 ? 'x' : 'c');
        b.Box(10, 3, 16, 2, (i, j) => j > 0 ? 'c' : i % 4 > 0 ? 'x' : 'c');
        if (isOther) b.Door(7, 22).Window(18, 25).Window(25, 25);
        else b.Door(15, 22).Window(8, 25).Window(25, 25);
        return b;
    }

    static Carpenter TiledHut(bool isOther)
    {
        var b = new Carpenter(36, 38);
        b.Logs(5, 21, 26, 14).Roof(2, 6, 32, 18, .36, "DXLL").Under(5, 24, 26).Box(8, 5, 20, 2, (_, j) => j > 0 ? 'c' : 'd').Chimney(isOther ? 9 : 22, 1, 9);
        if (isOther) b.Door(20, 24).WideWindow(9, 26);
        else b.Door(8, 24).WideWindow(21, 26);
        return b;
    }

    static Carpenter StoneHouse(bool isOther)
    {
        var b = new Carpenter(38, 46);
        b.Stones(5, 31, 28, 12, "RSTU").Clay(5, 20, 28, 11, 0, 8, 18, 26).Roof(2, 6, 34, 17, .3, "DXLL").Under(5, 23, 28).Box(8, 5, 22, 2, (_, j) => j > 0 ? 'c' : 'd');
        b.Chimney(isOther ? 8 : 25, 1, 9).Window(9, 24).Window(isOther ? 24 : 17, 24);
        if (isOther) b.Door(21, 32).WideWindow(9, 34);
        else b.Door(8, 32).WideWindow(22, 34);
        return b;
    }

    static Carpenter Warehouse()
    {
        var b = new Carpenter(52, 44);
        b.Planks(5, 22, 40, 18, "dccb", 5).Box(5, 22, 2, 18, 'd').Box(43, 22, 2, 18, 'a');
        b.Roof(2, 5, 46, 20, .18, "rstt", RoofKind.Planks).Under(5, 25, 40, 3).Box(5, 4, 40, 2, (_, j) => j > 0 ? 'r' : 't');
        b.Box(15, 27, 20, 13, BarnDoor).Put(21, 17, Coin);
        return b.Crate(37, 33).Crate(39, 27).Barrel(0, 35).Sack(6, 36).Sack(45, 36);
    }

    static Carpenter Storehouse()
    {
        var b = new Carpenter(56, 54);
        b.Stones(6, 38, 44, 12, "RSTU").Planks(6, 26, 44, 12, "dccb", 5).Box(6, 26, 2, 12, 'd').Box(48, 26, 2, 12, 'a');
        b.Roof(2, 8, 52, 21, .16, "DXLL").Under(6, 29, 44, 3).Box(5, 7, 46, 2, (_, j) => j > 0 ? 'c' : 'd').Gable(28, 10, 15).Put(25, 19, Coin);
        b.Box(18, 33, 20, 17, BarnDoor).WideWindow(9, 31).WideWindow(41, 31);
        return b.Crate(42, 43).Crate(39, 37).Barrel(0, 45).Barrel(6, 43).Sack(48, 46);
    }

    static readonly string[] Coin = ["..aaaa..", ".ayyyya.", "ayxYYxya", "ayYYYYya", "ayxYYxya", ".ayyyya.", "..aaaa.."];

    static char BarnDoor(int i, int j) => i is 0 or 9 or 10 or 19 || j == 0 ? 'a' : Math.Abs(i % 10 - 1 - j * .62) < 1 ? 'x' : i % 3 == 2 ? 'a' : 'b';

    static readonly string[] Guard = ["..KKKK..", ".KnnnnK.", ".KnjjmK.", ".KKjKjK.", ".KjjjjK.", "K332222K", "K322222K"];

    static Carpenter WatchTower()
    {
        var b = new Carpenter(28, 52);
        foreach (var (top, foot) in new[] { (7, 5), (19, 21) })
            for (int y = 24; y < 50; y++) b.Put(top + (foot - top) * (y - 24) / 26, y, "dca");
        for (int j = 0; j < 14; j++) b.Put(8 + j * 9 / 10, 30 + j, "c", "a").Put(20 - j * 9 / 10, 30 + j, "d", "b");
        b.Box(7, 44, 15, 2, (_, j) => j > 0 ? 'b' : 'd');
        for (int y = 27; y < 50; y++) b.Put(12, y, y % 3 == 0 ? "xxxx" : "b..b");
        b.Box(6, 13, 17, 7, 'a').Put(10, 12, Guard);
        b.Box(4, 19, 21, 6, (i, j) => j == 0 ? 'x' : j == 5 || i % 4 == 3 ? 'b' : i % 4 == 0 ? 'd' : 'c').Box(4, 10, 2, 10, (i, _) => i > 0 ? 'b' : 'd').Box(23, 10, 2, 10, (i, _) => i > 0 ? 'a' : 'c');
        return b.Roof(2, 2, 25, 10, .95, "DXLL");
    }

    static Carpenter StoneTower()
    {
        var b = new Carpenter(28, 60);
        b.Stones(5, 26, 18, 32, "RSTU").Box(20, 26, 3, 32, (i, j) => j % 4 == 3 || i == 2 ? 'R' : 'S').Put(9, 6, Guard);
        for (int i = 0; i < 4; i++) b.Stones(2 + i * 7, 13, 4, 5, "STUW");
        b.Stones(2, 17, 25, 8, "RSTU").Box(3, 25, 23, 1, 'R').Banner(11, 28).Box(13, 39, 2, 6, 'K').Box(12, 39, 1, 6, 'R').Door(10, 47);
        return b.Flag(21, 2, 13);
    }

    static Carpenter Barrack(bool isStrong)
    {
        var b = new Carpenter(54, 48);
        if (isStrong) b.Stones(5, 26, 42, 19, "RSTU");
        else b.Logs(5, 26, 42, 19);
        b.Roof(2, 9, 48, 20, .26, "aDXL").Under(5, 29, 42, 3).Box(8, 8, 36, 2, (_, j) => j > 0 ? 'b' : 'c').Gable(26, 13, 14, "aDXL", "bcd");
        b.Box(19, 28, 15, 17, (i, j) => i % 4 == 3 || j < 2 ? 'b' : 'd').Shield(23, 18).Door(22, 34, 11).Banner(9, 32).Banner(37, 32);
        // Spears and a straw man to fight with
        b.Put(0, 30, ".W...W.", "KUK.KUK", ".d...d.", ".d...d.", ".d...d.", "ccccccc", ".d...d.", ".d...d.", ".d...d.", ".d...d.", "bbbbbbb", ".d...d.", ".b...b.");
        b.Put(46, 31, "..yy..", ".yzyx.", "..yx..", "yyzyxx", "y.zy.x", "..Ey..", ".yzyx.", "..xx..", "...c..", "...c..", "...c..", "..bb..");
        if (isStrong) b.Flag(9, 0, 9).Flag(42, 0, 9);
        return b;
    }

    static Carpenter Laboratory(bool isHigh)
    {
        int more = isHigh ? 12 : 0;
        var b = new Carpenter(40, 50 + more);
        b.Clay(18, 32 + more, 18, 15, 0, 8, 16).Roof(15, 22 + more, 23, 12, .3, "KMNN").Under(18, 34 + more, 18);
        b.Stones(4, 22, 18, 25 + more, "RSTU").Box(19, 22, 3, 25 + more, (i, j) => j % 4 == 3 || i == 2 ? 'R' : 'S').Roof(1, 6, 24, 18, .55, "KMNN").Under(4, 24, 18);
        b.Put(12, 1, ".Y.", "YWY", ".Y.", ".a.", ".a.").Door(8, 36 + more).Window(25, 38 + more);
        // Something green bubbles behind the round window
        b.Put(9, 27, ".aaaa.", "aBBCBa", "aBWBBa", "aBBBAa", ".aaaa.");
        if (isHigh) b.Put(9, 36, ".aaaa.", "a5545a", "a5W54a", "a5544a", ".aaaa.").Put(25, 29, "......UK", "....KUTK", "..KUTSK.", "KUTSKK..", "KSKa....", ".K.aa...");
        return b.Put(31, 41 + more, "..ba..", "..VV..", ".aQPa.", "aQWPPa", "aQPPPa", ".aaaa.");
    }

    static Carpenter Mine(bool isDeep)
    {
        var b = new Carpenter(54, 46);
        b.Canvas.Stamp(Crags.Draw(54, 43, 14, false, (11, 14, 11), (42, 12, 11), (26, 1, 22)), 0, 0);
        // Timbers hold the dark way in, rails lead out of it
        b.Box(18, 21, 17, 21, (i, j) => j < 3 ? "xdcb"[j + (i % 6 == 5 ? 1 : 0)] : i < 3 ? "xdb"[i] : i > 13 ? "dcb"[i - 14] : j < 8 ? 'K' : 'k').Box(21, 24, 11, 18, (i, j) => j + i / 3 > 8 ? 'k' : 'K');
        b.Put(22, 37, "b.ddddd.b", "T.......T", "T.bbbbb.T", "T.......T", "T.ddddd.T", "T.......T", "T.bbbbb.T", "T.......T");
        b.Put(34, 33, "..UT.Yx..", ".SUTxYYS.", "KTTTTTTSK", "KTSSSSSRK", "KTSSSSSRK", ".KSSSSRK.", ".KKRKKRK.", "KRUK.KRUK", ".KK...KK.");
        if (isDeep) b.Put(23, 26, "..a..", ".aYa.", "aYWYa", ".aYa.").Put(5, 33, ".aaaaaaa.", "aYYxYFYxa", "acccccccb", "adbbbbdbb", "acccccccb", ".aaaaaaa.").Flag(26, 0, 6);
        return b;
    }

    static Carpenter Sawmill(bool isLarge)
    {
        var b = new Carpenter(56, 44);
        b.Box(6, 22, 42, 18, (i, j) => j < 4 ? 'K' : (i + j) % 7 == 0 ? 'b' : 'a').Box(6, 38, 42, 3, (i, _) => i % 6 == 5 ? 'c' : 'd');
        foreach (int x in new[] { 6, 24, 44 }) b.Box(x, 22, 4, 19, (i, _) => "xdcb"[i]);
        b.Roof(2, 6, 50, 18, .2, isLarge ? "DXLL" : "bcdx", isLarge ? RoofKind.Tiles : RoofKind.Planks).Under(6, 24, 42).Box(7, 5, 40, 2, (i, j) => j > 0 ? 'c' : 'd');
        // A trunk runs into the blade
        b.Put(28, 26, "....UWUWU....", "..UWTTTTTWU..", ".UTTTTTTTTTU.", "UWTTTTSTTTTWU", "UTTTTSKSTTTTU", "UWTTTTSTTTTWU", "UTTTTTTTTTTTU");
        b.Put(10, 31, "cdddddddddddddddddddddddddddddddd", "azyxccccccccccccccccccccccccccccc", "ayxcbbbbbbbbbbbbbbbbbbbbbbbbbbbbb", "xxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxx", "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb");
        b.LogPile(0, 29, 3).Put(43, 35, "zzzzzzzzzzz", "xxxxxxxxxxx", "yyyyyyyyyyy", "xxxxxxxxxxx", "zzzzzzzzzzz", "ccccccccccc");
        if (isLarge) b.Chimney(38, 0, 9).Banner(13, 25);
        return b;
    }

    static Carpenter Quarry(bool isLarge)
    {
        var b = new Carpenter(54, 48);
        b.Canvas.Stamp(Crags.Draw(36, 27, 8, false, (8, 6, 8), (26, 7, 9), (17, 1, 12)), 2, 12);
        // Steps cut into the rock
        for (int i = 0; i < 3; i++) b.Stones(8 + i * 4, 24 + i * 6, 34 - i * 2, 7, "RSTU").Box(8 + i * 4, 24 + i * 6, 34 - i * 2, 2, (_, j) => j > 0 ? 'U' : 'W').Box(8 + i * 4, 30 + i * 6, 34 - i * 2, 1, 'R');
        b.Stones(1, 38, 9, 7, "STUW").Stones(4, 31, 8, 7, "STUW").Box(1, 44, 9, 1, 'R');
        // A crane lifts a block
        for (int y = 8; y < 45; y++) b.Put(43, y, "dcb");
        for (int i = 0; i < 22; i++) b.Put(43 - i, 12 - i / 3, "x", "c", "b");
        b.Put(39, 43, "bddddddcbba").Put(46, 14, "d", "cd", ".cd", "..cd", "...cd", "...bb");
        b.Box(24, 8, 1, 9, 'y').Put(20, 16, ".aaaaaaa.", "aUWUUUUTa", "aUTTTTTSa", "aTTTTTSSa", "aTTSSSSSa", ".aaaaaaa.");
        if (isLarge) b.Stones(44, 35, 9, 8, "STUW").Box(44, 42, 9, 1, 'R').Flag(44, 0, 9);
        return b;
    }

    static Carpenter Shipyard()
    {
        var b = new Carpenter(66, 62);
        b.Planks(6, 22, 34, 20, "dccb", 5).Roof(2, 4, 42, 20, .3, "rstt", RoofKind.Planks).Under(6, 24, 34, 3).Box(8, 3, 30, 2, (_, j) => j > 0 ? 'r' : 't');
        b.Box(12, 27, 22, 15, (i, j) => i is 0 or 21 || j == 0 ? 'b' : j < 4 ? 'K' : 'a').Put(19, 13, ".aaaaaa.", "a332222a", "aWWWWWWa", "a3a22a2a", ".aaaaaa.");
        // The slip, and on it the ribs of a boat
        b.Box(2, 42, 60, 15, (i, j) => i % 5 == 4 ? 'b' : j == 0 ? 'z' : Chance.At(i / 5, j / 5, 3) > .7 ? 'd' : 'x').Box(2, 57, 60, 3, (i, j) => i % 5 == 4 ? 'a' : "cba"[j]);
        b.Put(18, 33, "..................................aa..", ".aa..............................axca.", "axda.x...x...x...x...x...x...x..axdca.", "aydc.xc..xc..xc..xc..xc..xc..xcaaydca.", "adyxxxcxxxcxxxcxxxcxxxcxxxcxxxcxxxxca.",
            ".adc.xc..xc..xc..xc..xc..xc..xc.cdca..", ".adddddddddddddddddddddddddddddddcca..", ".abddcddddcddddcddddcddddcddddcdccba..", "..abcccccccccccccccccccccccccccccba...", "...abbbbbbbbbbbbbbbbbbbbbbbbbbbbba....", "....aaaaaaaaaaaaaaaaaaaaaaaaaaaaa.....",
            "......cb......cb......cb.....cb.......", "......cb......cb......cb.....cb.......");
        return b.LogPile(46, 22, 3).Barrel(55, 36).Flag(40, 0, 12);
    }

    static Carpenter Crypt()
    {
        var b = new Carpenter(42, 46);
        b.Stones(7, 22, 27, 21, "KRSS").Roof(4, 8, 33, 17, .42, "KkMM").Under(7, 25, 27);
        // Holes in the roof, a green light within
        b.Put(11, 15, ".KK.", "KBBK", "KBKK", ".KK.").Put(27, 18, "KKK.", ".KBK", ".KK.").Put(16, 26, "..KKKKK..", ".KAAAAAK.", "KAABBBAAK", "KABBCBBAK", "KABCCCBAK", "KABCCCBAK", "KABBCBBAK", "KABBBBBAK", "KABBBBBAK", "KABBBBBAK", "KABBBBBAK",
            "KABBBBBAK", "KABBBBBAK", "KABBBBBAK", "KABBBBBAK", "SSSSSSSSS", "RRRRRRRRR");
        b.Put(17, 16, ".UWWWU.", "UWWWWWU", "WKKWKKW", "WKKWKKW", "UWWKWWU", ".WUWUW.", ".U.U.U.").Put(10, 29, "KKKK", "KBAK", "KABK", "KKKK").Put(27, 29, "KKKK", "KBAK", "KABK", "KKKK");
        // Graves and a dead tree
        b.Put(0, 33, ".TTT.", "TTTSS", "TKKSS", "TTTSS", "TKKSR", "TTSSR", "TTSSR", "ZZmmm").Put(35, 36, ".TTS.", "TTKSS", "TKKKS", "TTKSR", "TTSSR", "mZZmm");
        return b.Put(33, 12, "a....a.", "Ka..aK.", ".Ka.K..", "..KKK.a", "..aKKaK", "...KKK.", "...KK..", "...KK..", "...KK..", "..KKK..", "..KKa..", "..KKa..", "..KKK..");
    }

    static Canvas Wall(int joined)
    {
        bool isUp = (joined & 1) > 0, isLeft = (joined & 4) > 0, isRight = (joined & 8) > 0;
        var b = new Carpenter(16, 34);
        // Going up, a second post stands half way to the next tile
        if (isUp) Post(b, 4, 1);
        for (int i = 0; i < 4; i++)
        {
            if (!(i < 2 ? isLeft : isRight)) continue;
            int x = i * 4, y = 12 + i % 2;
            b.Put(x, y, ".a..", "axa.", "xdca").Box(x, y + 3, 4, 30 - y, (k, j) => Chance.At(i, j >> 2, 3) > .85 ? "dcba"[k] : "xdca"[k]);
            b.Box(x, 20, 4, 2, (k, j) => j > 0 ? 'b' : k == 1 ? 'U' : 'x').Box(x, 33, 4, 1, 'a');
        }
        if (joined != 12) Post(b, 4, 9);
        return b.Canvas;
    }

    static void Post(Carpenter b, int x, int y)
    {
        b.Put(x, y, "...aa...", "..axda..", ".axddca.", "axddcbaa");
        for (int i = 4; i < 24; i++) b.Put(x, y + i, i == 9 ? "aUUUTTSa" : i == 10 ? "aaaaaaaa" : "axddcbaa");
        b.Put(x, y + 24, ".aaaaaa.");
    }

    static Canvas Pier(int joined)
    {
        bool isUp = (joined & 1) > 0, isDown = (joined & 2) > 0, isLeft = (joined & 4) > 0, isRight = (joined & 8) > 0, isAcross = isLeft || isRight;
        var b = new Carpenter(16, 22);
        // Planks lie across the way
        b.Box(0, 0, 16, 16, (x, y) => (isAcross ? x : y) % 4 == 3 ? 'b' : Chance.At((isAcross ? x : y) / 4, (isAcross ? y : x) / 3, joined) > .8 ? 'd' : (isAcross ? x : y) % 4 == 0 ? 'y' : 'x');
        if (!isUp) b.Box(0, 0, 16, 2, (_, y) => y > 0 ? 'z' : 'a');
        if (!isLeft) b.Box(0, 0, 2, 16, (x, _) => x > 0 ? 'y' : 'a');
        if (!isRight) b.Box(14, 0, 2, 16, (x, _) => x > 0 ? 'a' : 'c');
        if (!isDown)
        {
            b.Box(0, 14, 16, 3, (_, y) => "cba"[y]);
            foreach (int x in new[] { 2, 11 }) b.Box(x, 17, 3, 4, (i, y) => y == 3 ? 'W' : i > 0 ? 'a' : 'b');
        }
        // A thick post where the way ends
        if (joined is 1 or 2 or 4 or 8)
            foreach (var (x, y) in joined switch { 1 => [(0, 9), (11, 9)], 2 => [(0, 0), (11, 0)], 4 => [(11, 0), (11, 9)], _ => new[] { (0, 0), (0, 9) } })
                b.Put(x, y, ".aaa.", "azyxa", "ayxca", "adcba", "adcba", "adcba", ".aaa.");
        return b.Canvas;
    }

    static Canvas Volcano()
    {
        const int width = 80, height = 62, middle = width / 2, rim = 12, crater = 11;
        var canvas = new Canvas(width, height);
        var faces = Enumerable.Range(0, 40).Select(i => (X: Chance.At(i, 1, 5) * width, Y: rim + Chance.At(i, 2, 5) * (height - rim), Tone: Chance.At(i, 3, 5))).ToArray();
        for (int y = rim - 4; y < height - 1; y++)
        {
            double down = Math.Max(0, (y - rim) / (double)(height - rim)), reach = crater + 2 + Math.Pow(down, 1.35) * (middle - crater - 3) + (Chance.At(y / 3, 4, 5) - .5) * 3 * down;
            if (y < rim) reach = crater + 2 - Math.Pow((rim - y) / 4.0, 2) * 4;
            for (int x = (int)(middle - reach); x <= (int)(middle + reach); x++)
            {
                var face = faces.MinBy(f => Math.Pow(x - f.X + (y - f.Y) * (x < middle ? .6 : -.6), 2) * 2 + Math.Pow(y - f.Y, 2) * .4);
                double tone = .56 - (x - middle) / reach * .34 + (face.Tone - .5) * .46 - down * .1 + (x < middle - reach + 2 ? .2 : 0);
                canvas[x, y] = "KRRrSSsTU"[Math.Clamp((int)(tone * 8), 0, 8)];
            }
        }
        // The lake in the crater, and streams that run down from its rim
        for (int y = rim - 3; y <= rim + 4; y++)
            for (int x = middle - crater; x <= middle + crater; x++)
            {
                double distance = Math.Pow((x - middle) / (double)crater, 2) + Math.Pow((y - rim - .5) / 4, 2);
                if (distance <= 1) canvas[x, y] = distance > .75 ? y < rim ? 'D' : 'E' : distance > .4 ? 'F' : Chance.At(x / 2, y, 5) > .75 ? 'C' : 'Y';
            }
        foreach (var (from, length, drift) in new[] { (-5, 26, -.34), (3, 40, .1), (8, 17, .5) })
            for (int i = 0; i < length; i++)
            {
                int x = middle + from + (int)(i * drift + Math.Sin(i * .45 + from) * 1.6), wide = i < length * .6 ? 3 : 2;
                canvas.Fill(x - 1, rim + 3 + i, 1, 1, 'D').Fill(x + wide, rim + 3 + i, 1, 1, 'D');
                for (int j = 0; j < wide; j++) canvas[x + j, rim + 3 + i] = i > length * .8 ? 'E' : j == 1 ? 'Y' : 'F';
            }
        return canvas.Outlined('K').Trimmed();
    }
}
