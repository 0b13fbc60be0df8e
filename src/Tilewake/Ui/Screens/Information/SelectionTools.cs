using Loom.Signals;
using Tilewake.Tools;
using Tilewake.Ui.Framework;
using Tilewake.World;

namespace Tilewake.Ui.Screens;

/// <summary>Finds the entity nearest to the touched point and shows information on it.</summary>
public abstract class AInRadiusToolStrategy(EToolType type, IMapEntityHolder tiles, IObjectsOnMapService objects)
    : ARadiusToolStrategy(type, tiles)
{
    protected abstract GameEntity? FindClosestEntity(Vector2Short clickPoint, List<Vector2Short> points);
    protected abstract void ProcessEntity(GameEntity entity);

    public override void Use(Vector2 worldPoint)
    {
        using var points = GetPooledPointsInRadius(worldPoint);
        if (FindClosestEntity(worldPoint.RoundVector2Short(), points.List) is { } entity) ProcessEntity(entity);
    }

    protected GameEntity? FindClosest(Vector2Short clickPoint, List<Vector2Short> points, Func<GameEntity, bool> isWanted)
    {
        using var near = ListPool<GameEntity>.Instance.Obtain();
        foreach (var point in points) objects.Get(point, near.List);
        GameEntity? closest = null;
        float best = float.MaxValue;
        foreach (var entity in near.List)
        {
            float distance = Vector2.DistanceSquared(entity.position.Value, clickPoint);
            if (isWanted(entity) && distance <= best) (closest, best) = (entity, distance);
        }
        return closest;
    }
}

public sealed class SelectUnitToolStrategy(IMapEntityHolder tiles, IObjectsOnMapService objects, InputContext input,
    SignalBus signalBus)
    : AInRadiusToolStrategy(EToolType.SelectHuman, tiles, objects)
{
    protected override GameEntity? FindClosestEntity(Vector2Short clickPoint, List<Vector2Short> points) =>
        FindClosest(clickPoint, points, static entity => entity.isUnit);

    protected override void ProcessEntity(GameEntity entity)
    {
        input.ReplaceCurentUnit(entity.uid.Value);
        signalBus.OpenWindow<UnitInformationWindow>(EWindowLayer.Local);
    }
}

/// <summary>Selects the settlement of the nearest person or house.</summary>
public sealed class SelectSettlementToolStrategy(IMapEntityHolder tiles, IObjectsOnMapService objects, InputContext input,
    SettlementContext settlements, SignalBus signalBus)
    : AInRadiusToolStrategy(EToolType.SelectSettlement, tiles, objects)
{
    protected override GameEntity? FindClosestEntity(Vector2Short clickPoint, List<Vector2Short> points) =>
        FindClosest(clickPoint, points, static entity => entity.hasSettlement);

    protected override void ProcessEntity(GameEntity entity)
    {
        if (settlements.GetEntityWithUid(entity.settlement.Uid) is not { isDestroyed: false } settlement) return;
        input.ReplaceCurentSettlement(settlement.uid.Value);
        signalBus.OpenWindow<SettlementInformationWindow>(EWindowLayer.Local);
    }
}
