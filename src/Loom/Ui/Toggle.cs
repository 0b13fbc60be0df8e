using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>A button that stays down. In a group only one is on, and the old one goes off before the new one comes on.</summary>
public class Toggle : Button
{
    readonly Subject<bool> changes = new();
    ToggleGroup? group;

    public Toggle(Sprite? off = null, Sprite? on = null) : base(off, on) => Travel = 0;

    public Sprite? On { get; init; }
    public bool IsOn { get; private set; }

    public ToggleGroup? Group
    {
        init
        {
            group = value;
            value?.Add(this);
        }
    }

    public Observable<bool> OnValueChangedAsObservable() => changes;

    public void SetIsOn(bool value)
    {
        if (IsOn == value) return;
        if (group is not null && !group.Allow(this, value)) return;
        IsOn = value;
        changes.OnNext(value);
    }

    internal void TurnOff()
    {
        if (!IsOn) return;
        IsOn = false;
        changes.OnNext(false);
    }

    protected override void OnClick()
    {
        base.OnClick();
        SetIsOn(!IsOn);
    }

    protected override void Draw(UiPainter painter)
    {
        if ((IsOn ? On ?? Pressed : Normal) is { } sprite)
            painter.Canvas.DrawPatch(sprite, painter.ToScreen(Rect), painter.Step, painter.Fade(Tint));
    }

    public override void Dispose()
    {
        group?.Remove(this);
        changes.Dispose();
        base.Dispose();
    }
}

public class ToggleGroup
{
    readonly List<Toggle> toggles = [];

    /// <summary>Whether the one that is on may be turned off by a click.</summary>
    public bool AllowsNone { get; init; }

    public Toggle? Current => toggles.Find(t => t.IsOn);

    internal void Add(Toggle toggle) => toggles.Add(toggle);
    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool Allow(Toggle toggle, bool value)
    {
        if (!value) return AllowsNone;
        foreach (var other in toggles)
            if (other != toggle) other.TurnOff();
        return true;
    }
}
