using Loom.Drawing;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// What lies over the ground for a while: soot, fire, rain, and the light on ground that has changed. Each value moves step by step
/// towards the state of the world, so fire grows over a tile and soot fades slowly. The simulation doesn't depend on it.
/// </summary>
public sealed class TileTraces(ITraceView view)
{
    // How much of 255 a value changes per step; there are 15 steps per second
    const int FramesPerStep = 2, FireGrows = 32, FireDies = 20, SootGrows = 40, SootHeals = 1, SootVanishes = 20,
        RainComes = 40, RainDries = 10, LightFades = 34;
    const int RainSteps = 12;

    // So much new soot at once comes from an explosion or a lightning
    const int Blast = 60;

    // Soot is shown in coarse levels, so that a burnt land isn't repainted in every step
    const int SootMask = 0xF8;

    struct Trace
    {
        public byte Soot, WantedSoot, Fire, WantedFire, Rain, RainSteps, Light;
        public bool IsHealed;

        public readonly TileTrace Look => new((byte)(Soot & SootMask), Fire, Rain, Light);
    }

    Trace[] traces = [];
    TileSet moving = new(0);
    int width, frame;

    public void Initialize(int width, int height)
    {
        this.width = width;
        traces = new Trace[width * height];
        moving = new(width);
    }

    ref Trace Of(Vector2Short tile) => ref traces[tile.x + tile.y * width];

    ref Trace Wake(Vector2Short tile)
    {
        moving.Add(tile);
        return ref Of(tile);
    }

    public void SetSoot(Vector2Short tile, byte strength)
    {
        ref var trace = ref Wake(tile);
        trace.WantedSoot = strength;
        if (strength > 0) trace.IsHealed = false;
        if (strength - trace.Soot <= Blast) return;
        // After an explosion or a lightning the soot is there at once. If it grew, the bare ground would be seen first
        trace.Soot = strength;
        view.SetTrace(tile, trace.Look);
    }

    public void SetFire(Vector2Short tile, byte strength) => Wake(tile).WantedFire = strength;

    /// <summary>How brightly the fire on the tile is shown, up to 255.</summary>
    public byte Glow(Vector2Short tile) => Of(tile).Fire;

    /// <summary>Lets the tile glow as if it burned; the glow begins to fade at once.</summary>
    public void Scorch(Vector2Short tile) => Wake(tile).Fire = byte.MaxValue;

    /// <summary>Lets the soot of the tile vanish quickly.</summary>
    public void Heal(Vector2Short tile)
    {
        ref var trace = ref Wake(tile);
        trace.WantedSoot = 0;
        trace.IsHealed = true;
    }

    /// <summary>Shows that the ground has changed, by a light that begins to fade at once.</summary>
    public void LightUp(Vector2Short tile) => Wake(tile).Light = byte.MaxValue;

    /// <summary>Darkens the ground under a drop of rain, until a moment after the last one.</summary>
    public void Rain(Vector2Short tile) => Wake(tile).RainSteps = RainSteps;

    public void Execute()
    {
        if (frame++ % FramesPerStep != 0) return;
        for (int i = moving.Count - 1; i >= 0; i--)
        {
            var tile = moving[i];
            ref var trace = ref Of(tile);
            var before = trace.Look;
            if (!Step(ref trace)) moving.Remove(tile);
            if (trace.Look != before) view.SetTrace(tile, trace.Look);
        }
    }

    /// <returns>Whether any value still changes.</returns>
    static bool Step(ref Trace trace)
    {
        trace.Fire = Towards(trace.Fire, trace.WantedFire, FireGrows, FireDies);
        trace.Soot = Towards(trace.Soot, trace.WantedSoot, SootGrows, trace.IsHealed ? SootVanishes : SootHeals);
        trace.Rain = Towards(trace.Rain, trace.RainSteps > 0 ? byte.MaxValue : (byte)0, RainComes, RainDries);
        trace.Light = Towards(trace.Light, 0, 0, LightFades);
        if (trace.RainSteps > 0) trace.RainSteps--;
        return trace.Fire != trace.WantedFire || trace.Soot != trace.WantedSoot || trace.Rain + trace.RainSteps + trace.Light > 0;
    }

    static byte Towards(byte value, byte wanted, int up, int down) =>
        (byte)(value < wanted ? Math.Min(value + up, wanted) : Math.Max(value - down, wanted));
}

/// <summary>Creates the traces for each world and updates them.</summary>
public sealed class BlocksInitializeSystem(IMap map, TileTraces traces) : IInitializeSystem, IExecuteSystem
{
    public void Initialize() => traces.Initialize(map.RectPoints.width, map.RectPoints.height);
    public void Execute() => traces.Execute();
}

/// <summary>Shows burning tiles: the hotter the fire, the brighter.</summary>
public sealed class SingleFirePixelBlocksProcessor(TileTraces traces, IMap map) : IUseParticleStrategy
{
    const int Least = 110, Hot = 60;

    public EParticleEffectType ParticleType => EParticleEffectType.Fire;

    /// <summary>How brightly a fire of this strength is shown, up to 255.</summary>
    public static byte Strength(int fire) => fire <= 0 ? (byte)0 : (byte)(Least + (byte.MaxValue - Least) * Math.Min(fire, Hot) / Hot);

    public void Play(Vector2 position)
    {
        var tile = position.ToVector2Short();
        traces.SetFire(tile, Strength(map.Fires.Get(tile)));
    }

    public void Stop(Vector2 position) => traces.SetFire(position.ToVector2Short(), 0);
}

/// <summary>
/// Darkens burnt ground as much as it is burnt, except for liquids. It is called with every step of a fire, so it also updates the fire's
/// brightness.
/// </summary>
public sealed class SingleBurntPixelBlocksProcessor(TileTraces traces, IMap map, ITileLayersService layers) : IUseParticleStrategy
{
    const float Darkness = 3.2f;

    public EParticleEffectType ParticleType => EParticleEffectType.Burnt;

    public void Play(Vector2 position)
    {
        var tile = position.ToVector2Short();
        if (layers.IsLiquidLayer(map.TileTypes.Get(tile))) traces.Heal(tile);
        else traces.SetSoot(tile, (byte)Math.Min(map.Burnts.Get(tile) * Darkness, byte.MaxValue));
        traces.SetFire(tile, SingleFirePixelBlocksProcessor.Strength(map.Fires.Get(tile)));
    }

    public void Stop(Vector2 position) => traces.SetSoot(position.ToVector2Short(), 0);
}

/// <summary>Ground that has changed lights up for a moment, unless it burns, or is now lava or the dry bed of a lake or sea.</summary>
public sealed class SingleBlinkPixelBlocksProcessor(TileTraces traces, IMap map, ITileLayersService layers) : IUseParticleStrategy
{
    public EParticleEffectType ParticleType => EParticleEffectType.TileChange;

    public void Play(Vector2 position)
    {
        var tile = position.ToVector2Short();
        if (map.Fires.Has(tile)) return;
        var type = map.TileTypes.Get(tile);
        if (!map.Burnts.Has(tile) || layers.IsLiquidLayer(type)) traces.Heal(tile);
        if (!layers.IsLavaLayer(type) && !layers.IsWaterGroundLayer(type)) traces.LightUp(tile);
    }

    public void Stop(Vector2 position) { }
}
