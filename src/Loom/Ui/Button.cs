using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>Is pressed by a click on it, or from code.</summary>
public class Button : UiNode, IPointerHandler, IHoverHandler
{
    readonly Subject<Unit> clicks = new();

    public Button(Look look = default)
    {
        Look = look;
        Catches = true;
        clicks.AddTo(this);
    }

    /// <summary>A button without pictures can be pressed all the same.</summary>
    public Look Look { get; set; }

    public Color Tint { get; set; } = Color.white;

    /// <summary>How far its content goes down when it is pressed, in art pixels.</summary>
    public int Travel { get; init; } = 1;

    /// <summary>How far its content comes up under the pointer, in art pixels.</summary>
    public int Lift { get; init; }

    /// <summary>Whether a click switches something on or off. The second half of a double click doesn't switch it back.</summary>
    public virtual bool IsSwitch { get; init; }

    public bool IsPressed { get; private set; }
    public bool IsHovered { get; private set; }

    /// <summary>Called when the mouse comes over the node and when it leaves.</summary>
    public event Action<bool>? HoverChanged;

    protected virtual Sprite? Face => IsInteractable ? Look.At(IsPressed, IsHovered) : Look.Off ?? Look.Normal;

    public Observable<Unit> OnClickAsObservable() => clicks;

    /// <summary>The same as a click, for code and tests; nothing happens when a click would do nothing either.</summary>
    public void Press()
    {
        if (IsInteractable && IsVisible && !IsDisposed) OnClick();
    }

    protected virtual void OnClick() => clicks.OnNext(Unit.Default);

    public void OnPointerDown(in PointerEvent pointer) => SetPressed(IsInteractable);
    public void OnPointerUp(in PointerEvent pointer) => SetPressed(false);

    public void OnPointerClick(in PointerEvent pointer)
    {
        if (!pointer.IsDoubleClick || !IsSwitch) Press();
    }

    public void OnHover(bool isOver)
    {
        IsHovered = isOver;
        HoverChanged?.Invoke(isOver);
        if (Lift > 0) Invalidate();
    }

    void SetPressed(bool value)
    {
        if (IsPressed == value) return;
        IsPressed = value;
        Invalidate();
    }

    protected override void ArrangeChildren()
    {
        var inner = Rect with { y = Rect.y + Px(IsPressed ? -Travel : IsHovered ? Lift : 0) };
        foreach (var child in Nodes) child.ArrangeInside(inner);
    }

    protected override void Draw(UiPainter painter)
    {
        if (Face is { } face) painter.Draw(face, painter.ToScreen(Rect), Tint);
    }
}
