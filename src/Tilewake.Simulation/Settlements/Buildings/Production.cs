using Loom.Trees;
using R3;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Settlements;

public sealed class BuildingResourceService(IItemService items, IBuildingUpgradeDatabase costs) : IBuildingResourceService
{
    public bool HasResourcesForBuilding(Uid holder, EObjectType type, int level) => items.HasItems(holder, costs.GetItems(type, level));

    public List<ItemVo> NeededItemsForBuilding(Uid holder, EObjectType type, int level) => [.. costs.GetItems(type, level)
        .Select(cost => cost with { amount = cost.amount - items.GetItemAmount(holder, cost.type) }).Where(needed => needed.amount > 0)];
}

public sealed class PlaceInObjectService(GameContext game, IResourceBuildingSettingsDatabase settings) : IPlaceInObjectService
{
    public bool PlaceInside(Uid insideEntityUid, GameEntity entity)
    {
        if (entity.hasInside || game.GetEntityWithUid(insideEntityUid) is not { isBuilding: true } building) return false;
        int room = settings.GetWorkersAmount(building.objectType.Value, building.level.Index);
        if (game.GetWorkersInsideCount(insideEntityUid) >= room) return false;
        entity.ReplaceInside(insideEntityUid);
        return true;
    }
}

public interface IBuildingProduceResourceService
{
    void UpdateProduceProgress(GameEntity building);

    /// <summary>
    /// Sends a worker out of the building with all items that were made. If there are none, the worker is free for other work.
    /// </summary>
    void SendWorkerToDeliverResource(GameEntity building, GameEntity worker, List<ItemVo> items);

    /// <summary>Makes a unit bring what it carries to the store of its settlement. After an interruption it tries again.</summary>
    void Deliver(GameEntity carrier);
}

public sealed class BuildingProduceResourceService(IResourceBuildingSettingsDatabase settings, IItemService items, IActionLibrary actions,
    GameContext game) : IBuildingProduceResourceService
{
    public void UpdateProduceProgress(GameEntity building)
    {
        var uid = building.uid.Value;
        var type = building.objectType.Value;
        int progress = (building.hasProduceProgress ? building.produceProgress.Value : 0) + game.GetWorkersInsideCount(uid);
        bool isMade = progress >= settings.GetProduceSpeed(type);
        var item = settings.GetResourceItem(type);
        if (isMade && item != EItemType.None) items.AddItems(uid, new ItemVo(item, 1));
        building.ReplaceProduceProgress(isMade ? 0 : progress);
    }

    public void SendWorkerToDeliverResource(GameEntity building, GameEntity worker, List<ItemVo> made)
    {
        if (!items.TryRemoveItems(building.uid.Value, made)) return;
        items.AddItems(worker.uid.Value, made);
        worker.ReplacePosition(building.position.Value);
        worker.ReplaceMapPosition(building.mapPosition.Value);
        worker.isInstantiated = true;
        worker.RemoveInside();
        worker.brain.Value.SetStop(false);
        if (made.Count > 0) Deliver(worker);
    }

    public void Deliver(GameEntity carrier) =>
        carrier.ReplaceWork(actions.Get(EActionType.DeliverResource)).EndWork.Where(static status => status == ETaskStatus.Success).Take(1)
            .Subscribe(carrier, static (_, carrier) => carrier.RemoveWorkIfAction(EActionType.DeliverResource));
}

/// <summary>
/// The workers in a building make one item after another, and each item is carried out by one of them. While its next level is built, they
/// make nothing and come out one by one. Otherwise they would starve inside if the builders died, since the level would never be finished.
/// </summary>
public sealed class BuildingProduceResourcesSystem(GameContext game, IItemService items, IBuildingProduceResourceService production,
    IRandomProvider random, ITimeProvider timeProvider) : IntervalExecuteSystem(timeProvider, 1)
{
    readonly Group<GameEntity> buildings =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Uid).NoneOf(GameMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        foreach (var building in buildings)
        {
            using var inside = ListPool<GameEntity>.Instance.Obtain();
            var workers = inside.List;
            game.GetWorkersInside(building.uid.Value, workers);
            if (workers.Count == 0) continue;
            var made = items.GetItems(building.uid.Value);
            if (made.Count == 0 && building.IsProgressComplete()) production.UpdateProduceProgress(building);
            else production.SendWorkerToDeliverResource(building, workers[random.Range(workers.Count)], made);
        }
    }
}
