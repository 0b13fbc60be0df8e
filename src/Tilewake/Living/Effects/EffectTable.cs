namespace Tilewake.Living;

/// <summary>How an effect works. Which numbers count depends on the effect.</summary>
/// <param name="IsUnique">An owner has it once at most.</param>
/// <param name="IsFlag">It does nothing by itself; other rules ask for it.</param>
/// <param name="Tick">Seconds between two steps.</param>
/// <param name="Damage">Health that a step costs; for burning the part of the full health.</param>
/// <param name="Rate">Food that a step of hunger eats.</param>
/// <param name="HealthModifier">The part of the full health that is added.</param>
/// <param name="Amount">Places for settlers.</param>
public sealed record EffectVariablesVo(EEffectType Type, bool IsUnique = true, bool IsFlag = false, float Tick = 0, float Damage = 0,
    float Rate = 0, float HealthModifier = 0, float AttackModifier = 0, float SpeedModifier = 0, int Amount = 0);

public interface IEffectVariablesDatabase
{
    EffectVariablesVo Get(EEffectType type);
}

public sealed record EffectTable(EffectVariablesVo[] Effects) : IEffectVariablesDatabase, ITable
{
    static readonly EEffectType[] ticking = [EEffectType.Hunger, EEffectType.Plague, EEffectType.Burning, EEffectType.LavaBurning];

    // The rows stand in the order of the types, without None
    public EffectVariablesVo Get(EEffectType type) => Effects[(int)type - 1];

    public void Check(TableCheck check)
    {
        check.That(Effects.Select(e => e.Type).SequenceEqual(Enum.GetValues<EEffectType>().Skip(1)), "effects",
            "must have one row for each effect, in order");
        foreach (var effect in Effects)
            check.That(effect.Tick > 0 || !ticking.Contains(effect.Type), $"{effect.Type}.tick", "must be greater than 0");
    }
}
