namespace Artwork.World;

/// <summary>Puts people together out of heads, bodies and what they hold. All that is seen from the side looks to the right.</summary>
/// <param name="colours">How hair and skin of the head are recoloured.</param>
/// <param name="skin">How the skin of the body is recoloured.</param>
public sealed class Person(Dictionary<string, Grid> grids, string head, string body, string colours = "", string skin = "",
    string clothes = "")
{
    const int Width = 34, Height = 26, Left = 12, Top = 12, HeadHeight = 7, Below = 8;

    public const int Middle = Width / 2, Foot = Top + 13;

    /// <param name="view">"down", "side" or "up".</param>
    public Canvas Draw(string view, int frame)
    {
        var person = new Canvas(Width, Height);
        string seen = grids.ContainsKey($"{body}-{view}{frame}") ? view : "down";
        return AddHead(person.Stamp(grids[$"{body}-{seen}{frame}"], Left, Top + HeadHeight, skin + clothes), view);
    }

    // All heads end at the same row, so a helmet with a crest is higher than the others
    Canvas AddHead(Canvas person, string view, int forward = 0, int down = 0)
    {
        var grid = grids[$"{(grids.ContainsKey($"{head}-{view}") ? head : "short")}-{view}"];
        return person.Stamp(grid, Left + forward, Top + HeadHeight - grid.Height + down, colours + skin);
    }

    /// <summary>Seen from the front, to be turned. The ends of a brim would look like the ears of a cat then.</summary>
    public Canvas DrawFalling() => (head == "hat" ? new Person(grids, "brimless", body, colours, skin, clothes) : this).Draw("down", 0);

    /// <summary>Seen from the side, with a bent back.</summary>
    /// <param name="forward">Pixels that the head is farther ahead than upright.</param>
    /// <param name="down">Pixels that it is lower.</param>
    public Canvas Bend(int step, int forward, int down)
    {
        var bent = new Canvas(Width, Height).Stamp(grids[$"{body}-side{step}"], Left, Top + HeadHeight, skin + clothes);
        return AddHead(bent, "side", forward, down);
    }

    /// <summary>Three frames of a blow from above: raised, half way, struck.</summary>
    public Canvas Strike(string weapon, int frame)
    {
        var grid = grids[$"{weapon}-{(frame == 0 ? "up" : frame == 1 ? "mid" : "down")}"];
        if (frame == 0)
            // The arm stretches up beside the face
            return With(AddHead(new Person(grids, head, body, colours, "j2i2", clothes).Draw("side", 0), "side"), grid, 6, 9 - grid.Height);
        return With(Draw("side", 1), grid, 7, frame == 1 ? 10 - grid.Height : 7);
    }

    /// <summary>The same blow at somebody in the north or south: seen from behind, the weapon is beyond the head.</summary>
    public Canvas Strike(string weapon, int frame, string view)
    {
        if (frame == 0) return With(Draw(view, 0), $"{weapon}-up", view == "up" ? -2 : 8, -1);
        return Point(Draw(view, 1), $"{weapon}-down", view, frame == 1 ? -1 : 0);
    }

    /// <summary>Holds something that points to the right so that it points to the north or south.</summary>
    /// <param name="far">Pixels that it is farther away from the body.</param>
    public Canvas Point(Canvas person, string thing, string view, int far)
    {
        var pointing = grids[thing].Draw(skin).Turned();
        var canvas = new Canvas(Width, Height + Below);
        int x = Left + 5 - pointing.Width / 2;
        return view == "up" ? canvas.Stamp(pointing, x, Top + 3 - pointing.Height - far).Stamp(person, 0, 0)
            : canvas.Stamp(person, 0, 0).Stamp(pointing.UpsideDown(), x, Top + 8 + far);
    }

    /// <summary>The bright sweep of a weapon: it follows the blade, and thins out. Its middle lies 12 pixels above the foot.</summary>
    /// <param name="ahead">Where the blow goes, in degrees: 0 is to the right, 90 to the north.</param>
    public static Canvas Sweep(int frame, int ahead)
    {
        // An arc round the shoulder that gets wider towards the blade. Degrees count from ahead upwards
        var (from, to, width) = new[] { (104, 44, 1.3), (84, 4, 1.5), (62, 2, 1), (40, 0, .4) }[frame];
        int side = ahead > 0 ? -1 : 1;
        var canvas = new Canvas(Width, 2 * Height);
        int x = Left + 4, y = Height + 8, reach = 12;
        for (double at = 0; at <= 1; at += .01)
        {
            var (sin, cos) = Math.SinCos((ahead + side * double.Lerp(from, to, at)) * Math.PI / 180);
            for (double i = -width * at; i <= width * at; i += .5)
                canvas[(int)Math.Round(x + cos * (reach + i)), (int)Math.Round(y - sin * (reach + i))] = at > .45 ? 'W' : 'v';
        }
        return canvas;
    }

    /// <summary>Something held behind the back.</summary>
    public Canvas Behind(Canvas person, string thing, int x, int y) => With(new Canvas(Width, Height), thing, x, y).Stamp(person, 0, 0);

    /// <summary>Something held or carried on top of a picture.</summary>
    public Canvas With(Canvas person, string thing, int x, int y, bool flipped = false) => With(person, grids[thing], x, y, flipped);

    Canvas With(Canvas person, Grid thing, int x, int y, bool flipped = false) => person.Stamp(thing, Left + x, Top + y, skin, flipped);
}
