using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>
/// A table of the units that only go straight on within their tile, as most walkers do in most frames. The systems that look for end points
/// and paths skip them, since they would find the same as before. Only the position of these units changes, and no listener is called.
/// <para>
/// A stride ends with any change of any component of the unit (see <see cref="EntityNotes{TEntity,TNote}"/>), when the ground ahead is
/// closed, and before the unit leaves its tile, arrives or turns. Then <see cref="MoveUnitSystem"/> moves it, until another stride begins.
/// </para>
/// </summary>
public sealed class Strides(GameContext game, ITimeProvider time, IMap map, IBuildingTileService buildings, IUnitSettingsDatabase settings,
    IMovingLayersDatabase layers)
{
    struct Stride
    {
        public PositionComponent Position;

        /// <summary>
        /// A copy of the value in <see cref="Position"/>: to read it there would be a cache miss, while to write it costs little.
        /// </summary>
        public Vector2 At;

        public float Speed;
        public MovingLayersVo Layers;
        public ELookDirection Look;
        public Vector2Short Tile, Next;
    }

    readonly EntityNotes<GameEntity, Stride> strides = new(game);

    public Group<GameEntity>.Part Others(Group<GameEntity> units) => strides.Without(units);

    /// <param name="look">Where the unit goes. It may look elsewhere during a single step aside.</param>
    public void TryBegin(GameEntity unit, ELookDirection look)
    {
        var path = unit.path;
        var tile = unit.position.Value.ToVector2Short();
        // On a new tile the path is searched again
        if (path.Path.Count == 0 || path.StartPosition != tile) return;
        // A unit that moves to another entity needs a new end point when that moves, and a listener of the position is told of each step
        if (unit.isMovingToGameEntity || unit.hasGamePositionListener) return;
        strides.Set(unit, new()
        {
            Position = unit.position, At = unit.position.Value, Speed = unit.speed.Value, Look = look, Tile = tile, Next = path.Path[^1],
            Layers = layers.Get(settings.Get(unit.objectType.Value).MoveType),
        });
    }

    /// <summary>
    /// Moves all units of the table by one frame. A unit that can't go straight on stays where it is, and its stride ends.
    /// </summary>
    public void GoOn()
    {
        for (int i = strides.Count - 1; i >= 0; i--)
            if (!TryStep(ref strides[i])) strides.RemoveAt(i);
    }

    bool TryStep(ref Stride stride)
    {
        var way = (Vector2)stride.Next - stride.At;
        float reachSqr = MoveUtils.ReachSqr(stride.Speed, time);
        if (way.LengthSquared() <= reachSqr || MoveUtils.GetLookDirection(way) != stride.Look) return false;
        var reached = MoveUtils.Step(stride.At, way, reachSqr);
        if (Math.Abs(reached.X - stride.Tile.x) >= 0.5f || Math.Abs(reached.Y - stride.Tile.y) >= 0.5f) return false;
        if (stride.Next != stride.Tile && !IsOpen(stride.Layers, stride.Next)) return false;
        stride.Position.Value = stride.At = reached;
        return true;
    }

    bool IsOpen(MovingLayersVo open, Vector2Short tile)
    {
        int index = tile.x + tile.y * map.RectPoints.width;
        return open.IsOpen(map.TileTypes.ValueArray[index], buildings.BuildingLayerMasks[index]);
    }
}
