using Loom.Drawing;
using Loom.Frames;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Screens;

/// <param name="OffsetTimeS">Before the reel begins to move.</param>
/// <param name="Speed">Turns a second.</param>
public readonly record struct ReelSetting(float OffsetTimeS, float Speed, float TimeS);

/// <summary>
/// An endless strip of symbols behind a window in which three of them can be seen. It starts with a jerk, runs out slowly and falls into
/// place.
/// </summary>
public sealed class ReelSpinnerView : UiNode
{
    const float ItemHeight = 34 * Art, Hop = 3 * Art, HopTime = 0.5f;

    // How long it gathers speed, as a part of the whole time, and how far it goes beyond its end before it falls back
    const float RunUp = 0.12f, Swing = 0.55f;

    // Symbols a frame at which the trail is as long as it gets
    const float FullBlur = 0.6f;

    // What runs fast leaves a trail on both sides, which fades with the distance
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

    // Symbols that passed the middle of the window, the way of this spin, and the way of the last frame
    float position, start, distance, velocity;
    float elapsed, highlighted = -1;

    public ReelSpinnerView(Sprite[] symbols, FrameLoop loop)
    {
        this.symbols = symbols;
        this.loop = loop;
        Clips = true;
        Size = new(46 * Art, 3 * ItemHeight);
        update = loop.Add(FramePhase.Late, Update);
        SetSymbol(symbols.Length - 1);
    }

    public bool IsSpinning => stopped is not null;

    /// <summary>The symbol in the middle when the reel stands.</summary>
    public int Symbol => Wrap((int)MathF.Round(-position));

    int Wrap(int symbol) => (symbol % symbols.Length + symbols.Length) % symbols.Length;

    public void SetSymbol(int symbol) => position = -symbol;

    /// <param name="invert">Upwards instead of downwards.</param>
    /// <returns>Tells once that the reel stands; nothing when it is already on its way to another symbol.</returns>
    public Observable<Unit> SpinToItem(bool invert, ReelSetting setting, int symbol)
    {
        if (IsSpinning) return Observable.Empty<Unit>();
        this.setting = setting;
        elapsed = -setting.OffsetTimeS;
        highlighted = -1;
        int turns = (int)(setting.Speed * setting.TimeS) * symbols.Length;
        // Small whole numbers, however long the machine has run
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
            (stopped, velocity) = (null, 0);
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

    /// <summary>The part of the way that is done after a part of the time.</summary>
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
                Color.FromBytes(0xff, 0xc9, 0x40).WithAlpha(glow));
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
        // The reel is round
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
