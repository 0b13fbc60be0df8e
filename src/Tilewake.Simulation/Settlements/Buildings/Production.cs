using Loom.Trees;
using R3;
using Tilewake.Ai;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.SettlementBot;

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
        if (game.GetEntitiesWithInside(insideEntityUid).Count >= room) return false;
        entity.ReplaceInside(insideEntityUid);
        return true;
    }
}

public interface IBuildingProduceResourceService
{
    void UpdateProduceProgress(GameEntity building);

    /// <summary>Lets a worker out with all that was made.</summary>
    void SendWorkerToDeliverResource(GameEntity building, GameEntity worker, List<ItemVo> items);
}

public sealed class BuildingProduceResourceService(IResourceBuildingSettingsDatabase settings, IItemService items, IActionLibrary actions,
    ISettlementBuildingGroupCache buildings, GameContext game) : IBuildingProduceResourceService
{
    public void UpdateProduceProgress(GameEntity building)
    {
        var (uid, type) = (building.uid.Value, building.objectType.Value);
        int progress = (building.hasProduceProgress ? building.produceProgress.Value : 0) + game.GetEntitiesWithInside(uid).Count;
        bool isMade = progress >= settings.GetProduceSpeed(type);
        if (isMade && settings.GetResourceItem(type) is not EItemType.None and var item) items.AddItems(uid, new ItemVo(item, 1));
        building.ReplaceProduceProgress(isMade ? 0 : progress);
    }

    public void SendWorkerToDeliverResource(GameEntity building, GameEntity worker, List<ItemVo> made)
    {
        if (!items.TryRemoveItems(building.uid.Value, made)) return;
        worker.ReplacePlanedHarvest(made[0]);
        worker.ReplacePosition(building.position.Value);
        worker.ReplaceMapPosition(building.mapPosition.Value);
        worker.isInstantiated = true;
        worker.RemoveInside();
        worker.brain.Value.SetStop(false);
        var work = worker.ReplaceWork(actions.Get(EActionType.DeliverResource));
        // Where there is no store any more he would look for it for ever
        work.EndWork.Where(status => status != ETaskStatus.Failure || !buildings.GetWarehouse(worker.GetSettlementUid()).Any()).Take(1)
            .Subscribe(worker, static (_, worker) => worker.RemoveWorkIfAction(EActionType.DeliverResource));
    }
}

/// <summary>Who works inside makes one piece after another, and brings each one out.</summary>
public sealed class BuildingProduceResourcesSystem(GameContext game, IItemService items, IBuildingProduceResourceService production,
    IRandomProvider random, ITimeProvider timeProvider) : IntervalExecuteSystem(timeProvider, 1)
{
    readonly Group<GameEntity> buildings =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Uid).NoneOf(GameMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        foreach (var building in buildings)
        {
            var workers = game.GetEntitiesWithInside(building.uid.Value);
            if (workers.Count == 0 || !building.IsProgressComplete()) continue;
            var made = items.GetItems(building.uid.Value);
            if (made.Count == 0) production.UpdateProduceProgress(building);
            else production.SendWorkerToDeliverResource(building, workers.ElementAt(random.Range(workers.Count)), made);
        }
    }
}
