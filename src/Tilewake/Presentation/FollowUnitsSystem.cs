using Loom.Frames;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Lets the pictures of units follow their walks: from tile to tile, and in each frame where the camera looks. That comes last in a frame,
/// since the camera may move until then, also while the game is paused.
/// </summary>
public sealed class FollowUnitsSystem(GameContext game, IObjectsOnMapService objects, IMap map, ISceneCamera camera, IHost host)
    : ReactiveSystem<GameEntity>(game, GameMatcher.MapPosition), IEndOfFrameSystem
{
    // Tiles around the picture: whoever comes into sight has caught up already
    static readonly Vector2 rim = new(16);

    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDestroyed: false };

    protected override void Execute(GameEntity unit) => Follow(unit);

    public void EndOfFrame()
    {
        Vector2Short first = TileAt(Vector2.Zero, -rim), last = TileAt(host.ScreenSize, rim);
        foreach (var unit in objects.GetNear(EVisibleObjectGroup.Units, first, last)) Follow(unit);
    }

    static void Follow(GameEntity unit)
    {
        if (unit is { hasLink: true, link.Value: UnitView view }) view.Follow();
    }

    // The nearest one on the map
    Vector2Short TileAt(Vector2 screen, Vector2 offset) =>
        RectPoints.Clamp(map.RectPoints, (camera.ScreenToWorldPoint(screen) + offset).ToVector2Short());
}
