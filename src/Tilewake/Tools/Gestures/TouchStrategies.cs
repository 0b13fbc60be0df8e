using Tilewake.Outside;
using Tilewake.Presentation;

namespace Tilewake.Tools;

/// <summary>Handles touches with a certain number of fingers on the map.</summary>
public interface ITouchStrategy
{
    /// <summary>May remove fingers from the list; they are ignored until they touch again.</summary>
    /// <returns>False if this strategy is not for this number of fingers.</returns>
    bool Process(IDictionary<int, TouchEvent> touches);
}

/// <summary>
/// One finger uses the tool or moves the map. In draw mode the tool gets every state of the touch. Otherwise a touch that stays in place
/// uses the tool when it ends, and a touch that moves pans the map. A cancelled touch uses nothing.
/// </summary>
public sealed class OneTouchStrategy(InputContext input, ICameraService camera, ISceneCamera sceneCamera, IToolService tools,
    IBrushService brushes) : ITouchStrategy
{
    // Tool uses that are added between two points of a fast stroke, so that it has no gaps
    const int MostSteps = 24;

    enum Mode { None, Draw, Tap, Pan }

    Mode mode;
    Vector2 last;

    public bool Process(IDictionary<int, TouchEvent> touches)
    {
        if (touches.Count != 1)
        {
            // The number of fingers has changed
            Finish();
            return false;
        }
        var touch = touches.Values.First();
        // The end event of the previous touch may have been lost
        if (touch.TouchState == ETouchState.Begin || touch.Data.IsCanceled) Finish();
        if (touch.Data.IsCanceled) return true;
        if (mode == Mode.None)
        {
            mode = brushes.IsDrawModeActive ? Mode.Draw : Mode.Tap;
            last = touch.Data.Start;
        }
        if (mode == Mode.Tap && touch.HasMoved)
        {
            mode = Mode.Pan;
            camera.StartMoveCamera(touch.Data.Start);
        }
        bool isEnd = touch.TouchState == ETouchState.End;
        if (mode == Mode.Pan) camera.MoveCamera(touch.Data.Position);
        else if (mode == Mode.Draw || isEnd) UseTool(touch);
        if (mode == Mode.Pan && isEnd) camera.StopMoveCamera();
        if (isEnd) mode = Mode.None;
        return true;
    }

    // Stops the tool or the pan, however the touch ended
    void Finish()
    {
        if (mode == Mode.Draw && tools.CurrentTool is { } tool) input.CreateEntity().AddStopUseTool(tool);
        if (mode == Mode.Pan) camera.StopMoveCamera();
        mode = Mode.None;
    }

    void UseTool(TouchEvent touch)
    {
        if (tools.CurrentTool is not { } tool) return;
        if (tools.CanUseTool(touch.TouchState))
        {
            var way = mode == Mode.Draw && touch.TouchState != ETouchState.Begin ? touch.Data.Position - last : Vector2.Zero;
            int steps = Math.Clamp((int)(way.Length() / sceneCamera.PixelsPerTile), 1, MostSteps);
            for (int i = steps - 1; i >= 0; i--) input.CreateEntity().AddUseTool(tool, touch.Data.Position - way * i / steps);
            last = touch.Data.Position;
        }
        if (tools.IsStopUseTool(touch.TouchState)) input.CreateEntity().AddStopUseTool(tool);
    }
}

/// <summary>Two fingers move the map and pinch it.</summary>
public sealed class TwoTouchStrategy(ICameraService camera) : ITouchStrategy
{
    float previousDistance;
    bool isActive;

    public bool Process(IDictionary<int, TouchEvent> touches)
    {
        if (touches.Count != 2)
        {
            if (isActive) camera.StopMoveCamera();
            isActive = false;
            return false;
        }
        var first = touches.Values.First();
        var second = touches.Values.Last();
        var center = (first.Data.Position + second.Data.Position) / 2;
        float distance = Vector2.Distance(first.Data.Position, second.Data.Position);
        if (!isActive) camera.StartMoveCamera(center);
        else
        {
            camera.MoveCamera(center);
            // Moving the fingers apart zooms in
            float change = previousDistance * previousDistance - distance * distance;
            camera.CameraZoom(MathF.Sign(change) * MathF.Sqrt(MathF.Abs(change)));
        }
        previousDistance = distance;
        isActive = true;
        if (first.TouchState == ETouchState.End || second.TouchState == ETouchState.End)
        {
            // Otherwise the finger that is still down would begin a new touch by accident
            touches.Clear();
            camera.StopMoveCamera();
            isActive = false;
        }
        return true;
    }
}
