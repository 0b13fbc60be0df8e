using Loom.Input;

namespace Loom.Ui;

/// <summary>What a pointer does to a node. Positions are screen pixels.</summary>
public readonly record struct PointerEvent(int Id, Vector2 Position, Vector2 Delta, Vector2 Start);

/// <summary>A node that wants to hear of presses. Without <see cref="OnPointerClick"/> of its own it does nothing on a click.</summary>
public interface IPointerHandler
{
    void OnPointerDown(in PointerEvent pointer) { }
    void OnPointerUp(in PointerEvent pointer) { }
    void OnPointerClick(in PointerEvent pointer) { }
}

public interface IDragHandler
{
    void OnBeginDrag(in PointerEvent pointer) { }
    void OnDrag(in PointerEvent pointer);
    void OnEndDrag(in PointerEvent pointer) { }
}

public interface IScrollHandler
{
    void OnScroll(Vector2 position, float steps);
}

/// <summary>Is selected by being pressed, and deselected when something else is.</summary>
public interface ISelectHandler
{
    void OnSelect() { }
    void OnDeselect() { }
}

/// <summary>May take hits away before anyone hears of them.</summary>
public interface IHitFilter
{
    void Prune(List<UiNode> hits);
}

/// <summary>
/// Carries pointers to the interface. All nodes of all layers under a pointer stand in one list, the topmost first; the topmost one's
/// nearest node that wants the event gets it. A release goes to whoever was pressed.
/// </summary>
public sealed class Pointers
{
    const float DragStart = 6;              // art pixels of a step that a finger may tremble

    sealed class Finger
    {
        public int Id;
        public bool IsUsed;
        public Vector2 Start, Last;
        public UiNode? Pressed;
        public IDragHandler? Dragged;
        public bool IsDragging;
    }

    readonly List<UiRoot> layers = [];
    readonly List<UiNode> hits = [];
    readonly Finger[] fingers = [.. Enumerable.Range(0, 10).Select(_ => new Finger())];

    public List<IHitFilter> Filters { get; } = [];
    public UiNode? Selected { get; private set; }
    public UiNode? Hovered { get; private set; }

    public void AddLayer(UiRoot root) => layers.Insert(layers.FindLastIndex(layer => layer.Order <= root.Order) + 1, root);
    public void RemoveLayer(UiRoot root) => layers.Remove(root);

    public void Run(InputFrame input)
    {
        foreach (var pointer in input.Pointers) Handle(pointer);
        if (input.HasMouse)
        {
            Raycast(input.Mouse);
            Hovered = hits.Count > 0 ? hits[0] : null;
            if (input.Wheel != 0) Nearest<IScrollHandler>(Hovered)?.OnScroll(input.Mouse, input.Wheel);
        }
    }

    /// <summary>The nodes under a screen point, topmost first, after all filters.</summary>
    public IReadOnlyList<UiNode> Raycast(Vector2 position)
    {
        hits.Clear();
        for (int i = layers.Count - 1; i >= 0; i--)
            if (layers[i].IsActive) layers[i].Hit(layers[i].ToUnits(position), hits);
        foreach (var filter in Filters) filter.Prune(hits);
        return hits;
    }

    public void Select(UiNode? node)
    {
        if (node == Selected) return;
        var old = Selected;
        Selected = node;
        Nearest<ISelectHandler>(old)?.OnDeselect();
        Nearest<ISelectHandler>(node)?.OnSelect();
        SelectionChanged?.Invoke(old, node);
    }

    /// <summary>What was selected, and what is now.</summary>
    public event Action<UiNode?, UiNode?>? SelectionChanged;

    void Handle(PointerState pointer)
    {
        var finger = Array.Find(fingers, f => f.IsUsed && f.Id == pointer.Id);
        if (pointer.Phase == PointerPhase.Began)
        {
            finger ??= Array.Find(fingers, f => !f.IsUsed);
            if (finger is not null) Press(finger, pointer);
            return;
        }
        if (finger is null) return;

        var data = new PointerEvent(pointer.Id, pointer.Position, pointer.Position - finger.Last, finger.Start);
        finger.Last = pointer.Position;
        if (!finger.IsDragging && finger.Dragged is { } dragged && Vector2.Distance(pointer.Position, finger.Start) > DragStart)
        {
            finger.IsDragging = true;
            dragged.OnBeginDrag(data);
        }
        if (finger.IsDragging && data.Delta != Vector2.Zero) finger.Dragged!.OnDrag(data);
        if (pointer.Phase is PointerPhase.Ended or PointerPhase.Canceled) Release(finger, data, pointer.Phase == PointerPhase.Canceled);
    }

    void Press(Finger finger, PointerState pointer)
    {
        Raycast(pointer.Position);
        var top = hits.Count > 0 ? hits[0] : null;
        (finger.Id, finger.IsUsed, finger.Start, finger.Last, finger.IsDragging) = (pointer.Id, true, pointer.Position, pointer.Position, false);
        finger.Pressed = Nearest<IPointerHandler>(top) as UiNode;
        finger.Dragged = Nearest<IDragHandler>(top);
        Select(top);
        (finger.Pressed as IPointerHandler)?.OnPointerDown(new(pointer.Id, pointer.Position, Vector2.Zero, pointer.Position));
    }

    void Release(Finger finger, in PointerEvent data, bool isCanceled)
    {
        finger.IsUsed = false;
        var (pressed, dragged) = (finger.Pressed, finger.IsDragging ? finger.Dragged : null);
        (finger.Pressed, finger.Dragged) = (null, null);
        if (pressed is IPointerHandler handler)
        {
            handler.OnPointerUp(data);
            // A drag that something else took is no click
            bool isClick = !isCanceled && (dragged is null || ReferenceEquals(dragged, pressed));
            if (isClick && Raycast(data.Position) is [var top, ..] && top.IsInside(pressed)) handler.OnPointerClick(data);
        }
        dragged?.OnEndDrag(data);
    }

    static T? Nearest<T>(UiNode? node) where T : class
    {
        for (; node is not null; node = node.Parent)
            if (node is T handler) return handler;
        return null;
    }
}
