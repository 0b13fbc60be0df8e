using Loom.Drawing;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Lets snow come and go slowly in the picture. The rules change a tile at once, and frost turns grass into bare ground before snow lies on
/// it. Here snow grows over the ground that was seen last, and melts from the ground of now. No rule depends on it.
/// </summary>
public sealed class SnowDrifts(Assets assets)
{
    // How much snow lies on a tile, in eighths
    const byte Rime = 3, Full = 8;
    const int FramesPerStep = 5;

    struct Drift
    {
        public byte Kind, Ground, Snow;     // Ground: the kind that is seen where no snow lies
        public bool IsFrosted;              // its grass has died of frost, and is shown as grass with rime
    }

    readonly byte[] snowOn = [.. assets.SnowOnGround];
    readonly List<Vector2Short> shown = [];
    Drift[] drifts = [];
    TileSet changing = new(0);
    int width, frame;

    public void Initialize(int width, int height)
    {
        this.width = width;
        drifts = new Drift[width * height];
        changing = new(width);
    }

    ref Drift Of(Vector2Short tile) => ref drifts[tile.x + tile.y * width];

    bool IsSnow(byte kind) => kind > 0 && snowOn[kind] == kind;

    byte Wanted(in Drift drift) => IsSnow(drift.Kind) ? Full : drift.IsFrosted ? Rime : (byte)0;

    /// <summary>Is called before the grass of a tile dies of frost: rime is shown on it until the ground changes again.</summary>
    public void Freeze(Vector2Short tile) => Of(tile).IsFrosted = true;

    /// <summary>Is called before a tile is shown as another kind of ground.</summary>
    public void Change(Vector2Short tile, byte kind)
    {
        ref var drift = ref Of(tile);
        if (drift.Kind == kind) return;
        bool isSameLand = snowOn[drift.Kind] == snowOn[kind] && snowOn[kind] > 0;
        drift.IsFrosted &= isSameLand && !IsSnow(kind) && drift.Kind == drift.Ground;
        drift.Kind = kind;
        if (!IsSnow(kind) && !drift.IsFrosted) drift.Ground = kind;
        if (isSameLand) changing.Add(tile);
        else drift.Snow = Wanted(drift);
    }

    /// <summary>What is seen of a tile at the moment.</summary>
    public TileLook Show(Vector2Short tile, TileLook look)
    {
        var drift = Of(tile);
        if (drift.Snow == Wanted(drift) && !drift.IsFrosted) return look;
        return look with { Kind = drift.Ground, Mark = 0, Snow = Math.Min(drift.Snow, (byte)(Full - 1)) };
    }

    /// <summary>Is called once per frame. Returns the tiles on which a little snow has fallen or melted.</summary>
    public List<Vector2Short> Step()
    {
        shown.Clear();
        if (changing.Count == 0 || ++frame % FramesPerStep != 0) return shown;
        changing.CopyTo(shown);
        foreach (var tile in shown)
        {
            ref var drift = ref Of(tile);
            drift.Snow = (byte)(drift.Snow + Math.Sign(Wanted(drift) - drift.Snow));
            if (drift.Snow == Wanted(drift)) changing.Remove(tile);
        }
        return shown;
    }
}
