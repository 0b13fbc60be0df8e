using Loom.Drawing;

namespace Tilewake.World;

/// <summary>What the painter of the ground is told. Banks, shores and shadows it finds out by itself, from a tile's neighbours.</summary>
public interface ITileMapView
{
    void SetTile(Vector2Short position, TileLook tile);

    /// <summary>Lays a colour over a tile.</summary>
    void SetCover(Vector2Short position, Color color);

    /// <summary>Whether trees stand on or around a tile: seen from far away they cover it.</summary>
    void SetWood(Vector2Short position, bool isWooded);
}

public sealed class TileMapView(IHost host, Assets assets, IMap map) : ITileMapView, IResetable, IDisposable
{
    IGround? ground;
    TileLook[] looks = [];
    bool[] wooded = [];

    /// <summary>The painted ground of the present world.</summary>
    public IGround Ground
    {
        get
        {
            if (ground is null)
            {
                var size = map.RectPoints;
                ground = host.CreateGround(size.width, size.height, assets.Path("shaders"));
                (looks, wooded) = (new TileLook[size.Points], new bool[size.Points]);
            }
            return ground;
        }
    }

    public void SetTile(Vector2Short position, TileLook tile)
    {
        var painted = Ground;
        int i = position.x + position.y * painted.Width;
        looks[i] = tile;
        painted.Set(position.x, position.y, tile with { Cover = CoverOf(tile.Kind, wooded[i]) });
    }

    // The numbers are those of the ground painter: woods, snowy pines, crags, lone trees and palms
    static byte CoverOf(byte kind, bool isWooded) => kind switch
    {
        18 => 4,
        12 => 5,
        _ when !isWooded => 0,
        14 or 16 => 1,
        13 or 15 => 6,
        10 or 11 => 3,
        8 or 9 => 7,
        _ => 0,
    };

    public void SetCover(Vector2Short position, Color color) => Ground.Cover(position.x, position.y, color);

    public void SetWood(Vector2Short position, bool isWooded)
    {
        int i = position.x + position.y * Ground.Width;
        wooded[i] = isWooded;
        SetTile(position, looks[i]);
    }

    public void Reset()
    {
        ground?.Dispose();
        ground = null;
    }

    public void Dispose() => Reset();
}
