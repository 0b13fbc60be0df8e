using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>Is pressed by a click on it, or from code.</summary>
public class Button : UiNode, IPointerHandler, IHoverHandler
{
    static readonly Color Glow = new(1, 1, 0.9f, 0.14f);

    readonly Subject<Unit> clicks = new();

    public Button(Sprite? normal = null, Sprite? pressed = null)
    {
        (Normal, Pressed, Catches) = (normal, pressed, true);
        clicks.AddTo(this);
    }

    public Sprite? Normal { get; set; }
    public Sprite? Pressed { get; set; }
    public Color Tint { get; set; } = Color.white;

    /// <summary>Multiplies the colours while it cannot be pressed.</summary>
    public Color DisabledTint { get; init; } = new(0.72f, 0.68f, 0.72f);

    /// <summary>How far its content goes down with it, in art pixels.</summary>
    public int Travel { get; init; } = 1;

    public bool IsPressed { get; private set; }
    public bool IsHovered { get; private set; }

    protected virtual Sprite? Face => IsPressed ? Pressed ?? Normal : Normal;

    public Observable<Unit> OnClickAsObservable() => clicks;

    /// <summary>The same as a click, for code and scenarios; nothing happens when a click would do nothing either.</summary>
    public void Press()
    {
        if (IsInteractable && IsVisible && !IsDisposed) OnClick();
    }

    protected virtual void OnClick() => clicks.OnNext(Unit.Default);

    public void OnPointerDown(in PointerEvent pointer) => SetPressed(IsInteractable);
    public void OnPointerUp(in PointerEvent pointer) => SetPressed(false);
    public void OnPointerClick(in PointerEvent pointer) => Press();
    public void OnHover(bool isOver) => IsHovered = isOver;

    void SetPressed(bool value)
    {
        if (IsPressed == value) return;
        IsPressed = value;
        Invalidate();
    }

    protected override void ArrangeChildren()
    {
        var inner = IsPressed ? Rect with { y = Rect.y - Travel * Art } : Rect;
        foreach (var child in Nodes) child.ArrangeInside(inner);
    }

    protected override void Draw(UiPainter painter)
    {
        if (Face is not { } face) return;
        var target = painter.ToScreen(Rect);
        painter.Draw(face, target, IsInteractable ? Tint : Tint * DisabledTint);
        // Inside the outline
        float rim = painter.Step;
        if (IsHovered && !IsPressed && IsInteractable) painter.Draw(null, new(target.x + rim, target.y + rim, target.width - 2 * rim, target.height - 2 * rim), Glow);
    }
}
