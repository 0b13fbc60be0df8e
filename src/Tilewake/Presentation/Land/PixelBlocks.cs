using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// The colours that lie over single tiles: scorch under glow under flash. A tile is coloured anew when one of them changed.
/// </summary>
public sealed class TileColors(ITileMapView view, ILookDatabase look, IColorsDatabase colors, ITileFireDistributionDatabase fires)
{
    byte[] burnt = [], fire = [], blink = [];
    TileSet changed = new(0, 0);
    int width;

    public void Initialize(int width, int height)
    {
        this.width = width;
        (burnt, fire, blink) = (new byte[width * height], new byte[width * height], new byte[width * height]);
        changed = new(width, height);
    }

    public void SetBurnt(Vector2Short tile, byte strength) => Set(burnt, tile, strength);
    public void SetFire(Vector2Short tile, byte strength) => Set(fire, tile, strength);
    public void SetBlink(Vector2Short tile, byte strength) => Set(blink, tile, strength);

    void Set(byte[] values, Vector2Short tile, byte value)
    {
        ref byte old = ref values[tile.x + tile.y * width];
        if (old == value) return;
        old = value;
        changed.Add(tile);
    }

    public void Apply()
    {
        foreach (var tile in changed)
        {
            int i = tile.x + tile.y * width;
            // The brighter a fire, the more of its second colour
            var glow = Color.Lerp(colors.Fire1Color, colors.Fire2Color, fire[i] / 255f).WithAlpha(fire[i] / 255f);
            view.SetCover(tile, Over(Over(fires.BurntColor.WithAlpha(burnt[i] / 255f), glow),
                look.Flash.WithAlpha(look.Flash.a * blink[i] / 255f)));
        }
        changed.Clear();
    }

    static Color Over(Color under, Color over)
    {
        float alpha = over.a + under.a * (1 - over.a);
        return alpha <= 0 ? Color.clear : Color.Lerp(under, over, over.a / alpha).WithAlpha(alpha);
    }
}

/// <summary>Draws one value of the tiles over the ground, and is asked for it like for any other effect.</summary>
public interface IPixelBlocksProcessor
{
    void Process();
}

/// <summary>Makes the overlays for each world, and once a frame lets them work.</summary>
public sealed class BlocksInitializeSystem(IMap map, TileColors colors, IEnumerable<IPixelBlocksProcessor> processors)
    : IInitializeSystem, IExecuteSystem
{
    readonly IPixelBlocksProcessor[] processors = [.. processors];

    public void Initialize() => colors.Initialize(map.RectPoints.width, map.RectPoints.height);

    public void Execute()
    {
        foreach (var processor in processors) processor.Process();
        colors.Apply();
    }
}

/// <summary>Burning tiles glow, each with a strength of its own.</summary>
public sealed class SingleFirePixelBlocksProcessor(TileColors colors) : IUseParticleStrategy, ISystem
{
    public EParticleEffectType ParticleType => EParticleEffectType.Fire;

    public ICompletable Play(Vector2 position)
    {
        var tile = position.ToVector2Short();
        colors.SetFire(tile, (byte)(70 + RandomGenerator.FromIndex(1, (uint)(tile.x + tile.y * 4096)).NextInt(0, 60)));
        return Completable.Empty;
    }

    public void Stop(Vector2 position) => colors.SetFire(position.ToVector2Short(), 0);
}

/// <summary>Burnt ground is as dark as it is burnt.</summary>
public sealed class SingleBurntPixelBlocksProcessor(TileColors colors, IMap map) : IUseParticleStrategy, ISystem
{
    public EParticleEffectType ParticleType => EParticleEffectType.Burnt;

    public ICompletable Play(Vector2 position)
    {
        var tile = position.ToVector2Short();
        colors.SetBurnt(tile, (byte)(map.Burnts.Get(tile) * 2.2f));
        return Completable.Empty;
    }

    public void Stop(Vector2 position) => colors.SetBurnt(position.ToVector2Short(), 0);
}

/// <summary>A changed tile flashes and fades within twelve frames.</summary>
public sealed class SingleBlinkPixelBlocksProcessor(TileColors colors)
    : IUseParticleStrategy, IPixelBlocksProcessor, ISystem, IDisposeSystem
{
    const int FadeValue = 25;

    readonly List<(Vector2Short Tile, int Strength)> flashes = [];

    public EParticleEffectType ParticleType => EParticleEffectType.TileChange;

    public ICompletable Play(Vector2 position)
    {
        flashes.Add((position.ToVector2Short(), 255));
        return Completable.Empty;
    }

    public void Stop(Vector2 position) { }

    public void Process()
    {
        int kept = 0;
        for (int i = 0; i < flashes.Count; i++)
        {
            var (tile, strength) = flashes[i];
            colors.SetBlink(tile, (byte)strength);
            if (strength > 0) flashes[kept++] = (tile, Math.Max(strength - FadeValue, 0));
        }
        flashes.RemoveRange(kept, flashes.Count - kept);
    }

    public void Dispose() => flashes.Clear();
}
