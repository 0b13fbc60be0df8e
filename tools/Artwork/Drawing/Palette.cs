namespace Artwork;

public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Pixel Clear = default;

    public static Pixel Mix(Pixel a, Pixel b, double t)
    {
        byte part(byte x, byte y) => (byte)Math.Round(x + (y - x) * t);
        return new(part(a.R, b.R), part(a.G, b.G), part(a.B, b.B), Math.Max(a.A, b.A));
    }
}

/// <summary>The 47 colours of the game, each with the letter that stands for it in the grids.</summary>
public static class Palette
{
    static readonly Dictionary<char, Pixel> colors = Files.Lines("palette.txt").Where(l => l.Length > 0 && l[0] != '#').ToDictionary(l => l[0], l =>
    {
        int at = l.IndexOf(" #", StringComparison.Ordinal) + 2;
        byte part(int i) => Convert.ToByte(l.Substring(at + i, 2), 16);
        return new Pixel(part(0), part(2), part(4));
    });

    public static Pixel Of(char letter) => letter is '.' or ' ' ? Pixel.Clear : colors[letter];
}
