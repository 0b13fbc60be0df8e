/*
 * Asks the player to confirm before a new world is made, and shows the waiting window while that
 * happens. The controller connects the button of the view to a confirmation signal, which carries
 * Create and Close as callbacks. Create ends in CloseAll whether the work succeeds or fails, so
 * neither the waiting window nor this dialog stays behind.
 */
using Loom.Frames;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class CreateWorldWindow(CreateWorldController controller) : WindowBase(WindowNames.CREATE_WOLD, controller);

public sealed class CreateWorldView : DialogView
{
    /// <summary>
    /// The sheet is 240 wide with a padding of 12 on each side, which leaves 216 for the status
    /// text of 212.
    /// </summary>
    public CreateWorldView(Skin skin) : base(skin, 240)
    {
        StatusText = Sheet.Add(new Label { Size = new(212 * Art, 0), Align = Align.Center });
        CreateWold =
            Sheet.Add(new TextButton(skin, "button-good") { Size = new(110 * Art, 0), Name = "[CreateWorldView] Button - Create" });
    }

    /// <summary>
    /// The label is made by DialogView, which gives it no text key, so each dialog exposes it again
    /// under its own key.
    /// </summary>
    [Localization("text.new_world")] public Label Title => TitleText;
    [Localization("create.status")] public Label StatusText { get; }
    [AudioEvent] public TextButton CreateWold { get; }
    [Localization("create.button")] public Label CreateText => CreateWold.Label;
}

public sealed class CreateWorldController(CreateWorldView view, DialogHandler dialog, IProgressService progress, SignalBus signalBus,
    FrameProviders frames) : UiController<CreateWorldView>(view), IInitializable
{
    static readonly string Title = StringUtils.ToLocalizationPattern("text.new_world"),
        Message = StringUtils.ToLocalizationPattern("message.create.world.confirmation");

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        View.CreateWold.OnClickAsObservable()
            .Subscribe(_ => signalBus.Fire(new SignalOpenConfirmationWindow(Title, Message, Create, Close)));
    }

    void Close() => signalBus.CloseWindowOf(View, EWindowLayer.Local);

    // The new world runs for some frames before it is shown
    void Create() => signalBus.WhileWaiting(frames,
        () => progress.CreateNewWorld(() => Observable.TimerFrame(3, frames.EndOfFrame).Subscribe(_ => CloseAll())), CloseAll);

    void CloseAll()
    {
        // The waiting window goes first, then the dialog under it.
        signalBus.CloseWindow<WaitingWindow>(EWindowLayer.Local);
        Close();
    }
}
