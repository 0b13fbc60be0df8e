using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>A value from 0 to 1 as a filled bar, with a knob to pull when it has one.</summary>
public class Slider : UiNode, IPointerHandler, IDragHandler, IHoverHandler
{
    const int Rim = 2;                      // art pixels of the bar around its filling

    readonly Subject<float> changes = new();
    readonly Sprite bar, fill;
    readonly Look knob;
    bool isHovered, isPressed;

    public Slider(Sprite bar, Sprite fill, Look knob = default)
    {
        this.bar = bar;
        this.fill = fill;
        this.knob = knob;
        Catches = knob.Normal is not null;
        changes.AddTo(this);
    }

    public float Value
    {
        get;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (field == value || IsDisposed) return;
            field = value;
            changes.OnNext(value);
        }
    }

    public Observable<float> OnValueChangedAsObservable() => changes;

    public void OnPointerDown(in PointerEvent pointer)
    {
        isPressed = IsInteractable;
        Take(pointer.Position);
    }

    public void OnPointerUp(in PointerEvent pointer) => isPressed = false;
    public void OnDrag(in PointerEvent pointer) => Take(pointer.Position);
    public void OnHover(bool isOver) => isHovered = isOver;

    void Take(Vector2 position)
    {
        if (!Catches || !IsInteractable || Root is not { } root || Rect.width <= 0) return;
        Value = (root.ToUnits(position).X - Rect.x) / Rect.width;
    }

    protected override void Draw(UiPainter painter)
    {
        var target = painter.ToScreen(Rect);
        float step = painter.Step;
        painter.Draw(bar, target, Color.white);
        float rim = Rim * step, width = MathF.Round((target.width - 2 * rim) * Value / step) * step;
        if (width > 0) painter.Draw(fill, new(target.x + rim, target.y + rim, width, target.height - 2 * rim), Color.white);
        if (knob.At(isPressed, isHovered) is not { } handle) return;
        var size = (Vector2)handle.Size * step;
        var corner = new Vector2(target.width * Value - size.X / 2, (target.height - size.Y) / 2) / step;
        painter.Draw(handle, new(target.position + new Vector2(MathF.Round(corner.X), MathF.Round(corner.Y)) * step, size), Color.white);
    }
}
