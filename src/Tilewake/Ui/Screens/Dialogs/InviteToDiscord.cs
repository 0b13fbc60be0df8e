/*
 * Invites the player to a chat page and opens it through the host when the button is clicked. The
 * view builds the sheet and its button; the controller gives the view to the dialog handler, then
 * listens for clicks. Each showing stores the time, and the click handler compares against it, so
 * the two share that one field.
 */
using Loom.Frames;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class InviteToDiscordWindow(InviteToDiscordController controller)
    : WindowBase(WindowNames.INVITE_TO_DISCORD, controller), IPopUp, INoneHidden;

public sealed class InviteToDiscordView : DialogView
{
    public InviteToDiscordView(Skin skin) : base(skin, 230)
    {
        Sheet.Add(new Picture(skin["people"]) { Zoom = 2 });
        MessageText = Sheet.Add(new Label { Size = Px(202, 0), Align = Align.Center });
        TransitionToDiscordButton =
            Sheet.Add(new TextButton(skin, "button-good") { Size = Px(110, 0), Name = "[InviteToDiscordView] Button - Transition" });
    }

    [AudioEvent] public TextButton TransitionToDiscordButton { get; }
    [Localization("discord.title.invite")] public Label Title => TitleText;
    [Localization("discord.message.invite")] public Label MessageText { get; }
    [Localization("discord.button.chat")] public Label ChatButtonText => TransitionToDiscordButton.Label;
}

public sealed class InviteToDiscordController(InviteToDiscordView view, DialogHandler dialog, ISocialViewerService social,
    DiscordSocialViewerSettings settings, SignalBus signalBus, IHost host, Clock clock)
    : UiController<InviteToDiscordView>(view), IInitializable
{
    const float TimeToSee = 0.5f;

    /// <summary>
    /// Set by each OnShow and read by the click handler. It is unscaled time, so a paused or slowed
    /// game doesn't stretch the wait.
    /// </summary>
    double shown;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        View.TransitionToDiscordButton.OnClickAsObservable().Subscribe(_ =>
        {
            // The tutorial's last page is closed by a tap at the same place: a double click would open the browser
            if (clock.UnscaledTime - shown < TimeToSee) return;
            social.SetTransitionCompleted();
            signalBus.CloseWindowOf(View, EWindowLayer.Local);
            host.OpenPage(settings.Url);
        });
    }

    /// <summary>
    /// Restarts the wait at each showing: shown at 100.0, the button ignores clicks before 100.5
    /// and accepts one at exactly 100.5.
    /// </summary>
    protected override void OnShow() => shown = clock.UnscaledTime;
}
