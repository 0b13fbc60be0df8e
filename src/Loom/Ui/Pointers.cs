using Loom.Input;

namespace Loom.Ui;

/// <summary>
/// Carries pointers to the interface. All nodes of all layers under a pointer stand in one list, the topmost first; an event goes to the
/// topmost one, or else to the nearest node around it that handles such events (bubbling). A release goes to the node that was pressed
/// (pointer capture).
/// </summary>
public sealed class Pointers
{
    const int Trembling = 5;                // art pixels that a finger may move before it drags
    const int DoubleClick = 12;             // frames from one press to the next

    sealed class Finger
    {
        public int Id, Age;
        public bool IsUsed, IsDragging, IsSpent, IsDoubleClick;
        public Vector2 Start, Last;

        /// <summary>The topmost node where the finger came down.</summary>
        public UiNode? Hit;

        /// <summary>The nodes that handle its press and its drag.</summary>
        public IPointerHandler? Pressed;
        public IDragHandler? Dragged;

        /// <param name="now">Where the finger is now.</param>
        public PointerEvent Tell(Vector2 now) =>
            new(Id, now, now - Last, Start) { IsSpent = IsSpent, IsDoubleClick = IsDoubleClick, Age = Age };
    }

    readonly List<UiRoot> layers = [];
    readonly List<UiNode> hits = [];
    readonly Finger[] fingers = [.. Enumerable.Range(0, 10).Select(_ => new Finger())];
    IHoverHandler? glowing;
    (UiNode? View, IPointerHandler? Pressed, Vector2 Place, int Age) lastPress;
    bool hasClosed;

    /// <summary>The lowest one first.</summary>
    internal IReadOnlyList<UiRoot> Layers => layers;

    public List<IHitFilter> Filters { get; } = [];
    public UiNode? Selected { get; private set; }

    /// <summary>What lies topmost under the mouse.</summary>
    public UiNode? Hovered { get; private set; }

    public void AddLayer(UiRoot root)
    {
        layers.Insert(layers.FindLastIndex(layer => layer.Order <= root.Order) + 1, root);
        root.Pointers = this;
    }

    public void RemoveLayer(UiRoot root)
    {
        Forget(root);
        layers.Remove(root);
        root.Pointers = null;
    }

    /// <summary>Asks for a new layout of all layers above, since something there may find its place by what lies beneath.</summary>
    internal void InvalidateAbove(UiRoot root)
    {
        for (int i = layers.IndexOf(root) + 1; i < layers.Count; i++) layers[i].NeedsLayout = true;
    }

    public void Run(InputFrame input)
    {
        lastPress.Age++;
        foreach (var finger in fingers) finger.Age++;
        for (int i = 0; i < input.Pointers.Count; i++) Handle(input.Pointers[i]);
        foreach (var (place, steps) in input.Turns) Scrollable(Top(place))?.OnScroll(place, steps);
        if (!input.HasMouse)
        {
            Hovered = null;
            Glow(null);
            return;
        }
        Hovered = Top(input.Mouse);
        // While a button is held nothing else looks as if it could be pressed
        var holding = Array.Find(fingers, static f => f.IsUsed);
        bool mayGlow = holding is null || holding.Pressed is UiNode pressed && Hovered?.IsInside(pressed) == true;
        Glow(mayGlow ? Nearest<IHoverHandler>(Hovered) : null);
    }

    /// <summary>The nodes under a screen point, topmost first, after all filters.</summary>
    public IReadOnlyList<UiNode> Raycast(Vector2 position)
    {
        hits.Clear();
        for (int i = layers.Count - 1; i >= 0; i--) layers[i].Hit(layers[i].ToUnits(position), hits);
        foreach (var filter in Filters) filter.Prune(hits);
        return hits;
    }

    bool CanMove(UiNode node) => Filters.TrueForAll(filter => filter.CanMove(node));

    UiNode? Top(Vector2 position) => Raycast(position).Count > 0 ? hits[0] : null;

    /// <returns>Whether something that was open, such as a menu, closes because of it.</returns>
    public bool Select(UiNode? node)
    {
        hasClosed = false;
        if (node == Selected) return false;
        var old = Selected;
        Selected = node;
        var before = Nearest<ISelectHandler>(old);
        var after = Nearest<ISelectHandler>(node);
        if (before != after)
        {
            before?.OnDeselect();
            after?.OnSelect();
        }
        SelectionChanged?.Invoke(old, node);
        return hasClosed;
    }

    /// <summary>A node that closes because it lost the selection calls this while it handles the loss.</summary>
    public void TellClosing() => hasClosed = true;

    /// <summary>What was selected, and what is now.</summary>
    public event Action<UiNode?, UiNode?>? SelectionChanged;

    /// <summary>Forgets a node that ends. If the selection was in it, its parent gets the selection.</summary>
    internal void Forget(UiNode part)
    {
        if (Selected?.IsInside(part) == true) Selected = part.Parent;
        if (Hovered?.IsInside(part) == true) Hovered = null;
        if (isGone(glowing)) Glow(null);
        foreach (var finger in fingers)
        {
            if (isGone(finger.Hit)) finger.Hit = null;
            if (isGone(finger.Pressed)) finger.Pressed = null;
            if (!isGone(finger.Dragged)) continue;
            finger.Dragged = null;
            finger.IsDragging = false;
        }

        bool isGone(object? handler) => handler is UiNode node && node.IsInside(part);
    }

    void Glow(IHoverHandler? node)
    {
        if (node == glowing) return;
        glowing?.OnHover(false);
        glowing = node;
        glowing?.OnHover(true);
    }

    Finger? Find(int id)
    {
        foreach (var finger in fingers)
            if (finger.IsUsed && finger.Id == id) return finger;
        return null;
    }

    void Handle(in PointerState pointer)
    {
        var finger = Find(pointer.Id);
        if (pointer.Phase == PointerPhase.Began)
        {
            // The release of this finger's last press never came
            if (finger is not null) Cancel(finger);
            if ((finger ?? Array.Find(fingers, static f => !f.IsUsed)) is { } free) Press(free, pointer);
            return;
        }
        if (finger is null) return;
        if (pointer.Phase == PointerPhase.Canceled)
        {
            Cancel(finger);
            return;
        }

        var data = finger.Tell(pointer.Position);
        finger.Last = pointer.Position;
        if (!finger.IsDragging) BeginDrag(finger, data);
        if (finger.IsDragging && data.Delta != Vector2.Zero) finger.Dragged?.OnDrag(data);
        if (pointer.Phase == PointerPhase.Ended) Release(finger, data);
    }

    // The press ends at the last position of the finger, not where the pointer is by now
    void Cancel(Finger finger) => Release(finger, finger.Tell(finger.Last) with { IsCanceled = true });

    void Press(Finger finger, in PointerState pointer)
    {
        var top = Top(pointer.Position);
        var view = ViewOf(top);
        // The second half of a double click isn't meant for a window that the first half has opened, nor for what lay under a closed one.
        // Nodes with a Slip move or vanish by themselves, so after a press on them what lies beneath takes clicks at once
        bool isDoubleClick = lastPress.Age < DoubleClick && IsNear(lastPress.Place, pointer.Position, top);
        if (isDoubleClick && lastPress is { View: { } before, Pressed: not { Slip: > 0 } } && before != view) return;
        finger.Id = pointer.Id;
        finger.Age = 0;
        finger.IsUsed = true;
        finger.IsDragging = false;
        finger.Start = finger.Last = pointer.Position;
        finger.Hit = top;
        finger.Pressed = Nearest<IPointerHandler>(top);
        finger.IsDoubleClick = isDoubleClick && finger.Pressed == lastPress.Pressed;
        lastPress = (view, finger.Pressed, pointer.Position, 0);
        finger.Dragged = null;
        finger.IsSpent = Select(top) || pointer.BringsToFront;
        finger.Pressed?.OnPointerDown(finger.Tell(pointer.Position));
    }

    void BeginDrag(Finger finger, in PointerEvent data)
    {
        var way = data.Position - finger.Start;
        bool isNear = IsNear(finger.Start, data.Position, finger.Hit, Math.Max(Trembling, finger.Pressed?.Slip ?? 0));
        for (var node = finger.Hit; node is not null; node = node.Parent)
        {
            if (node is not IDragHandler handler || isNear && !handler.DragsAtOnce(data)) continue;
            if (!handler.TakesDrag(way) || !CanMove(node)) continue;
            finger.Dragged = handler;
            finger.IsDragging = true;
            // When a node around it takes the drag, the pressed node gets its release
            if (finger.Pressed is { } pressed && pressed != node)
            {
                finger.Pressed = null;
                pressed.OnPointerUp(data);
            }
            handler.OnBeginDrag(data);
            return;
        }
    }

    void Release(Finger finger, in PointerEvent data)
    {
        var pressed = finger.Pressed;
        var dragged = finger.Dragged;
        finger.IsUsed = finger.IsDragging = false;
        finger.Hit = null;
        finger.Pressed = null;
        finger.Dragged = null;
        pressed?.OnPointerUp(data);
        if (!data.IsCanceled && pressed is UiNode { IsDisposed: false } node)
        {
            bool maySlip = pressed.Slip > 0 && IsNear(data.Start, data.Position, node, pressed.Slip);
            if (maySlip || Top(data.Position)?.IsInside(node) == true) pressed.OnPointerClick(data);
        }
        dragged?.OnEndDrag(data);
    }

    /// <summary>Whether a pointer on this node has moved no farther than by trembling, or than so many art pixels.</summary>
    public static bool IsNear(Vector2 from, Vector2 to, UiNode? node, int most = Trembling) =>
        Vector2.Distance(from, to) <= most * (node?.Root?.Step ?? 2);

    static UiNode? ViewOf(UiNode? node)
    {
        while (node?.Parent is { } parent and not UiRoot) node = parent;
        return node;
    }

    static T? Nearest<T>(UiNode? node) where T : class
    {
        while (node is not null and not T) node = node.Parent;
        return node as T;
    }

    // What lies beside a scroll area, such as the buttons that turn its pages, turns it with the wheel, too
    IScrollHandler? Scrollable(UiNode? node)
    {
        for (; node is not null; node = node.Parent)
        {
            if (node is IScrollHandler handler && CanMove(node)) return handler;
            foreach (var child in node.Children)
                if (child is ScrollArea { IsActive: true } area && CanMove(area)) return area;
        }
        return null;
    }
}
