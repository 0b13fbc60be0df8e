/*
 * Selects the unit or settlement nearest to a touched point and opens its window. Use gathers the
 * map tiles in a disc around the click, the subclass picks an entity from them through
 * FindClosest, and ProcessEntity stores its uid in the input context before it opens the window.
 * If nothing fits, the earlier selection is left as it is. The strategies keep no state between
 * touches.
 */
namespace Tilewake.Tools;

/// <summary>Finds something near the touched point and shows what is known of it.</summary>
public abstract class AInRadiusToolStrategy(EToolType type, IMap map, IObjectsOnMapService objects) : IUseToolStrategy
{
    const int Radius = 4;

    public EToolType Type => type;

    protected abstract GameEntity? FindClosestEntity(Vector2Short clickPoint, List<Vector2Short> points);
    protected abstract void ProcessEntity(GameEntity entity);

    public void Use(Vector2 worldPoint)
    {
        var click = worldPoint.RoundVector2Short();
        using var points = ListPool<Vector2Short>.Instance.Obtain();
        // Comparing squares keeps a disc out of the 9 by 9 block: offset (4, 0) gives 16 and
        // passes, (3, 3) gives 18 and drops out. Tiles beyond the map are dropped before objects
        // are looked up on them.
        for (int x = -Radius; x <= Radius; x++)
            for (int y = -Radius; y <= Radius; y++)
                if (x * x + y * y <= Radius * Radius && map.RectPoints.Contains(click + new Vector2Short(x, y)))
                    points.List.Add(click + new Vector2Short(x, y));
        if (FindClosestEntity(click, points.List) is { } entity) ProcessEntity(entity);
    }

    protected GameEntity? FindClosest(Vector2Short clickPoint, List<Vector2Short> points, Func<GameEntity, bool> isWanted)
    {
        using var near = ListPool<GameEntity>.Instance.Obtain();
        foreach (var point in points) objects.Get(point, near.List);
        GameEntity? closest = null;
        float best = float.MaxValue;
        foreach (var entity in near.List)
        {
            // Measured from the entity's own position to the rounded click, and left squared
            // because only the order of distances matters.
            float distance = Vector2.DistanceSquared(entity.position.Value, clickPoint);
            // With <= the last of several equally near entities wins. If none is wanted, closest
            // stays null and Use does nothing.
            if (isWanted(entity) && distance <= best) (closest, best) = (entity, distance);
        }
        return closest;
    }

    public void Stop() { }
}

public sealed class SelectUnitToolStrategy(IMap map, IObjectsOnMapService objects, InputContext input, Loom.Signals.SignalBus signalBus)
    : AInRadiusToolStrategy(EToolType.SelectHuman, map, objects)
{
    protected override GameEntity? FindClosestEntity(Vector2Short clickPoint, List<Vector2Short> points) =>
        FindClosest(clickPoint, points, static entity => entity.isUnit);

    protected override void ProcessEntity(GameEntity entity)
    {
        input.ReplaceCurentUnit(entity.uid.Value);
        signalBus.OpenWindow<UnitInformationWindow>(EWindowLayer.Local);
    }
}

/// <summary>A settlement is found through whatever of it is nearest: its people and its houses.</summary>
public sealed class SelectSettlementToolStrategy(IMap map, IObjectsOnMapService objects, InputContext input, SettlementContext settlements,
    Loom.Signals.SignalBus signalBus)
    : AInRadiusToolStrategy(EToolType.SelectSettlement, map, objects)
{
    protected override GameEntity? FindClosestEntity(Vector2Short clickPoint, List<Vector2Short> points) =>
        FindClosest(clickPoint, points, static entity => entity.hasSettlement);

    protected override void ProcessEntity(GameEntity entity)
    {
        // The entity found is only a part of the settlement, so the settlement itself is looked up
        // by uid. If it is missing or already destroyed, neither the selection nor the window
        // changes.
        if (settlements.GetEntityWithUid(entity.settlement.Uid) is not { isDestroyed: false } settlement) return;
        input.ReplaceCurentSettlement(settlement.uid.Value);
        signalBus.OpenWindow<SettlementInformationWindow>(EWindowLayer.Local);
    }
}
