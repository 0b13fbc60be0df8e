using Loom.Drawing;
using Loom.Motion;
using Loom.Ui;

namespace Tilewake.Ui.Framework;

/// <summary>How a tab of the tool panel moves when it is chosen. Lengths are units, times seconds.</summary>
/// <param name="IconSelectedPosition">How far the icon rises.</param>
/// <param name="ArrowPunchStrength">How far the arrows beside the icon jolt.</param>
public sealed record HudTabAnimationConfig(float ChangeSizeDuration = 0.2f, float IconSelectedPosition = 4 * UiNode.Art,
    float IconSelectedScale = 1.5f, float ArrowPunchDuration = 0.5f, float ArrowPunchStrength = 10, int ArrowVibrato = 10,
    float ArrowElasticity = 1);

/// <summary>
/// A tab with an icon and a name. When it is chosen, the icon rises, grows and lights up, and two arrows jolt towards the neighbours.
/// Without room for all names, only the chosen tab shows its own.
/// </summary>
public sealed class HudTabElement : AHorizontalTabElement
{
    const float Gap = 4 * Art, Edge = 3 * Art, Middle = 3 * Art, Rise = Art;

    // The arrows stand on the very edge of the chosen tab, which leaves more room for icon and name. There they still lie on the sheet that
    // marks the chosen tab (see HorizontalTabs), since that is wider than the tab
    const float ArrowEdge = -Art, ArrowRoom = 4 * Art;

    readonly HudTabAnimationConfig config = new();
    readonly Tweens tweens;
    readonly GlowingPicture icon;
    readonly Lines leftArrow, rightArrow;
    Tween frame, leftJolt, rightJolt;
    bool isFirst, isLast;

    // 0 while another tab is chosen, 1 when this one is, between them during the change
    float chosen;

    public HudTabElement(Skin skin, string sign, string name, Tweens tweens) : base(skin.States("tab"))
    {
        this.tweens = tweens;
        Travel = 0;
        Name = name;
        icon = Add(new GlowingPicture(skin[sign]));
        Label = Add(new Label());
        leftArrow = addArrow(Anchor.Left, 3, 0);
        rightArrow = addArrow(Anchor.Right, 0, 3);

        Lines addArrow(Anchor side, int from, int to) => Add(new Lines
        {
            Anchor = side, Size = Px(4, 7), Color = Skin.Wood, Points = { Px(from, 0), Px(to, 3), Px(from, 6) }, IsActive = false,
        });
    }

    public Label Label { get; }

    /// <summary>Whether all tabs of the row show their names, or only the chosen one.</summary>
    public bool ShowsName { get; set; }

    public override float Width => UnselectSize + (SelectSize - UnselectSize) * chosen;

    /// <summary>Whether the name fits beside the icon while another tab is chosen.</summary>
    public bool HasRoom => icon.Measure().X + Gap + Label.Measure().X + 2 * Edge <= UnselectSize;

    public override void OnSelected()
    {
        Stop();
        frame = MoveTo(1, (1 - chosen) * (1 - chosen)).OnComplete(Jolt);
    }

    public override void OnUnselected()
    {
        Stop();
        SetArrowActive(false);
        frame = MoveTo(0, 1 - (1 - chosen) * (1 - chosen));
    }

    // A change that began half way needs less time
    Tween MoveTo(float end, float share) =>
        tweens.To(chosen, end, share * config.ChangeSizeDuration, Show).SetEase(Ease.OutBack).SetUnscaled();

    void Jolt()
    {
        SetArrowActive(true);
        leftJolt = jolt(leftArrow, -1);
        rightJolt = jolt(rightArrow, 1);

        Tween jolt(Lines arrow, int side) => tweens.Punch(new(config.ArrowPunchStrength * side, 0), config.ArrowPunchDuration,
            way => arrow.Position = new Vector2(-side * ArrowEdge, Middle) + way, config.ArrowVibrato, config.ArrowElasticity)
            .SetUnscaled();
    }

    void Stop()
    {
        frame.Kill();
        leftJolt.Kill(complete: true);
        rightJolt.Kill(complete: true);
    }

    public override void SetSelected()
    {
        Stop();
        Show(1);
        SetArrowActive(true);
    }

    public override void SetUnselected()
    {
        Stop();
        Show(0);
        SetArrowActive(false);
    }

    public override void SetButtonFirst() => isFirst = true;
    public override void SetButtonLast() => isLast = true;

    void SetArrowActive(bool isActive)
    {
        leftArrow.IsActive = isActive && !isFirst;
        rightArrow.IsActive = isActive && !isLast;
        leftArrow.Position = new(ArrowEdge, Middle);
        rightArrow.Position = new(-ArrowEdge, Middle);
    }

    void Show(float value)
    {
        chosen = value;
        icon.Glow = Math.Clamp(value, 0, 1);
        Label.Color = Color.Lerp(Skin.Paper, Skin.Ink, Math.Clamp(value, 0, 1));
        Label.Shadow = Skin.Wood.WithAlpha(1 - Math.Clamp(value, 0, 1));
        Move();
    }

    protected override void ArrangeChildren()
    {
        var sign = icon.Measure();
        var name = Label.Measure();
        float left = Rect.x + (isFirst ? Art : ArrowRoom);
        float right = Rect.xMax - (isLast ? Art : ArrowRoom);
        // The icon grows as far as there is room, and in whole screen pixels, so that it stays sharp
        float step = Root?.Step ?? 2;
        float largest = Math.Clamp((right - left - Gap - name.X) / sign.X, 1, config.IconSelectedScale);
        icon.Scale = 1 + (MathF.Floor(step * largest) / step - 1) * chosen;
        Label.IsActive = ShowsName || chosen > 0;
        Label.Opacity = ShowsName ? 1 : Math.Clamp(chosen, 0, 1);
        float length = sign.X * icon.Scale + (Gap + name.X) * Label.Opacity;
        float y = Rect.center.Y + Middle;
        float x = Math.Max(left, Math.Min(Rect.center.X - length / 2, right - length));
        icon.Arrange(new(x + sign.X * (icon.Scale - 1) / 2, y + config.IconSelectedPosition * chosen - sign.Y / 2, sign.X, sign.Y));
        Label.Arrange(new(x + sign.X * icon.Scale + Gap, y + Rise * chosen - name.Y / 2, name.X, name.Y));
        leftArrow.ArrangeInside(Rect);
        rightArrow.ArrangeInside(Rect);
    }
}

/// <summary>A picture that can have a rim of light.</summary>
public sealed class GlowingPicture(Sprite sprite) : Picture(sprite)
{
    static readonly Material light = new("Light") { Flash = Color.white };

    /// <summary>From 0, none, to 1.</summary>
    public float Glow { get; set; }

    protected override void Draw(UiPainter painter)
    {
        if (Glow > 0)
            for (int i = 0; i < 9; i++)
            {
                var side = Px(i % 3 - 1, i / 3 - 1);
                painter.Draw(Sprite, painter.ToScreen(Rect with { x = Rect.x + side.X, y = Rect.y + side.Y }),
                    Color.white.WithAlpha(Glow), light);
            }
        base.Draw(painter);
    }
}
