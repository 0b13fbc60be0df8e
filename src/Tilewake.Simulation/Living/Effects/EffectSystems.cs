using Serilog;
using Tilewake.Frame;

namespace Tilewake.Living;

/// <summary>What one type of effect does to its owner; the same object serves all effects of its type.</summary>
public interface IEffect
{
    EEffectType Type { get; }
}

public interface IEffectAppliable
{
    void Apply(EffectEntity effect, GameEntity owner);
    void End(EffectEntity effect, GameEntity owner);
}

public interface IEffectExecutable
{
    /// <summary>Called in each frame while the effect lasts; if it has a NextTick, only when that time is over.</summary>
    void Execute(EffectEntity effect, GameEntity owner);

    /// <summary>False when there is nothing to do for this owner after the start.</summary>
    bool WorksOn(GameEntity owner);
}

public interface IEffectImplRepository
{
    IEffect Get(EEffectType type);
}

public sealed class EffectImplRepository : IEffectImplRepository
{
    // By type. Get is called for every effect in every frame, and a dictionary would box the key each time until the JIT has optimised it
    readonly IEffect?[] byType = new IEffect?[Enum.GetValues<EEffectType>().Length];

    public EffectImplRepository(IEnumerable<IEffect> effects)
    {
        foreach (var effect in effects)
        {
            ref var place = ref byType[(int)effect.Type];
            if (place is not null) throw new InvalidOperationException($"[EffectImplRepository] Effect with type {effect.Type} duplicated");
            place = effect;
        }
    }

    public IEffect Get(EEffectType type) => byType[(int)type]
        ?? throw new KeyNotFoundException($"[EffectImplRepository] No effect implementation for type {type}");
}

public interface IEffectApplyRuleService
{
    bool Match(EffectEntity effect);
}

/// <summary>
/// Rejects effects for what can't have them (owners in assets/tables/effects.json), burning for owners that are immune to fire, hunger for
/// units that eat nothing, and fire and plague for units that are safe.
/// </summary>
public sealed class EffectApplyRuleService(IEffectService effects, GameContext game, IUnitSettingsDatabase units,
    IEffectVariablesDatabase variables) : IEffectApplyRuleService
{
    public bool Match(EffectEntity effect)
    {
        var type = effect.effectType.Value;
        return game.GetEntityWithUid(effect.owner.Uid) is { } owner && variables.Get(type).CanBelongTo(owner) && type switch
        {
            EEffectType.Burning => !owner.isSafe && !effects.HasEffect(effect.owner.Uid, EEffectType.FireImmune),
            EEffectType.Hunger => units.Get(owner.objectType.Value).Eats,
            EEffectType.Plague => !owner.isSafe,
            _ => true,
        };
    }
}

/// <summary>Starts the new effects that the rules allow, and destroys the others.</summary>
public sealed class ApplyEffectSystem(EffectContext context, GameContext game, IEffectVariablesDatabase variables,
    IEffectApplyRuleService rules, IEffectImplRepository effects) : IExecuteSystem
{
    readonly Group<EffectEntity> waiting =
        context.GetGroup(EffectMatcher.AllOf(EffectMatcher.Apply, EffectMatcher.Owner)
            .NoneOf(EffectMatcher.Applied, EffectMatcher.Destroyed));

    public void Execute()
    {
        foreach (var effect in waiting)
        {
            if (game.GetEntityWithUid(effect.owner.Uid) is not { } owner || !rules.Match(effect))
            {
                effect.isDestroyed = true;
                continue;
            }
            effect.isApplied = true;
            try { Begin(effect, owner); }
            catch (Exception e)
            {
                Log.Error(e, "[ApplyEffectSystem] {Effect} on {Owner} failed and ends", effect.effectType.Value, owner);
                effect.isDestroyed = true;
            }
        }
    }

    void Begin(EffectEntity effect, GameEntity owner)
    {
        if (variables.IsFlag(effect.effectType.Value)) return;
        var implementation = effects.Get(effect.effectType.Value);
        (implementation as IEffectAppliable)?.Apply(effect, owner);
        effect.isExecutable = implementation is IEffectExecutable executable && executable.WorksOn(owner);
    }
}

/// <summary>Marks new effects as ready to start, but destroys a second one of a type that an owner can have only once.</summary>
public sealed class UniqueEffectFilterSystem(EffectContext context, IEffectVariablesDatabase variables, IEffectService effects)
    : IExecuteSystem
{
    readonly Group<EffectEntity> asked =
        context.GetGroup(EffectMatcher.AllOf(EffectMatcher.EffectType, EffectMatcher.Owner)
            .NoneOf(EffectMatcher.Apply, EffectMatcher.Destroyed));

    public void Execute()
    {
        foreach (var effect in asked)
        {
            var type = effect.effectType.Value;
            if (variables.Get(type).IsUnique && effects.HasEffect(effect.owner.Uid, type)) effect.isDestroyed = true;
            else effect.isApply = true;
        }
    }
}

public sealed class ExecuteEffectSystem(EffectContext context, GameContext game, IEffectImplRepository effects, ITimeProvider time)
    : IExecuteSystem
{
    readonly Group<EffectEntity> running =
        context.GetGroup(EffectMatcher.AllOf(EffectMatcher.Executable, EffectMatcher.Applied).NoneOf(EffectMatcher.Destroyed));

    public void Execute()
    {
        foreach (var effect in running)
        {
            if (IsWaiting(effect)) continue;
            if (game.GetEntityWithUid(effect.owner.Uid) is not { } owner)
            {
                effect.isDestroyed = true;
                continue;
            }
            try { ((IEffectExecutable)effects.Get(effect.effectType.Value)).Execute(effect, owner); }
            catch (Exception e)
            {
                Log.Error(e, "[ExecuteEffectSystem] {Effect} on {Owner} failed and ends", effect.effectType.Value, owner);
                effect.isDestroyed = true;
            }
        }
    }

    // Nearly every unit has the effect Hunger. So until its next tick only the time is counted, without a search for the owner
    bool IsWaiting(EffectEntity effect)
    {
        if (!effect.hasNextTick || effect.nextTick.Delay <= time.DeltaTime) return false;
        effect.nextTick.Delay -= time.DeltaTime;
        return true;
    }
}

/// <summary>Undoes what an effect changed in its owner, if the owner still exists.</summary>
public sealed class RemoveEffectSystem(EffectContext context, GameContext game, IEffectVariablesDatabase variables,
    IEffectImplRepository effects) : IExecuteSystem
{
    readonly Group<EffectEntity> over =
        context.GetGroup(EffectMatcher.AllOf(EffectMatcher.Destroyed, EffectMatcher.Applied, EffectMatcher.Owner));

    public void Execute()
    {
        foreach (var effect in over)
            if (game.GetEntityWithUid(effect.owner.Uid) is { } owner) End(effect, owner, variables, effects);
    }

    public static void End(EffectEntity effect, GameEntity owner, IEffectVariablesDatabase variables, IEffectImplRepository effects)
    {
        if (!variables.IsFlag(effect.effectType.Value)) (effects.Get(effect.effectType.Value) as IEffectAppliable)?.End(effect, owner);
    }
}

/// <summary>Ends the effects of destroyed entities. For example, a destroyed house no longer gives room for settlers.</summary>
public sealed class RemoveEffectsSystem(GameContext game, EffectContext effects, IEffectVariablesDatabase variables,
    IEffectImplRepository implementations) : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity is { isDestroyed: true, hasUid: true };

    protected override void Execute(GameEntity entity)
    {
        foreach (var effect in effects.PeekEntitiesWithOwner(entity.uid.Value))
        {
            if (effect is { isApplied: true, isDestroyed: false }) RemoveEffectSystem.End(effect, entity, variables, implementations);
            effect.isDestroyed = true;
        }
    }
}
