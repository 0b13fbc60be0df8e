/*
 * Shows one technology in a dialog and sells it for coins. A SignalOpenBuyTechnologyWindow reaches
 * Open, which remembers the era and technology, fills the view and then opens the window. A click
 * on the button runs Buy, which works on the remembered pair, takes the coins, marks the
 * technology as learned and closes the dialog. If the coins don't suffice, Buy offers to get more
 * of them instead.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Serilog;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public readonly record struct SignalOpenBuyTechnologyWindow(EEraType Era, TechnologyId TechnologyType);

public sealed class BuyTechnologyWindow(BuyTechnologyController controller)
    : WindowBase(WindowNames.BUY_TECHNOLOGY, controller), IPopUp, INoneHidden;

public sealed class BuyTechnologyView : DialogView
{
    public BuyTechnologyView(Skin skin) : base(skin, 220)
    {
        var frame = Sheet.Add(new UiNode { Size = Px(84, 72) });
        TechnologyImage = frame.Add(new Picture { Zoom = 2 });
        frame.Add(new Picture(skin["frame"]) { Margin = 0 });
        Description = Sheet.Add(new Label { Size = Px(188, 0), Align = Align.Center });
        BuyButton = Sheet.Add(new Button(skin.States("button-good")) { Size = Px(110, 26), Name = "[BuyTechnologyView] Button - Buy" });
        var price = BuyButton.Add(new Row { Spacing = Px(5) });
        price.Add(new Picture(skin["coin"]));
        BuyButtonText = price.Add(new Label { Zoom = 2 });
    }

    [Localization("arg.one", dynamic: true)] public Label Title => TitleText;
    [Localization("arg.one", dynamic: true)] public Label Description { get; }
    public Picture TechnologyImage { get; }
    [AudioEvent] public Button BuyButton { get; }
    public Label BuyButtonText { get; }
}

/// <summary>Sells one technology, or says how many coins are missing.</summary>
public sealed class BuyTechnologyController(BuyTechnologyView view, DialogHandler dialog, IBalanceState balance, ITechnologiesState state,
    ITechnologyIconDatabase icons, ITechnologyService technologies, IMainAudioEngine audio, SignalBus signalBus)
    : UiController<BuyTechnologyView>(view), IInitializable
{
    /// <summary>
    /// Open sets both fields and Buy reads them, since the click itself doesn't say which
    /// technology is meant. They keep their values after the window closes, until the next signal.
    /// </summary>
    EEraType era;
    TechnologyId technologyId;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        signalBus.Subscribe<SignalOpenBuyTechnologyWindow>(Open).AddTo(Subscriptions);
        View.BuyButton.OnClickAsObservable().Subscribe(_ => Buy());
    }

    void Open(SignalOpenBuyTechnologyWindow signal)
    {
        era = signal.Era;
        technologyId = signal.TechnologyType;
        var settings = technologies.GetTechnologySettings(technologyId);
        View.Title.Text = StringUtils.ToLocalizationPattern("technology.name." + settings.Name);
        View.Description.Text = StringUtils.ToLocalizationPattern("technology.description." + settings.Name);
        View.TechnologyImage.Sprite = icons.GetIcon(technologyId);
        View.BuyButtonText.Text = settings.Points.ToString();
        // Only an Opened technology can be bought. For one in another state the dialog still opens
        // with its picture and texts, but without the button.
        View.BuyButton.IsActive = technologies.GetTechnologyState(era, technologyId) == ETechnologyState.Opened;
        signalBus.OpenWindow<BuyTechnologyWindow>(EWindowLayer.Local);
        audio.Event(AudioEvent.OneShot(AudioPack.CLICK));
    }

    void Close() => signalBus.CloseWindowOf(View, EWindowLayer.Local);

    void Buy()
    {
        var settings = technologies.GetTechnologySettings(technologyId);
        int price = settings.Points;
        string name = settings.Name;
        // After a double click the technology is already learned: don't charge for it again
        if (technologies.GetTechnologyState(era, technologyId) != ETechnologyState.Opened) return;
        // UseForce both checks and pays: true means the price has been taken, so it must come
        // after the state check above. On false the other window gets the missing amount, for
        // example 20 for a price of 50 and a balance of 30. It also gets Close, with which it can
        // close this dialog.
        if (!balance.Coins.UseForce(price))
        {
            signalBus.Fire(new SignalOpenBuyMoreCoinsWindow(price - balance.Coins.Value, Close));
            AnalyticsEvents.WindowEvent(WindowNames.BUY_TECHNOLOGY, "BuyMoreCoins");
            return;
        }
        // Reached only once the coins are paid. The state changes before the dialog closes, so a
        // second click that still arrives is stopped by the check above.
        state.SetLearned(technologyId);
        Close();
        Log.Information("[TechnologiesController] Learned {Era}:{Technology}", era, technologyId);
        AnalyticsEvents.LearnTechnology(name);
        AnalyticsEvents.CoinSpend(EPlaceType.Technology, name);
    }
}
