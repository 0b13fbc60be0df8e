using Loom.Drawing;
using Loom.Frames;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

public interface ITraceView
{
    /// <summary>Shows what lies over a tile for a while.</summary>
    void SetTrace(Vector2Short position, TileTrace trace);
}

public sealed class TileMapView(IHost host, Assets assets, IMap map) : ITileMapView, ITraceView, IResetable, IDisposable
{
    IGround? ground;
    bool isOfOldWorld;
    TileLook[] looks = [];
    bool[] wooded = [];

    /// <summary>The painted ground. That of the old world stays in sight until the new one is painted.</summary>
    public IGround Ground => ground ??= Create();

    IGround Create()
    {
        var size = map.RectPoints;
        (looks, wooded) = (new TileLook[size.Points], new bool[size.Points]);
        return host.CreateGround(size.width, size.height, assets.Path("shaders"));
    }

    IGround Take()
    {
        if (isOfOldWorld) Dispose();
        isOfOldWorld = false;
        return Ground;
    }

    public void SetTile(Vector2Short position, TileLook tile)
    {
        var painted = Take();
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

    public void SetShadow(Vector2Short position, bool isShown)
    {
        int i = position.x + position.y * Take().Width;
        if (looks[i].ShadowTile != isShown) SetTile(position, looks[i] with { ShadowTile = isShown });
    }

    public void SetTrace(Vector2Short position, TileTrace trace) => Take().Trace(position.x, position.y, trace);

    public void SetWood(Vector2Short position, bool isWooded)
    {
        int i = position.x + position.y * Take().Width;
        wooded[i] = isWooded;
        SetTile(position, looks[i]);
    }

    public void Reset() => isOfOldWorld = true;

    public void Dispose()
    {
        ground?.Dispose();
        ground = null;
    }
}
