using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>A value from 0 to 1 as a filled bar, with a knob to pull when it has one.</summary>
public sealed class Slider(Sprite bar, Sprite fill, Sprite? knob = null) : UiNode, IPointerHandler, IDragHandler
{
    readonly Subject<float> changes = new();

    public float Value
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value) return;
            field = value;
            changes.OnNext(value);
        }
    }

    public Observable<float> OnValueChangedAsObservable() => changes;

    public void OnPointerDown(in PointerEvent pointer) => Take(pointer.Position);
    public void OnDrag(in PointerEvent pointer) => Take(pointer.Position);

    void Take(Vector2 position)
    {
        if (knob is null || !IsInteractable || Root is not { } root || Rect.width <= 0) return;
        Value = (root.ToUnits(position).X - Rect.x) / Rect.width;
    }

    protected override void Draw(UiPainter painter)
    {
        var (target, step) = (painter.ToScreen(Rect), painter.Step);
        painter.Canvas.DrawPatch(bar, target, step, painter.Fade(Color.white));
        float rim = 2 * step, width = MathF.Round((target.width - 2 * rim) * Value / step) * step;
        if (width > 0) painter.Canvas.DrawPatch(fill, new(target.x + rim, target.y + rim, width, target.height - 2 * rim), step, painter.Fade(Color.white));
        if (knob is null) return;
        var size = (Vector2)knob.Size * step;
        painter.Canvas.Draw(knob, new(MathF.Round(target.x + target.width * Value - size.X / 2), MathF.Round(target.center.Y - size.Y / 2), size.X, size.Y), painter.Fade(Color.white));
    }

    public override void Dispose()
    {
        changes.Dispose();
        base.Dispose();
    }
}
