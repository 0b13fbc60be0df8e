namespace Artwork.World;

/// <summary>What all creatures do on the spot, made from the picture in which they stand.</summary>
public static class Stances
{
    /// <summary>An animal that rests, grazes and attacks.</summary>
    public static void AddTo(Atlas atlas, string name, Canvas standing, Canvas running, int column)
    {
        AddRest(atlas, $"{name}/rest-side", standing, column);
        for (int i = 0; i < 2; i++) atlas.AddStep($"{name}/graze/{i}", Graze(standing, 2 + i), column);
        // Crouches, leaps and bites
        Canvas[] attack = [BreatheOut(BreatheOut(standing)), running, Graze(standing, 2)];
        foreach (var (i, picture) in attack.Index()) atlas.AddStep($"{name}/attack/{i}", picture, column);
    }

    /// <summary>Breathes in and out.</summary>
    public static void AddRest(Atlas atlas, string name, Canvas standing, int column)
    {
        atlas.AddStep(name + "/0", standing, column);
        atlas.AddStep(name + "/1", BreatheOut(standing), column);
    }

    // All above the chest sinks by a pixel
    static Canvas BreatheOut(Canvas standing)
    {
        int height = standing.Trimmed(out _, out int top).Height, chest = top + height * 62 / 100;
        return new Canvas(standing.Width, standing.Height).Paint((x, y, _) => standing[x, y > chest ? y : y - 1]);
    }

    // The head is down at the grass, and the shoulders with it
    static Canvas Graze(Canvas standing, int down)
    {
        int foot = standing.Trimmed(out _, out int top).Height + top, shoulder = standing.Width * 64 / 100;
        var bent = new Canvas(standing.Width, foot).Paint((x, y, _) => standing[x, x < shoulder ? y : y - down]);
        // The outline goes on over the neck and below the chin, and no half of an ear is left behind
        return bent.Copy().Paint((x, y, color) =>
        {
            bool isEdge = x == shoulder - 1 && bent.IsClear(shoulder, y);
            return isEdge && bent.IsClear(x - 1, y) ? Pixel.Clear : color.A > 0 && (isEdge || y == foot - 1) ? 'K' : color;
        });
    }
}
