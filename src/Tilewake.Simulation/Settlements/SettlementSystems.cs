using Serilog;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Settlements;

/// <summary>Sets up a new or loaded settlement: its figures, its bot and its diplomacy.</summary>
public sealed class ConfigureSettlementSystem(SettlementContext settlements, ISettlementService service, ISettlementBotManager bots,
    ISettlementDiplomaticService diplomacy) : ReactiveSystem<SettlementEntity>(settlements, SettlementMatcher.Uid)
{
    protected override bool Filter(SettlementEntity entity) => entity is { hasUid: true, isDestroyed: false };

    protected override void Execute(SettlementEntity settlement)
    {
        service.ConfigureSettlement(settlement);
        bots.AddBotFor(settlement);
        Log.Information("[ConfigureSettlementSystem] Add settlement {Settlement}", settlement.uid.Value);
        diplomacy.Add(settlement.uid.Value);
    }
}

public sealed class DeathCountedInSettlementSystem(GameContext game, SettlementContext settlements)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, hasSettlement: true };

    protected override void Execute(GameEntity settler)
    {
        if (settlements.GetEntityWithUid(settler.settlement.Uid) is { } home) home.ReplaceDeaths(home.deaths.Value + 1);
    }
}

/// <summary>
/// Removes settlements that have neither people nor buildings. Boats don't count as people: they can outlive all others, and the settlement
/// would keep its ground and fields from its neighbours for ever. The same holds for a pier that nobody can reach, so piers break when no
/// other building is left.
/// </summary>
public sealed class EmptySettlementSystem(SettlementContext settlements, GameContext game, ISettlementUnitProfessionCache units,
    IPierService piers, IHealthService health, ITimeProvider timeProvider)
    : IntervalExecuteSystem(timeProvider, 0.2f)
{
    readonly Group<SettlementEntity> all = settlements.GetGroup(SettlementMatcher.AllOf(SettlementMatcher.Uid, SettlementMatcher.Population,
        SettlementMatcher.Buildings));

    protected override void UpdateInterval()
    {
        foreach (var settlement in all)
        {
            if (settlement.isDestroyed || units.GetPeopleCount(settlement.uid.Value) > 0) continue;
            if (settlement.buildings.Value < 1) settlement.isDestroyed = true;
            else BreakLastPier(settlement.uid.Value);
        }
    }

    void BreakLastPier(Uid settlement)
    {
        using var planks = ListPool<GameEntity>.Instance.Obtain();
        foreach (var member in game.GetEntitiesWithSettlement(settlement))
        {
            if (!member.isBuilding) continue;
            if (!piers.IsPier(member)) return;
            planks.List.Add(member);
        }
        foreach (var plank in planks.List) health.Set(plank, 0);
    }
}

public sealed class RemoveSettlementSystem(SettlementContext settlements, GameContext game, ISettlementBotManager bots,
    ISettlementDiplomaticService diplomacy, IItemService items) : ReactiveSystem<SettlementEntity>(settlements, SettlementMatcher.Destroyed)
{
    protected override bool Filter(SettlementEntity entity) => entity is { hasUid: true, isDestroyed: true };

    protected override void Execute(SettlementEntity settlement)
    {
        bots.RemoveBotFor(settlement);
        diplomacy.Remove(settlement.uid.Value);
        items.RemoveAllItems(settlement.uid.Value);
        using var members = ListPool<GameEntity>.Instance.Obtain();
        members.List.AddRange(game.GetEntitiesWithSettlement(settlement.uid.Value));
        foreach (var member in members.List) member.RemoveSettlement();
    }
}
