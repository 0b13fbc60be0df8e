using Loom.Drawing;

namespace Tilewake.Outside;

/// <summary>What the painter of the ground is told. Banks and shores it finds out by itself, from a tile's neighbours.</summary>
public interface ITileMapView
{
    void SetTile(Vector2Short position, TileLook tile);

    /// <summary>Whether a tile throws a shadow on the one south of it.</summary>
    void SetShadow(Vector2Short position, bool isShown);

    /// <summary>Whether trees stand on or around a tile: seen from far away they cover it.</summary>
    void SetWood(Vector2Short position, bool isWooded);
}
