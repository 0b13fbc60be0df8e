namespace Artwork.World;

/// <summary>Puts people together out of heads, bodies and what they hold. All that is seen from the side looks to the right.</summary>
/// <param name="colours">How hair and skin of the head are recoloured.</param>
/// <param name="skin">How the skin of the body is recoloured.</param>
public sealed class Person(Dictionary<string, Grid> grids, string head, string body, string colours = "", string skin = "",
    string clothes = "")
{
    const int Width = 30, Height = 22, Left = 10, Top = 8, HeadHeight = 7;

    public const int Middle = Width / 2;

    /// <param name="view">"down", "side" or "up".</param>
    public Canvas Draw(string view, int frame)
    {
        var person = new Canvas(Width, Height);
        string seen = grids.ContainsKey($"{body}-{view}{frame}") ? view : "down",
            look = grids.ContainsKey($"{head}-{view}") ? head : "short";
        return person.Stamp(grids[$"{body}-{seen}{frame}"], Left, Top + HeadHeight, skin + clothes)
            .Stamp(grids[$"{look}-{view}"], Left, Top, colours + skin);
    }

    /// <summary>Three frames of a blow from above: raised, half way, struck.</summary>
    public Canvas Strike(string tool, int frame)
    {
        var grid = grids[$"{tool}-{(frame == 0 ? "up" : frame == 1 ? "mid" : "down")}"];
        if (frame > 0) return With(Draw("side", 1), grid, 7, frame == 1 ? 10 - grid.Height : 7);
        // The arm stretches up beside the face
        return With(new Person(grids, head, body, colours, "j2i2", clothes).Draw("side", 0)
            .Stamp(grids[$"{head}-side"], Left, Top, colours + skin), grid, 6, 9 - grid.Height);
    }

    /// <summary>Something held or carried on top of a picture.</summary>
    public Canvas With(Canvas person, string thing, int x, int y, bool flipped = false) => With(person, grids[thing], x, y, flipped);

    Canvas With(Canvas person, Grid thing, int x, int y, bool flipped = false) => person.Stamp(thing, Left + x, Top + y, skin, flipped);
}
