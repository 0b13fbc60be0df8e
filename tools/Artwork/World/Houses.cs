/*
 * Plans houses as pictures: a method makes a Carpenter of fixed size, puts walls, roof, openings
 * and loose things on it by column and row, and returns it. The calls change that one Carpenter,
 * so a chain and separate statements do the same, and their order counts, since later parts cover
 * earlier ones. The numbers of a plan depend on each other: Under gets the column and width of its
 * wall and the row where the roof ends, and a roof's ridge lies one row above it. Parameters like
 * isOther choose variants of one plan.
 */
namespace Artwork.World;

/// <summary>The plan of every house, from the first straw roof to the castle.</summary>
public static class Houses
{
    // Not all roofs of a village are alike
    const string Shingles = "abcd", Slate = "KRST";

    public static Carpenter Hall()
    {
        var b = new Carpenter(54, 52);
        // The foundation covers the two lowest rows of the logs, 47 and 48. Its stones repeat
        // every five columns: 't' at the left edge, three of 's', then the joint 'r'.
        b.Logs(7, 30, 40, 19).Box(7, 47, 40, 2, (i, _) => i % 5 == 4 ? 'r' : i % 5 > 0 ? 's' : 't').Add(11, 36, "wide-window")
            .Add(37, 36, "wide-window");
        // A Box takes the place of Ridge here. Its upper row is broken at every fifth column by
        // the colour of the row below, like bindings in the straw.
        b.Roof(2, 11, 50, 22, .3, "cxyz", RoofKind.Straw).Under(7, 33, 40, 3)
            .Box(9, 10, 36, 2, (i, j) => j > 0 ? 'c' : i % 5 == 0 ? 'c' : 'x');
        // Gable, beam, planks and posts share the middle column 27: the beam covers columns 19 to
        // 35, the planks 20 to 34. Move one of them, and the others have to follow.
        b.Gable(27, 19, 15, "cxyz", "bcd").Box(19, 34, 17, 1, 'a').Box(20, 35, 15, 14, (i, j) => i % 4 == 3 || j < 2 ? 'b' : 'd')
            .Post(19, 34, 15, "xb").Post(34, 34, 15, "ca");
        b.Add(23, 38, "door").Flag(27, 2, 18);
        return b;
    }

    public static Carpenter MainHut()
    {
        var b = new Carpenter(54, 56);
        b.Logs(7, 31, 40, 21).Box(7, 50, 40, 2, (i, _) => i % 5 == 4 ? 'r' : i % 5 > 0 ? 's' : 't').Add(10, 38, "wide-window")
            .Add(38, 38, "wide-window");
        b.Roof(2, 10, 50, 24, .3, "DXLL").Under(7, 34, 40, 3).Ridge(9, 9, 36).Chimney(37, 3, 12);
        // The + 2 keeps the joints symmetrical. These planks begin at column 18, so the joints
        // fall on 19, 23, 27, 31 and 35, with 27 in the middle.
        b.Gable(27, 18, 17).Box(17, 35, 21, 1, 'a').Box(18, 36, 19, 16, (i, j) => (i + 2) % 4 == 3 || j < 2 ? 'b' : 'd')
            .Post(17, 36, 16, "xb").Post(36, 36, 16, "ca");
        b.Add(25, 25, "gable-window");
        b.Add(22, 40, "porch-door");
        b.Flag(12, 0);
        return b;
    }

    public static Carpenter Castle()
    {
        var b = new Carpenter(58, 68);
        // Two towers hold the hall between them
        b.Stones(11, 38, 36, 26, "RSTU").Roof(8, 20, 42, 21, .22, "DXLL").Under(11, 41, 36, 3).Ridge(13, 19, 32);
        b.Gable(29, 24, 17).Add(27, 31, "gable-window").Box(19, 41, 21, 1, 'a').Stones(20, 42, 19, 22, "STUW");
        b.Add(23, 49, "gate");
        // The towers come after the hall and cover three columns at each of its ends, 11 to 13 and
        // 44 to 46, so no gap is left between them.
        foreach (int x in new[] { 1, 44 })
        {
            // The last two columns are the shaded side. The roof narrows by about .42 * 17 = 7
            // columns on each side, which brings its 15 columns almost to a point.
            b.Stones(x, 28, 13, 36, "RSTU").Box(x + 11, 28, 2, 36, (i, j) => j % 4 == 3 ? 'R' : i > 0 ? 'R' : 'S')
                .Roof(x - 1, 12, 15, 17, .42, "DXLL").Under(x, 29, 13);
            b.Add(x + 4, 34, "window").Add(x + 3, 46, "banner");
        }
        // Each flag stands over the middle of its tower, six columns from the tower's left edge: 1
        // + 6 and 44 + 6.
        b.Flag(7, 2).Flag(50, 2);
        return b;
    }

    public static Carpenter StrawHut(bool isOther)
    {
        var b = new Carpenter(36, 36);
        b.Clay(5, 20, 26, 13, 0, 9, 18, 24);
        // The ridge follows from the slant: .42 * 18 is nearly 8 columns on each side, so it
        // begins at 2 + 8 = 10 and is 32 - 16 = 16 wide.
        if (isOther) b.Roof(2, 4, 32, 18, .42, Shingles).Under(5, 22, 26).Ridge(10, 3, 16, "cb");
        else
        {
            b.Roof(2, 4, 32, 18, .42, "cxyz", RoofKind.Straw).Under(5, 22, 26);
            // Single straws hang over the wall in row 22, just below the roof. One draw decides
            // whether a column has a straw, another one its colour, so the two don't go together.
            for (int i = 2; i < 34; i++)
                if (Chance.At(i, 1, 4) > .45) b.Box(i, 22, 1, 1, Chance.At(i, 2, 4) > .5 ? 'x' : 'c');
            b.Box(10, 3, 16, 2, (i, j) => j > 0 ? 'c' : i % 4 > 0 ? 'x' : 'c');
        }
        if (isOther) b.Add(7, 22, "door").Add(18, 25, "window").Add(25, 25, "window");
        else b.Add(15, 22, "door").Add(8, 25, "window").Add(25, 25, "window");
        return b;
    }

    public static Carpenter TiledHut(bool isOther)
    {
        var b = new Carpenter(36, 38);
        // The variants put door and window on opposite sides, and the chimney goes with the
        // window: left if isOther, otherwise right.
        b.Logs(5, 21, 26, 14).Roof(2, 6, 32, 18, .36, isOther ? Shingles : "DXLL").Under(5, 24, 26).Ridge(8, 5, 20)
            .Chimney(isOther ? 9 : 22, 1, 9);
        if (isOther) b.Add(20, 24, "door").Add(9, 26, "wide-window");
        else b.Add(8, 24, "door").Add(21, 26, "wide-window");
        return b;
    }

    public static Carpenter StoneHouse(bool isOther)
    {
        var b = new Carpenter(38, 46);
        // Stone and clay meet without a gap: the clay fills rows 20 to 30, and the stone begins at
        // 31.
        b.Stones(5, 31, 28, 12, "RSTU").Clay(5, 20, 28, 11, 0, 8, 18, 26).Roof(2, 6, 34, 17, .3, isOther ? Slate : "DXLL").Under(5, 23, 28)
            .Ridge(8, 5, 22);
        b.Chimney(isOther ? 8 : 25, 1, 9).Add(9, 24, "window").Add(isOther ? 24 : 17, 24, "window");
        if (isOther) b.Add(21, 32, "door").Add(9, 34, "wide-window");
        else b.Add(8, 32, "door").Add(22, 34, "wide-window");
        return b;
    }

    public static Carpenter Warehouse()
    {
        var b = new Carpenter(52, 44);
        b.Planks(5, 22, 40, 18, "dccb", 5).Box(5, 22, 2, 18, 'd').Box(43, 22, 2, 18, 'a');
        b.Roof(2, 5, 46, 20, .18, "rstt", RoofKind.Planks).Under(5, 25, 40, 3).Ridge(5, 4, 40, "tr");
        b.Box(15, 27, 20, 13, BarnDoor).Add(21, 17, "coin");
        return b.Add(37, 33, "crate").Add(39, 27, "crate").Add(0, 35, "barrel").Add(6, 36, "sack").Add(45, 36, "sack");
    }

    public static Carpenter Storehouse()
    {
        var b = new Carpenter(56, 54);
        b.Stones(6, 38, 44, 12, "RSTU").Planks(6, 26, 44, 12, "dccb", 5).Box(6, 26, 2, 12, 'd').Box(48, 26, 2, 12, 'a');
        b.Roof(2, 8, 52, 21, .16, "DXLL").Under(6, 29, 44, 3).Ridge(5, 7, 46).Gable(28, 10, 15).Add(25, 19, "coin");
        b.Box(18, 33, 20, 17, BarnDoor).Add(9, 31, "wide-window").Add(41, 31, "wide-window");
        return b.Add(42, 43, "crate").Add(39, 37, "crate").Add(0, 45, "barrel").Add(6, 43, "barrel").Add(48, 46, "sack");
    }

    /// <summary>
    /// Two leaves of ten columns each, so the Box has to be 20 wide. The frame is tested first, so
    /// the slanting brace never cuts through it. The brace moves .62 columns a row and reaches the
    /// frame after row 12; a higher door, like the 17 rows of the storehouse, shows plain planks
    /// below that.
    /// </summary>
    static char BarnDoor(int i, int j) =>
        i is 0 or 9 or 10 or 19 || j == 0 ? 'a' : Math.Abs(i % 10 - 1 - j * .62) < 1 ? 'x' : i % 3 == 2 ? 'a' : 'b';

    public static Carpenter WatchTower()
    {
        var b = new Carpenter(28, 52);
        // The legs spread by whole columns: 2 * (y - 24) / 26 becomes 1 at row 37, where each leg
        // steps outwards once.
        foreach (var (top, foot) in new[] { (7, 5), (19, 21) })
            for (int y = 24; y < 50; y++) b.Put(top + (foot - top) * (y - 24) / 26, y, "dca");
        for (int j = 0; j < 14; j++) b.Put(8 + j * 9 / 10, 30 + j, "c", "a").Put(20 - j * 9 / 10, 30 + j, "d", "b");
        b.Ridge(7, 44, 15, "db");
        // The ladder has a rung in every third row and two rails with a gap between them in the
        // others.
        for (int y = 27; y < 50; y++) b.Put(12, y, y % 3 == 0 ? "xxxx" : "b..b");
        // The guard comes before the parapet, the posts and the roof, so that he stands behind the
        // boards and not in front of them.
        b.Box(6, 13, 17, 7, 'a').Add(10, 12, "guard");
        b.Box(4, 19, 21, 6, (i, j) => j == 0 ? 'x' : j == 5 || i % 4 == 3 ? 'b' : i % 4 == 0 ? 'd' : 'c')
            .Post(4, 10, 10, "db").Post(23, 10, 10, "ca");
        return b.Roof(2, 2, 25, 10, .95, "DXLL");
    }

    public static Carpenter StoneTower()
    {
        var b = new Carpenter(28, 60);
        b.Stones(5, 26, 18, 32, "RSTU").Box(20, 26, 3, 32, (i, j) => j % 4 == 3 || i == 2 ? 'R' : 'S').Add(9, 6, "guard");
        // Four battlements, 4 wide and 3 apart, end at column 26, exactly where the platform below
        // them ends.
        for (int i = 0; i < 4; i++) b.Stones(2 + i * 7, 13, 4, 5, "STUW");
        b.Stones(2, 17, 25, 8, "RSTU").Box(3, 25, 23, 1, 'R').Add(11, 28, "banner").Box(13, 39, 2, 6, 'K').Box(12, 39, 1, 6, 'R')
            .Add(10, 47, "door");
        return b.Flag(21, 2, 13);
    }

    public static Carpenter Barrack(bool isStrong)
    {
        var b = new Carpenter(54, 48);
        // Both walls fill the same rectangle, so roof, gable and door fit either of them.
        if (isStrong) b.Stones(5, 26, 42, 19, "RSTU");
        else b.Logs(5, 26, 42, 19);
        b.Roof(2, 9, 48, 20, .26, "aDXL").Under(5, 29, 42, 3).Ridge(8, 8, 36, "cb").Gable(26, 13, 14, "aDXL", "bcd");
        b.Box(19, 28, 15, 17, (i, j) => i % 4 == 3 || j < 2 ? 'b' : 'd').Add(23, 18, "shield").Add(22, 34, "door").Add(9, 32, "banner")
            .Add(37, 32, "banner");
        // Spears and a straw man to fight with
        b.Add(0, 30, "spears");
        b.Add(46, 31, "straw-man");
        if (isStrong) b.Flag(9, 0, 9).Flag(42, 0, 9);
        return b;
    }

    public static Carpenter Laboratory(bool isHigh)
    {
        // The extra rows go into the tower's wall. Its roof and the acid window stay where they
        // are, while all that stands near the ground moves down by the same number, and the canvas
        // grows with it.
        int more = isHigh ? 12 : 0;
        var b = new Carpenter(40, 50 + more);
        b.Clay(18, 32 + more, 18, 15, 0, 8, 16).Roof(15, 22 + more, 23, 12, .3, "KMNN").Under(18, 34 + more, 18);
        b.Stones(4, 22, 18, 25 + more, "RSTU").Box(19, 22, 3, 25 + more, (i, j) => j % 4 == 3 || i == 2 ? 'R' : 'S')
            .Roof(1, 6, 24, 18, .55, "KMNN").Under(4, 24, 18);
        b.Add(12, 1, "star").Add(8, 36 + more, "door").Add(25, 38 + more, "window");
        // Something green bubbles behind the round window
        b.Add(9, 27, "acid-window");
        if (isHigh) b.Add(9, 36, "round-window").Add(25, 29, "telescope");
        return b.Add(31, 41 + more, "flask");
    }

    public static Carpenter Mine(bool isDeep, bool isOther)
    {
        var b = new Carpenter(66, 52);
        if (isOther) b.Rock(new(41, 36, 31, .6), new(27, 35, 26, .1), new(51, 38, 21, .3), new(17, 38, 18, .7), new(34, 36, 22, .4),
            new(56, 42, 12, .8), new(19, 42, 14, .5), new(46, 42, 15, .2));
        else b.Rock(new(26, 36, 31, .3), new(40, 35, 27, .8), new(16, 38, 20, .6), new(52, 38, 19, .1), new(33, 36, 22, .9),
            new(10, 42, 11, .2), new(47, 42, 14, .7), new(21, 42, 15, .5));
        // The walls leave columns 24 to 42 free for the adit, and all four end at row 46.
        if (isDeep) b.Stones(16, 34, 8, 13, "RSTU").Stones(10, 40, 6, 7, "RSTU").Stones(43, 34, 8, 13, "RSTU").Stones(51, 40, 6, 7, "RSTU");
        // Rails lead out of it
        b.Add(24, 26, "adit").Add(28, 47, "rails").Add(isOther ? 12 : 45, 40, "ore-cart");
        // The heap lies on the side without the cart, and the flag stands near the column of the
        // first rock.
        if (isDeep) b.Add(31, 31, "lantern").Add(isOther ? 44 : 8, 42, "ore-heap").Flag(isOther ? 41 : 25, 17, 9);
        return b;
    }

    public static Carpenter Sawmill(bool isLarge)
    {
        var b = new Carpenter(56, 44);
        b.Box(6, 22, 42, 18, (i, j) => j < 4 ? 'K' : (i + j) % 7 == 0 ? 'b' : 'a').Box(6, 38, 42, 3, (i, _) => i % 6 == 5 ? 'c' : 'd');
        // Four colours for four columns: a wider post would read past the end of the string.
        foreach (int x in new[] { 6, 44 }) b.Box(x, 22, 4, 19, (i, _) => "xdcb"[i]);
        b.Roof(2, 6, 50, 18, .2, isLarge ? "DXLL" : "bcdx", isLarge ? RoofKind.Tiles : RoofKind.Planks).Under(6, 24, 42).Ridge(7, 5, 40);
        b.WayIn(19, 24, 17);
        // A trunk runs into the blade
        b.Add(35, 26, "saw-blade").Box(41, 31, 13, 4, (i, j) => i == 12 ? 'y' : "dccb"[j]);
        b.LogPile(0, 29, 3).Add(43, 35, "boards");
        if (isLarge) b.Chimney(38, 0, 9).Add(13, 25, "banner");
        return b;
    }

    /// <summary>
    /// The ledges are drawn from the top down, each wider than the last and covering its bottom
    /// row, so only the lowest keeps the dark 'R' edge. As y counts in the joints, they are shifted
    /// from one ledge to the next.
    /// </summary>
    public static Carpenter Quarry(bool isLarge)
    {
        var b = new Carpenter(66, 50);
        b.Rock(new(23, 35, 31, .5), new(37, 35, 26, .2), new(17, 38, 19, .8), new(49, 38, 17, .4), new(12, 42, 11, .3));
        // Steps sawn into the rock, with joints where the next blocks will break off
        foreach (var (x, y, wide) in new[] { (24, 15, 15), (20, 22, 24), (15, 30, 33), (11, 38, 41) })
            b.Box(x, y, wide, 9, (i, j) => j == 0 ? 'W' : j < 3 ? 'U' : j == 8 ? 'R' : (i + y) % 9 == 8 ? 'S' : i > wide * .7 ? 'S' : 'T');
        b.WayIn(23, 27, 20);
        // A crane lifts a block
        for (int y = 8; y < 47; y++) b.Put(53, y, "dcb");
        // The arm rises one row every three columns, from row 12 at the mast to row 5 at its tip.
        for (int i = 0; i < 22; i++) b.Put(53 - i, 12 - i / 3, "x", "c", "b");
        b.Put(49, 45, "bddddddcbba");
        for (int i = 0; i < 5; i++) b.Put(56 + i, 14 + i, "d", "c");
        b.Put(59, 19, "bb");
        // The rope starts in the arm's lowest row at column 34, row 8, and ends at row 11, where
        // the block begins.
        b.Box(34, 8, 1, 4, 'y').Add(30, 11, "stone-block").Add(4, 42, "stone-block").Add(11, 43, "stone-block");
        if (isLarge) b.Add(8, 37, "stone-block").Add(42, 43, "stone-block").Flag(54, 0, 9);
        return b;
    }

    public static Carpenter Shipyard()
    {
        var b = new Carpenter(66, 62);
        b.Planks(6, 22, 34, 20, "dccb", 5).Roof(2, 4, 42, 20, .3, "rstt", RoofKind.Planks).Under(6, 24, 34, 3).Ridge(8, 3, 30, "tr");
        b.Box(12, 27, 22, 15, (i, j) => i is 0 or 21 || j == 0 ? 'b' : j < 4 ? 'K' : 'a').Add(19, 13, "boat-sign");
        // The slip, and on it the ribs of a boat
        foreach (int x in new[] { 5, 19, 33, 47, 57 }) b.Box(x, 50, 3, 10, (i, _) => "dcb"[i]);
        // Dividing i and j by 5 gives each piece of a plank one colour. The deck's front edge
        // covers the top two rows of the posts, which were drawn before it.
        b.Box(2, 54, 60, 1, 'b').Box(2, 41, 60, 8, (i, j) => i % 5 == 4 ? 'b' : j == 0 ? 'z' : Chance.At(i / 5, j / 5, 3) > .7 ? 'd' : 'x')
            .Box(2, 49, 60, 3, (_, j) => "cba"[j]);
        b.Add(18, 33, "boat-ribs");
        return b.LogPile(46, 22, 3).Add(55, 36, "barrel").Flag(40, 0, 12);
    }

    public static Carpenter Crypt()
    {
        var b = new Carpenter(42, 46);
        b.Stones(7, 22, 27, 21, "KRSS").Roof(4, 8, 33, 17, .42, "KkMM").Under(7, 25, 27);
        // Holes in the roof, a green light within
        b.Add(11, 15, "roof-hole").Put(27, 18, "KKK.", ".KBK", ".KK.").Add(16, 26, "crypt-door");
        b.Add(17, 16, "skull").Add(10, 29, "crypt-window").Add(27, 29, "crypt-window");
        // Graves and a dead tree
        b.Add(0, 33, "grave").Add(35, 36, "grave-cross");
        // The tree comes last because it overlaps the right end of the roof, which reaches column
        // 36.
        return b.Add(33, 12, "dead-tree");
    }
}
