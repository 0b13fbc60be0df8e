namespace Artwork.World;

/// <summary>
/// How things fall: "human/3/fall/0" and so on, until they lie. All of it is made from their upright pictures, because the game never turns
/// a sprite.
/// </summary>
public static class Falling
{
    /// <summary>Art pixels of the trunk that stay in the ground when a tree is felled.</summary>
    const int Stump = 5;
    const int Steps = 3;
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
        atlas.AddStanding($"{look}/dead/0", person.Trimmed().Turned());
    }

    /// <summary>An animal is too small to be turned: its knees give way, it lies on its belly, rolls over, and its legs go up.</summary>
    public static void AddAnimal(Atlas atlas, string look, Canvas standing)
    {
        standing = standing.Trimmed();
        int middle = (standing.Width + 1) / 2;
        Canvas[] falling =
            [Lowered(standing, 1), Lowered(standing, 3), Lowered(standing, 3).UpsideDown(), Lowered(standing, 2).UpsideDown()];
        foreach (var (i, picture) in falling.Index()) atlas.AddStep($"{look}/fall/{i}", picture, middle);
        atlas.AddStanding($"{look}/dead/0", standing.UpsideDown());
    }

    // Without the lowest rows, and with a closed outline
    static Canvas Lowered(Canvas standing, int rows) => standing.Cut(0, 0, standing.Width, standing.Height - rows)
        .Paint((_, y, color) => y == standing.Height - rows - 1 && color.A > 0 ? 'K' : color);

    /// <summary>
    /// Trees break off their stump and fall to the right (frames 0 to 3), lose their leaves (4 and 5), and only the trunk is left (6).
    /// Cacti have none. "thin" shows how a plant loses its leaves upright, as bushes and burnt trees do.
    /// </summary>
    public static void AddPlant(Atlas atlas, AtlasSprite plant)
    {
        var (name, standing) = (plant.Name, plant.Canvas);
        string kind = name.Split('/')[0];
        bool isSnowy = name.EndsWith("/snow");
        if (kind == "bush" || !isSnowy)
            for (int i = 0; i < Steps; i++) atlas.AddStep($"{name}/thin/{i}", Thinned(standing, (i + 1.0) / (Steps + 1)), plant.PivotX);
        if (kind == "bush") return;

        int stump = kind == "cactus" ? 0 : Stump;
        var trunk = kind is "cactus" or "palm" ? Thinned(standing, 1) : Plants.Log(standing);
        void add(int frame, int degrees, Canvas picture) => AddTurned(atlas, $"{name}/fall/{frame}", plant, picture, degrees, stump);
        foreach (var (i, degrees) in new[] { 28, 50, 72, 90 }.Index()) add(i, degrees, standing);
        // The snow comes off when the tree hits the ground
        if (isSnowy) return;
        add(4, 90, trunk.Copy().Stamp(Thinned(standing, .4), 0, 0));
        add(5, 90, trunk.Copy().Stamp(Thinned(standing, .75), 0, 0));
        if (stump == 0) return;
        add(6, 90, trunk);
        // Its upper side is light, with a dark rim
        int top = standing.Height - 1 - stump - 2;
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

    // Turned round the place where the trunk breaks, which is light inside
    static void AddTurned(Atlas atlas, string name, AtlasSprite plant, Canvas picture, int degrees, int stump)
    {
        int reach = picture.Height, foot = picture.Height - 1 - stump;
        var broken = picture.Cut(0, 0, picture.Width, foot + 1)
            .Paint((_, y, color) => stump > 0 && y == foot && Wood.Any(wood => color == wood) ? 'x' : color);
        var turned = broken.Cut(plant.PivotX - reach, foot - reach, 2 * reach + 1, 2 * reach + 1).Turned(-degrees);
        var trimmed = turned.Trimmed(out int left, out int top);
        atlas.Add(name, trimmed, turned.Width / 2 - left, top + trimmed.Height - turned.Height / 2 - stump);
    }

    // Without a part of its leaves. They go in patches
    static Canvas Thinned(Canvas plant, double part)
    {
        bool isLeaf(int x, int y) => !plant.IsClear(x, y) && !Wood.Any(wood => plant[x, y] == wood);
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
