namespace Loom.Drawing;

/// <summary>What the picture needs to know about a tile.</summary>
/// <param name="Mark">The number of a small thing that lies or grows on it, such as a flower or a shell; 0 for none.</param>
/// <param name="Cover">The plant that is painted on it in the far view; 0 for none.</param>
/// <param name="ShadowTile">Whether the tile throws a shadow on what lies south of it.</param>
public readonly record struct TileLook(byte Kind, byte Mark = 0, byte Cover = 0, bool ShadowTile = false);

/// <summary>What lies over a tile for a while, each from 0 for nothing to 255.</summary>
/// <param name="Fire">How strongly it burns. Where burning ground ends, a bright line runs.</param>
/// <param name="Light">How lately it has become another kind of ground: it lights up for a moment.</param>
public readonly record struct TileTrace(byte Soot, byte Fire, byte Rain, byte Light);

/// <summary>
/// The painted ground of a tile map. A host with a graphics card paints it with the shaders of the folder it was made from;
/// changes cost nothing until the next drawing.
/// </summary>
public interface IGround : IDisposable
{
    /// <summary>
    /// How many art pixels a tile is wide and high in the near view; in the far view it has fewer. An art pixel is a pixel of the drawn
    /// pictures.
    /// </summary>
    const float ArtPixels = 16;

    int Width { get; }
    int Height { get; }

    void Set(int x, int y, TileLook look);

    void Trace(int x, int y, TileTrace trace);

    /// <param name="center">The world point in the middle of the canvas; the centre of tile (x, y) is the point (x, y).</param>
    /// <param name="pixelsPerTile">Multiples of <see cref="ArtPixels"/> in the near view, any smaller size in the far view.</param>
    void Draw(ICanvas canvas, Vector2 center, float pixelsPerTile, double time);
}
