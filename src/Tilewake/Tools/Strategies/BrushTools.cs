/*
 * Turns a touched point into the tiles under the current brush and hands them to the hooks of a
 * tool. Use reads the brush from the input context, InternalModifyTiles gets the whole list and
 * ModifyTile gets one tile, so a tool overrides the narrowest step that fits it. Other bases add
 * throttling, random picks and dropped particles between these steps, while the radius base goes
 * its own way without a brush. State such as the timer, a sound loop or the painted tiles lives
 * from the first Use of a press to Stop, so each press has to end with Stop.
 */
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.World;

namespace Tilewake.Tools;

/// <summary>What the base classes of tools for tiles need. Whatever else a tool uses stands in its own constructor.</summary>
public sealed record TileToolServices(InputContext Input, IMapMath Math, IMapEntityHolder Tiles, IMapService Map,
    IObjectsOnMapService Objects, IParticleEffectService Particles, IFlightService Flights, IParticleToolSettingsDatabase Settings,
    ITimeProvider Time, IRandomProvider Random, IMainAudioEngine Loops);

/// <summary>Shakes the camera as the table of tools says.</summary>
public sealed class ToolShakes(IToolShakingDatabase shakings, ICameraShakeService camera)
{
    public void Shake(EToolType tool)
    {
        var shaking = shakings.GetToolShaking(tool);
        camera.Shake(shaking.Amplitude, shaking.Duration, shaking.Vibration);
    }
}

/// <summary>Works on the tiles that the current brush covers.</summary>
public abstract class ABrushToolStrategy(EToolType type, TileToolServices services) : IUseToolStrategy
{
    // The order in which brushes list their tiles, for the binary search in GetUnits
    static readonly Comparer<Vector2Short> byRow = Comparer<Vector2Short>.Create((a, b) => a.y != b.y ? a.y - b.y : a.x - b.x);

    protected TileToolServices Services => services;

    public EToolType Type => type;

    /// <summary>
    /// Does nothing until both the name and the size of a brush are set. The list of positions goes
    /// back to the pool when this method returns, so an override may copy positions out of it but
    /// must not keep the list.
    /// </summary>
    public virtual void Use(Vector2 worldPoint)
    {
        if (!services.Input.hasBrushName || !services.Input.hasBrushSize) return;
        using var positions = ListPool<Vector2Short>.Instance.Obtain();
        services.Math.GetTilePositions(worldPoint, services.Input.brushName.Value, services.Input.brushSize.Value, positions.List);
        // The hooks rely on at least one position: GetUnits reads the first element, and the
        // random tools pick at least one.
        if (positions.List.Count > 0) InternalModifyTiles(positions.List);
    }

    protected virtual void InternalModifyTiles(List<Vector2Short> positions)
    {
        foreach (var position in positions) ModifyTile(services.Tiles.GetEntity(position));
    }

    /// <summary>
    /// Empty, because tools that replace InternalModifyTiles have no use for it.
    /// </summary>
    protected virtual void ModifyTile(MapEntity tile) { }

    /// <summary>The living units on the tiles.</summary>
    protected ListPool<GameEntity>.IReusable GetUnits(List<Vector2Short> positions)
    {
        // Needs a list that is not empty. The loop widens the two corners to the smallest
        // rectangle around all positions.
        var first = positions[0];
        var last = positions[0];
        foreach (var position in positions)
        {
            first = Vector2Short.Min(first, position);
            last = Vector2Short.Max(last, position);
        }
        // Both corners belong to the area, so one is added to the difference: corners (2,3) and
        // (4,3) give a size of 3 by 1.
        var area = new RectPoints(first, last - first + Vector2Short.one);
        // The caller owns this pooled list and has to dispose it. When the rectangle holds as many
        // points as there are positions, the brush fills it and Contains is enough. A cross of 5
        // tiles in an area of 9 needs the binary search too, which finds units reliably only if
        // the positions are sorted by y and then by x.
        var units = ListPool<GameEntity>.Instance.Obtain();
        foreach (var unit in services.Objects.GetNear(EVisibleObjectGroup.Units, first, last))
            if (!unit.isDead && !unit.isDestroyed && area.Contains(unit.mapPosition.Value)
                && (area.Points == positions.Count || positions.BinarySearch(unit.mapPosition.Value, byRow) >= 0)) units.List.Add(unit);
        return units;
    }

    protected void Blink(MapEntity tile) => services.Particles.Play(EParticleEffectType.TileChange, tile.tilePosition);

    public virtual void Stop() { }
}

/// <summary>Works at most once per interruption time while a press lasts; earlier uses are ignored (throttling).</summary>
public abstract class AInterruptionToolStrategy(EToolType type, TileToolServices services) : ABrushToolStrategy(type, services)
{
    /// <summary>
    /// Read once when the tool is created, so a later change of the setting does not reach it.
    /// </summary>
    readonly float interruption = services.Settings.GetInterruption(type);

    public override void Use(Vector2 worldPoint)
    {
        // The end of the wait is stored in the input context and not in the tool. With an
        // interruption of 0.25, a use at 1.0 sets the timer to 1.25; a use at 1.1 is ignored, and
        // one at exactly 1.25 works again.
        float now = Services.Time.Time;
        if (Services.Input.hasTimer && Services.Input.timer.ExceedTime > now) return;
        // Set before the work, so the wait also begins when UseNow finds no brush or no tiles.
        Services.Input.ReplaceTimer(now + interruption);
        UseNow(worldPoint);
    }

    /// <summary>Is only called when the interruption is over.</summary>
    protected virtual void UseNow(Vector2 worldPoint) => base.Use(worldPoint);

    /// <summary>
    /// Without the timer, the first use of the next press works at once instead of waiting for the
    /// rest of the old interruption.
    /// </summary>
    public override void Stop()
    {
        if (Services.Input.hasTimer) Services.Input.RemoveTimer();
    }
}

/// <summary>Works on some random tiles of the brush.</summary>
public abstract class ARandomInterruptionTool(EToolType type, TileToolServices services, string? loop = null)
    : AInterruptionToolStrategy(type, services)
{
    /// <summary>
    /// Can get the same position more than once in one use, because the picks are independent of
    /// each other.
    /// </summary>
    protected abstract void Execute(Vector2Short position);

    protected override void InternalModifyTiles(List<Vector2Short> positions)
    {
        // Stays a float, so the loop rounds it up: a chance of 0.1 on 25 tiles gives 2.5 and runs
        // for i = 0, 1 and 2. The lower limit of 1 makes even a tiny brush do something.
        float runs = Math.Max(1, Services.Settings.GetChance(Type, Services.Input.brushSize.Value) * positions.Count);
        for (int i = 0; i < runs; i++) Execute(positions[Services.Random.Range(positions.Count)]);
        // Sent on each use that gets past the throttle, not just on the first; Stop sends the
        // matching end.
        if (loop is not null) Services.Loops.Event(AudioEvent.LoopPlay(loop));
    }

    public override void Stop()
    {
        base.Stop();
        if (loop is not null) Services.Loops.Event(AudioEvent.LoopStop(loop));
    }
}

/// <summary>Drops something on the tile, and works there when it has landed.</summary>
public abstract class AInterruptionDropToolStrategy(EToolType type, EParticleEffectType particle, TileToolServices services,
    string? loop = null) : ARandomInterruptionTool(type, services, loop)
{
    /// <summary>
    /// Runs at landing time, which can be after the press has ended, since Stop does not cancel
    /// drops that are under way.
    /// </summary>
    protected abstract void OnComplete(MapEntity tile);

    /// <summary>
    /// The callback holds the position itself and not the list it came from, which is back in the
    /// pool by the time of landing.
    /// </summary>
    protected override void Execute(Vector2Short position) =>
        Services.Flights.Drop(particle, position).Subscribe(() => ApplyParticle(position));

    protected virtual void ApplyParticle(Vector2Short position)
    {
        // The tile is looked up on landing. The lookup that allows an empty result is needed
        // because AFormToolStrategy also passes positions beyond the edge of the map.
        if (Services.Tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile) OnComplete(tile);
    }
}

/// <summary>Drops something on the tile, and works there and on the four tiles beside it.</summary>
public abstract class AFormToolStrategy(EToolType type, EParticleEffectType particle, TileToolServices services, string? loop = null)
    : AInterruptionDropToolStrategy(type, particle, services, loop)
{
    static readonly Vector2Short[] form = [Vector2Short.zero, Vector2Short.up, Vector2Short.right, Vector2Short.down, Vector2Short.left];

    /// <summary>
    /// One particle falls, but up to five tiles are worked on. Each offset goes through the base
    /// check, so in a corner of the map just three of them reach OnComplete.
    /// </summary>
    protected override void ApplyParticle(Vector2Short position)
    {
        foreach (var offset in form) base.ApplyParticle(position + offset);
    }
}

/// <summary>Works on a circle around the touched point.</summary>
public abstract class ARadiusToolStrategy(EToolType type, IMapEntityHolder tiles) : IUseToolStrategy
{
    protected const int Radius = 4;

    public EToolType Type => type;

    public abstract void Use(Vector2 worldPoint);

    /// <summary>
    /// The caller has to dispose the list. It holds no more than 49 points, and fewer near the edge
    /// of the map.
    /// </summary>
    protected ListPool<Vector2Short>.IReusable GetPooledPointsInRadius(Vector2 worldPoint)
    {
        var points = ListPool<Vector2Short>.Instance.Obtain();
        var center = worldPoint.RoundVector2Short();
        for (int x = -Radius; x <= Radius; x++)
            for (int y = -Radius; y <= Radius; y++)
            {
                var offset = new Vector2Short(x, y);
                // Compares squares to avoid a root: the offset (4,0) gives 16 and is kept, (3,3)
                // gives 18 and is left out.
                if (offset.sqrMagnitude <= Radius * Radius && tiles.MapRect.Contains(center + offset)) points.List.Add(center + offset);
            }
        return points;
    }

    public void Stop() { }
}

/// <summary>Works on the units under the brush.</summary>
public abstract class AUnitBrushToolStrategy(EToolType type, TileToolServices services) : AInterruptionToolStrategy(type, services)
{
    protected abstract void ProcessUnit(GameEntity unit);

    protected override void InternalModifyTiles(List<Vector2Short> positions)
    {
        // All tiles blink, even when no unit stands there. The units are gathered in a list of
        // their own before the first is processed, so ProcessUnit may kill them without disturbing
        // the loop.
        foreach (var position in positions) Blink(Services.Tiles.GetEntity(position));
        using var units = GetUnits(positions);
        foreach (var unit in units.List) ProcessUnit(unit);
    }
}

/// <summary>Paints one kind of ground. A tile that had this kind before the press began is cleared.</summary>
public abstract class ATileToolStrategy(EToolType type, ETileType tileType, TileToolServices services) : ABrushToolStrategy(type, services)
{
    /// <summary>
    /// Positions this press has painted. Without it, a second pass of the same stroke would take
    /// its own fresh ground for old ground and clear it.
    /// </summary>
    readonly HashSet<Vector2Short> paintedInPress = [];

    public override void Stop() => paintedInPress.Clear();

    protected override void ModifyTile(MapEntity tile)
    {
        // With sand, for example, a grass tile is painted and remembered, and further passes in
        // that press leave it alone. A tile that was sand from the start falls through to the
        // clearing below, and so does the painted one in the next press.
        if (tile.tileType != tileType)
        {
            paintedInPress.Add(tile.tilePosition);
            Services.Map.UpdateTileType(tile, tileType);
            return;
        }
        if (paintedInPress.Contains(tile.tilePosition)) return;
        Services.Map.RemoveFire(tile);
        Services.Map.RemoveBurnt(tile);
        Services.Map.ClearPlacedOnTile(tile);
        Blink(tile);
    }
}

/// <summary>
/// This and the classes below only bind a tool to a kind of ground; the base class does the work.
/// </summary>
public sealed class ShallowWaterTileToolStrategy(TileToolServices services)
    : ATileToolStrategy(EToolType.ShallowWater, ETileType.GroundShallowWater, services);

public sealed class OceanToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Ocean, ETileType.GroundOcean, services);

public sealed class DeepOceanToolStrategy(TileToolServices services)
    : ATileToolStrategy(EToolType.DeepOcean, ETileType.GroundDeepOcean, services);

public sealed class SandTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Sand, ETileType.Sand, services);

public sealed class PlainGroundTileToolStrategy(TileToolServices services)
    : ATileToolStrategy(EToolType.GroundPlain, ETileType.GroundPlain, services);

public sealed class ForestGroundTileToolStrategy(TileToolServices services)
    : ATileToolStrategy(EToolType.GroundForest, ETileType.GroundForest, services);

public sealed class HillToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Hill, ETileType.Hill, services);

public sealed class RockTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Rock, ETileType.Rock, services);
