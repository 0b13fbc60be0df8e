/*
 * Tells the player that coins or energy are missing and leads to the store. A signal carries the
 * amount to the matching controller, which fills its view and then opens the window. A click on
 * the buy button closes the window and fires the signal that opens the store, scrolled to the end
 * for coins and to the start for energy. Both views share the layout of BuyMoreView and add their
 * own texts and analytics events.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <param name="Coins">The number of missing coins.</param>
/// <param name="BuyClickAction">Happens before the store opens.</param>
public readonly record struct SignalOpenBuyMoreCoinsWindow(int Coins, Action? BuyClickAction = null);

/// <param name="Energy">The energy in the smallest pack.</param>
public readonly record struct SignalOpenBuyMoreEnergyWindow(int Energy);

public sealed class BuyMoreCoinsWindow(BuyMoreCoinsController controller)
    : WindowBase(WindowNames.BUY_MORE_COINS, controller), IPopUp, INoneHidden;
public sealed class BuyMoreEnergyWindow(BuyMoreEnergyController controller)
    : WindowBase(WindowNames.BUY_MORE_ENERGY, controller), IPopUp, INoneHidden;

/// <summary>Shows what is missing, with a button to the store.</summary>
public abstract class BuyMoreView : DialogView
{
    /// <summary>
    /// The sign selects the picture beside the amount. The name goes into the button's name, so
    /// that the buttons of the two derived views can be told apart.
    /// </summary>
    protected BuyMoreView(Skin skin, string sign, string name) : base(skin, 210)
    {
        Description = Sheet.Add(new Label { Size = Px(180, 0), Align = Align.Center });
        var amount = Sheet.Add(new Row { Spacing = Px(5) });
        amount.Add(new Picture(skin[sign]));
        Amount = amount.Add(new Label { Zoom = 2 });
        BuyButton = Sheet.Add(new TextButton(skin, "button-good") { Size = Px(100, 0), Name = $"[{name}] Button - Buy" });
    }

    public Label Description { get; }
    public Label Amount { get; }
    public TextButton BuyButton { get; }
    [Localization("purchase.store")] public Label BuyButtonText => BuyButton.Label;
}

public sealed class BuyMoreCoinsView(Skin skin) : BuyMoreView(skin, "coin", nameof(BuyMoreCoinsView))
{
    [Localization("text.buy_coins.title")] public Label Title => TitleText;
    [Localization("text.buy_coins.description")] public Label DescriptionText => Description;
    /// <summary>
    /// The same button as BuyButton. A property in each derived view lets the attribute name that
    /// view's own window and event.
    /// </summary>
    [AudioEvent, AnalyticViewEvent(WindowNames.BUY_MORE_COINS, "AddCoins")] public Button Buy => BuyButton;
}

public sealed class BuyMoreEnergyView(Skin skin) : BuyMoreView(skin, "energy", nameof(BuyMoreEnergyView))
{
    [Localization("text.buy_energy.title")] public Label Title => TitleText;
    /// <summary>
    /// Dynamic, unlike the coin view's description, because the controller picks the text each time
    /// the window is opened.
    /// </summary>
    [Localization("arg.one", dynamic: true)] public Label DescriptionText => Description;
    [AudioEvent, AnalyticViewEvent(WindowNames.BUY_MORE_ENERGY, "AddEnergy")] public Button Buy => BuyButton;
}

public sealed class BuyMoreCoinsController(BuyMoreCoinsView view, DialogHandler dialog, SignalBus signalBus)
    : UiController<BuyMoreCoinsView>(view), IInitializable
{
    /// <summary>
    /// Belongs to the latest signal. Each signal overwrites it, also with null, so that an action
    /// from an earlier request can't run for a later one.
    /// </summary>
    Action? buyClickAction;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        signalBus.Subscribe<SignalOpenBuyMoreCoinsWindow>(signal =>
        {
            View.Amount.Text = signal.Coins.ToString();
            buyClickAction = signal.BuyClickAction;
            signalBus.OpenWindow<BuyMoreCoinsWindow>(EWindowLayer.Local);
        }).AddTo(Subscriptions);
        View.BuyButton.OnClickAsObservable().Subscribe(_ =>
        {
            signalBus.CloseWindowOf(View, EWindowLayer.Local);
            // Runs between closing this window and opening the store, as the signal promises.
            // Without an action the store simply opens.
            buyClickAction?.Invoke();
            signalBus.Fire(new SignalOpenStoreWindowWithSettings(EScrollRectPosition.Ending));
        });
    }
}

public sealed class BuyMoreEnergyController(BuyMoreEnergyView view, DialogHandler dialog, IDailyEnergyState day,
    IDailyEnergyDatabase energy, ITechnologiesState technologies, SignalBus signalBus)
    : UiController<BuyMoreEnergyView>(view), IInitializable
{
    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        signalBus.Subscribe<SignalOpenBuyMoreEnergyWindow>(signal =>
        {
            View.Amount.Text = signal.Energy.ToString();
            // True while less than the daily limit of the present era has been collected. With a
            // limit of 100, 99 collected gives the normal description and 100 the one about
            // tomorrow. The values are read once per signal, so the text doesn't change while the
            // window is open.
            bool hasBubbles = day.Collected.Value < energy.Get(technologies.Era.Value).Limit;
            View.DescriptionText.Text =
                StringUtils.ToLocalizationPattern(hasBubbles ? "text.buy_energy.description" : "text.buy_energy.tomorrow");
            // Opens the window last, when amount and description already fit the signal.
            signalBus.OpenWindow<BuyMoreEnergyWindow>(EWindowLayer.Local);
        }).AddTo(Subscriptions);
        View.BuyButton.OnClickAsObservable().Subscribe(_ =>
        {
            signalBus.CloseWindowOf(View, EWindowLayer.Local);
            signalBus.Fire(new SignalOpenStoreWindowWithSettings(EScrollRectPosition.Starting));
        });
    }
}
