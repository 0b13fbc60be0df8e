using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Things that fall. The world changes where and when they land, so their flight belongs to the rules: each tells the end of it.
/// </summary>
public abstract class ADropParticleStrategySystem(EParticleEffectType type, ParticleServices services)
    : AParticleStrategy(type, services), IExecuteSystem, IResetable
{
    sealed class ParticleLife
    {
        public readonly Completable OnComplete = new();
        public Vector2 EndPosition;
        public float CompleteTime;
    }

    // Grows under what comes down
    readonly Loom.Drawing.Sprite[] shadow = services.Database.Get(type).Shadow is > 0 and var size
        ? services.Particles.Sprites("shadow")[..size] : [];
    readonly Loom.Drawing.Sprite[][] looks = services.Database.Get(type) is { IsAnimated: true, Sprites: var moving }
        ? [services.Particles.Sprites(moving)]
        : [.. services.Particles.Sprites(services.Database.Get(type).Sprites).Select(look => new[] { look })];
    readonly Stack<ParticleLife> spare = new();
    readonly List<ParticleLife> waitInstantiate = [], processed = [];

    public override ICompletable Play(Vector2 position)
    {
        var life = spare.TryPop(out var used) ? used : new();
        life.EndPosition = position;
        waitInstantiate.Add(life);
        return life.OnComplete;
    }

    public void Execute()
    {
        if (waitInstantiate.Count + processed.Count == 0) return;
        float now = services.Time.Time;
        foreach (var life in waitInstantiate) Emit(life, now);
        processed.AddRange(waitInstantiate);
        waitInstantiate.Clear();
        for (int i = 0; i < processed.Count;)
        {
            var life = processed[i];
            if (now < life.CompleteTime)
            {
                i++;
                continue;
            }
            processed[i] = processed[^1];
            processed.RemoveAt(processed.Count - 1);
            if (Settings.Landing is { } landing) Particles.Add(Particles.Sprites(landing), life.EndPosition, 0.15f);
            life.OnComplete.Invoke();
            spare.Push(life);
        }
    }

    void Emit(ParticleLife life, float now)
    {
        float lifetime = services.Random.Range(Settings.MinLifetime, Settings.MaxLifetime);
        life.CompleteTime = now + lifetime;
        Drop(life.EndPosition, now, lifetime);
        // The others are only seen
        for (int i = 1; i < Settings.Count; i++)
        {
            var beside = new Vector2(Chance(-Settings.Spread, Settings.Spread), Chance(-Settings.Spread, Settings.Spread));
            Drop(life.EndPosition + beside, now + Chance(0, 0.2f), lifetime);
        }
        if (shadow.Length > 0) Particles.Add(shadow, life.EndPosition - new Vector2(0, 0.4f), lifetime);
    }

    void Drop(Vector2 end, float born, float lifetime) => Particles.Add(new(looks[(int)Chance(0, looks.Length - 0.01f)],
        end - new Vector2(0, Settings.Speed * lifetime), new Vector2(0, Settings.Speed), born, lifetime, FrameTime: 0.1f));

    /// <summary>What is in the air when a world ends never lands.</summary>
    public void Reset()
    {
        waitInstantiate.Clear();
        processed.Clear();
    }
}

public sealed class RainDropParticleStrategySystem(ParticleServices services, TileTraces traces, IMap map)
    : ADropParticleStrategySystem(EParticleEffectType.Rain, services)
{
    const int Reach = 2;

    /// <summary>The land is dark where it rains, and for a moment longer.</summary>
    public override ICompletable Play(Vector2 position)
    {
        var middle = position.RoundVector2Short();
        for (int y = -Reach; y <= Reach; y++)
            for (int x = -Reach; x <= Reach; x++)
                if (middle + new Vector2Short(x, y) is var tile && x * x + y * y <= Reach * Reach && map.RectPoints.Contains(tile))
                    traces.Rain(tile);
        return base.Play(position);
    }
}

public sealed class PlantSeedDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.PlantSeeds, services);

public sealed class SnowDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.Snow, services);

public sealed class FlyFireDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.FlyFire, services);

public sealed class GrenadeDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.Grenade, services);

public sealed class NapalmDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.NapalmBomb, services);

public sealed class BombDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.MegaBomb, services);

public sealed class FlyLavaDropParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.FlyLava, services);

public sealed class FlyAcidParticleStrategySystem(ParticleServices services)
    : ADropParticleStrategySystem(EParticleEffectType.FlyAcid, services);
