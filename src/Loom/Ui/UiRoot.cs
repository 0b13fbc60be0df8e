using Loom.Drawing;

namespace Loom.Ui;

/// <summary>
/// A layer of the interface over the whole screen. Art pixels are drawn in whole steps, never below two screen pixels, so the height is
/// 1080 units or a little more, and the width what the screen gives.
/// </summary>
public sealed class UiRoot : UiNode
{
    const int ArtHeight = 360;

    readonly UiPainter painter;
    Vector2Int screen;

    public UiRoot(PixelFont font)
    {
        Font = font;
        painter = new(this);
        (AnchorMin, AnchorMax, Pivot) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
    }

    public PixelFont Font { get; }

    /// <summary>Screen pixels an art pixel.</summary>
    public int Step { get; private set; } = 2;

    /// <summary>Screen pixels a unit.</summary>
    public float PixelsPerUnit => Step / Art;

    /// <summary>Layers of a higher order lie on top.</summary>
    public int Order { get; init; }

    internal bool NeedsLayout { get; set; } = true;

    /// <summary>Runs once a frame; does nothing when nothing changed.</summary>
    public void Layout(Vector2Int screenSize)
    {
        if (screenSize != screen)
        {
            screen = screenSize;
            Step = Math.Max(2, screenSize.y / ArtHeight);
            NeedsLayout = true;
        }
        // A listener may change something again: twice is enough for all that is built here, the rest waits a frame
        for (int i = 0; i < 2 && NeedsLayout; i++)
        {
            NeedsLayout = false;
            Arrange(new Rect(0, 0, screen.x / PixelsPerUnit, screen.y / PixelsPerUnit), Vector2.Zero);
        }
    }

    public void Draw(ICanvas canvas) => painter.Draw(canvas);

    public Vector2 ToUnits(Vector2 screenPoint) => screenPoint / PixelsPerUnit;
    public Vector2 ToScreen(Vector2 units) => units * PixelsPerUnit;
}
