/*
 * Asks for a confirmation before a pack is bought. The signal brings the clicked product, Open
 * stores it and fills the view, and the window appears last. A click on the buy button closes the
 * window and hands the stored product to the purchase process, which does the buying.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The player has clicked on a pack.</summary>
public readonly record struct SmallProductClickEvent(EProductId ProductId, Product Product);

public readonly record struct SignalOpenBuySmallProductConfirmationWindow(SmallProductClickEvent ClickEvent);

public sealed class BuySmallProductConfirmationWindow(BuySmallProductConfirmationController controller)
    : WindowBase(WindowNames.BUY_SMALL_PRODUCT_CONFIRMATION, controller), IPopUp, INoneHidden;

public sealed class BuySmallProductConfirmationView : DialogView
{
    /// <summary>
    /// Creates the pictures and labels without content; Open fills them for each product.
    /// </summary>
    public BuySmallProductConfirmationView(Skin skin) : base(skin, 170)
    {
        IconImage = Sheet.Add(new Picture());
        DescriptionText = Sheet.Add(new Label { Zoom = 2 });
        BuyButton = Sheet.Add(new Button(skin.States("button-good")) { Size = Px(110, 26) });
        BuyButton.Name = "[BuySmallProductConfirmationView] Button - Buy";
        var price = BuyButton.Add(new Row { Spacing = Px(5) });
        PriceSign = price.Add(new Picture());
        PriceText = price.Add(new Label { Zoom = 2 });
    }

    [Localization("arg.one", dynamic: true)] public Label Title => TitleText;
    public Label DescriptionText { get; }
    public Picture IconImage { get; }
    [AudioEvent] public Button BuyButton { get; }
    public Picture PriceSign { get; }
    public Label PriceText { get; }
}

/// <summary>Asks before a purchase, so that a wrong click costs nothing.</summary>
public sealed class BuySmallProductConfirmationController(BuySmallProductConfirmationView view, Skin skin, DialogHandler dialog,
    IBalanceState balance, SignalBus signalBus) : UiController<BuySmallProductConfirmationView>(view), IInitializable
{
    /// <summary>
    /// Null until the first Open, then the product of the latest signal. The buy button's handler
    /// takes it from here, since a click carries no product.
    /// </summary>
    Product? product;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        signalBus.Subscribe<SignalOpenBuySmallProductConfirmationWindow>(signal => Open(signal.ClickEvent)).AddTo(Subscriptions);
        View.BuyButton.OnClickAsObservable().Subscribe(_ =>
        {
            // Closes the question before the purchase window opens, so that the two don't overlap.
            signalBus.CloseWindowOf(View, EWindowLayer.Local);
            // The product can't be null here as long as the window is opened through Open, which
            // stores it first.
            signalBus.Fire(new SignalOpenPurchaseProcessWindow(product!));
        });
    }

    void Open(SmallProductClickEvent click)
    {
        // Must be set before the window opens, because the buy button relies on it.
        product = click.Product;
        View.Title.Text = product.LocalizedTitle;
        View.DescriptionText.Text = product.LocalizedDescription;
        View.IconImage.Sprite = skin.GetProductSprite(click.ProductId);
        View.PriceText.Text = product.LocalizedPriceString;
        View.PriceSign.Sprite = skin.GetPriceSprite(product.PriceType);
        // The bolt is half as large as the coin
        View.PriceSign.Zoom = product.PriceType == EPriceType.Energy ? 2 : 1;
        // Changes just the look of the button. A click still starts the purchase process, which
        // then reports the outcome. The balance is read once, when the window is opened.
        View.BuyButton.Look = skin.States(balance.CanPay(product.Price, product.PriceType) ? "button-good" : "button-off");
        signalBus.OpenWindow<BuySmallProductConfirmationWindow>(EWindowLayer.Local);
    }
}
