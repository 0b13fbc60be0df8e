using Loom.Frames;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Shows units where they have walked: each one when it comes to another tile, and those near the picture in each frame. The latter happens
/// at the end of the frame, since the camera may move until then, also while the game is paused.
/// </summary>
public sealed class FollowUnitsSystem(GameContext game, IObjectsOnMapService objects, IMap map, ISceneCamera camera, IHost host)
    : ReactiveSystem<GameEntity>(game, GameMatcher.MapPosition), IEndOfFrameSystem
{
    // Units this many tiles outside the picture are followed, too, so that they are in their place when they come into view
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

    // The nearest tile on the map
    Vector2Short TileAt(Vector2 screen, Vector2 offset) =>
        RectPoints.Clamp(map.RectPoints, (camera.ScreenToWorldPoint(screen) + offset).ToVector2Short());
}
