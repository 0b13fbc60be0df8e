namespace Loom.Drawing;

/// <summary>What the picture needs to know about a tile: its kind, a rare mark on it, and what covers it when seen from far away.</summary>
/// <param name="ShadowTile">It throws a shadow on what lies south of it.</param>
public readonly record struct TileLook(byte Kind, byte Mark = 0, byte Cover = 0, bool ShadowTile = false);

/// <summary>
/// The painted ground of a tile map. A host with a graphics card paints it with the shaders of the folder it was made from;
/// changes cost nothing until the next drawing.
/// </summary>
public interface IGround : IDisposable
{
    int Width { get; }
    int Height { get; }

    void Set(int x, int y, TileLook look);

    /// <summary>Lays a colour over a tile (burnt soil, glow, blink); clear takes it away.</summary>
    void Cover(int x, int y, Color color);

    /// <param name="center">The world point in the middle of the canvas; the centre of tile (x, y) is the point (x, y).</param>
    /// <param name="pixelsPerTile">Whole steps of 16 in the near view, any size below 16 in the far view.</param>
    void Draw(ICanvas canvas, Vector2 center, float pixelsPerTile, double time);
}
