namespace Artwork.World;

/// <summary>
/// How things fall: "human/3/fall/0" and so on, until they lie. All of it is made from their upright pictures, because the game never turns
/// a sprite.
/// </summary>
public static class Falling
{
    /// <summary>Art pixels of the trunk that stay in the ground when a tree is felled.</summary>
    const int Stump = 5;
    const int SeenTrunk = 11, Steps = 3;
    const string Wood = "abcdx";

    /// <summary>People fall on their backs, and lose what they hold when they hit the ground.</summary>
    /// <param name="standing">With all that the person holds.</param>
    public static void AddPerson(Atlas atlas, string look, Canvas standing, Canvas person)
    {
        int reach = standing.Height / 2, middle = standing.Height - 7;
        foreach (var (i, degrees) in new[] { 24, 48, 72 }.Index())
        {
            var falling = standing.Cut(Person.Middle - reach, middle - reach, 2 * reach + 1, 2 * reach + 1).Turned(degrees);
            atlas.AddStep($"{look}/fall/{i}", falling, falling.Width / 2);
        }
        var lying = person.Trimmed().Turned();
        atlas.AddStanding($"{look}/dead/0", lying);
        AddAfloat(atlas, look, lying, lying.Width / 2);
    }

    /// <summary>An animal is too small to be turned: its knees give way, it lies on its belly, rolls over, and its legs go up.</summary>
    /// <param name="dead">The picture of the dead animal; without it, the standing picture is turned upside down.</param>
    public static void AddAnimal(Atlas atlas, string look, Canvas standing, Canvas? dead = null)
    {
        standing = standing.Trimmed();
        dead ??= standing.UpsideDown();
        int middle = (standing.Width + 1) / 2;
        var belly = Rounded(Lowered(standing, 3).UpsideDown());
        var shortLegs = Lowered(dead.UpsideDown(), 1).UpsideDown();
        Canvas[] falling = [Lowered(standing, 1), Lowered(standing, 3), belly, shortLegs];
        foreach (var (i, picture) in falling.Index()) atlas.AddStep($"{look}/fall/{i}", picture, middle);
        atlas.AddStep($"{look}/dead/0", dead, middle);
        // A floating animal is drawn without legs, which would look like funnels on the water
        AddAfloat(atlas, look, belly, middle);
    }

    // Adds the picture of a floating body. Its lower half is under water, and only two rows of that are seen
    static void AddAfloat(Atlas atlas, string look, Canvas lying, int middle)
    {
        const int seen = 2;
        int above = lying.Height - lying.Height / 2;
        var afloat = lying.Cut(0, 0, lying.Width, above + seen)
            .Paint((_, y, color) => y < above || color.A == 0 ? color : color with { A = 90 });
        atlas.Add($"{look}/afloat/0", afloat, middle, seen + 1);
    }

    // Rounds the lower side of a body without legs, which would be a straight line
    static Canvas Rounded(Canvas body)
    {
        int cut(int row)
        {
            double up = Math.Max(0, 1 - (2 * row + 1.0) / body.Height);
            return (int)Math.Round(body.Width * .4 * (1 - Math.Sqrt(1 - up * up)));
        }
        bool isBody(int x, int y) => !body.IsClear(x, y) && !body.IsClear(x - cut(y), y) && !body.IsClear(x + cut(y), y);
        return body.Copy().Paint((x, y, color) => !isBody(x, y) ? Pixel.Clear
            : isBody(x - 1, y) && isBody(x + 1, y) && isBody(x, y - 1) ? color : 'K');
    }

    // Cuts off the lowest rows, so that the animal seems to kneel, and closes the outline
    static Canvas Lowered(Canvas standing, int rows) => standing.Cut(0, 0, standing.Width, standing.Height - rows)
        .Paint((_, y, color) => y == standing.Height - rows - 1 && color.A > 0 ? 'K' : color);

    /// <summary>
    /// Trees break off their stump and fall to the right (frames 0 to 5), lose their leaves (6 and 7), and only the trunk is left (8).
    /// Cacti have no frame 8 and no stump. "thin" shows how a plant loses its leaves upright, as bushes and burnt trees do.
    /// </summary>
    public static void AddPlant(Atlas atlas, AtlasSprite plant)
    {
        string name = plant.Name;
        var standing = plant.Canvas;
        string kind = name.Split('/')[0];
        bool isSnowy = name.EndsWith("/snow");
        if (kind == "bush" || !isSnowy)
            for (int i = 0; i < Steps; i++) atlas.AddStep($"{name}/thin/{i}", Thinned(standing, (i + 1.0) / (Steps + 1)), plant.PivotX);
        if (kind == "bush" || isSnowy) return;

        int stump = kind == "cactus" ? 0 : Stump;
        var trunk = kind is "cactus" or "palm" ? Thinned(standing, 1) : Plants.Log(standing);
        // The lower trunk is drawn over the leaves. Otherwise the crown would seem to float beside the stump
        int leaves = standing.Height - SeenTrunk;
        var tilting = standing.Copy().Stamp(trunk.Cut(0, leaves, standing.Width, SeenTrunk), 0, leaves);
        var felled = tilting;
        if (kind == "palm") (felled, trunk) = Swept(standing, trunk);
        void add(int frame, int degrees, Canvas picture) => AddTurned(atlas, $"{name}/fall/{frame}", plant, picture, degrees, stump);
        int[] turns = [20, 32, 46, 61, 76, 90];
        foreach (var (i, degrees) in turns.Index()) add(i, degrees, i < 3 ? tilting : felled);
        // Snow comes off in patches while the tree tilts
        if (atlas.Sprites.FirstOrDefault(other => other.Name == name + "/snow") is { Canvas: var snowy })
            foreach (var (i, part) in new[] { .3, .45, .6 }.Index())
                AddTurned(atlas, $"{name}/snow/fall/{i}", plant, Shedding(tilting, standing, snowy, part), turns[i], stump);
        foreach (var (i, part) in new[] { .4, .75 }.Index())
            add(6 + i, 90, trunk.Copy().Stamp(Thinned(felled, part), 0, 0));
        if (stump == 0) return;
        add(8, 90, trunk);
        // The stump's upper side is light, with a dark rim
        int top = trunk.Height - 1 - stump - 2;
        atlas.AddStep($"{name}/stump/0", trunk.Cut(0, top, standing.Width, stump + 3).Paint((_, y, color) =>
            y > 2 || color.A == 0 ? color : color == 'a' ? y == 0 ? Pixel.Clear : color : "ayz"[y]), plant.PivotX);
    }

    /// <summary>Cut stalks bend to the right until they lie.</summary>
    /// <param name="row">The height of one row of stalks.</param>
    public static void AddCut(Atlas atlas, AtlasSprite stalks, int row)
    {
        var standing = stalks.Canvas;
        foreach (var (i, degrees) in new[] { 25, 45, 65 }.Index())
        {
            var (sin, cos) = Math.SinCos(degrees * Math.PI / 180);
            var bent = new Canvas(standing.Width + row, standing.Height).Paint((x, y, _) =>
            {
                int foot = standing.Height - 1 - Math.Min((standing.Height - 1 - y) / row, standing.Height / row - 1) * row;
                double along = (foot - y) / cos;
                return along < row ? standing[(int)Math.Round(x - along * sin), (int)Math.Round(foot - along)] : Pixel.Clear;
            });
            atlas.AddStep($"{stalks.Name}/fall/{i}", bent, stalks.PivotX);
        }
    }

    // Adds the plant turned round the place where its trunk breaks, which is light inside. It slides off the stump towards the ground
    static void AddTurned(Atlas atlas, string name, AtlasSprite plant, Canvas picture, int degrees, int stump)
    {
        int reach = picture.Height, foot = picture.Height - 1 - stump;
        var broken = picture.Cut(0, 0, picture.Width, foot + 1)
            .Paint((_, y, color) => stump > 0 && y == foot && IsWood(color) ? 'x' : color);
        var turned = broken.Cut(plant.PivotX - reach, foot - reach, 2 * reach + 1, 2 * reach + 1).Turned(-degrees);
        var trimmed = turned.Trimmed(out int left, out int top);
        atlas.Add(name, trimmed, turned.Width / 2 - left, top + trimmed.Height - turned.Height / 2 - stump + stump * degrees / 180);
    }

    // The fall sweeps the fronds of a palm away from its trunk, so more of that is seen. Hanging fronds would hide a small palm's trunk
    static (Canvas Palm, Canvas Trunk) Swept(Canvas palm, Canvas trunk)
    {
        const int hidden = 5;
        int longer = palm.Height / 2, top = 0, middle = 1;
        while (trunk.Cut(0, top, palm.Width, 1).Trimmed().IsClear(0, 0)) top++;
        while (trunk.IsClear(middle - 1, top)) middle++;
        trunk = new Canvas(palm.Width, palm.Height + longer).Stamp(trunk, 0, longer - hidden).Stamp(trunk, 0, longer);
        var swept = new Canvas(trunk.Width, trunk.Height).Paint((x, y, _) =>
        {
            var leaf = palm[middle + (int)Math.Round((x - middle) * 1.3), 2 * top + longer - hidden - y];
            return IsWood(leaf) ? Pixel.Clear : leaf;
        });
        return (swept.Stamp(trunk, 0, 0), trunk);
    }

    static bool IsWood(Pixel color) => Wood.Any(wood => color == wood);

    // A tilting tree that has lost a part of its snow. Of a crown that is all white only the outline would be seen on snowy ground
    static Canvas Shedding(Canvas tilting, Canvas standing, Canvas snowy, double part) => tilting.Copy().Paint((x, y, color) =>
        snowy[x, y] != standing[x, y] && Chance.Smooth(x / 2.5, y / 2.5, 3) > part ? snowy[x, y] : color);

    // A plant that has lost a part of its leaves, in patches
    static Canvas Thinned(Canvas plant, double part)
    {
        bool isLeaf(int x, int y) => !plant.IsClear(x, y) && !IsWood(plant[x, y]);
        double hold(int x, int y) => Chance.Smooth(x / 2.5, y / 2.5, 3);
        double[] holds = [.. from y in Enumerable.Range(0, plant.Height)
                             from x in Enumerable.Range(0, plant.Width)
                             where isLeaf(x, y)
                             select hold(x, y)];
        Array.Sort(holds);
        double weakest = part < 1 ? holds[(int)(holds.Length * part)] : double.MaxValue;
        return new Canvas(plant.Width, plant.Height).Paint((x, y, _) => isLeaf(x, y) && hold(x, y) < weakest ? Pixel.Clear : plant[x, y]);
    }
}
