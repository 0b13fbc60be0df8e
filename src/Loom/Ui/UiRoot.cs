using Loom.Drawing;

namespace Loom.Ui;

/// <summary>
/// A layer of the interface over the whole screen. All its art pixels are equal squares, so they are a whole number of screen pixels wide:
/// the larger the screen, the more (see <see cref="Step"/>).
/// </summary>
public sealed class UiRoot : UiNode
{
    const int ArtHeight = 360, ArtWidth = 420, LongestChain = 4;

    readonly UiPainter painter;
    readonly List<UiNode> resized = [];
    List<UiNode> moved = [], arranging = [];
    Vector2Int screen;

    public UiRoot(PixelFont font)
    {
        Font = font;
        painter = new(this);
        Anchor = Anchor.BottomLeft;
    }

    public PixelFont Font { get; }

    /// <summary>Screen pixels per art pixel.</summary>
    public int Step { get; private set; } = 2;

    /// <summary>Screen pixels per unit.</summary>
    public float PixelsPerUnit => Step / Art;

    /// <summary>Layers of a higher order lie on top.</summary>
    public int Order { get; init; }

    /// <summary>The layers over which this one is drawn, the lowest first.</summary>
    public IEnumerable<UiRoot> LayersBeneath => Pointers?.Layers.TakeWhile(layer => layer != this) ?? [];

    internal bool NeedsLayout { get; set; } = true;
    internal Pointers? Pointers { get; set; }

    /// <summary>Runs once a frame; does nothing when nothing changed.</summary>
    public void Layout(Vector2Int screenSize)
    {
        if (screenSize != screen)
        {
            screen = screenSize;
            Step = Math.Max(2, Math.Min(screenSize.y / ArtHeight, screenSize.x / ArtWidth));
            NeedsLayout = true;
        }
        // A listener of a new size may change the layout again; what is not settled after these rounds waits for the next frame
        for (int i = 0; i < LongestChain && (NeedsLayout || moved.Count > 0); i++)
        {
            (moved, arranging) = (arranging, moved);
            if (!NeedsLayout)
                foreach (var parent in arranging) parent.ArrangeAgain();
            else
            {
                NeedsLayout = false;
                // The screen in whole art pixels, the last of which may reach over its edge
                Arrange(new(0, 0, MathF.Ceiling((float)screen.x / Step) * Art, MathF.Ceiling((float)screen.y / Step) * Art));
                Pointers?.InvalidateAbove(this);
            }
            arranging.Clear();
            for (int j = 0; j < resized.Count; j++) resized[j].TellRect();
            resized.Clear();
        }
    }

    /// <summary>A child lies elsewhere in this parent now, which must be arranged again.</summary>
    internal void HasMoved(UiNode parent)
    {
        if (!moved.Contains(parent)) moved.Add(parent);
    }

    internal void Tell(UiNode node) => resized.Add(node);

    public void Draw(ICanvas canvas) => painter.Draw(canvas);

    public Vector2 ToUnits(Vector2 screenPoint) => screenPoint / PixelsPerUnit;
    public Vector2 ToScreen(Vector2 units) => units * PixelsPerUnit;
}
