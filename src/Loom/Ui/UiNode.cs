using Loom.Drawing;

namespace Loom.Ui;

/// <summary>
/// A piece of the interface: a rectangle in its parent, with children that are drawn over it, later ones over earlier ones. Lengths are
/// units, of which three make one art pixel; y grows upwards. A size counts from the rectangle that the anchors span, so it is the whole
/// size where both anchors are the same point.
/// </summary>
public class UiNode : IDisposable
{
    /// <summary>Units in one art pixel.</summary>
    public const float Art = 3;

    static int nextId;

    readonly List<UiNode> children = [];
    bool isActive = true;

    public int Id { get; } = ++nextId;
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

    public Vector2 AnchorMin { get; set => Change(ref field, value); } = new(0.5f, 0.5f);
    public Vector2 AnchorMax { get; set => Change(ref field, value); } = new(0.5f, 0.5f);
    public Vector2 Pivot { get; set => Change(ref field, value); } = new(0.5f, 0.5f);
    public Vector2 Position { get; set => Change(ref field, value); }
    public Vector2 Size { get; set => Change(ref field, value); }

    /// <summary>Places anchors and pivot at one point of the parent.</summary>
    public Vector2 Anchor { init => AnchorMin = AnchorMax = Pivot = value; }

    /// <summary>Fills the parent but for a margin on each side.</summary>
    public float Margin { init => (AnchorMin, AnchorMax, Size) = (Vector2.Zero, Vector2.One, new Vector2(-2 * value)); }

    /// <summary>Drawn larger or smaller round its pivot, together with its children; it keeps its place in the layout.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Of the node and all that lies in it.</summary>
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
            Parent?.Invalidate();
            if (Parent is null or { IsVisible: true }) TellActive(value);
        }
    }

    /// <summary>Active, like everything it lies in.</summary>
    public bool IsVisible => isActive && (Parent?.IsVisible ?? true);

    /// <summary>Its rectangle in the units of its root, as the last layout found it.</summary>
    public Rect Rect { get; private set; }

    public event Action<bool>? ActiveChanged;

    /// <summary>Hears that the rectangle is another one than after the last layout.</summary>
    public event Action<Rect>? RectChanged;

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
        if (!children.Remove(child)) return;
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

    public T? Find<T>(string name) where T : UiNode => Descendants().OfType<T>().FirstOrDefault(node => node.Name == name);

    public bool IsInside(UiNode node) => this == node || Parent?.IsInside(node) == true;

    /// <summary>Asks for a new layout before the next picture.</summary>
    public void Invalidate()
    {
        if (Root is { } root) root.NeedsLayout = true;
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Invalidate();
    }

    void TellActive(bool value)
    {
        ActiveChanged?.Invoke(value);
        foreach (var child in children.ToArray())
            if (child.isActive) child.TellActive(value);
    }

    /// <summary>The size that the node would like to have, from its content.</summary>
    public virtual Vector2 Measure() => Size;

    /// <summary>Gives the children their places inside this rectangle.</summary>
    protected virtual void ArrangeChildren()
    {
        foreach (var child in children) child.ArrangeInside(Rect);
    }

    /// <summary>Finds its place in a rectangle by its anchors.</summary>
    public void ArrangeInside(Rect parent)
    {
        var from = parent.position + parent.size * AnchorMin;
        var span = parent.size * (AnchorMax - AnchorMin);
        var wish = Measure();
        var size = new Vector2(AnchorMin.X == AnchorMax.X ? wish.X : span.X + Size.X, AnchorMin.Y == AnchorMax.Y ? wish.Y : span.Y + Size.Y);
        Arrange(new Rect(0, 0, size.X, size.Y), from + span * Pivot + Position - size * Pivot);
    }

    public void Arrange(Rect size, Vector2 corner)
    {
        var rect = new Rect(corner.X, corner.Y, Math.Max(0, size.width), Math.Max(0, size.height));
        bool changed = rect != Rect;
        Rect = rect;
        ArrangeChildren();
        if (changed) RectChanged?.Invoke(rect);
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
        if (!isActive || !BlocksRaycasts || Clips && !Rect.Contains(point)) return;
        for (int i = children.Count - 1; i >= 0; i--) children[i].Hit(point, hits);
        if (Catches && Rect.Contains(point)) hits.Add(this);
    }

    public bool IsInteractable => Interactable && (Parent?.IsInteractable ?? true);

    public virtual void Dispose()
    {
        foreach (var child in children.ToArray()) child.Dispose();
        Parent?.Remove(this);
        Disposed?.Invoke();
        (ActiveChanged, RectChanged, Disposed) = (null, null, null);
        GC.SuppressFinalize(this);
    }

    public override string ToString() => $"{GetType().Name} {Name}";
}
