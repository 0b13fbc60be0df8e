using Loom.Drawing;
using Loom.Frames;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

public interface ITraceView
{
    /// <summary>Shows what lies over a tile for a while: soot, fire, rain or light.</summary>
    void SetTrace(Vector2Short position, TileTrace trace);
}

public sealed class TileMapView(IHost host, Assets assets, IMap map) : ITileMapView, ITraceView, IResetable, IDisposable
{
    IGround? ground;
    int width;
    bool isOfOldWorld;
    TileLook[] looks = [];
    byte[] plants = [];

    /// <summary>
    /// The painted ground. After a change of worlds the old one stays visible until the first tile of the new one is painted.
    /// </summary>
    public IGround Ground => ground ??= Create();

    /// <summary>False only until the first world starts.</summary>
    public bool IsPainted => ground is not null;

    IGround Create()
    {
        var size = map.RectPoints;
        width = size.width;
        looks = new TileLook[size.Points];
        plants = new byte[size.Points];
        return host.CreateGround(size.width, size.height, assets.Path("shaders"));
    }

    // Must be called before each change of the ground, or it would change the ground of the old world
    void BeginWorld()
    {
        if (isOfOldWorld) Dispose();
        isOfOldWorld = false;
        ground ??= Create();
    }

    int IndexOf(Vector2Short tile) => tile.x + tile.y * width;

    public void SetTile(Vector2Short position, TileLook tile)
    {
        BeginWorld();
        int i = IndexOf(position);
        looks[i] = tile;
        Ground.Set(position.x, position.y, tile with { Cover = plants[i] });
    }

    public void SetShadow(Vector2Short position, bool isShown)
    {
        BeginWorld();
        int i = IndexOf(position);
        if (looks[i].ShadowTile != isShown) SetTile(position, looks[i] with { ShadowTile = isShown });
    }

    public void SetTrace(Vector2Short position, TileTrace trace)
    {
        BeginWorld();
        Ground.Trace(position.x, position.y, trace);
    }

    public void SetCover(Vector2Short position, byte plant)
    {
        // When a world ends, its plants are removed only after its map, which has no tiles then
        if (!map.RectPoints.Contains(position)) return;
        BeginWorld();
        int i = IndexOf(position);
        if (plants[i] == plant) return;
        plants[i] = plant;
        SetTile(position, looks[i]);
    }

    public void Reset() => isOfOldWorld = true;

    public void Dispose()
    {
        ground?.Dispose();
        ground = null;
    }
}
