namespace Tilewake.SettlementBot;

/// <summary>A character: of a settlement, of a kind of building, of a kind of unit.</summary>
public readonly record struct BehaviourParameters(float Warlike, float Collector, float Trader)
{
    public static readonly BehaviourParameters One = new(1, 1, 1);

    public Vector3 ToVector3() => new(Warlike, Collector, Trader);
    static BehaviourParameters From(Vector3 v) => new(v.X, v.Y, v.Z);

    public BehaviourParameters Normalized => From(Vector3.Normalize(ToVector3()));

    public static BehaviourParameters operator +(BehaviourParameters a, BehaviourParameters b) => From(a.ToVector3() + b.ToVector3());
    public static BehaviourParameters operator *(BehaviourParameters a, float scale) => From(a.ToVector3() * scale);

    /// <summary>How well something new would turn a settlement towards what it wants to be, from 0 to 1.</summary>
    public static float CalculateProfitability(BehaviourParameters desired, BehaviourParameters current, BehaviourParameters candidate)
    {
        var (aim, now) = (desired.ToVector3(), current.ToVector3());
        var sum = now + candidate.ToVector3();
        var before = aim - now;
        var after = aim - (sum.Length() <= 1e-5f ? Vector3.Zero : Vector3.Normalize(sum));
        double lengths = Math.Sqrt((double)before.LengthSquared() * after.LengthSquared());
        return lengths < 1e-15 ? 1 : 1 - (float)(Math.Acos(Math.Clamp(Vector3.Dot(before, after) / lengths, -1, 1)) / Math.PI);
    }
}

/// <param name="CountCoeff">How much each one of it shapes its settlement.</param>
public sealed record BehaviourVo(EObjectType Type, float CountCoeff, BehaviourParameters Parameters);

public readonly record struct RequiredUnit(EObjectType UnitType, int Level);

/// <param name="RequiredUnits">Who can become one.</param>
/// <param name="FromUnitOnly">Nobody is born as one.</param>
/// <param name="Share">At most this part of a settlement.</param>
/// <param name="Seconds">How long a building rests after each one who was born there.</param>
public sealed record UnitPriceVo(EObjectType Type, int Level, ItemVo[] Price, RequiredUnit[] RequiredUnits, bool FromUnitOnly = false,
    float Share = 1, float Seconds = 0);

/// <summary>What settlements can do before anybody has learned anything.</summary>
public sealed record KnownVo(EObjectType Type, int Level);

/// <param name="SettlersFirst">A settlement thinks of its first one when it has so many settlers.</param>
/// <param name="SettlersEach">And of another one for each so many more.</param>
/// <param name="Most">A village stays a village.</param>
/// <param name="After">What must stand before.</param>
public sealed record BuildingNeedVo(EObjectType Type, int SettlersFirst, int SettlersEach = 1000, int Most = 1000,
    EObjectType After = EObjectType.HumanMainHut);

/// <param name="Party">Fewer warriors stay at home.</param>
/// <param name="Seconds">So long they are away.</param>
/// <param name="Peace">And so long their settlement rests afterwards.</param>
public sealed record RaidVo(int Party, float Seconds, float Peace);

public interface IRaidDatabase
{
    RaidVo Raids { get; }
}

public interface IBehaviourParametersDatabase
{
    BehaviourVo GetBehaviour(EObjectType type);
}

public interface IUnitPricesDatabase
{
    UnitPriceVo GetPrice(EObjectType type, int level);
}

public interface IKnownObjectsDatabase
{
    KnownVo[] Known { get; }
}

public interface IBuildingNeedsDatabase
{
    /// <returns>Nothing for what settlements do not build of their own accord.</returns>
    BuildingNeedVo? GetNeed(EObjectType type);
}

public sealed record SettlementBotTable(KnownVo[] Known, BuildingNeedVo[] Needs, RaidVo Raids, BehaviourVo[] Behaviours,
    UnitPriceVo[] Prices)
    : IRaidDatabase, IBehaviourParametersDatabase, IUnitPricesDatabase, IKnownObjectsDatabase, IBuildingNeedsDatabase, ITable
{
    readonly Dictionary<EObjectType, BuildingNeedVo> needByType = Needs.ToDictionary(n => n.Type);
    readonly Dictionary<EObjectType, BehaviourVo> behaviourByType = Behaviours.DistinctBy(b => b.Type).ToDictionary(b => b.Type);
    readonly Dictionary<(EObjectType, int), UnitPriceVo> priceByLevel = Prices.ToDictionary(p => (p.Type, p.Level));

    public BuildingNeedVo? GetNeed(EObjectType type) => needByType.GetValueOrDefault(type);
    public BehaviourVo GetBehaviour(EObjectType type) => behaviourByType.GetValueOrDefault(type)
        ?? throw new KeyNotFoundException($"[BehaviourParametersDatabase] No behaviour for {type}");
    public UnitPriceVo GetPrice(EObjectType type, int level) => priceByLevel.GetValueOrDefault((type, level))
        ?? throw new KeyNotFoundException($"[UnitPricesDatabase] No unit price for {type}");

    public void Check(TableCheck check)
    {
        var types = Known.Select(k => k.Type).Concat(Needs.Select(n => n.Type)).Concat(Prices.Select(p => p.Type));
        foreach (var type in types.Distinct())
            check.That(Behaviours.Count(b => b.Type == type) == 1, "behaviours", $"must hold {type} once");
    }
}
