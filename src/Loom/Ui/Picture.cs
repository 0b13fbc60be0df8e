using Loom.Drawing;

namespace Loom.Ui;

public enum Side { Left, Bottom, Right, Top }

/// <summary>
/// A sprite, a nine-patch when the sprite has rims, or a plain colour without one. Without a size it is as large as its sprite.
/// </summary>
public class Picture(Sprite? sprite = null) : UiNode
{
    public Sprite? Sprite { get; set => Change(ref field, value); } = sprite;
    public Color Color { get; set; } = Color.white;
    public Material? Material { get; set; }

    /// <summary>How much of it shows, from 0 to 1, beginning at <see cref="FilledFrom"/>.</summary>
    public float Filled { get; set; } = 1;

    public Side FilledFrom { get; init; }

    /// <summary>Larger art pixels, for logos and large signs.</summary>
    public int Zoom { get; set => Change(ref field, value); } = 1;

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        var own = OwnSize;
        var full = Sprite is { } sprite ? (Vector2)sprite.Size * Art * Zoom : Vector2.Zero;
        return new(own.X > 0 ? own.X : full.X, own.Y > 0 ? own.Y : full.Y);
    }

    protected override void Draw(UiPainter painter)
    {
        var target = painter.ToScreen(Rect);
        if (Filled >= 1)
        {
            painter.Draw(Sprite, target, Color, Material);
            return;
        }
        if (Filled <= 0) return;
        painter.Canvas.PushClip(Part(target, painter.Step));
        painter.Draw(Sprite, target, Color);
        painter.Canvas.PopClip();
    }

    Rect Part(Rect all, float step)
    {
        bool isWide = FilledFrom is Side.Left or Side.Right;
        float length = MathF.Round((isWide ? all.width : all.height) * Filled / step) * step;
        var part = isWide ? all with { width = length } : all with { height = length };
        return FilledFrom switch
        {
            Side.Right => part with { x = all.xMax - length },
            Side.Top => part with { y = all.yMax - length },
            _ => part,
        };
    }
}
