using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>A value from 0 to 1 as a filled bar, with a knob to pull when it has one.</summary>
public class Slider : UiNode, IPointerHandler, IDragHandler, IHoverHandler
{
    const int Rim = 2;                      // art pixels of the bar around its filling

    readonly Subject<float> changes = new();
    readonly Sprite bar, fill;
    readonly Look look;
    readonly Picture? knob;
    bool isHovered, isPressed;

    // How far the pointer is from the middle of the knob that it holds
    float grip;

    public Slider(Sprite bar, Sprite fill, Look knob = default)
    {
        this.bar = bar;
        this.fill = fill;
        look = knob;
        changes.AddTo(this);
        if (knob.Normal is null) return;
        Catches = true;
        // At both ends of the bar half of the knob lies beside it, where only a node of its own can be pressed
        this.knob = Add(new Picture(knob.Normal) { Catches = true });
    }

    public float Value
    {
        get;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (field == value || IsDisposed) return;
            field = value;
            if (knob is not null) Rearrange();
            changes.OnNext(value);
        }
    }

    public Observable<float> OnValueChangedAsObservable() => changes;

    public bool DragsAtOnce(in PointerEvent press) => true;

    float Middle => Rect.x + Rect.width * Value;

    public void OnPointerDown(in PointerEvent pointer)
    {
        if (knob is null || !IsInteractable || Root is not { } root) return;
        isPressed = true;
        Show();
        var point = root.ToUnits(pointer.Position);
        // The knob stays where it is until it is pulled. Beside it, its middle comes to the pointer
        bool isOnKnob = knob.Rect.Contains(point);
        grip = isOnKnob ? point.X - Middle : 0;
        if (!isOnKnob) Take(pointer.Position);
    }

    public void OnPointerUp(in PointerEvent pointer)
    {
        isPressed = false;
        Show();
    }

    public void OnDrag(in PointerEvent pointer) => Take(pointer.Position);

    public void OnHover(bool isOver)
    {
        isHovered = isOver;
        Show();
    }

    void Take(Vector2 position)
    {
        if (isPressed && IsInteractable && Root is { } root && Rect.width > 0)
            Value = (root.ToUnits(position).X - grip - Rect.x) / Rect.width;
    }

    void Show()
    {
        if (knob is not null) knob.Sprite = look.At(isPressed, isHovered);
    }

    protected override void ArrangeChildren()
    {
        base.ArrangeChildren();
        if (knob is null) return;
        var size = knob.Measure();
        knob.Arrange(new(new Vector2(Middle, Rect.center.Y) - size / 2, size));
    }

    protected override void Draw(UiPainter painter)
    {
        var target = painter.ToScreen(Rect);
        float step = painter.Step;
        painter.Draw(bar, target, Color.white);
        float rim = Rim * step, width = MathF.Round((target.width - 2 * rim) * Value / step) * step;
        if (width > 0) painter.Draw(fill, new(target.x + rim, target.y + rim, width, target.height - 2 * rim), Color.white);
    }
}
