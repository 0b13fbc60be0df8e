using Loom.Frames;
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
    IBrushService brushes, IBrushDatabase shapes, IHost host) : ITouchStrategy
{
    // Tiles that a fast stroke may cover in one frame, counting each as often as the brush comes over it
    const int MostTiles = 16_000;

    enum Mode { None, Draw, Tap, Pan }

    Mode mode;

    // The last place of the finger or of the tool, and how far the map is still behind the finger
    Vector2 last, behind;

    public bool Process(IDictionary<int, TouchEvent> touches)
    {
        if (touches.Count != 1)
        {
            // A second finger ends what the first one did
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
            // A stroke that begins on a bubble reaches the map only when it moves. It paints where it began, too
            if (mode == Mode.Draw && touch is { HasMoved: true, Data.IsSpent: false })
                UseTool(touch with { TouchState = ETouchState.Drag, Data = touch.Data with { Position = last } });
        }
        if (mode == Mode.Tap && touch.HasMoved)
        {
            mode = Mode.Pan;
            camera.StartMoveCamera(touch.Data.Start);
            behind = touch.Data.Position - touch.Data.Start;
        }
        bool isEnd = touch.TouchState == ETouchState.End;
        if (mode == Mode.Pan)
        {
            // A finger has moved a little before it drags. If the map went all this way in one frame, it would jump. So in each frame it
            // catches up by half of what is left, and by no more than the finger moves or, if that is little, a small part of the screen
            last = touch.Data.Position;
            float most = Math.Max(host.ScreenSize.y / 90f, touch.Data.Delta.Length());
            behind *= Math.Max(0.5f, 1 - most / behind.Length());
            camera.MoveCamera(last - behind);
            if (isEnd) Finish();
        }
        else if (mode == Mode.Draw || isEnd) UseTool(touch);
        if (isEnd) mode = Mode.None;
        return true;
    }

    // Stops the tool or the pan, however the touch ended
    void Finish()
    {
        if (mode == Mode.Draw && tools.CurrentTool is { } tool) input.CreateEntity().AddStopUseTool(tool);
        if (mode == Mode.Pan)
        {
            camera.MoveCamera(last);
            camera.StopMoveCamera();
        }
        mode = Mode.None;
    }

    void UseTool(TouchEvent touch)
    {
        if (tools.CurrentTool is not { } tool) return;
        if (tools.CanUseTool(touch.TouchState))
        {
            if (mode == Mode.Draw && input is { hasBrushName: true, hasBrushSize: true }) UseBetween(tool, last, touch.Data.Position);
            input.CreateEntity().AddUseTool(tool, touch.Data.Position);
            last = touch.Data.Position;
        }
        if (tools.IsStopUseTool(touch.TouchState)) input.CreateEntity().AddStopUseTool(tool);
    }

    // So that a fast stroke has no gaps, the tool is also used on each tile between two points (interpolation). It is used there only once,
    // since the plague would infect more plants with each use
    void UseBetween(EToolType tool, Vector2 from, Vector2 to)
    {
        var brush = shapes.GetBrush(input.brushName.Value, input.brushSize.Value);
        var way = Vector2.Abs(to - from) / sceneCamera.PixelsPerTile;
        // A step is shorter than a tile. Only with a large brush and a long way it is longer, and then the areas of the brush still overlap
        int steps = Math.Min((int)Math.Max(way.X, way.Y) + 1, MostTiles / (brush.Width * brush.Height));
        Vector2Short before = TileAt(from), end = TileAt(to);
        for (int i = 1; i < steps; i++)
        {
            var point = Vector2.Lerp(from, to, (float)i / steps);
            var tile = TileAt(point);
            if (tile != before && tile != end) input.CreateEntity().AddUseTool(tool, point);
            before = tile;
        }
    }

    Vector2Short TileAt(Vector2 screen) => sceneCamera.ScreenToWorldPoint(screen).RoundVector2Short();
}

/// <summary>Two fingers move the map, and zoom by pinching.</summary>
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
            // Removes both fingers. Otherwise the one that is still down would begin a new touch by accident
            touches.Clear();
            camera.StopMoveCamera();
            isActive = false;
        }
        return true;
    }
}
