using Loom.Motion;
using R3;

namespace Loom.Ui;

/// <summary>
/// A piece of the interface: a rectangle in its parent, with children that are drawn over it, later ones over earlier ones. Lengths are
/// units, of which three make one art pixel; y grows upwards. A size counts from the rectangle that the anchors span, so it is the whole
/// size where both anchors are the same point. Rectangles are found once a frame, for inactive nodes too.
/// </summary>
public class UiNode : IDisposable, IMortal
{
    /// <summary>Units in one art pixel.</summary>
    public const float Art = 3;

    static int lastId;

    readonly List<UiNode> children = [];
    bool isActive = true;

    // The listeners of the rectangle, and the last rectangle that they got
    Subject<Rect>? rects;
    Rect told;

    public int Id { get; } = Interlocked.Increment(ref lastId);
    public string Name { get; set; } = "";
    public UiNode? Parent { get; private set; }

    public IReadOnlyList<UiNode> Children
    {
        get => children;
        init
        {
            foreach (var child in value) Add(child);
        }
    }

    private protected List<UiNode> Nodes => children;

    /// <summary>Turns a length in art pixels into units.</summary>
    public static float Px(float length) => length * Art;

    public static Vector2 Px(float x, float y) => new(x * Art, y * Art);

    public Vector2 AnchorMin { get; set => Change(ref field, value); } = new(0.5f, 0.5f);
    public Vector2 AnchorMax { get; set => Change(ref field, value); } = new(0.5f, 0.5f);
    public Vector2 Pivot { get; set => Change(ref field, value); } = new(0.5f, 0.5f);

    public Vector2 Position
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // Positions change no sizes, so nodes can glide every frame without a full layout
            if (Parent is { } parent) Root?.HasMoved(parent);
        }
    }

    public Vector2 Size { get; set => Change(ref field, value); }

    public Anchor Anchor { set => (AnchorMin, AnchorMax, Pivot) = value; }

    /// <summary>Fills the parent but for a margin on each side.</summary>
    public float Margin
    {
        init
        {
            Anchor = Anchor.Fill;
            Size = new(-2 * value);
        }
    }

    /// <summary>A node that spans its parent is never larger than this, and stays at its pivot.</summary>
    public Vector2 MaxSize { get; set => Change(ref field, value); } = new(float.PositiveInfinity);

    /// <summary>Its part of the room that a row or column has left over, or of what is missing.</summary>
    public float Grow { get; set => Change(ref field, value); }

    /// <summary>Whether it may stand between art pixels, as things that glide do. All others are rounded to whole art pixels.</summary>
    public bool IsFree { get; set => Change(ref field, value); }

    /// <summary>Drawn larger or smaller round its pivot, together with its children; it keeps its place in the layout.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The opacity (alpha) of the node and all that lies in it.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether it stands in the way of pointers.</summary>
    public bool Catches { get; set; }

    /// <summary>False lets pointers through the node and all that lies in it.</summary>
    public bool BlocksRaycasts { get; set; } = true;

    /// <summary>False keeps all buttons in it from being pressed.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Nothing in it shows, or is hit, outside its rectangle.</summary>
    public bool Clips { get; set; }

    /// <summary>Whether rows and grids give it a place.</summary>
    public bool InLayout { get; set => Change(ref field, value); } = true;

    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value) return;
            isActive = value;
            Invalidate();
            if (Parent is null or { IsVisible: true }) TellActive(value);
        }
    }

    /// <summary>Whether it and all nodes around it are active.</summary>
    public bool IsVisible => isActive && (Parent?.IsVisible ?? true);

    public bool IsInteractable => Interactable && (Parent?.IsInteractable ?? true);
    public bool IsDisposed { get; private set; }

    /// <summary>Its rectangle in the units of its root, as the last layout found it.</summary>
    public Rect Rect { get; private set; }

    public event Action<bool>? ActiveChanged;

    public event Action? Disposed;

    public UiRoot? Root => Parent?.Root ?? this as UiRoot;

    public T Add<T>(T child) where T : UiNode
    {
        child.Parent?.children.Remove(child);
        child.Parent = this;
        children.Add(child);
        Invalidate();
        return child;
    }

    public void Remove(UiNode child)
    {
        if (child.Parent != this) return;
        Root?.Pointers?.Forget(child);
        children.Remove(child);
        child.Parent = null;
        Invalidate();
    }

    /// <summary>0 lies at the very back.</summary>
    public void SetSiblingIndex(int index)
    {
        if (Parent is null) return;
        Parent.children.Remove(this);
        Parent.children.Insert(Math.Clamp(index, 0, Parent.children.Count), this);
        Parent.Invalidate();
    }

    public IEnumerable<UiNode> Descendants()
    {
        foreach (var child in children)
        {
            yield return child;
            foreach (var below in child.Descendants()) yield return below;
        }
    }

    public T? Find<T>(string name) where T : UiNode
    {
        foreach (var child in children)
        {
            if (child is T match && child.Name == name) return match;
            if (child.Find<T>(name) is { } below) return below;
        }
        return null;
    }

    public bool IsInside(UiNode node) => this == node || Parent?.IsInside(node) == true;

    /// <summary>Moves it so that its pivot lies on a point of the root, wherever its parent is.</summary>
    public void PlaceAt(Vector2 point)
    {
        if (Parent is not { } parent) return;
        var anchors = AnchorsIn(parent.Rect);
        Position = point - anchors.position - anchors.size * Pivot;
    }

    Rect AnchorsIn(Rect parent) => new(parent.position + parent.size * AnchorMin, parent.size * (AnchorMax - AnchorMin));

    /// <summary>Asks for a new layout before the next picture.</summary>
    public void Invalidate()
    {
        if (Root is { } root) root.NeedsLayout = true;
    }

    /// <summary>Asks only for new places of what lies in it; that is enough, and faster, for what moves in every frame.</summary>
    protected void Rearrange() => Root?.HasMoved(this);

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Invalidate();
    }

    void TellActive(bool value)
    {
        ActiveChanged?.Invoke(value);
        for (int i = 0; i < children.Count; i++)
            if (children[i].isActive) children[i].TellActive(value);
    }

    /// <summary>The size that it has whatever lies in it; 0 where that is left to the content or to the parent.</summary>
    protected Vector2 OwnSize => new(AnchorMin.X == AnchorMax.X ? Size.X : 0, AnchorMin.Y == AnchorMax.Y ? Size.Y : 0);

    /// <summary>The size that the node would like to have, from its content.</summary>
    /// <param name="room">The width that there is for it; texts break into lines there.</param>
    public virtual Vector2 Measure(float room = float.PositiveInfinity) => Size;

    /// <summary>Gives the children their places inside this rectangle.</summary>
    protected virtual void ArrangeChildren()
    {
        foreach (var child in children) child.ArrangeInside(Rect);
    }

    internal void ArrangeAgain() => ArrangeChildren();

    /// <summary>Finds its place in a rectangle by its anchors.</summary>
    public void ArrangeInside(Rect parent)
    {
        var anchors = AnchorsIn(parent);
        bool isWide = AnchorMin.X != AnchorMax.X, isHigh = AnchorMin.Y != AnchorMax.Y;
        float width = Math.Min(anchors.width + Size.X, MaxSize.X);
        var wish = Measure(isWide ? width : parent.width > 0 ? parent.width : float.PositiveInfinity);
        var size = new Vector2(isWide ? width : wish.X, isHigh ? Math.Min(anchors.height + Size.Y, MaxSize.Y) : wish.Y);
        Arrange(new(anchors.position + anchors.size * Pivot + Position - size * Pivot, size));
    }

    public void Arrange(Rect rect)
    {
        var corner = rect.position;
        var size = Snap(rect.size);
        if (Parent is { } parent && !IsFree) corner = parent.Rect.position + Snap(corner - parent.Rect.position);
        rect = new(corner, Vector2.Max(size, Vector2.Zero));
        if (rect != Rect)
        {
            Rect = rect;
            if (rects is not null) Root?.Tell(this);
        }
        ArrangeChildren();
    }

    // Rounds to whole art pixels. A place half-way between two of them moves down: under its capitals a line has room for letters such as
    // g, so a text that lies exactly in the middle would look too high
    static Vector2 Snap(Vector2 units) => new(MathF.Floor(units.X / Art + 0.5f) * Art, MathF.Ceiling(units.Y / Art - 0.5f) * Art);

    internal void TellRect()
    {
        if (told == Rect) return;
        told = Rect;
        rects?.OnNext(Rect);
    }

    /// <summary>Its rectangle after the next layout, and after each that changes it.</summary>
    public Observable<Rect> OnRectTransformChangeRectAsObservable()
    {
        if (rects is null)
        {
            rects = new();
            Root?.Tell(this);
            Invalidate();
        }
        return rects;
    }

    internal void DrawTree(UiPainter painter)
    {
        if (!isActive || Opacity <= 0) return;
        var outer = painter.Enter(this);
        if (Clips) painter.Canvas.PushClip(painter.ToScreen(Rect));
        Draw(painter);
        for (int i = 0; i < children.Count; i++) children[i].DrawTree(painter);
        if (Clips) painter.Canvas.PopClip();
        painter.Leave(outer);
    }

    protected virtual void Draw(UiPainter painter) { }

    /// <summary>Adds all that catches a pointer at a point, topmost first.</summary>
    internal void Hit(Vector2 point, List<UiNode> hits)
    {
        if (!isActive || !BlocksRaycasts) return;
        if (Scale != 1)
        {
            if (Scale <= 0) return;
            var center = PivotPoint;
            point = center + (point - center) / Scale;
        }
        if (Clips && !Rect.Contains(point)) return;
        for (int i = children.Count - 1; i >= 0; i--) children[i].Hit(point, hits);
        if (FindHit(point) is { } hit) hits.Add(hit);
    }

    /// <summary>What a pointer hits behind the children: the node itself where it catches pointers, unless a subclass says otherwise.</summary>
    protected virtual UiNode? FindHit(Vector2 point) => Catches && Rect.Contains(point) ? this : null;

    /// <summary>The position of its pivot in its root.</summary>
    public Vector2 PivotPoint => Rect.position + Rect.size * Pivot;

    /// <summary>Ends the node with all that lies in it, and with what was tied to it.</summary>
    public virtual void Dispose()
    {
        if (IsDisposed) return;
        Parent?.Remove(this);
        IsDisposed = true;
        while (children.Count > 0)
        {
            var child = children[^1];
            child.Dispose();
            children.Remove(child);
        }
        Disposed?.Invoke();
        rects?.Dispose();
        ActiveChanged = null;
        Disposed = null;
        GC.SuppressFinalize(this);
    }

    public override string ToString() => $"{GetType().Name} {Name}";
}

public static class UiNodeExtensions
{
    /// <summary>Disposes a subscription or another object together with a node.</summary>
    public static T AddTo<T>(this T item, UiNode node) where T : IDisposable
    {
        if (node.IsDisposed) item.Dispose();
        else node.Disposed += item.Dispose;
        return item;
    }
}
