namespace Artwork.World;

/// <summary>
/// A building while it is built: half of it is done, from the ground up and from the left. Beyond, the timber stands, and one looks
/// between the rafters into the dark.
/// </summary>
public static class BuildingSite
{
    const int Course = 4, Ladder = 7;

    /// <param name="rock">The rock behind the building, if it has one. It is there from the start.</param>
    public static Canvas Draw(Canvas house, Canvas? rock)
    {
        int width = house.Width, top = rock is null ? Roof(house) : 0, high = house.Height - top;
        double begun = rock is null ? 1 : .8;
        var site = new Canvas(width, house.Height).Paint((x, y, _) =>
        {
            int course = (house.Height - 1 - y) / Course;
            double done = width * (begun - (double)Course * course / high) + (Chance.At(course, 1, width) - .5) * 8;
            if (y < top || house.IsClear(x, y)) return Pixel.Clear;
            if (x < done) return Unlit(house[x, y]);
            return rock is not null ? rock[x, y] : x < done + 1 ? 'a' : Timber(x, y - top, high);
        });
        AddLadder(site, width * 3 / 4 - Ladder / 2, top + high / 4);
        return site;
    }

    // The highest row that is at least half as wide as the house. Chimneys and flags above it are not built yet
    static int Roof(Canvas house)
    {
        int top = 0;
        while (Enumerable.Range(0, house.Width).Count(x => !house.IsClear(x, top)) < house.Width * .5) top++;
        return top;
    }

    // Windows are dark, since nobody lives there yet
    static Pixel Unlit(Pixel color) => color == Palette.Of('Y') || color == Palette.Of('W') ? 'k' : color;

    // The ridge and the rafters of the roof. Between them the upper part is transparent, and farther down there are beams
    static char Timber(int x, int down, int high)
    {
        const string ridge = "xca", rafters = "adca...", beams = "abbbbbbbbbc";
        if (down < ridge.Length) return ridge[down];
        char rafter = rafters[x % rafters.Length];
        return rafter != '.' || down < high / 4 ? rafter : beams[down % beams.Length];
    }

    static void AddLadder(Canvas site, int left, int top)
    {
        string[] rows = ["axxxxxa", "axaaaxa", "ax...xa", "ax...xa"];
        for (int y = top; y < site.Height; y++)
            for (int x = 0; x < Ladder; x++)
                if (rows[y % rows.Length][x] is var color and not '.') site[left + x, y] = color;
    }
}
