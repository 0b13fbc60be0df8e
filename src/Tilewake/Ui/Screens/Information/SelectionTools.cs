/*
 * Tools that select the unit or settlement at a touched point and open its window. The base class
 * collects the points in the tool's radius, lets a subclass pick the nearest fitting entity, and
 * hands it to ProcessEntity, which stores its uid in the input context and then opens the window.
 * The unit tool first asks TouchedUnit, which remembers the unit drawn under the pointer when the
 * press began, and searches the radius only if that gives nothing.
 */
using Loom.Drawing;
using Loom.Signals;
using R3;
using Tilewake.Presentation;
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
        // The list is pooled and goes back at the end of Use, so FindClosestEntity must not keep
        // it.
        using var points = GetPooledPointsInRadius(worldPoint);
        if (FindClosestEntity(worldPoint.RoundVector2Short(), points.List) is { } entity) ProcessEntity(entity);
    }

    /// <summary>
    /// Compares squared distances, which order entities just as real ones do: offsets of (1, 2) and
    /// (3, 4) give 5 and 25, so the first wins. At equal distances the later entity in the list
    /// wins. Returns null if nothing near is wanted.
    /// </summary>
    protected GameEntity? FindClosest(Vector2Short clickPoint, List<Vector2Short> points, Func<GameEntity, bool> isWanted)
    {
        using var near = ListPool<GameEntity>.Instance.Obtain();
        foreach (var point in points) objects.Get(point, near.List);
        GameEntity? closest = null;
        float best = float.MaxValue;
        foreach (var entity in near.List)
        {
            float distance = Vector2.DistanceSquared(entity.position.Value, clickPoint);
            if (!isWanted(entity) || distance > best) continue;
            closest = entity;
            best = distance;
        }
        return closest;
    }
}

/// <summary>
/// Finds the unit whose picture is touched. People are often shown beside their place in the simulation, such as at their work.
/// </summary>
public sealed class TouchedUnit(DrawView map, SpriteField sprites, ISceneCamera camera, GameContext game) : IInitializable, IDisposable
{
    readonly Group<GameEntity> shown = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Link));
    IDisposable presses = Disposable.Empty;
    /// <summary>
    /// Set at each press, to null if no unit was drawn there, and cleared by Release.
    /// </summary>
    GameEntity? pressed;

    public void Initialize() =>
        presses = map.Down.Subscribe(press => pressed = FindSeen(camera.ScreenToWorldPoint(press.Position)));

    /// <summary>Ends a press, and returns the unit that was touched when it began: the unit may have walked on since then.</summary>
    public GameEntity? Release(Vector2 worldPoint)
    {
        // The remembered unit may have lost its unit flag or its view since the press. Then, or if
        // the press hit none, the unit now drawn at the given point counts.
        var unit = pressed is { isUnit: true, hasLink: true } ? pressed : FindSeen(worldPoint);
        pressed = null;
        return unit;
    }

    GameEntity? FindSeen(Vector2 worldPoint)
    {
        // The sprite at the point is looked up once; then each shown unit's view is asked whether
        // that sprite belongs to it.
        int sprite = sprites.At(worldPoint, camera.PixelsPerTile);
        foreach (var unit in shown)
            if (unit.link.Value is UnitView view && view.IsShownBy(sprite)) return unit;
        return null;
    }

    public void Dispose() => presses.Dispose();
}

public sealed class SelectUnitToolStrategy(IMapEntityHolder tiles, IObjectsOnMapService objects, InputContext input,
    TouchedUnit touched, SignalBus signalBus)
    : AInRadiusToolStrategy(EToolType.SelectHuman, tiles, objects)
{
    public override void Use(Vector2 worldPoint)
    {
        // Release also forgets the press, so it has to run at each use, even when the search in
        // the radius follows.
        if (touched.Release(worldPoint) is { } unit) ProcessEntity(unit);
        else base.Use(worldPoint);
    }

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
        // If the settlement is missing or destroyed, nothing opens and the current selection
        // stays. The next nearest entity isn't tried.
        if (settlements.GetEntityWithUid(entity.settlement.Uid) is not { isDestroyed: false } settlement) return;
        // Must be set before the window opens, because SettlementResourceInformationHandler reads
        // it in OnShow.
        input.ReplaceCurentSettlement(settlement.uid.Value);
        signalBus.OpenWindow<SettlementInformationWindow>(EWindowLayer.Local);
    }
}
