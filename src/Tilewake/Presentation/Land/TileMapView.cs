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
    const byte Youngest = 7;
    const int FramesPerStep = 3;

    readonly bool[] isLava = [.. assets.Grounds.Select(ground => ground.Sort == GroundSort.Lava)];
    readonly List<Vector2Short> young = [];
    IGround? ground;
    int frame, width;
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
        young.Clear();
        return host.CreateGround(size.width, size.height, assets.Path("shaders"));
    }

    // Must be called before a change, which would otherwise meet the ground of the old world
    void BeginWorld()
    {
        if (isOfOldWorld) Dispose();
        isOfOldWorld = false;
        ground ??= Create();
    }

    int IndexOf(Vector2Short tile) => tile.x + tile.y * width;

    bool IsLava(TileLook tile) => isLava[tile.Kind];

    public void SetTile(Vector2Short position, TileLook tile)
    {
        BeginWorld();
        int i = IndexOf(position);
        if (IsLava(tile))
        {
            bool isNew = !IsLava(looks[i]);
            if (isNew) young.Add(position);
            tile = tile with { Mark = isNew ? Youngest : looks[i].Mark };
        }
        looks[i] = tile;
        Ground.Set(position.x, position.y, tile with { Cover = plants[i] });
    }

    /// <summary>Is called once per frame: new lava spreads over its tile.</summary>
    public void Spread()
    {
        if (young.Count == 0 || ++frame % FramesPerStep != 0) return;
        for (int n = young.Count - 1; n >= 0; n--)
            if (!Grow(young[n])) young.RemoveAt(n);
    }

    // Lets the lava cover more of its tile; false when it has covered all of it, or is gone
    bool Grow(Vector2Short tile)
    {
        ref var look = ref looks[IndexOf(tile)];
        if (!IsLava(look) || look.Mark == 0) return false;
        look = look with { Mark = (byte)(look.Mark - 1) };
        SetTile(tile, look);
        return look.Mark > 0;
    }

    /// <summary>Shows all lava as old. Is called when a world has been painted for the first time.</summary>
    public void Settle()
    {
        foreach (var tile in young)
        {
            ref var look = ref looks[IndexOf(tile)];
            look = look with { Mark = 0 };
            SetTile(tile, look);
        }
        young.Clear();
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
        // When a world ends, its plants go after its map
        if (!map.RectPoints.Contains(position)) return;
        BeginWorld();
        int i = IndexOf(position);
        if (plants[i] == plant) return;
        plants[i] = plant;
        SetTile(position, looks[i]);
    }

    public void Reset()
    {
        isOfOldWorld = true;
        young.Clear();
    }

    public void Dispose()
    {
        ground?.Dispose();
        ground = null;
    }
}
