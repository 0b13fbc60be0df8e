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
    DrawView map, Pointers pointers)
    : IHitFilter, IInitializable, IDisposable
{
    const float FlightTime = 0.6f;

    // Close enough to see a face
    const float Size = 11;

    Tween flight;

    public bool IsMoving => flight.IsAlive;

    /// <summary>The part of the screen that no panel covers.</summary>
    public UiNode FreeView => view.RectTransform;

    public Vector2 MiddleOfView => camera.ScreenToWorldPoint(FreeView.Root!.ToScreen(FreeView.Rect.center));

    public void Initialize() => pointers.Filters.Add(this);

    public void LookAt(Vector2 place)
    {
        if (IsMoving) return;
        var position = camera.Position;
        float size = camera.Size;
        flight = tweens.Start(FlightTime, way =>
        {
            camera.Size = Math.Min(size, float.Lerp(size, Size, way));
            camera.Position = Vector2.Lerp(position, place - (MiddleOfView - camera.Position), way);
        });
    }

    /// <summary>Ends a move of the map by the player.</summary>
    public void StopMoveCamera() => player.StopMoveCamera();

    public void Prune(List<UiNode> hits)
    {
        if (IsMoving) hits.Remove(map);
    }

    public void Dispose() => pointers.Filters.Remove(this);
}
