/*
 * Draws the lamps anew from the clock in each Draw, so Play only has to store the pattern.
 */
using Loom.Frames;
using Loom.Ui;

namespace Tilewake.Ui.Screens;

/// <summary>Two rows of small lamps above and below the reels.</summary>
public sealed class Lamps(Clock clock) : UiNode
{
    public enum EPattern { Calm, Chase, Win }

    const int Count = 15;
    const float Rim = 4 * Art;

    static readonly Color dark = Color.FromBytes(0x7d, 0x21, 0x38);

    EPattern show;

    public void Play(EPattern show) => this.show = show;

    /// <summary>
    /// Chase lights two lamps in five and moves them 20 places a second. Adding Count keeps the sum
    /// positive: lamp 0 at phase 4 gives 11 % 5 = 1, so it is lit.
    /// </summary>
    bool IsLit(int lamp) => show switch
    {
        EPattern.Chase => (lamp + Count - (int)(clock.UnscaledTime * 20) % 5) % 5 < 2,
        EPattern.Win => (lamp + (int)(clock.UnscaledTime * 7)) % 2 == 0,
        _ => (lamp + (int)(clock.UnscaledTime * 1.5)) % 3 == 0,
    };

    protected override void Draw(UiPainter painter)
    {
        float step = (Rect.width - 4 * Rim) / (Count - 1);
        for (int i = 0; i < Count; i++)
        {
            // Rounded to a multiple of Art, so the lamps stay on that grid at any width.
            float x = MathF.Round((2 * Rim + i * step) / Art) * Art;
            DrawLamp(painter, Rect.position + new Vector2(x, Rim), IsLit(i));
            // The lamp number counts down here, so the lower row runs the opposite way.
            DrawLamp(painter, Rect.position + new Vector2(x, Rect.height - Rim), IsLit(Count - i));
        }
    }

    static void DrawLamp(UiPainter painter, Vector2 center, bool isLit)
    {
        void dot(float size, Color color) => painter.Draw(null, painter.ToScreen(new(center - new Vector2(size / 2), new(size))), color);
        dot(Px(5), Skin.Ink);
        dot(Px(3), isLit ? Skin.Gold : dark);
        if (isLit) dot(Px(1), Color.white);
    }
}
