/*
 * Carries changes of buildings and units over to their settlement: grid, building count, deaths,
 * population, leader and the caches. A building enters through two systems, one for grid and cache
 * and one for the count, and leaves through a single one once it is destroyed. A destroyed unit
 * first loses its SettlementComponent and, if it led, its settlement loses the leader.
 * PopulationCounterSystem then handles that like any other change of membership, so it alone
 * adjusts population and assigns leaders.
 */
using Tilewake.Frame;

namespace Tilewake.Settlements;

// An entity belongs to a settlement as long as its SettlementComponent says so. These systems update the figures of settlements when
// members come and go.

public sealed class AddBuildingToSettlementSystem(GameContext game, SettlementContext settlements, ISettlementBuildingService service,
    ISettlementBuildingGroupCache cache) : ReactiveSystem<GameEntity>(game, GameMatcher.Building)
{
    protected override bool Filter(GameEntity entity) => entity is { isBuilding: true, hasSettlement: true, isDestroyed: false }
        && entity.objectType.Value.IsBuildingNotTile();

    protected override void Execute(GameEntity building)
    {
        // AddBuilding uses the grid without a check, so a settlement without one is left out here.
        if (settlements.GetEntityWithUid(building.settlement.Uid) is not { hasGrid: true } settlement) return;
        service.AddBuilding(settlement, building);
        cache.Add(building.settlement.Uid, building);
    }
}

public sealed class AddBuildingCounterSystem(GameContext game, SettlementContext settlements)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Building)
{
    /// <summary>
    /// Neither tile types nor buildings already destroyed are left out, because RemoveBuilding
    /// subtracts one for each of them: 3 goes to 4 and back to 3, not down to 2.
    /// </summary>
    protected override bool Filter(GameEntity entity) => entity is { isBuilding: true, hasSettlement: true };

    protected override void Execute(GameEntity building)
    {
        if (settlements.GetEntityWithUid(building.settlement.Uid) is { hasBuildings: true } home)
            home.ReplaceBuildings(home.buildings.Value + 1);
    }
}

/// <summary>When a building is destroyed, the units inside die, too.</summary>
public sealed class RemoveBuildingFromSettlementSystem(GameContext game, SettlementContext settlements, ISettlementBuildingService service,
    ISettlementBuildingGroupCache cache, ITimeProvider timeProvider) : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity is { isBuilding: true, hasSettlement: true, isDestroyed: true };

    protected override void Execute(GameEntity building)
    {
        if (settlements.GetEntityWithUid(building.settlement.Uid) is { } settlement) service.RemoveBuilding(settlement, building);
        // The cache goes by Uid, so the entry is removed even if the settlement entity no longer
        // exists.
        if (building.objectType.Value.IsBuildingNotTile()) cache.Remove(building.settlement.Uid, building);
        // Not destroyed before the next frame: otherwise the units would be gone before RemoveUnitFromSettlementSystem sees them
        foreach (var inhabitant in game.GetEntitiesWithInside(building.uid.Value))
        {
            inhabitant.isDead = true;
            inhabitant.ReplaceDestroyAfterTime(timeProvider.Time);
            // The death counts for the inhabitant's own settlement, which need not be the one that
            // owns the building.
            if (inhabitant.hasSettlement && settlements.GetEntityWithUid(inhabitant.settlement.Uid) is { } home)
                home.ReplaceDeaths(home.deaths.Value + 1);
        }
    }
}

public sealed class RemoveUnitFromSettlementSystem(GameContext game, SettlementContext settlements)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, hasSettlement: true, isDestroyed: true };

    protected override void Execute(GameEntity unit)
    {
        // Must be read before the component is removed, since the Uid comes from it.
        var home = settlements.GetEntityWithUid(unit.settlement.Uid);
        unit.RemoveSettlement();
        // Without this the settlement would still have a leader when PopulationCounterSystem
        // looks, and no successor would be assigned.
        if (home is { hasLeader: true } && home.leader.Uid == unit.uid.Value) home.RemoveLeader();
    }
}

public sealed class PopulationCounterSystem(GameContext game, SettlementContext settlements, ISettlementService service,
    ISettlementBotManager bots, ISettlementUnitProfessionCache cache) : AGameComponentReplacedReactiveSystem<SettlementComponent, Uid>(game)
{
    protected override Uid GetValue(SettlementComponent component) => component.Uid;

    /// <summary>
    /// Uid.Empty stands for no settlement, so a newcomer runs only the second half and a dead unit
    /// only the first. A unit that moves from a village of 5 to one of 3 runs both and leaves 4 and
    /// 4.
    /// </summary>
    protected override void OnReplaced(GameEntity entity, Uid last, Uid next)
    {
        if (!entity.isUnit) return;
        // Every unit type other than Human counts as a warrior.
        var profession = entity.objectType.Value == EObjectType.Human ? EUnitProfessionType.Worker : EUnitProfessionType.Warrior;
        if (last != Uid.Empty)
        {
            if (settlements.GetEntityWithUid(last) is { } left)
            {
                left.ReplacePopulation(left.population.Value - 1);
                // The population is lowered first: when the last unit leaves, it is 0 here and no
                // leader is sought.
                if (!left.hasLeader && left.population.Value > 0) service.AssignLeader(left);
                bots.RemoveUnitFromSettlement(left, entity);
            }
            // The old Uid is passed along because the unit itself no longer carries it.
            cache.RemoveUnit(last, entity, profession);
        }
        if (next != Uid.Empty)
        {
            if (settlements.GetEntityWithUid(next) is { } joined)
            {
                joined.ReplacePopulation(joined.population.Value + 1);
                // The last leader may have died, and a save may name one who no longer exists
                if (!joined.hasLeader || game.GetEntityWithUid(joined.leader.Uid) is null) service.AssignLeader(joined);
            }
            cache.AddUnit(entity, profession);
        }
    }
}
