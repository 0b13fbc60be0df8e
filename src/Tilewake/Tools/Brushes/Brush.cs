namespace Tilewake.Tools;

/// <summary>The shape a tool paints with, up to 64 cells wide; row 0 is the lowest. Once built it is shared and not changed.</summary>
public sealed class Brush
{
    readonly ulong[] lines;

    public Brush(int height, int width, bool fillAll)
    {
        (Height, Width, lines) = ((short)height, (short)width, new ulong[height]);
        if (!fillAll) return;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) Fill(x, y);
    }

    public short Height { get; }
    public short Width { get; }

    /// <summary>Where it lies round the touched tile: odd sizes centred, even ones a tile further down and left.</summary>
    public RectPoints Rect => new(-(Width / 2), -(Height / 2), Width, Height);

    public void Fill(int x, int y) => lines[y] |= 1ul << x;
    public bool IsFilled(int x, int y) => (lines[y] >> x & 1) != 0;
}
