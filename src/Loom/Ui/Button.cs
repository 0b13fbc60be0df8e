using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>Is pressed by a click on it, or from code.</summary>
public class Button : UiNode, IPointerHandler
{
    readonly Subject<Unit> clicks = new();

    public Button(Sprite? normal = null, Sprite? pressed = null)
    {
        (Normal, Pressed, Catches) = (normal, pressed, true);
    }

    public Sprite? Normal { get; set; }
    public Sprite? Pressed { get; set; }
    public Color Tint { get; set; } = Color.white;

    /// <summary>How far its content goes down with it, in art pixels.</summary>
    public int Travel { get; init; } = 1;

    public bool IsPressed { get; private set; }

    public Observable<Unit> OnClickAsObservable() => clicks;

    /// <summary>The same as a click, for code and scenarios; nothing happens when a click would do nothing either.</summary>
    public void Press()
    {
        if (IsInteractable && IsVisible) OnClick();
    }

    protected virtual void OnClick() => clicks.OnNext(Unit.Default);

    public void OnPointerDown(in PointerEvent pointer) => SetPressed(IsInteractable);
    public void OnPointerUp(in PointerEvent pointer) => SetPressed(false);
    public void OnPointerClick(in PointerEvent pointer) => Press();

    void SetPressed(bool value)
    {
        if (IsPressed == value) return;
        IsPressed = value;
        Invalidate();
    }

    protected override void ArrangeChildren()
    {
        var inner = IsPressed ? Rect with { y = Rect.y - Travel * Art } : Rect;
        foreach (var child in Children) child.ArrangeInside(inner);
    }

    protected override void Draw(UiPainter painter)
    {
        if ((IsPressed ? Pressed ?? Normal : Normal) is not { } sprite) return;
        var tint = painter.Fade(IsInteractable ? Tint : Tint * new Color(0.72f, 0.68f, 0.72f));
        painter.Canvas.DrawPatch(sprite, painter.ToScreen(Rect), painter.Step, tint);
    }

    public override void Dispose()
    {
        clicks.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
