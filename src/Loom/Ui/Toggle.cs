using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>A button that stays down. In a group only one is on, and the old one goes off before the new one comes on.</summary>
public class Toggle : Button
{
    readonly Subject<bool> changes = new();
    ToggleGroup? group;

    public Toggle(Look look = default) : base(look)
    {
        Travel = 0;
        changes.AddTo(this);
    }

    public bool IsOn { get; private set; }

    // In a group a double click always leaves the toggle on: if its first half has switched it off, the second half switches it on again
    public override bool IsSwitch => group is null || IsOn;

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Remove(this);
            group = value;
            group?.Add(this);
        }
    }

    protected override Sprite? Face => IsOn && Look.On is { } on ? on : base.Face;

    public Observable<bool> OnValueChangedAsObservable() => changes;

    public void SetIsOn(bool value)
    {
        if (IsOn == value) return;
        if (group is not null && !group.Allow(this, value)) return;
        Set(value);
    }

    internal void Set(bool value)
    {
        if (IsOn == value || IsDisposed) return;
        IsOn = value;
        changes.OnNext(value);
    }

    protected override void OnClick()
    {
        base.OnClick();
        SetIsOn(!IsOn);
    }

    public override void Dispose()
    {
        Group = null;
        base.Dispose();
    }
}

public class ToggleGroup
{
    readonly List<Toggle> toggles = [];

    /// <summary>Whether the one that is on may be turned off by a click.</summary>
    public bool AllowsNone { get; init; }

    public Toggle? Current => toggles.Find(static t => t.IsOn);

    internal void Add(Toggle toggle)
    {
        if (toggle.IsOn) Current?.Set(false);
        toggles.Add(toggle);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool Allow(Toggle toggle, bool value)
    {
        if (!value) return AllowsNone;
        for (int i = 0; i < toggles.Count; i++)
            if (toggles[i] != toggle) toggles[i].Set(false);
        return true;
    }
}
