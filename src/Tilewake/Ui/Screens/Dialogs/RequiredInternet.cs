/*
 * Tells the player that the internet is needed, in a dialog that the OK button closes. The
 * controller gives the view to the dialog handler and turns a click into a close request on the
 * signal bus; the connection itself is neither checked nor retried here.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class RequiredInternetWindow(RequiredInternetController controller)
    : WindowBase(WindowNames.REQUIRED_INTERNET, controller), IPopUp, INoneHidden;

public sealed class RequiredInternetView : DialogView
{
    public RequiredInternetView(Skin skin) : base(skin, 230)
    {
        RequireInternetMessageText = Sheet.Add(new Label { Size = Px(202, 0), Align = Align.Center });
        OkButton = Sheet.Add(new TextButton(skin) { Size = Px(76, 0), Name = "[RequiredInternetView] Button - Ok" });
    }

    [AudioEvent] public TextButton OkButton { get; }
    [Localization("text.no_internet")] public Label Title => TitleText;
    [Localization("no_internet.message")] public Label RequireInternetMessageText { get; }
    [Localization("text.ok")] public Label CloseButtonText => OkButton.Label;
}

public sealed class RequiredInternetController(RequiredInternetView view, DialogHandler dialog, SignalBus signalBus)
    : UiController<RequiredInternetView>(view), IInitializable
{
    public void Initialize()
    {
        // Both calls name the Local layer. Change them together, or the close request goes to
        // another layer than the one the dialog was set up for.
        dialog.Initialize(View, EWindowLayer.Local);
        View.OkButton.OnClickAsObservable().Subscribe(_ => signalBus.CloseWindowOf(View, EWindowLayer.Local));
    }
}
