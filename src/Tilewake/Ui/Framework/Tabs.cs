using Loom.Motion;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>One tab: its sign and, when there is room, its name. The chosen one stands higher and lighter than the others.</summary>
public sealed class HudTabElement : Button
{
    const float Rise = 2 * Art, Duration = 0.12f;

    readonly Look on, off;
    readonly Picture icon;
    Tween tween;

    public HudTabElement(Skin skin, string sign, string name) : base(skin.States("tab"))
    {
        (on, off, Travel, Name) = (skin["tab-on"], Look, 0, name);
        icon = Add(
            new Picture(skin[sign]) { AnchorMin = new(0, 0.5f), AnchorMax = new(0, 0.5f), Pivot = new(0, 0.5f),
                Position = new(7 * Art, 2 * Art) });
        Label = Add(
            new Label { AnchorMin = new(0, 0.5f), AnchorMax = new(0, 0.5f), Pivot = new(0, 0.5f),
                Position = new(7 * Art + icon.Measure().X + 4 * Art, 2 * Art) });
        SetSelected(false);
    }

    public Label Label { get; }

    /// <summary>The sign alone, or with the name beside it.</summary>
    public float WidthOf(bool withName) => 14 * Art + icon.Measure().X + (withName ? Label.Measure().X + 4 * Art : 0);

    public void SetSelected(bool value)
    {
        Look = value ? on : off;
        Label.Color = value ? Skin.Ink : Skin.Paper;
    }

    /// <summary>As if it was clicked, also while a window hides it.</summary>
    public void Choose() => OnClick();

    /// <summary>The same, with a little movement.</summary>
    public void OnSelected(bool value, Tweens tweens)
    {
        SetSelected(value);
        tween.Kill();
        tween = tweens.To(icon.Position.Y, value ? 2 * Art + Rise / 2 : 2 * Art, Duration,
            y => icon.Position = icon.Position with { Y = y });
    }
}

/// <summary>A row of tabs of which one is chosen. When their names do not fit side by side, only the chosen one shows its own.</summary>
public sealed class HorizontalTabs(Tweens tweens) : UiNode
{
    public const float Height = 24 * Art;

    const float Gap = 3 * Art, Lift = 2 * Art;

    readonly List<HudTabElement> elements = [];

    public IReadOnlyList<HudTabElement> Elements => elements;
    public int StartSelectButton { get; init; }
    public int Selected { get; private set; } = -1;

    public void AddTab(HudTabElement tab)
    {
        int index = elements.Count;
        elements.Add(Add(tab));
        tab.OnClickAsObservable().Subscribe(_ => SetSelected(index));
    }

    /// <summary>Chooses the first tab anew, as if it was pressed.</summary>
    public void Initialize()
    {
        Selected = -1;
        elements[StartSelectButton].Choose();
    }

    void SetSelected(int index)
    {
        if (index == Selected) return;
        Selected = index;
        for (int i = 0; i < elements.Count; i++) elements[i].OnSelected(i == index, tweens);
        Invalidate();
    }

    protected override void ArrangeChildren()
    {
        float all = elements.Sum(tab => tab.WidthOf(true) + Gap) - Gap;
        bool fits = all <= Rect.width;
        float x = Rect.x;
        for (int i = 0; i < elements.Count; i++)
        {
            var tab = elements[i];
            bool isOn = i == Selected;
            tab.Label.IsActive = fits || isOn;
            float width = MathF.Round(tab.WidthOf(tab.Label.IsActive) / Art) * Art;
            tab.Arrange(new(x, Rect.y + (isOn ? Lift : 0), width, Height));
            x += width + Gap;
        }
    }
}
