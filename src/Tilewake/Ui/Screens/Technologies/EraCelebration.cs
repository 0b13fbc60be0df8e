using Loom.Motion;
using Loom.Ui;

namespace Tilewake.Ui.Screens;

/// <summary>
/// What happens on the screen when an era is completed, in time with the sound "NewEra": the chords light up the tree, the bells make
/// buttons glitter. Times are seconds from the start of the sound. It blocks no clicks.
/// </summary>
static class EraCelebration
{
    public const float MiddleChord = 0.72f, LastChord = 1.44f, FirstBell = 1.5f, BellGap = 0.06f, Duration = 3;
    public const int Bells = 10;

    const float FadeTime = 0.6f;

    public static readonly Color Ember = Color.FromBytes(0xe8, 0x7a, 0x26);

    public static Tween Start(Tweens tweens, Action<float> show) =>
        tweens.To(0, Duration, Duration, show).SetEase(Ease.Linear).SetUnscaled();

    /// <summary>When the technologies of a tree light up: the first with the first chord, the last with the last one.</summary>
    public static float LightTime(int index, int count)
    {
        int middle = count / 2;
        return index <= middle ? MiddleChord * index / Math.Max(1, middle)
            : MiddleChord + (LastChord - MiddleChord) * (index - middle) / (count - 1 - middle);
    }

    /// <summary>Opacity of the gold on lit technologies: 1 until it fades at the end.</summary>
    public static float Shine(float time) => Math.Clamp((Duration - time) / FadeTime, 0, 1);

    /// <summary>1 at the start, then falling quickly to 0.</summary>
    public static float Flash(float age, float length)
    {
        float rest = age < 0 ? 0 : Math.Max(0, 1 - age / length);
        return rest * rest;
    }
}

/// <summary>Makes its parent pulse with the chords, and draws a star over it with each bell.</summary>
public sealed class EraGlitter : UiNode
{
    const float StarTime = 0.45f, BeatTime = 0.4f;
    const int LongestRay = 7;

    readonly Tweens tweens;
    Tween tween;
    float time;

    public EraGlitter(Tweens tweens)
    {
        this.tweens = tweens;
        Anchor = Anchor.Fill;
        InLayout = false;
        BlocksRaycasts = false;
    }

    public void Play()
    {
        tween.Kill();
        tween = EraCelebration.Start(tweens, value =>
        {
            time = value;
            if (Parent is { } parent)
                parent.Scale = 1 + 0.06f * Beat(0) + 0.1f * Beat(EraCelebration.MiddleChord) + 0.16f * Beat(EraCelebration.LastChord);
        });
    }

    float Beat(float chord) => EraCelebration.Flash(time - chord, BeatTime);

    protected override void Draw(UiPainter painter)
    {
        if (!tween.IsAlive) return;
        var face = new Rect(Rect.position + Px(1, 1), Rect.size - Px(2, 2));
        painter.Canvas.Fill(painter.ToScreen(face), painter.Fade(Color.white.WithAlpha(0.7f * Beat(EraCelebration.LastChord))));
        float ray = Math.Min(LongestRay, Rect.width / Art / 7);
        for (int i = 0; i < EraCelebration.Bells; i++)
        {
            float age = (time - EraCelebration.FirstBell - i * EraCelebration.BellGap) / StarTime;
            if (age is <= 0 or >= 1) continue;
            // The stars go from left to right as the bells rise in pitch. Multiples of the golden ratio spread their heights
            var place = Rect.size * new Vector2((i + 0.5f) / EraCelebration.Bells, 0.2f + 0.6f * (i * 0.618f % 1)) / Art;
            DrawStar(painter, new(MathF.Round(place.X), MathF.Round(place.Y)), (int)MathF.Round(ray * MathF.Sin(age * MathF.PI)));
        }
    }

    void DrawStar(UiPainter painter, Vector2 center, int ray)
    {
        if (ray > 2) box(2, 2, Skin.Gold);
        box(ray, 0, Color.white);
        box(0, ray, Color.white);
        if (ray > 2) box(1, 1, Color.white);

        void box(int width, int height, Color color) => painter.Canvas.Fill(painter.ToScreen(
            new(Rect.position + (center - new Vector2(width, height)) * Art, Px(2 * width + 1, 2 * height + 1))), painter.Fade(color));
    }
}
