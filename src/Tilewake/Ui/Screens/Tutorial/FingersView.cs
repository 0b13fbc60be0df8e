using Loom.Drawing;
using Loom.Frames;
using Loom.Ui;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The hands that point at parts of the interface in the tutorial, over all windows.</summary>
public sealed class FingersView : UiView
{
    public FingersView(Skin skin, FrameLoop loop)
    {
        DownFinger = Add(new FingerView(skin["tutorial/hand-down"], loop, new(0, 1)) { Pivot = new(0.5f, 0) });
        UpRightFinger = Add(new FingerView(skin["tutorial/hand-up-right"], loop, new(-0.7f, -0.7f)) { Pivot = Vector2.One });
        Show();
    }

    public FingerView DownFinger { get; }
    public FingerView UpRightFinger { get; }
}

/// <summary>A hand that points at the middle of a node and follows it. It is hidden while the node is.</summary>
/// <param name="away">The direction in which the hand draws back.</param>
public sealed class FingerView : Picture
{
    const float Gap = 4 * Art, Way = 5 * Art, BeatsPerSecond = 1.1f;

    readonly FrameLoop loop;
    readonly Vector2 away;
    IDisposable? following;
    double start;

    public FingerView(Sprite sprite, FrameLoop loop, Vector2 away) : base(sprite)
    {
        this.loop = loop;
        this.away = away;
        IsActive = false;
    }

    public void Show(UiNode target)
    {
        Hide();
        start = loop.Clock.Time;
        following = loop.Add(FramePhase.Late, () => Follow(target), 20);
    }

    public void Hide()
    {
        following?.Dispose();
        following = null;
        IsActive = false;
    }

    void Follow(UiNode target)
    {
        BringToTop();
        IsActive = target is { IsVisible: true, IsDisposed: false };
        float beat = MathF.Abs(MathF.Cos((float)(loop.Clock.Time - start) * MathF.PI * BeatsPerSecond));
        PlaceAt(target.Rect.center + away * (Gap + Way * beat));
    }

    // A window that has opened since then would otherwise cover the hands
    void BringToTop()
    {
        var hands = Parent;
        var screen = hands?.Parent;
        if (screen is not null && screen.Children[^1] != hands) hands!.SetSiblingIndex(int.MaxValue);
    }

    public override void Dispose()
    {
        Hide();
        base.Dispose();
    }
}
