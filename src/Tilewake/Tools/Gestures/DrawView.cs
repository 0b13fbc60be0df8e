using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using R3;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Tools;

/// <summary>The map as the interface knows it: a view at the very bottom that gets every pointer which nothing else catches.</summary>
public sealed class DrawView : UiView, IPointerHandler, IDragHandler, IScrollHandler
{
    public DrawView() => Catches = true;

    public Subject<PointerEvent> Down { get; } = new();
    public Subject<PointerEvent> Drag { get; } = new();
    public Subject<PointerEvent> Up { get; } = new();
    public Subject<(Vector2 Position, float Steps)> Wheel { get; } = new();

    public void OnPointerDown(in PointerEvent pointer) => Down.OnNext(pointer);
    public void OnDrag(in PointerEvent pointer) => Drag.OnNext(pointer);
    public void OnPointerUp(in PointerEvent pointer) => Up.OnNext(pointer);
    public void OnScroll(Vector2 position, float steps) => Wheel.OnNext((position, steps));
}

/// <summary>The latest that a finger did. Each new event is a new object, so it is handled once.</summary>
public sealed record TouchEvent(ETouchState TouchState, PointerEvent Data)
{
    public bool IsProcessed { get; set; }
}

/// <summary>Collects what the fingers on the map do, and once a frame offers it to those who know what it means.</summary>
public sealed class DrawController(DrawView view, IEnumerable<ITouchStrategy> strategies, FrameLoop loop, ICameraService camera,
    InputFrame input)
    : UiController<DrawView>(view), IInitializable, IDisposable
{
    readonly ITouchStrategy[] strategies = [.. strategies];
    readonly SortedDictionary<int, TouchEvent> touches = [];
    readonly List<int> ended = [];
    IDisposable hooks = Disposable.Empty;
    bool isDragged;

    public void Initialize() => hooks = Disposable.Combine(
        View.Down.Subscribe(data => touches[data.Id] = new(ETouchState.Begin, data)),
        View.Drag.Subscribe(data => Change(data, ETouchState.Drag)),
        View.Up.Subscribe(data => Change(data, ETouchState.End)),
        View.Wheel.Subscribe(wheel => camera.ZoomTowards(wheel.Position, wheel.Steps)),
        loop.Add(FramePhase.Late, Run));

    void Change(PointerEvent data, ETouchState state)
    {
        if (touches.ContainsKey(data.Id)) touches[data.Id] = new(state, data);
    }

    void Run()
    {
        DragByMouse();
        if (touches.Count == 0) return;
        // A finger that rests is a state too
        foreach (int id in touches.Keys.ToArray())
            if (touches[id] is { IsProcessed: true } resting)
                touches[id] = new(ETouchState.Update, resting.Data with { Delta = Vector2.Zero });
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

    // The right and the middle button move the map, whatever the left one is there for
    void DragByMouse()
    {
        if (!input.IsDragging && !isDragged) return;
        if (!isDragged) camera.StartMoveCamera(input.Mouse - input.Drag);
        if (input.IsDragging) camera.MoveCamera(input.Mouse);
        else camera.StopMoveCamera();
        isDragged = input.IsDragging;
    }

    public void Dispose() => hooks.Dispose();
}
