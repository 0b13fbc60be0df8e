using Loom.Drawing;
using Loom.Frames;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Screens;

/// <param name="OffsetTimeS">Seconds before the reel starts to move.</param>
/// <param name="Speed">Turns a second.</param>
public readonly record struct ReelSetting(float OffsetTimeS, float Speed, float TimeS);

/// <summary>
/// An endless strip of symbols, three of which are visible; a low screen cuts the outer two. It speeds up quickly, slows down, runs a
/// little too far and falls back into place.
/// </summary>
public sealed class ReelSpinnerView : UiNode
{
    const float ItemHeight = 34 * Art, Hop = 3 * Art, HopTime = 0.5f;

    // The part of the time in which the reel speeds up, and how strongly it overshoots its end
    const float RunUp = 0.12f, Swing = 0.55f;

    // The speed, in symbols per frame, at which the trail is strongest
    const float FullBlur = 0.6f;

    // A fast reel draws a fading trail above and below each symbol (motion blur)
    readonly UiMotionEffect trail = new()
    {
        BlendType = UiMotionEffect.Blend.Multiply, EffectDistance = new(0, ItemHeight * 0.4f),
        EffectGradient = new((0, Color.white.WithAlpha(0.7f)), (1, Color.white.WithAlpha(0.1f))),
    };

    readonly Sprite[] symbols;
    readonly FrameLoop loop;
    readonly IDisposable update;
    Subject<Unit>? stopped;
    ReelSetting setting;

    // Position, start and length of the spin, and the way of the last frame, all counted in symbols
    float position, start, distance, velocity;
    float elapsed, highlighted = -1;

    public ReelSpinnerView(Sprite[] symbols, FrameLoop loop)
    {
        this.symbols = symbols;
        this.loop = loop;
        Clips = true;
        Anchor = Anchor.Fill;
        update = loop.Add(FramePhase.Late, Update);
        SetSymbol(symbols.Length - 1);
    }

    public bool IsSpinning => stopped is not null;

    /// <summary>The symbol in the middle.</summary>
    public int Symbol => Wrap((int)MathF.Round(-position));

    public override Vector2 Measure(float room = float.PositiveInfinity) => new(46 * Art, 3 * ItemHeight);

    int Wrap(int symbol) => (symbol % symbols.Length + symbols.Length) % symbols.Length;

    public void SetSymbol(int symbol) => position = -symbol;

    /// <param name="invert">Whether the reel runs upwards.</param>
    /// <returns>Fires once when the reel has stopped. Empty if it was already spinning.</returns>
    public Observable<Unit> SpinToItem(bool invert, ReelSetting setting, int symbol)
    {
        if (IsSpinning) return Observable.Empty<Unit>();
        this.setting = setting;
        elapsed = -setting.OffsetTimeS;
        highlighted = -1;
        int turns = (int)(setting.Speed * setting.TimeS) * symbols.Length;
        // Starts again at a small whole number, so that the position never grows large and loses precision
        SetSymbol(Symbol);
        start = position;
        distance = invert ? -turns - Wrap(symbol - Symbol) : turns + Wrap(Symbol - symbol);
        return stopped = new Subject<Unit>();
    }

    /// <summary>The symbol in the middle is part of a win.</summary>
    public void Highlight() => highlighted = 0;

    void Update()
    {
        if (highlighted >= 0) highlighted += loop.Clock.DeltaTime;
        if (stopped is null) return;
        if (elapsed >= setting.TimeS)
        {
            var told = stopped;
            stopped = null;
            velocity = 0;
            SetSymbol(Symbol);
            told.OnNext(Unit.Default);
            told.OnCompleted();
            return;
        }
        elapsed += loop.Clock.DeltaTime;
        if (elapsed <= 0) return;
        float before = position;
        position = start + distance * Decline(Math.Min(elapsed / setting.TimeS, 1));
        velocity = position - before;
    }

    /// <summary>The part of the way that is done after a part of the time (an easing function).</summary>
    static float Decline(float time)
    {
        const float slope = Swing + 3, push = slope / (2 * RunUp * (1 - RunUp) + slope * RunUp * RunUp), done = push * RunUp * RunUp;
        if (time < RunUp) return push * time * time;
        float left = (time - RunUp) / (1 - RunUp) - 1;
        return done + (1 - done) * (1 + (Swing + 1) * left * left * left + Swing * left * left);
    }

    protected override void Draw(UiPainter painter)
    {
        painter.Draw(null, painter.ToScreen(Rect), Skin.Paper);
        if (highlighted >= 0)
        {
            float glow = 0.55f + 0.35f * MathF.Cos(highlighted * 9);
            painter.Draw(null, painter.ToScreen(new(Rect.x, Rect.center.Y - ItemHeight / 2, Rect.width, ItemHeight)),
                Skin.Gold.WithAlpha(glow));
        }
        trail.Force = Math.Abs(velocity) / FullBlur;
        int middle = (int)MathF.Round(-position);
        for (int i = middle - 2; i <= middle + 2; i++)
        {
            var sprite = symbols[Wrap(i)];
            float hop = highlighted >= 0 && i == middle ? Hop * MathF.Abs(MathF.Sin(highlighted * MathF.PI / HopTime)) : 0;
            var center = Rect.center + new Vector2(0, (-position - i) * ItemHeight + hop);
            DrawSymbol(painter, sprite, center);
        }
        // Dark edges above and below make the reel look round
        for (int i = 0; i < 4; i++)
        {
            var shade = Skin.Ink.WithAlpha(0.42f - 0.1f * i);
            painter.Draw(null, painter.ToScreen(new(Rect.x, Rect.y + i * Px(4), Rect.width, Px(4))), shade);
            painter.Draw(null, painter.ToScreen(new(Rect.x, Rect.yMax - (i + 1) * Px(4), Rect.width, Px(4))), shade);
        }
    }

    void DrawSymbol(UiPainter painter, Sprite sprite, Vector2 center)
    {
        var size = (Vector2)sprite.Size * Art;
        var corner = center - size / 2;
        var place = new Rect(new(MathF.Round(corner.X / Art) * Art, corner.Y), size);
        if (trail.Force > 0) trail.Draw(painter, sprite, place, Color.white);
        painter.Draw(sprite, painter.ToScreen(place), Color.white.WithAlpha(1 - 0.3f * trail.Force));
    }

    public override void Dispose()
    {
        update.Dispose();
        base.Dispose();
    }
}
