using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using R3;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Tools;

/// <summary>
/// The view that stands for the map in the user interface: it lies at the very bottom and gets every pointer that no other view catches.
/// </summary>
public sealed class DrawView : UiView, IPointerHandler, IDragHandler, IScrollHandler
{
    public DrawView() => Catches = true;

    public Subject<PointerEvent> Down { get; } = new();
    public Subject<PointerEvent> Drag { get; } = new();
    public Subject<PointerEvent> Up { get; } = new();
    public Subject<(Vector2 Position, float Steps)> Wheel { get; } = new();

    /// <summary>
    /// Views that mark places of the world, such as the bubbles with energy over animals and people. Unlike panels, they don't cover the
    /// map.
    /// </summary>
    public List<UiNode> Markers { get; } = [];

    // A press that has already closed a menu, or brought the window to the front, touches the map only if it becomes a drag
    public void OnPointerDown(in PointerEvent pointer)
    {
        if (!pointer.IsSpent) Down.OnNext(pointer);
    }

    public void OnBeginDrag(in PointerEvent pointer)
    {
        if (pointer.IsSpent) Down.OnNext(pointer);
    }

    public void OnDrag(in PointerEvent pointer) => Drag.OnNext(pointer);
    public void OnPointerUp(in PointerEvent pointer) => Up.OnNext(pointer);
    public void OnScroll(Vector2 position, float steps) => Wheel.OnNext((position, steps));
}

/// <summary>The latest event of one finger. Each new event is a new object, so it is handled only once.</summary>
/// <param name="HasMoved">Whether the finger has left the point where it came down, even if it rests now.</param>
public sealed record TouchEvent(ETouchState TouchState, PointerEvent Data, bool HasMoved = false)
{
    public bool IsProcessed { get; set; }
}

/// <summary>Collects the touches of the map and passes them once per frame to the touch strategies.</summary>
public sealed class DrawController(DrawView view, IEnumerable<ITouchStrategy> strategies, FrameLoop loop, ICameraService camera,
    InputFrame input, Pointers pointers)
    : UiController<DrawView>(view), IInitializable
{
    readonly ITouchStrategy[] strategies = [.. strategies];
    readonly SortedDictionary<int, TouchEvent> touches = [];
    readonly List<int> ended = [];
    bool isDragged;

    public void Initialize()
    {
        View.Down.Subscribe(data => touches[data.Id] = new(ETouchState.Begin, data)).AddTo(Subscriptions);
        View.Drag.Subscribe(data => Change(data, ETouchState.Drag)).AddTo(Subscriptions);
        View.Up.Subscribe(data => Change(data, ETouchState.End)).AddTo(Subscriptions);
        View.Wheel.Subscribe(wheel => camera.ZoomTowards(wheel.Position, wheel.Steps)).AddTo(Subscriptions);
        loop.Add(FramePhase.Late, Run).AddTo(Subscriptions);
    }

    void Change(PointerEvent data, ETouchState state)
    {
        if (touches.TryGetValue(data.Id, out var before))
            touches[data.Id] = new(state, data, before.HasMoved || state == ETouchState.Drag);
    }

    bool IsFree(Vector2 point)
    {
        foreach (var node in pointers.Raycast(point))
            if (!View.Markers.Exists(node.IsInside)) return node == View;
        return false;
    }

    // A touch of the map ends when a window opens over it. Some windows of the tutorial leave the map free, and there it goes on
    bool IsCovered(Vector2 point) => !InFocus && !IsFree(point);

    void Run()
    {
        DragByMouse();
        if (touches.Count == 0) return;
        // A finger that doesn't move still sends an update in each frame
        foreach (int id in touches.Keys.ToArray())
            if (IsCovered(touches[id].Data.Start)) Change(touches[id].Data with { IsCanceled = true }, ETouchState.End);
            else if (touches[id] is { IsProcessed: true } resting)
                touches[id] = new(ETouchState.Update, resting.Data with { Delta = Vector2.Zero }, resting.HasMoved);
        foreach (var strategy in strategies)
            if (strategy.Process(touches)) break;
        ended.Clear();
        foreach (var (id, touch) in touches)
        {
            touch.IsProcessed = true;
            if (touch.TouchState == ETouchState.End) ended.Add(id);
        }
        foreach (int id in ended) touches.Remove(id);
    }

    // The right and the middle button move the map, whatever the left one is used for, unless they were pressed over a panel
    void DragByMouse()
    {
        foreach (var drag in input.Drags)
        {
            var (_, place, phase) = drag;
            if (phase == PointerPhase.Began && IsFree(place))
            {
                isDragged = true;
                camera.StartMoveCamera(place);
            }
            if (!isDragged) continue;
            if (phase != PointerPhase.Canceled) camera.MoveCamera(place);
            if (phase is PointerPhase.Began or PointerPhase.Moved && !IsCovered(place)) continue;
            isDragged = false;
            camera.StopMoveCamera();
        }
    }
}
