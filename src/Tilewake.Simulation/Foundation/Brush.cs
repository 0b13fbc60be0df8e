using System.Text;

namespace Tilewake.Foundation;

/// <summary>The shape a tool paints with, up to 64 cells wide; row 0 is the lowest. Once built it is shared and not changed.</summary>
public sealed class Brush
{
    readonly ulong[] lines;

    public Brush(int height, int width, bool fillAll)
    {
        Height = (short)height;
        Width = (short)width;
        lines = new ulong[height];
        if (!fillAll) return;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) Fill(x, y);
    }

    public short Height { get; }
    public short Width { get; }

    public void Fill(int x, int y) => lines[y] |= 1ul << x;
    public bool IsFilled(int x, int y) => (lines[y] >> x & 1) != 0;

    /// <summary>For debugging: "#" for each filled cell, the lowest row first.</summary>
    public override string ToString()
    {
        var text = new StringBuilder();
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++) text.Append(IsFilled(x, y) ? '#' : '-');
            text.Append("\r\n");
        }
        return text.ToString();
    }
}
