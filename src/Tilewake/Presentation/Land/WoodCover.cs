using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Counts the trees around each tile, so that the far view can show woods without drawing a single tree. No other class asks for it, so the
/// installer has it created before the first tree.
/// </summary>
public sealed class WoodCover : IResetable, IDisposable
{
    static readonly Vector2Short[] around =
        [.. from x in Enumerable.Range(-2, 5) from y in Enumerable.Range(-2, 5) where x * x + y * y <= 4 select new Vector2Short(x, y)];

    readonly IMap map;
    readonly ITileMapView view;
    readonly Group<GameEntity> plants;
    byte[] trees = [];

    public WoodCover(GameContext game, IMap map, ITileMapView view)
    {
        this.map = map;
        this.view = view;
        plants = game.GetGroup(GameMatcher.AllOf(GameMatcher.Tree, GameMatcher.MapPosition));
        plants.OnEntityAdded += Add;
        plants.OnEntityRemoved += Remove;
    }

    void Add(Group<GameEntity> group, GameEntity entity, int index, IComponent component) => Count(entity.mapPosition.Value, 1);

    void Remove(Group<GameEntity> group, GameEntity entity, int index, IComponent component)
    {
        // After the end of a world there is no map to update
        if (trees.Length > 0) Count(component is MapPositionComponent left ? left.Value : entity.mapPosition.Value, -1);
    }

    void Count(Vector2Short center, int change)
    {
        var area = map.RectPoints;
        if (trees.Length == 0) trees = new byte[area.Points];
        foreach (var offset in around)
        {
            var tile = center + offset;
            if (!area.Contains(tile)) continue;
            ref byte count = ref trees[tile.x + tile.y * area.width];
            bool was = count > 0;
            count = (byte)(count + change);
            if (count > 0 != was) view.SetWood(tile, count > 0);
        }
    }

    public void Reset() => trees = [];

    public void Dispose()
    {
        plants.OnEntityAdded -= Add;
        plants.OnEntityRemoved -= Remove;
    }
}
