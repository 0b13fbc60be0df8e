/*
 * Holds what the types of effect do to their owners. ApplyEffectSystem calls Apply once at the
 * start, ExecuteEffectSystem calls Execute while the effect is executable, and End is called when
 * an applied effect is destroyed or its owner is. One object serves all effects of its type, so
 * what differs between them, such as the time to the next tick, is kept in the effect entity. End
 * has to take back what Apply changed in the owner or its settlement.
 */
using System.Reflection;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

[AttributeUsage(AttributeTargets.Class)]
public sealed class EffectAttribute(EEffectType type) : Attribute
{
    public EEffectType Type => type;
    public static EEffectType? Of(Type effect) => effect.GetCustomAttribute<EffectAttribute>()?.Type;
}

public abstract class AEffect : IEffect, IEffectAppliable
{
    /// <summary>
    /// GetType gives the concrete class, so its attribute is found from here. Type must be set in
    /// this constructor because AEffectWithVariables looks up its variables with it right
    /// afterwards.
    /// </summary>
    protected AEffect() => Type = EffectAttribute.Of(GetType()) ?? EEffectType.None;

    public EEffectType Type { get; }
    public virtual void Apply(EffectEntity effect, GameEntity owner) { }
    public virtual void End(EffectEntity effect, GameEntity owner) { }
}

/// <typeparam name="T">The record for the effect's variables in assets/tables/effects.json.</typeparam>
public abstract class AEffectWithVariables<T> : AEffect where T : class
{
    protected AEffectWithVariables(IEffectVariablesDatabase database) => Variables = database.GetVariables<T>(Type);

    protected T Variables { get; }
}

/// <summary>Does something at regular intervals; after a long frame several steps at once.</summary>
public abstract class ATickableEffectWithVariables<T>(IEffectVariablesDatabase database, ITimeProvider timeProvider)
    : AEffectWithVariables<T>(database), IEffectExecutable where T : class, ITickVariable
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        // The first tick comes after a full interval. ApplyEffectSystem asks WorksOn too, and
        // doesn't make the effect executable when it is false, so no NextTick is needed then.
        if (WorksOn(owner)) effect.ReplaceNextTick(Variables.Tick);
    }

    public virtual bool WorksOn(GameEntity owner) => true;

    public void Execute(EffectEntity effect, GameEntity owner)
    {
        float delay = effect.nextTick.Delay - timeProvider.DeltaTime;
        int steps = 0;
        // With a Tick of 2, a delay of 0.5 and a frame of 5, the delay goes from -4.5 to -2.5,
        // -0.5 and 1.5: three steps, and 1.5 is left until the next tick. The remainder is carried
        // over, so the rhythm doesn't drift. Tick must be above 0, or the loop would not end.
        for (; delay <= 0; delay += Variables.Tick) steps++;
        effect.ReplaceNextTick(delay);
        if (steps > 0) Tick(owner, steps);
    }

    protected abstract void Tick(GameEntity owner, int steps);
}

/// <summary>Uses up the food in a unit, and damages the unit when there is none left.</summary>
[Effect(EEffectType.Hunger)]
public sealed class HungerEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages)
    : ATickableEffectWithVariables<HungerVariables>(database, timeProvider)
{
    protected override void Tick(GameEntity owner, int steps)
    {
        // Returns before the food is touched, so a safe unit doesn't get hungrier either.
        if (owner.isSafe) return;
        int reserve = owner.hunger.Value, covered = 0;
        if (reserve >= 1)
        {
            // Counts the steps that the food can pay for in full. With 5 food, a rate of 2 and 4
            // steps, 2 steps are covered, 1 food is left and the other 2 steps do damage. That
            // last 1 is less than the rate, so it covers nothing at the next tick.
            covered = Math.Min(steps, (int)(reserve / Variables.Rate));
            if (covered > 0) owner.ReplaceHunger(Math.Max(0, reserve - (int)MathF.Round(Variables.Rate * covered)));
        }
        if (steps > covered) damages.Damage(owner, Variables.Damage * (steps - covered));
    }
}

/// <summary>Colours its owner and damages it with time. Plants are not damaged, but can pass the plague on.</summary>
[Effect(EEffectType.Plague)]
public sealed class PlagueEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages,
    IColorsDatabase colors, SettlementContext settlements)
    : ATickableEffectWithVariables<PlagueVariables>(database, timeProvider)
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        base.Apply(effect, owner);
        owner.ReplaceColor(colors.PlagueColor);
        // The count in the settlement only balances if End, which subtracts 1, finds the same
        // settlement as Apply.
        CountInfected(owner, 1);
    }

    void CountInfected(GameEntity owner, int change)
    {
        if (owner.hasSettlement && settlements.GetEntityWithUid(owner.settlement.Uid) is { hasInfected: true } settlement)
            settlement.ReplaceInfected(settlement.infected.Value + change);
    }

    /// <summary>
    /// A plant gets the colour and is counted as infected, but has no ticks and so takes no damage.
    /// </summary>
    public override bool WorksOn(GameEntity owner) => !owner.isPlant;

    protected override void Tick(GameEntity owner, int steps) => damages.Damage(owner, Variables.Damage * steps);

    public override void End(EffectEntity effect, GameEntity owner)
    {
        if (owner.hasColor) owner.RemoveColor();
        CountInfected(owner, -1);
    }
}

[Effect(EEffectType.Burning)]
public sealed class BurningEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages,
    ISettlementMaterialService materials)
    : ATickableEffectWithVariables<BurningVariables>(database, timeProvider)
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        base.Apply(effect, owner);
        owner.ReplaceMaterial(materials.GetFireMaterial(owner));
    }

    protected override void Tick(GameEntity owner, int steps)
    {
        // Damage is a part of the maximum health, rounded up once for all steps together, so that
        // weak owners lose at least 1: 0.01 of 50 is 0.5 and becomes 1.
        if (owner is { isDead: false, hasHealth: true })
            damages.Damage(owner, (int)MathF.Ceiling(Variables.Damage * steps * owner.maxHealth.Value));
    }

    public override void End(EffectEntity effect, GameEntity owner)
    {
        // End also runs after an Apply that threw, because the effect is marked as applied before
        // Apply is called. The material may then be missing.
        if (owner.hasMaterial) owner.RemoveMaterial();
    }
}

/// <summary>Damages its owner while it stands in lava. The owner burns, too, and goes on burning afterwards.</summary>
[Effect(EEffectType.LavaBurning)]
public sealed class LavaBurningEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages,
    IEffectService effects, IMapEntityHolder tiles, ITileLayersService layers)
    : ATickableEffectWithVariables<LavaBurningVariables>(database, timeProvider)
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        base.Apply(effect, owner);
        // Burning is an effect of its own with its own rules, so an owner immune to fire doesn't
        // get it but is still damaged by the lava.
        effects.AddEffect(owner.uid.Value, EEffectType.Burning);
        // The first damage is done on entry, without waiting for the first tick.
        damages.Damage(owner, (int)Variables.Damage);
    }

    protected override void Tick(GameEntity owner, int steps)
    {
        // The ground is checked only when a tick is due, and then decides for all steps at once.
        // An owner that is dead, being destroyed or off the map counts as out of the lava, and its
        // tile is not looked up.
        bool isInLava = owner is { isDead: false, hasDestroyAfterTime: false, hasMapPosition: true }
            && layers.IsLavaLayer(tiles.GetEntity(owner.mapPosition.Value).tileType);
        if (isInLava) damages.Damage(owner, (int)(Variables.Damage * steps));
        else effects.RemoveEffect(owner.uid.Value, Type);
    }
}

/// <summary>Changes the health and the damage of a unit by a part of the base values for its type and level.</summary>
public abstract class AHealthAttackEffectImpl<T>(IEffectVariablesDatabase database, ICombatDatabase combat,
    IHealthService health)
    : AEffectWithVariables<T>(database) where T : class, IHealthAttackEffectVariable
{
    public override void Apply(EffectEntity effect, GameEntity owner) => Change(owner, 1);
    public override void End(EffectEntity effect, GameEntity owner) => Change(owner, -1);

    /// <summary>
    /// The change is computed from the base values in the table, not from the current ones, so End
    /// removes exactly what Apply added, even if other effects came or went in between. With a base
    /// of 50 and a modifier of 0.2 it is 10 both times; 0.2 of the raised 60 would be 12. This
    /// needs type and level to be the same at both calls.
    /// </summary>
    void Change(GameEntity owner, int sign)
    {
        var row = combat.Get(owner.objectType.Value, owner.level.Index);
        owner.ReplaceMaxHealth(owner.maxHealth.Value + sign * (int)MathF.Round(Variables.HealthModifier * row.Health));
        owner.ReplaceDamage(owner.damage.Value + sign * (int)MathF.Round(Variables.AttackModifier * row.Damage));
        // Setting health to its own value clamps it to the new maximum: 60 of 60 becomes 50 when
        // the maximum falls to 50. A higher maximum heals nothing.
        health.Set(owner, owner.health.Value);
    }
}

[Effect(EEffectType.Blessing)]
public sealed class BlessingEffectImpl(IEffectVariablesDatabase database, ICombatDatabase combat, IHealthService health)
    : AHealthAttackEffectImpl<BlessingVariables>(database, combat, health);

[Effect(EEffectType.Cursing)]
public sealed class CursingEffectImpl(IEffectVariablesDatabase database, ICombatDatabase combat, IHealthService health)
    : AHealthAttackEffectImpl<CursingVariables>(database, combat, health);

public abstract class ASpeedEffectModifier<T>(IEffectVariablesDatabase database, IUnitSettingsDatabase settings)
    : AEffectWithVariables<T>(database) where T : class, ISpeedEffectVariable
{
    public override void Apply(EffectEntity effect, GameEntity owner) => owner.ReplaceSpeed(owner.speed.Value + Change(owner));
    public override void End(EffectEntity effect, GameEntity owner) => owner.ReplaceSpeed(owner.speed.Value - Change(owner));

    /// <summary>
    /// Also a part of the base speed, so several speed effects add up and can end in any order. A
    /// negative modifier slows the owner down.
    /// </summary>
    float Change(GameEntity owner) => settings.GetParameters(owner.objectType.Value, owner.level.Index).Speed * Variables.SpeedModifier;
}

[Effect(EEffectType.Accelerating)]
public sealed class AcceleratingEffectImpl(IEffectVariablesDatabase database, IUnitSettingsDatabase settings)
    : ASpeedEffectModifier<AcceleratingEffectVariable>(database, settings);

[Effect(EEffectType.Decelerating)]
public sealed class DeceleratingEffectImpl(IEffectVariablesDatabase database, IUnitSettingsDatabase settings)
    : ASpeedEffectModifier<DeceleratingEffectVariable>(database, settings);

/// <summary>A house gives room for more settlers.</summary>
public abstract class AExpandSettlementEffect(IEffectVariablesDatabase database, SettlementContext settlements)
    : AEffectWithVariables<ExpandSettlementVariables>(database)
{
    public override void Apply(EffectEntity effect, GameEntity owner) => Change(owner, Variables.Amount);
    public override void End(EffectEntity effect, GameEntity owner) => Change(owner, -Variables.Amount);

    /// <summary>
    /// Does nothing for an owner without a settlement. When a house is destroyed,
    /// RemoveEffectsSystem calls End while the entity still exists, so the settlement can still be
    /// found through it.
    /// </summary>
    void Change(GameEntity owner, int amount)
    {
        if (owner.hasSettlement && settlements.GetEntityWithUid(owner.settlement.Uid) is { hasMaxPopulation: true } settlement)
            settlement.ReplaceMaxPopulation(settlement.maxPopulation.Value + amount);
    }
}

/// <summary>
/// The ExpandSettlement classes differ only in their type. Each needs a class of its own, because
/// the type selects the variables and EffectImplRepository accepts one implementation for a type.
/// </summary>
[Effect(EEffectType.ExpandSettlement3)]
public sealed class ExpandSettlement3EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(database, settlements);

[Effect(EEffectType.ExpandSettlement4)]
public sealed class ExpandSettlement4EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(database, settlements);

[Effect(EEffectType.ExpandSettlement5)]
public sealed class ExpandSettlement5EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(database, settlements);

[Effect(EEffectType.ExpandSettlement6)]
public sealed class ExpandSettlement6EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(database, settlements);
