/*
 * Reads the colours from palette.txt once and turns letters into pixels by lookup. The implicit
 * conversion lets a letter stand wherever a Pixel is expected, so drawing code can use letters and
 * mixed colours side by side.
 */
namespace Artwork.Drawing;

public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Pixel Clear = default;

    public static Pixel Mix(Pixel a, Pixel b, double t)
    {
        // Adding 0.5 before Floor rounds to the nearest: from 10 to 20 at .25 gives 12.5, stored
        // as 13.
        byte part(byte x, byte y) => (byte)Math.Floor(x + (y - x) * t + 0.5);
        // Alpha is the larger of the two, not a blend.
        return new(part(a.R, b.R), part(a.G, b.G), part(a.B, b.B), Math.Max(a.A, b.A));
    }

    public static Pixel Mix(char a, char b, double t) => Mix(Palette.Of(a), Palette.Of(b), t);

    public int DifferenceTo(Pixel other)
    {
        static int square(int x) => x * x;
        return square(R - other.R) + square(G - other.G) + square(B - other.B) + square(A - other.A);
    }

    public static implicit operator Pixel(char letter) => Palette.Of(letter);
}

public sealed record PaletteColor(char Letter, string Name, Pixel Color);

/// <summary>The colours of the game, each with the letter that stands for it in the grids and wherever a pixel is asked for.</summary>
public static class Palette
{
    public static readonly PaletteColor[] All = [.. Files.Lines("palette.txt").Where(l => l.Length > 0 && l[0] != '#').Select(l =>
    {
        string[] words = l.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        int rgb = Convert.ToInt32(words[2][1..], 16);
        return new PaletteColor(l[0], words[1], new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb));
    })];

    /// <summary>
    /// Must stay below All, since static fields are filled in textual order. A letter listed twice
    /// throws here.
    /// </summary>
    static readonly Dictionary<char, Pixel> colors = All.ToDictionary(c => c.Letter, c => c.Color);

    public static Pixel Of(char letter) => letter is '.' or ' ' ? Pixel.Clear : colors[letter];
}
