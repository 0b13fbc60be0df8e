using Loom.Drawing;
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <param name="Message">The key of the text.</param>
/// <param name="ClosesByTap">Whether the window says that a tap continues. Otherwise the player must do what the text says.</param>
public readonly record struct SignalOpenTextTutorialWindow(string Message, bool ClosesByTap = true);

public readonly record struct SignalOpenTutorialWindow(string Message, Sprite Icon);

public sealed class TextTutorialWindow(TextTutorialController controller) : ATutorialWindow(WindowNames.TEXT_TUTORIAL, controller);

public sealed class TutorialWindow(TutorialController controller) : ATutorialWindow(WindowNames.TUTORIAL, controller);

/// <summary>A sheet of paper with a short text. It takes no touches, since the background does.</summary>
public abstract class ATutorialMessageView : UiView
{
    protected ATutorialMessageView(Skin skin, float width)
    {
        Sheet = Add(new Column(skin["window"]) { Anchor = Anchor.Center, Padding = Px(16), Spacing = Px(9) });
        MessageText = new Label { Size = Px(width, 0), Align = Align.Center };
        NextStepText = new Label { Color = Skin.Good };
    }

    protected Column Sheet { get; }
    [Localization("arg.one", dynamic: true)] public Label MessageText { get; }
    [Localization("tutorial.text.next_step")] public Label NextStepText { get; }
}

public sealed class TextTutorialView : ATutorialMessageView
{
    public TextTutorialView(Skin skin) : base(skin, width: 190)
    {
        // Above the middle, which stays free since that is where the player should look
        Sheet.Anchor = new(new(0.5f, 0.65f), new(0.5f, 0.65f), new(0.5f, 0));
        Sheet.Add(MessageText);
        Sheet.Add(NextStepText);
    }
}

public sealed class TextTutorialController(TextTutorialView view, SignalBus signalBus)
    : UiController<TextTutorialView>(view), IInitializable
{
    public void Initialize() => signalBus.Subscribe<SignalOpenTextTutorialWindow>(signal =>
    {
        View.MessageText.Text = StringUtils.ToLocalizationPattern(signal.Message);
        View.NextStepText.IsActive = signal.ClosesByTap;
        signalBus.OpenWindow<TextTutorialWindow>(EWindowLayer.Local);
    }).AddTo(Subscriptions);
}

/// <summary>A sheet of paper with a short text and a picture, which shakes when the window opens.</summary>
public sealed class TutorialView : ATutorialMessageView
{
    const float ShakeStrength = 3 * Art, ShakeFadingTime = 0.7f;

    readonly Tweens tweens;
    Tween shake;

    public TutorialView(Skin skin, Tweens tweens) : base(skin, width: 220)
    {
        Sheet.Position = Px(0, 20);
        this.tweens = tweens;
        IconImage = Sheet.Add(new UiNode { Size = Px(160, 84) }).Add(new Picture { IsFree = true });
        Sheet.Add(MessageText);
        Sheet.Add(NextStepText);
    }

    public Picture IconImage { get; }

    public void ShakeIcon()
    {
        shake.Kill(complete: true);
        shake = tweens.Shake(IconImage, ShakeStrength, ShakeFadingTime);
    }
}

public sealed class TutorialController(TutorialView view, SignalBus signalBus)
    : UiController<TutorialView>(view), IInitializable
{
    public void Initialize() => signalBus.Subscribe<SignalOpenTutorialWindow>(signal =>
    {
        View.MessageText.Text = StringUtils.ToLocalizationPattern(signal.Message);
        View.IconImage.Sprite = signal.Icon;
        signalBus.OpenWindow<TutorialWindow>(EWindowLayer.Local);
    }).AddTo(Subscriptions);

    protected override void OnShow() => View.ShakeIcon();
}
