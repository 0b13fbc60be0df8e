/*
 * Holds the confirmation, waiting and error pop-ups, each as a window, a view and a controller.
 * The controllers subscribe in Initialize; a request signal then fills the view's labels and opens
 * the window through the signal bus. Confirmation and waiting windows use the Local layer and hold
 * only the latest request. Errors use the Project layer and queue in a list, which moves on after
 * the window has closed. WhileWaiting combines the waiting window with work that is started a
 * little later.
 */
using Loom.Frames;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>Asks the player to confirm something. Title and message are made with StringUtils.ToLocalizationPattern.</summary>
public readonly record struct SignalOpenConfirmationWindow(string Title, string Message, Action? ConfirmedAction,
    Action? CanceledAction = null);

/// <summary>Shows that something takes a moment. The sender of the signal closes the window again.</summary>
public readonly record struct SignalOpenWaitingWindow(string Message);

public sealed class ConfirmationWindow(ConfirmationController controller) : WindowBase(WindowNames.CONFIRMATION, controller), IPopUp;

public sealed class ConfirmationView : DialogView
{
    public ConfirmationView(Skin skin) : base(skin, 220)
    {
        // Hidden because the controller handles no click on it: the answer comes from Ok, Cancel
        // or a tap beside the sheet, and that tap counts as Cancel.
        CloseButton.IsActive = false;
        MessageText = Sheet.Add(new Label { Size = new(190 * Art, 0), Align = Align.Center });
        var buttons = Sheet.Add(new Row { Spacing = 8 * Art });
        CancelButton = buttons.Add(new TextButton(skin) { Size = new(76 * Art, 0) });
        OkButton = buttons.Add(new TextButton(skin, "button-good") { Size = new(76 * Art, 0), Name = "[ConfirmationView] Button - Ok" });
    }

    [Localization("arg.one", dynamic: true)] public Label Title => TitleText;
    [Localization("arg.one", dynamic: true)] public Label MessageText { get; }
    [AudioEvent] public TextButton OkButton { get; }
    [AudioEvent] public TextButton CancelButton { get; }
    [Localization("text.ok")] public Label OkButtonText => OkButton.Label;
    [Localization("text.cancel")] public Label CancelButtonText => CancelButton.Label;
}

public sealed class ConfirmationController(ConfirmationView view, SignalBus signalBus)
    : UiController<ConfirmationView>(view), IInitializable
{
    /// <summary>
    /// Each new signal replaces both. Either may be null, and then that answer only closes the
    /// dialog.
    /// </summary>
    Action? confirmed, canceled;

    public void Initialize()
    {
        View.OkButton.OnClickAsObservable().Subscribe(_ => Answer(true));
        View.CancelButton.OnClickAsObservable().Subscribe(_ => Answer(false));
        View.BackgroundCloseButton.OnClickAsObservable().Subscribe(_ => Answer(false));
        signalBus.Subscribe<SignalOpenConfirmationWindow>(signal =>
        {
            View.Title.Text = signal.Title;
            View.MessageText.Text = signal.Message;
            confirmed = signal.ConfirmedAction;
            canceled = signal.CanceledAction;
            signalBus.OpenWindow<ConfirmationWindow>(EWindowLayer.Local);
        }).AddTo(Subscriptions);
    }

    // The dialog closes first, since the action may open windows of its own
    void Answer(bool isConfirmed)
    {
        signalBus.CloseWindowOf(View, EWindowLayer.Local);
        (isConfirmed ? confirmed : canceled)?.Invoke();
    }
}

public sealed class WaitingWindow(WaitingController controller) : WindowBase(WindowNames.WAITING, controller), IPopUp;

public static class WaitingExtensions
{
    /// <summary>Opens the waiting window, and starts the work two frames later, so that the window is drawn first.</summary>
    /// <param name="close">Closes the window after an error; otherwise the work does it.</param>
    public static void WhileWaiting(this SignalBus signalBus, FrameProviders frames, Action work, Action close)
    {
        signalBus.Fire(new SignalOpenWaitingWindow(StringUtils.ToLocalizationPattern("text.wait")));
        Observable.TimerFrame(2, frames.EndOfFrame).Subscribe(_ =>
        {
            try { work(); }
            catch
            {
                close();
                // The exception goes on to R3 after the window is closed, so the failure isn't
                // swallowed here.
                throw;
            }
        });
    }
}

public sealed class WaitingView : DialogView
{
    public WaitingView(Skin skin) : base(skin, 150)
    {
        // WaitingController subscribes to no button, the background one included, so a tap on this
        // view doesn't end the wait.
        CloseButton.IsActive = false;
        Sheet.Add(new Picture(skin["age"]) { Zoom = 2 });
    }

    [Localization("arg.one.dots", dynamic: true)] public Label MessageText => TitleText;
}

public sealed class WaitingController(WaitingView view, SignalBus signalBus) : UiController<WaitingView>(view), IInitializable
{
    public void Initialize() => signalBus.Subscribe<SignalOpenWaitingWindow>(signal =>
    {
        View.MessageText.Text = signal.Message;
        signalBus.OpenWindow<WaitingWindow>(EWindowLayer.Local);
    }).AddTo(Subscriptions);
}

public sealed class ErrorWindow(ErrorController controller) : WindowBase(WindowNames.ERROR, controller), IPopUp;

public sealed class ErrorView : DialogView
{
    public ErrorView(Skin skin) : base(skin, 240)
    {
        MessageText = Sheet.Add(new Label { Size = new(212 * Art, 0), Align = Align.Center });
        var buttons = Sheet.Add(new Row { Spacing = 8 * Art });
        CancelButton = buttons.Add(new TextButton(skin) { Size = new(76 * Art, 0) });
        OkButton = buttons.Add(new TextButton(skin) { Size = new(76 * Art, 0) });
    }

    [Localization("arg.one", dynamic: true)] public Label Title => TitleText;
    [Localization("arg.one", dynamic: true)] public Label MessageText { get; }
    [AudioEvent] public TextButton OkButton { get; }
    [AudioEvent] public TextButton CancelButton { get; }
    /// <summary>
    /// Labels OkButton, not the CloseButton of the sheet.
    /// </summary>
    [Localization("text.ok")] public Label CloseButtonText => OkButton.Label;
    [Localization("text.cancel")] public Label CancelButtonText => CancelButton.Label;
}

/// <summary>Shows messages to the player over all other windows, one after the other.</summary>
public sealed class ErrorController(ErrorView view, DialogHandler dialog, SignalBus signalBus, FrameProviders frames)
    : UiController<ErrorView>(view), IInitializable
{
    // Messages that the player hasn't closed yet. The first one is on the screen
    readonly List<SignalOpenErrorWindow> untold = [];

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Project);
        View.CancelButton.OnClickAsObservable().Subscribe(_ => signalBus.CloseWindowOf(View, EWindowLayer.Project));
        View.OkButton.OnClickAsObservable().Subscribe(_ =>
        {
            signalBus.CloseWindowOf(View, EWindowLayer.Project);
            // The message just answered is still first in the list here, because GoOn removes it
            // only in the next frame.
            untold.FirstOrDefault().Confirmed?.Invoke();
        });
        signalBus.Subscribe<SignalOpenErrorWindow>(signal =>
        {
            // A message with a Confirmed action goes to the front and is told at once; others wait
            // at the end. With A on the screen and B waiting, a question Q makes the list Q, A, B,
            // and A is told again once Q has closed.
            untold.Insert(signal.Confirmed is null ? untold.Count : 0, signal);
            // A count of 1 means that nothing was waiting, so no later GoOn would bring this
            // message up.
            if (untold.Count == 1 || signal.Confirmed is not null) Tell();
        }).AddTo(Subscriptions);
        signalBus.Subscribe<SignalCloseWindow>(signal =>
        {
            // When a window beneath is closed, WindowsController closes this one and reopens it
            // within the same call. A frame later View.IsShow tells the two cases apart: true
            // after such a reopening, false after a real close.
            if (signal.Window is ErrorWindow) Observable.NextFrame(frames.Update).Subscribe(_ => GoOn());
        }, EWindowLayer.Project).AddTo(Subscriptions);
    }

    void GoOn()
    {
        // The window also closes for a moment when a window beneath it closes
        if (View.IsShow || untold.Count == 0) return;
        // The message leaves the list before Closed runs, since Closed may send another one. If
        // the list was empty by then, the new message is told at once, and the Tell below only
        // writes the same texts again.
        var told = untold[0];
        untold.RemoveAt(0);
        told.Closed?.Invoke();
        if (untold.Count > 0) Tell();
    }

    /// <summary>
    /// Puts the first message into the view; the list must not be empty. It serves both a closed
    /// window and one that is already open.
    /// </summary>
    void Tell()
    {
        var next = untold[0];
        View.Title.Text = next.Title;
        View.MessageText.Text = next.Message;
        View.CancelButton.IsActive = next.Confirmed is not null;
        // An open window just gets the new texts. Opening it again would push it onto the stack a
        // second time, and it would then have to be closed twice.
        if (!View.IsShow) signalBus.OpenWindow<ErrorWindow>(EWindowLayer.Project);
    }
}
