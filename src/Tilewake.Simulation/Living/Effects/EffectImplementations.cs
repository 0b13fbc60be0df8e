using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

public abstract class AEffect(EEffectType type) : IEffect, IEffectAppliable
{
    public EEffectType Type => type;
    public virtual void Apply(EffectEntity effect, GameEntity owner) { }
    public virtual void End(EffectEntity effect, GameEntity owner) { }
}

public abstract class AEffectWithVariables<T>(EEffectType type, IEffectVariablesDatabase database) : AEffect(type) where T : class
{
    protected T Variables { get; } = database.GetVariables<T>(type);
}

/// <summary>Does something once each so many seconds; a long frame does several steps at once.</summary>
public abstract class ATickableEffectWithVariables<T>(EEffectType type, IEffectVariablesDatabase database, ITimeProvider timeProvider)
    : AEffectWithVariables<T>(type, database), IEffectExecutable where T : class, ITickVariable
{
    public override void Apply(EffectEntity effect, GameEntity owner) => effect.ReplaceNextTick(Variables.Tick);

    public virtual void Execute(EffectEntity effect, GameEntity owner)
    {
        float delay = effect.nextTick.Delay - timeProvider.DeltaTime;
        int steps = 0;
        for (; delay <= 0; delay += Variables.Tick) steps++;
        effect.ReplaceNextTick(delay);
        if (steps > 0) Tick(owner, steps);
    }

    protected abstract void Tick(GameEntity owner, int steps);
}

/// <summary>Eats up what a unit has in its belly, and hurts when that is empty.</summary>
public sealed class HungerEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages)
    : ATickableEffectWithVariables<HungerVariables>(EEffectType.Hunger, database, timeProvider)
{
    protected override void Tick(GameEntity owner, int steps)
    {
        int reserve = owner.hunger.Value, covered = 0;
        if (reserve >= 1)
        {
            covered = Math.Min(steps, (int)(reserve / Variables.Rate));
            if (covered > 0) owner.ReplaceHunger(Math.Max(0, reserve - (int)MathF.Round(Variables.Rate * covered)));
        }
        if (steps > covered) damages.Damage(owner, Variables.Damage * (steps - covered));
    }
}

/// <summary>Colours its owner and weakens him. Plants only carry it.</summary>
public sealed class PlagueEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages,
    IColorsDatabase colors, SettlementContext settlements)
    : ATickableEffectWithVariables<PlagueVariables>(EEffectType.Plague, database, timeProvider)
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        base.Apply(effect, owner);
        owner.ReplaceColor(colors.PlagueColor);
        CountInfected(owner, 1);
    }

    void CountInfected(GameEntity owner, int change)
    {
        if (owner.hasSettlement && settlements.GetEntityWithUid(owner.settlement.Uid) is { hasInfected: true } settlement)
            settlement.ReplaceInfected(settlement.infected.Value + change);
    }

    public override void Execute(EffectEntity effect, GameEntity owner)
    {
        if (!owner.isPlant) base.Execute(effect, owner);
    }

    protected override void Tick(GameEntity owner, int steps) => damages.Damage(owner, Variables.Damage * steps);

    public override void End(EffectEntity effect, GameEntity owner)
    {
        if (owner.hasColor) owner.RemoveColor();
        CountInfected(owner, -1);
    }
}

public sealed class BurningEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages,
    ISettlementMaterialService materials)
    : ATickableEffectWithVariables<BurningVariables>(EEffectType.Burning, database, timeProvider)
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        base.Apply(effect, owner);
        owner.ReplaceMaterial(materials.GetFireMaterial(owner));
    }

    protected override void Tick(GameEntity owner, int steps)
    {
        if (owner is { isDead: false, hasHealth: true })
            damages.Damage(owner, (int)MathF.Ceiling(Variables.Damage * steps * owner.maxHealth.Value));
    }

    public override void End(EffectEntity effect, GameEntity owner)
    {
        if (owner.hasMaterial) owner.RemoveMaterial();
    }
}

/// <summary>Hurts as long as its owner stands in lava, and leaves him burning.</summary>
public sealed class LavaBurningEffectImpl(IEffectVariablesDatabase database, ITimeProvider timeProvider, IDamageService damages,
    IEffectService effects, IMapEntityHolder tiles, ITileLayersService layers)
    : ATickableEffectWithVariables<LavaBurningVariables>(EEffectType.LavaBurning, database, timeProvider)
{
    public override void Apply(EffectEntity effect, GameEntity owner)
    {
        base.Apply(effect, owner);
        effects.AddEffect(owner.uid.Value, EEffectType.Burning);
        damages.Damage(owner, (int)Variables.Damage);
    }

    protected override void Tick(GameEntity owner, int steps)
    {
        bool isInLava = owner is { isDead: false, hasDestroyAfterTime: false, hasMapPosition: true }
            && layers.IsLavaLayer(tiles.GetEntity(owner.mapPosition.Value).tileType);
        if (isInLava) damages.Damage(owner, (int)(Variables.Damage * steps));
        else effects.RemoveEffect(owner.uid.Value, Type);
    }
}

/// <summary>Makes a unit stronger or weaker, by parts of what its kind and level give it.</summary>
public abstract class AHealthAttackEffectImpl<T>(EEffectType type, IEffectVariablesDatabase database, ICombatDatabase combat,
    IHealthService health)
    : AEffectWithVariables<T>(type, database) where T : class, IHealthAttackEffectVariable
{
    public override void Apply(EffectEntity effect, GameEntity owner) => Change(owner, 1);
    public override void End(EffectEntity effect, GameEntity owner) => Change(owner, -1);

    void Change(GameEntity owner, int sign)
    {
        var row = combat.Get(owner.objectType.Value, owner.level.Index);
        owner.ReplaceMaxHealth(owner.maxHealth.Value + sign * (int)MathF.Round(Variables.HealthModifier * row.Health));
        owner.ReplaceDamage(owner.damage.Value + sign * (int)MathF.Round(Variables.AttackModifier * row.Damage));
        health.Set(owner, owner.health.Value);
    }
}

public sealed class BlessingEffectImpl(IEffectVariablesDatabase database, ICombatDatabase combat, IHealthService health)
    : AHealthAttackEffectImpl<BlessingVariables>(EEffectType.Blessing, database, combat, health);

public sealed class CursingEffectImpl(IEffectVariablesDatabase database, ICombatDatabase combat, IHealthService health)
    : AHealthAttackEffectImpl<CursingVariables>(EEffectType.Cursing, database, combat, health);

public abstract class ASpeedEffectModifier<T>(EEffectType type, IEffectVariablesDatabase database, IUnitSettingsDatabase settings)
    : AEffectWithVariables<T>(type, database) where T : class, ISpeedEffectVariable
{
    public override void Apply(EffectEntity effect, GameEntity owner) => owner.ReplaceSpeed(owner.speed.Value + Change(owner));
    public override void End(EffectEntity effect, GameEntity owner) => owner.ReplaceSpeed(owner.speed.Value - Change(owner));

    float Change(GameEntity owner) => settings.GetParameters(owner.objectType.Value, owner.level.Index).Speed * Variables.SpeedModifier;
}

public sealed class AcceleratingEffectImpl(IEffectVariablesDatabase database, IUnitSettingsDatabase settings)
    : ASpeedEffectModifier<AcceleratingEffectVariable>(EEffectType.Accelerating, database, settings);

public sealed class DeceleratingEffectImpl(IEffectVariablesDatabase database, IUnitSettingsDatabase settings)
    : ASpeedEffectModifier<DeceleratingEffectVariable>(EEffectType.Decelerating, database, settings);

/// <summary>A house gives room for more settlers.</summary>
public abstract class AExpandSettlementEffect(EEffectType type, IEffectVariablesDatabase database, SettlementContext settlements)
    : AEffectWithVariables<ExpandSettlementVariables>(type, database)
{
    public override void Apply(EffectEntity effect, GameEntity owner) => Change(owner, Variables.Amount);
    public override void End(EffectEntity effect, GameEntity owner) => Change(owner, -Variables.Amount);

    void Change(GameEntity owner, int amount)
    {
        if (owner.hasSettlement && settlements.GetEntityWithUid(owner.settlement.Uid) is { hasMaxPopulation: true } settlement)
            settlement.ReplaceMaxPopulation(settlement.maxPopulation.Value + amount);
    }
}

public sealed class ExpandSettlement3EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(EEffectType.ExpandSettlement3, database, settlements);

public sealed class ExpandSettlement4EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(EEffectType.ExpandSettlement4, database, settlements);

public sealed class ExpandSettlement5EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(EEffectType.ExpandSettlement5, database, settlements);

public sealed class ExpandSettlement6EffectImpl(IEffectVariablesDatabase database, SettlementContext settlements)
    : AExpandSettlementEffect(EEffectType.ExpandSettlement6, database, settlements);

public interface IPlagueService
{
    /// <summary>Passes the plague from the one who has it to the other.</summary>
    void Spread(Uid first, Uid second);
}

public sealed class PlagueService(IEffectService effects) : IPlagueService
{
    public void Spread(Uid first, Uid second)
    {
        if (effects.HasEffect(first, EEffectType.Plague)) effects.AddEffect(second, EEffectType.Plague);
        else if (effects.HasEffect(second, EEffectType.Plague)) effects.AddEffect(first, EEffectType.Plague);
    }
}
