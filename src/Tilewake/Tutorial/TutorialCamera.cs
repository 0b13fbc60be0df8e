using Loom.Frames;
using Loom.Motion;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Tools;

namespace Tilewake.Tutorial;

/// <summary>
/// Moves the camera to what the tutorial speaks of. Meanwhile the map takes no touches: a tool would work where the player doesn't point.
/// </summary>
public sealed class TutorialCamera(ISceneCamera camera, ICameraService player, IDailyEnergyViewRectTransformHolder view, Tweens tweens,
    DrawView map, Pointers pointers, FrameLoop loop)
    : IHitFilter, IInitializable, IDisposable
{
    const float FlightTime = 0.6f;

    // The camera size, half the height of the picture in tiles, at which the player can see a face
    const float Size = 11;

    // How far the place may be from the middle, in tiles: rounding causes small differences
    const float Slip = 0.01f;

    Tween flight;
    Vector2 shown;

    public bool IsMoving => flight.IsAlive;

    /// <summary>The part of the screen that no panel covers.</summary>
    public UiNode FreeView => view.RectTransform;

    public Vector2 MiddleOfView => camera.ScreenToWorldPoint(FreeView.Root!.ToScreen(FreeView.Rect.center));

    public void Initialize() => pointers.Filters.Add(this);

    public void LookAt(Vector2 place)
    {
        if (IsMoving) return;
        shown = place;
        var position = camera.Position;
        float size = camera.Size;
        flight = tweens.Start(FlightTime, t =>
        {
            camera.Size = Math.Min(size, float.Lerp(size, Size, t));
            camera.Position = Vector2.Lerp(position, place - (MiddleOfView - camera.Position), t);
        });
    }

    /// <summary>Keeps the place that it looked at last in the middle until the result is disposed, whatever the player drags.</summary>
    public IDisposable Stay() => loop.Add(FramePhase.Late, () =>
    {
        player.StopMoveCamera();
        if (!IsMoving && Vector2.Distance(shown, MiddleOfView) > Slip) camera.Position += shown - MiddleOfView;
    }, 5);

    public void Prune(List<UiNode> hits)
    {
        if (IsMoving) hits.Remove(map);
    }

    public void Dispose() => pointers.Filters.Remove(this);
}
