using Loom.Frames;
using Loom.Motion;
using Loom.Ui;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>A note whose pivot is placed on the node that it explains.</summary>
public sealed class SocialHintPanelView : Panel
{
    public SocialHintPanelView(Skin skin) : base(skin["tip"])
    {
        Padding = (Px(7), Px(4));
        Text = Add(new Label());
    }

    [Localization("arg.one", dynamic: true)] public Label Text { get; }
}

public interface IHintPanelHandler : IPanelHandler<SocialHintPanelView>, IEnablablePanel
{
    /// <summary>Puts the note over something; it shows as long as it is enabled.</summary>
    /// <param name="left">Where the room for the note begins, from the left edge of the screen.</param>
    void ShowHint(UiNode target, string message, float left = 0);
}

public sealed class HintPanelHandler(Pointers pointers, FrameProviders frames, Tweens tweens, IUiReflectionManager reflection)
    : ADeselectablePanelHandler<SocialHintPanelView>(pointers, frames, tweens), IHintPanelHandler
{
    const float Edge = 3 * UiNode.Art;

    protected override UiNode Panel => View;

    // The note appears when the pointer rests on something. Unlike a press, that must not take the selection and so close an open panel
    protected override void OnEnable() { }

    public override void Initialize(SocialHintPanelView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        reflection.Reflect(view);
    }

    public void ShowHint(UiNode target, string message, float left = 0)
    {
        View.Text.Text = message;
        // Keeps the whole note on the screen, however long it is
        var place = target.Rect.position + target.Rect.size * new Vector2(0.5f, 1);
        float width = View.Measure().X;
        var screen = View.Root!.Rect;
        float least = left + Edge, most = Math.Max(least, screen.width - width - Edge);
        View.PlaceAt(place with { X = Math.Clamp(place.X - width * View.Pivot.X, least, most) + width * View.Pivot.X });
    }
}
