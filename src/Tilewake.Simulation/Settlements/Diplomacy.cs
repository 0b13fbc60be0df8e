using Tilewake.Frame;

namespace Tilewake.Settlements;

public abstract class ADiplomaticEvent
{
    public abstract float GetEventWeight();
}

public interface IUnitDiplomaticBias<in T>
{
    /// <summary>The first attitude of one member towards another, from -1 to 1.</summary>
    float CalculateBias(T current, T other);
}

public interface IUnitEventReaction<in T>
{
    /// <summary>By how much the attitude of "to" towards "from" changes.</summary>
    float CalculateApproveValue(T from, T to, ADiplomaticEvent diplomaticEvent);
}

/// <summary>The attitude of each member towards each other one, from -1 to 1. Below 0 the other one is an enemy.</summary>
public class DiplomaticManager<T>(IEqualityComparer<T>? comparer = null) : IResetable where T : notnull
{
    public readonly record struct UnitAttitude(T Unit, float Attitude);

    sealed record UnitBehaviour(IUnitDiplomaticBias<T> UnitDiplomaticBias, IUnitEventReaction<T> EventReaction,
        Dictionary<T, float> AttitudeByUnit);

    readonly Dictionary<T, UnitBehaviour> behaviourByUnit = new(comparer);

    public void Add(T unit, IUnitDiplomaticBias<T> bias, IUnitEventReaction<T> reaction)
    {
        var attitudes = new Dictionary<T, float>(comparer);
        foreach (var (other, behaviour) in behaviourByUnit)
        {
            behaviour.AttitudeByUnit[unit] = behaviour.UnitDiplomaticBias.CalculateBias(other, unit);
            attitudes[other] = bias.CalculateBias(unit, other);
        }
        behaviourByUnit[unit] = new(bias, reaction, attitudes);
    }

    public List<UnitAttitude> Get(T unit) =>
        [.. behaviourByUnit[unit].AttitudeByUnit.Select(pair => new UnitAttitude(pair.Key, pair.Value))];

    public void ApplyEvent(T from, T to, ADiplomaticEvent diplomaticEvent)
    {
        var behaviour = behaviourByUnit[to];
        float change = behaviour.EventReaction.CalculateApproveValue(from, to, diplomaticEvent);
        behaviour.AttitudeByUnit[from] = Math.Clamp(behaviour.AttitudeByUnit[from] + change, -1, 1);
    }

    public void Remove(T unit)
    {
        behaviourByUnit.Remove(unit);
        foreach (var behaviour in behaviourByUnit.Values) behaviour.AttitudeByUnit.Remove(unit);
    }

    public void Reset() => behaviourByUnit.Clear();
}

public interface ISettlementDiplomaticService
{
    void Add(Uid settlement);
    void Remove(Uid settlement);
    void ApplyEvent(Uid from, Uid to, ADiplomaticEvent diplomaticEvent);
    List<DiplomaticManager<Uid>.UnitAttitude> GetAttitudes(Uid settlement);
}

public sealed class SettlementDiplomaticManager : DiplomaticManager<Uid>;

/// <summary>
/// Every settlement distrusts every other, and nothing in the game changes that: only a test and tools/Life have an ADiplomaticEvent.
/// Whether two settlements may fight now, IRaidOrders tells.
/// </summary>
public sealed class SettlementDiplomaticBias : IUnitDiplomaticBias<Uid>
{
    public float CalculateBias(Uid current, Uid other) => -1;
}

public sealed class SettlementEventReaction : IUnitEventReaction<Uid>
{
    public float CalculateApproveValue(Uid from, Uid to, ADiplomaticEvent diplomaticEvent) => diplomaticEvent.GetEventWeight();
}

public sealed class SettlementDiplomaticService(SettlementDiplomaticManager manager, SettlementDiplomaticBias bias,
    SettlementEventReaction reaction) : ISettlementDiplomaticService
{
    public void Add(Uid settlement) => manager.Add(settlement, bias, reaction);
    public void Remove(Uid settlement) => manager.Remove(settlement);
    public void ApplyEvent(Uid from, Uid to, ADiplomaticEvent diplomaticEvent) => manager.ApplyEvent(from, to, diplomaticEvent);
    public List<DiplomaticManager<Uid>.UnitAttitude> GetAttitudes(Uid settlement) => manager.Get(settlement);
}
