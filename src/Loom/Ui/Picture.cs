using Loom.Drawing;

namespace Loom.Ui;

/// <summary>A sprite, a nine-patch when the sprite has rims, or a plain colour without one.</summary>
public class Picture : UiNode
{
    public Picture(Sprite? sprite = null) => (Sprite, Catches) = (sprite, false);

    public Sprite? Sprite { get; set => Change(ref field, value); }
    public Color Color { get; set; } = Color.white;

    /// <summary>How much of it shows, from the left.</summary>
    public float Filled { get; set; } = 1;

    /// <summary>Keeps the sprite's own size, in the middle of the rectangle.</summary>
    public bool KeepsSize { get; init; }

    /// <summary>Larger art pixels, for logos and large signs.</summary>
    public int Zoom { get; init; } = 1;

    public override Vector2 Measure() => Size == Vector2.Zero && AnchorMin == AnchorMax && Sprite is { } sprite ? (Vector2)sprite.Size * Art * Zoom : Size;

    protected override void Draw(UiPainter painter)
    {
        var target = painter.ToScreen(Rect);
        if (Filled < 1) target = target with { width = MathF.Round(target.width * Math.Clamp(Filled, 0, 1)) };
        var tint = painter.Fade(Color);
        if (Sprite is not { } sprite) painter.Canvas.Fill(target, tint);
        else if (sprite.Border != default) painter.Canvas.DrawPatch(sprite, target, painter.Step, tint);
        else
        {
            if (KeepsSize)
            {
                var size = (Vector2)sprite.Size * painter.Step * Zoom;
                target = new(MathF.Round(target.center.X - size.X / 2), MathF.Round(target.center.Y - size.Y / 2), size.X, size.Y);
            }
            painter.Canvas.Draw(sprite, target, tint);
        }
    }
}
