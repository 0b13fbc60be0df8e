using Loom.Drawing;

namespace Tilewake.Outside;

/// <summary>
/// Shows the ground. Only the look of each tile is set: the view finds banks and shores by itself, from the neighbours of a tile.
/// </summary>
public interface ITileMapView
{
    void SetTile(Vector2Short position, TileLook tile);

    /// <summary>Whether a tile throws a shadow on the one south of it.</summary>
    void SetShadow(Vector2Short position, bool isShown);

    /// <summary>Which plant stands on a tile, for the far view.</summary>
    void SetCover(Vector2Short position, byte plant);
}
