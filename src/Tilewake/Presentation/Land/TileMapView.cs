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

    readonly List<Vector2Short> young = [];
    IGround? ground;
    int frame;
    bool isOfOldWorld;
    TileLook[] looks = [];
    bool[] wooded = [];

    /// <summary>
    /// The painted ground. After a change of worlds the old one stays visible until the first tile of the new one is painted.
    /// </summary>
    public IGround Ground => ground ??= Create();

    IGround Create()
    {
        var size = map.RectPoints;
        (looks, wooded) = (new TileLook[size.Points], new bool[size.Points]);
        young.Clear();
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
        if (IsLava(tile.Kind))
        {
            bool isNew = !IsLava(looks[i].Kind);
            if (isNew) young.Add(position);
            tile = tile with { Mark = isNew ? Youngest : looks[i].Mark };
        }
        looks[i] = tile;
        painted.Set(position.x, position.y, tile with { Cover = CoverOf(tile.Kind, wooded[i]) });
    }

    static bool IsLava(byte kind) => kind is 4 or 5 or 6;

    /// <summary>Is called once per frame: new lava spreads over its tile.</summary>
    public void Spread()
    {
        if (young.Count == 0 || ++frame % FramesPerStep != 0) return;
        for (int n = young.Count - 1; n >= 0; n--)
        {
            ref var look = ref looks[young[n].x + young[n].y * Ground.Width];
            bool isYoung = IsLava(look.Kind) && look.Mark > 0;
            if (isYoung) look = look with { Mark = (byte)(look.Mark - 1) };
            if (isYoung) SetTile(young[n], look);
            if (!isYoung || look.Mark == 0) young.RemoveAt(n);
        }
    }

    /// <summary>Shows all lava as old. Is called when a world has been painted for the first time.</summary>
    public void Settle()
    {
        foreach (var tile in young)
        {
            ref var look = ref looks[tile.x + tile.y * Ground.Width];
            look = look with { Mark = 0 };
            SetTile(tile, look);
        }
        young.Clear();
    }

    // The kinds of cover that the ground's shaders know: woods, snowy pines, crags, lone trees and palms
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
