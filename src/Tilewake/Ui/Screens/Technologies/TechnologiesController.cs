/*
 * Runs the window with the technology trees, one page for each era. TechnologiesController fills
 * the pages, turns clicks on technologies into signals for the buying dialog and starts the
 * celebration of a completed era. EraHintPopUpHandler looks after the button below the pages:
 * whenever the page in view or the player's era changes, Update works out the button anew. Both
 * share the same view, and the controller initializes the handler with it.
 */
using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Progression;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class TechnologiesWindow(CoinIndicatorController coins, TechnologiesController technologies)
    : WindowBase(WindowNames.TECHNOLOGIES, coins, technologies), IPopUp, INoneHidden;

/// <summary>Shows the technologies of all eras, and which ones can be learned.</summary>
public sealed class TechnologiesController(TechnologiesView view, IClosableHandler closable, IEraHintPopUpHandler eraHint, IEraService eras,
    ITechnologiesState technologies, SignalBus signalBus, IUiReflectionManager reflection)
    : UiController<TechnologiesView>(view), IInitializable
{
    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Local);
        reflection.Reflect(View.EraHintPopUpView);
        eraHint.Initialize(View, EWindowLayer.Local);
        var pages = View.TechnologiesScrollView;
        pages.VisibleEraObservable.Subscribe(era => View.TitleText.Text = StringUtils.ToLocalizationPattern("era.name." + era));
        pages.TechnologyClick.Subscribe(click => signalBus.Fire(new SignalOpenBuyTechnologyWindow(click.Era, click.TechnologyType)));
        // Changes are skipped while the window is hidden. Nothing is lost by that, since OnShow
        // fills all pages again.
        technologies.Era.AsUnitObservable().Merge(technologies.LearnedObservable.AsUnitObservable())
            .Where(_ => IsActive).Subscribe(_ => ShowAll()).AddTo(Subscriptions);
        signalBus.Subscribe<SignalEraCompleted>(completed =>
        {
            if (!IsActive) return;
            pages.Celebrate(completed.Era);
            View.EraHintPopUpView.Celebrate();
        }).AddTo(Subscriptions);
    }

    protected override void OnShow()
    {
        ShowAll();
        View.TechnologiesScrollView.SetEraVisible(technologies.Era.Value, isAnimated: false);
    }

    protected override void OnHide() => View.EraHintPopUpView.HideHint();

    void ShowAll()
    {
        foreach (var era in Enum.GetValues<EEraType>()) View.TechnologiesScrollView.UpdateEraPreviewData(era, eras.GetData(era));
    }
}

public interface IEraHintPopUpHandler : IPanelHandler<TechnologiesView>
{
    /// <summary>What the era button does: it tells how to reach the next era, or leads back to the present one.</summary>
    void ShowHint();
}

/// <summary>Sets up the era button and its hint for the era in view.</summary>
public sealed class EraHintPopUpHandler(ITechnologiesState technologies, IEraService eras, SignalBus signalBus)
    : APanelHandler<TechnologiesView>, IEraHintPopUpHandler, IDisposable
{
    const float HintTime = 5;

    /// <summary>
    /// Starts as an empty disposable so that Dispose also works if Initialize has never run.
    /// </summary>
    IDisposable subscriptions = Disposable.Empty;
    /// <summary>
    /// The state of the era in view as of the last Update. OnVisibleEra and ShowHint decide by it,
    /// so Update must run first whenever the page or the era changes.
    /// </summary>
    ETechnologyState currentState;

    TechnologiesScrollView Pages => View.TechnologiesScrollView;

    public override void Initialize(TechnologiesView view, EWindowLayer layer)
    {
        // Must come first: Pages reads View, and the subscription to the visible era calls
        // OnVisibleEra at once with the current page.
        base.Initialize(view, layer);
        Pages.VisibleEraObservable.Subscribe(_ => OnVisibleEra());
        view.EraHintPopUpView.EraButton.OnClickAsObservable().Subscribe(_ => ShowHint());
        subscriptions = Disposable.Combine(technologies.Era.Subscribe(_ => Update()),
            signalBus.Subscribe<SignalEraCompleted>(_ => Update()));
    }

    /// <returns>Whether the last era is in view, and the player has reached it.</returns>
    bool Update()
    {
        var era = Pages.VisibleEraObservable.CurrentValue;
        currentState = eras.GetEraState(era);
        View.EraHintPopUpView.SetEraButtonState(currentState);
        // To players in an earlier era the button still shows the way back to it
        bool isEnd = currentState != ETechnologyState.Closed && era == EEraType.Medieval;
        // With Medieval in view, Closed keeps the button as the way back, Opened hides it, and
        // Learned hides it and shows the "coming soon" text.
        View.EraHintPopUpView.SetLastEra(isEnd, currentState == ETechnologyState.Learned);
        return isEnd;
    }

    void OnVisibleEra()
    {
        // Update stands first in the condition because it also refreshes currentState, which is
        // tested next. Turning to an era that isn't Opened shows the hint unasked; for an Opened
        // one it waits for a click on the button. At the end no hint appears, as there is no next
        // era to reach.
        if (!Update() && currentState != ETechnologyState.Opened && View.IsShow) View.EraHintPopUpView.ShowHint(HintTime);
    }

    public void ShowHint()
    {
        if (currentState == ETechnologyState.Opened) View.EraHintPopUpView.ShowHint(HintTime);
        else Pages.SetEraVisible(technologies.Era.Value, isAnimated: true);
    }

    public void Dispose() => subscriptions.Dispose();
}
