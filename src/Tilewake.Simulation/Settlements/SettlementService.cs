using Tilewake.Living;
using Tilewake.World;

namespace Tilewake.Settlements;

public interface ISettlementService
{
    SettlementEntity Create(Uid leaderUid);

    /// <summary>Adds the components that a new or loaded settlement lacks.</summary>
    void ConfigureSettlement(SettlementEntity settlement);

    GameEntity? GetObjectByType(Uid settlement, EObjectType type);
    bool HasObjectByType(Uid settlement, EObjectType type);

    /// <summary>Whether any worker of the settlement has a way to the tile. Nothing should be planned where no worker can go.</summary>
    bool CanReach(Uid settlement, Vector2Short tile);

    /// <summary>
    /// Whether a way leads the unit to one of the settlement's buildings or, if none stands, to one of its people. A way to its ground is
    /// not enough, since that reaches over narrow water.
    /// </summary>
    bool HasWayTo(GameEntity unit, SettlementEntity settlement);

    /// <returns>False when no settlement is near enough, or when no way leads the unit there.</returns>
    bool TryAddUnitToNearestSettlement(GameEntity unit, Vector2 position);

    string GetLeaderName(Uid settlement);
    string GetSettlementName(Uid settlement);

    /// <summary>All settlements on whose ground the tile lies.</summary>
    List<SettlementEntity> GetSettlements(Vector2Short position);

    SettlementEntity? GetClosestSettlement(Vector2Short position, float maxSqrDistance, Func<SettlementEntity, bool>? condition = null);

    /// <summary>Makes the first living member of the settlement the leader, but never a boat.</summary>
    void AssignLeader(SettlementEntity settlement);
}

public sealed class SettlementService(GameContext game, SettlementContext settlements, ISettlementWalkwayService walkways,
    ISettlementGridService grids, ISettlementMaterialService materials, INameGeneratorService names,
    ISettlementUnitProfessionCache units, IMoveService moving, ILandFinder lands) : ISettlementService
{
    readonly Group<SettlementEntity> all = settlements.GetGroup(SettlementMatcher.Uid);
    readonly Group<GameEntity> settlers = game.GetGroup(GameMatcher.AllOf(GameMatcher.Settlement, GameMatcher.Unit).NoneOf(GameMatcher.Dead,
        GameMatcher.Destroyed));

    public SettlementEntity Create(Uid leaderUid)
    {
        var settlement = settlements.CreateEntity();
        settlement.AddUid(UidGenerator.Next());
        settlement.AddName(names.GetName(ENameConfig.HumanSettlement));
        settlement.AddLeader(leaderUid);
        settlement.AddRace(ERaceType.Human);
        settlement.AddMaterialIndex(materials.PickOutMaterialIndex());
        return settlement;
    }

    public void ConfigureSettlement(SettlementEntity settlement)
    {
        if (settlement.hasArea) return;
        settlement.AddArea(0);
        settlement.AddPopulation(0);
        settlement.AddMaxPopulation(0);
        settlement.AddBuildings(0);
        settlement.AddCreateSettlerTime(0);
        settlement.AddInfected(0);
        settlement.AddDefenders(0);
        settlement.AddFarmers(0);
        settlement.AddBuilders(0);
        settlement.AddMiners(0);
        settlement.AddWoodcutters(0);
        if (settlement.hasWalkways) walkways.ConfigureWalkwayComponent(settlement.walkways);
        else settlement.AddWalkways([]);
        if (!settlement.hasGardenBed) settlement.AddGardenBed([]);
        if (!settlement.hasDeaths) settlement.AddDeaths(0);
        if (!settlement.hasBorn) settlement.AddBorn(0);
        if (!settlement.hasAge) settlement.AddAge(default);
    }

    public GameEntity? GetObjectByType(Uid settlement, EObjectType type)
    {
        foreach (var member in game.GetEntitiesWithSettlement(settlement))
            if (member.objectType.Value == type) return member;
        return null;
    }

    public bool HasObjectByType(Uid settlement, EObjectType type) => GetObjectByType(settlement, type) is not null;

    public bool CanReach(Uid settlement, Vector2Short tile)
    {
        foreach (var worker in units.GetUnitsWithType(settlement, EUnitProfessionType.Worker))
            if (worker.hasMapPosition && moving.CanReach(worker, tile)) return true;
        return false;
    }

    public bool HasWayTo(GameEntity unit, SettlementEntity settlement)
    {
        bool hasHouse = false;
        bool hasWayToOthers = false;
        foreach (var member in game.GetEntitiesWithSettlement(settlement.uid.Value))
        {
            // Boats and piers may touch the shore of another island. So boats don't count, and piers only where no house stands
            if (!member.hasMapPosition || member.isDestroyed || member.isBoat) continue;
            if (!member.isBuilding || member.objectType.Value == EObjectType.WoodenPier)
                hasWayToOthers |= !hasHouse && !member.isDead && moving.CanReach(unit, member.mapPosition.Value);
            else if (IsBesideWay(unit, member.mapPosition.Value)) return true;
            else hasHouse = true;
        }
        return !hasHouse && hasWayToOthers;
    }

    // No unit can stand on a wall, so the tiles around the building count
    bool IsBesideWay(GameEntity unit, Vector2Short tile)
    {
        foreach (var side in ConstantValues.DistributionDirections)
            if (moving.CanReach(unit, tile + side)) return true;
        return false;
    }

    public bool TryAddUnitToNearestSettlement(GameEntity unit, Vector2 position)
    {
        // The player may have dug a strait or poured an island a moment ago
        lands.Renew();
        if (GetClosestSettlement(position.RoundVector2Short(), ConstantValues.Settlement.SQR_MAX_DISTANCE_TO_SETTLEMENT,
            settlement => HasWayTo(unit, settlement)) is not { } closest) return false;
        unit.ReplaceSettlement(closest.uid.Value);
        return true;
    }

    public string GetLeaderName(Uid settlement) =>
        settlements.GetEntityWithUid(settlement) is { hasLeader: true } found
            && game.GetEntityWithUid(found.leader.Uid) is { hasName: true } leader ? leader.name.Value : "";

    public string GetSettlementName(Uid settlement) => settlements.GetEntityWithUid(settlement) is { hasName: true } found
        ? found.name.Value : "";

    public List<SettlementEntity> GetSettlements(Vector2Short position)
    {
        var found = new List<SettlementEntity>();
        foreach (var settlement in all)
            if (settlement.hasGrid && grids.IsInside(settlement.grid, position)) found.Add(settlement);
        return found;
    }

    public SettlementEntity? GetClosestSettlement(Vector2Short position, float maxSqrDistance, Func<SettlementEntity, bool>? condition)
    {
        float best = maxSqrDistance;
        SettlementEntity? found = null;
        foreach (var settlement in all)
        {
            if (settlement.isDestroyed || GetSqrDistance(settlement, position) is not { } distance) continue;
            if (distance > best || condition?.Invoke(settlement) == false) continue;
            best = distance;
            found = settlement;
        }
        return found;
    }

    // For a settlement without a grid the position of its leader counts. Null if it has no leader either
    float? GetSqrDistance(SettlementEntity settlement, Vector2Short position) =>
        settlement.hasGrid && settlement.grid.Value.Count > 0 ? grids.GetClosestSqrDistance(settlement.grid, position)
        : settlement.hasLeader && game.GetEntityWithUid(settlement.leader.Uid) is { hasPosition: true } leader
            ? Vector2.DistanceSquared(leader.position.Value, position)
        : null;

    public void AssignLeader(SettlementEntity settlement)
    {
        foreach (var settler in settlers)
        {
            if (settler.settlement.Uid != settlement.uid.Value || settler.isBoat) continue;
            settlement.ReplaceLeader(settler.uid.Value);
            return;
        }
    }
}

public interface ISettlementSpawnService
{
    /// <summary>Where a new unit comes out of a building. For boats this is the harbour, and null while there is none.</summary>
    Vector2? GetExit(GameEntity building, EObjectType unit);

    /// <summary>Lets a new settler come out of a building.</summary>
    void Spawn(SettlementEntity settlement, GameEntity spawnBuilding, EObjectType unit, int level);

    /// <summary>Replaces a settler by another unit that comes out of the building and keeps his name, age, kills and effects.</summary>
    void Train(SettlementEntity settlement, GameEntity spawnBuilding, GameEntity pupil, EObjectType unit, int level);
}

public sealed class SettlementSpawnService(GameContext game, EffectContext context, IEffectService effects, IUnitService units,
    IShipyardService shipyards, IUnitSettingsDatabase settings) : ISettlementSpawnService
{
    public Vector2? GetExit(GameEntity building, EObjectType unit) =>
        settings.Get(unit).IsBoat ? shipyards.GetHarbour(building.uid.Value) : building.position.Value;

    public void Spawn(SettlementEntity settlement, GameEntity spawnBuilding, EObjectType unit, int level)
    {
        if (GetExit(spawnBuilding, unit) is not { } place) return;
        var home = settlement.uid.Value;
        settlement.ReplaceBorn(settlement.hasBorn ? settlement.born.Value + 1 : 1);
        units.Spawn(unit, place, level, settler => settler.ReplaceSettlement(home));
    }

    public void Train(SettlementEntity settlement, GameEntity spawnBuilding, GameEntity pupil, EObjectType unit, int level)
    {
        var home = settlement.uid.Value;
        var uid = pupil.uid.Value;
        var name = pupil.name.Value;
        var age = pupil.age.Value;
        var kills = pupil.kills.Value;
        bool isLeader = settlement.hasLeader && settlement.leader.Uid == uid;
        units.Spawn(unit, spawnBuilding.position.Value, level, trained =>
        {
            trained.AddName(name);
            trained.AddAge(age);
            trained.AddKills(kills);
            trained.ReplaceSettlement(home);
            if (isLeader && settlement.isEnabled) settlement.ReplaceLeader(trained.uid.Value);
            // The old unit is destroyed only now, so that a save always contains it or the trained one
            if (game.GetEntityWithUid(uid) is not { isDestroyed: false, hasSettlement: true } old) return;
            // Blessings, curses and illness stay with him
            foreach (var effect in context.PeekEntitiesWithOwner(uid))
                if (!effect.isDestroyed) effects.AddEffect(trained.uid.Value, effect.effectType.Value);
            old.isDestroyed = true;
            // DeathCountedInSettlementSystem will count the old unit as dead although nobody died: correct the number in advance
            settlement.ReplaceDeaths(settlement.deaths.Value - 1);
        });
    }
}
