/*
 * Runs the review dialog on the project layer, above any single screen's own flow. A
 * SignalOpenRateUsWindow brings a command, which the controller keeps while the window is open and
 * invokes when the rate button is clicked. Showing, closing and rating each send an analytics
 * event under the same name.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class RateUsWindow(RateUsController controller) : WindowBase(WindowNames.RATE_US, controller);

public sealed class RateUsView : DialogView
{
    public RateUsView(Skin skin) : base(skin, 230)
    {
        Sheet.Add(new Picture(skin["heart"]) { Zoom = 2 });
        RateUsMessageText = Sheet.Add(new Label { Size = Px(202, 0), Align = Align.Center });
        RateUsButton = Sheet.Add(new TextButton(skin, "button-good") { Size = Px(110, 0), Name = "[RateUsView] Button - RateUs" });
    }

    [AudioEvent, AnalyticViewEvent(WindowNames.RATE_US, "RateUs")] public TextButton RateUsButton { get; }
    [Localization("text.rate_us.title")] public Label Title => TitleText;
    [Localization("rate_us.message")] public Label RateUsMessageText { get; }
    [Localization("text.rate_us")] public Label RateUsButtonText => RateUsButton.Label;
}

/// <summary>Asks for a review. Only its buttons close it: a tap beside it does nothing.</summary>
public sealed class RateUsController(RateUsView view, IClosableHandler closable, IAppReviewService review, SignalBus signalBus)
    : UiController<RateUsView>(view), IInitializable
{
    /// <summary>
    /// Comes from the latest open signal, and a newer signal replaces it. It is null until the
    /// first one, and then a click skips the command but does the rest.
    /// </summary>
    Action? rateUsCommand;

    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Project);
        View.CloseButton.OnClickAsObservable().Subscribe(_ => Report("close"));
        View.RateUsButton.OnClickAsObservable().Subscribe(_ => Rate());
        signalBus.Subscribe<SignalOpenRateUsWindow>(signal =>
        {
            // Stored before the window opens, so the command is in place by the time the button
            // can be clicked.
            rateUsCommand = signal.RateUsCommand;
            signalBus.OpenWindow<RateUsWindow>(EWindowLayer.Project);
        }).AddTo(Subscriptions);
    }

    protected override void OnShow() => Report("impression");

    /// <summary>
    /// The order matters on failure: if the command throws, the review isn't marked complete, no
    /// close is requested and no click is reported.
    /// </summary>
    void Rate()
    {
        rateUsCommand?.Invoke();
        review.ReviewComplete();
        signalBus.CloseWindowOf(View, EWindowLayer.Project);
        Report("click");
    }

    static void Report(string what) => Analytics.Event("rateus", what);
}
