/*
 * Builds the store and keeps its packs up to date. StoreView lays out one block for energy and one
 * for coins, each with a grid of packs. StoreController fills these blocks when the purchase
 * service reports that it is ready: AddAll walks the categories and Add makes each pack with its
 * sprite, price and reward. From then on a change of either balance runs ComparePrices, which
 * repaints the price boards. A click on a pack charges nothing here; it fires a signal for the
 * confirmation window.
 */
using Loom.Drawing;
using Loom.Frames;
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>
/// Ending comes first and so is the default value: a signal created without a position scrolls to
/// the coins, not to the energy.
/// </summary>
public enum EScrollRectPosition { Ending, Starting }

/// <summary>Opens the store at one end of its list: energy lies at the start, coins at the end.</summary>
public readonly record struct SignalOpenStoreWindowWithSettings(EScrollRectPosition ScrollRectPosition);

public sealed class StoreWindow(CoinIndicatorController coins, StoreController store) : WindowBase(WindowNames.STORE, coins, store);

static class StoreSigns
{
    /// <summary>
    /// The id's text is part of the sprite key, and StoreController.Add passes the same text to
    /// GetProductById. Renaming an id therefore affects both lookups.
    /// </summary>
    public static Sprite GetProductSprite(this Skin skin, EProductId productId) => skin["store/" + productId];
    public static Sprite GetPriceSprite(this Skin skin, EPriceType type) => skin[type == EPriceType.Energy ? "bolt" : "coin"];
}

/// <summary>A pack: its content, the bonus in it, and its price.</summary>
public sealed class StoreSmallProductItemView : Button
{
    readonly Skin skin;
    readonly Picture iconImage, shadow, board, priceSign;
    readonly Label valueText, bonusText, priceText;
    readonly UiNode bonus;

    public StoreSmallProductItemView(Skin skin) : base(skin.States("slot"))
    {
        this.skin = skin;
        Travel = 0;
        shadow = Add(new Picture { Color = Skin.Wood.WithAlpha(0.3f) });
        iconImage = Add(new Picture { Position = Px(0, 1) });
        valueText = Add(new Label { Anchor = Anchor.Top, Position = Px(0, -4), Zoom = 2 });
        bonus = Add(new Panel(skin["tip"]) { Anchor = Anchor.TopRight, Position = Px(3, 3), Padding = (Px(4), Px(2)) });
        bonusText = bonus.Add(new Label { Color = Skin.Good });
        board = Add(new Picture(skin["button-good"]) { Anchor = Anchor.AlongBottom, Position = Px(0, 5), Size = Px(-12, 20) });
        var price = board.Add(new Row { Spacing = Px(4) });
        priceSign = price.Add(new Picture());
        priceText = price.Add(new Label());
    }

    /// <summary>
    /// Returns the pack itself, because the pack is its own button and the attribute needs a
    /// property to stand on.
    /// </summary>
    [AudioEvent] public Button Tile => this;

    /// <summary>The product's data from the store. Without them the pack can't be bought.</summary>
    public Product? Product { get; private set; }

    public void SetCategory(StoreCategory category)
    {
        valueText.Color = category.MainNumberColor.ToColor();
        valueText.Shadow = category.ShadowNumberColor.ToColor();
    }

    /// <summary>
    /// The shadow is derived from the sprite, so it must be set anew with each one. A sprite of 40
    /// by 32 gets a shadow 34 wide and 2 high, 16 below the icon's position.
    /// </summary>
    public void SetSprite(Sprite sprite)
    {
        iconImage.Sprite = sprite;
        shadow.Size = Px(sprite.Size.x - 6, 2);
        shadow.Position = iconImage.Position - Px(0, sprite.Size.y / 2);
    }

    /// <summary>
    /// Null means that the store has no data for the pack: it shows "-" without a price sign and
    /// can't be clicked. Product is kept because ComparePrices and the click handler read it later.
    /// </summary>
    public void SetProductMetadata(Product? product)
    {
        Product = product;
        Interactable = product is not null;
        priceText.Text = product?.LocalizedPriceString ?? "-";
        priceSign.Sprite = product is null ? null : skin.GetPriceSprite(product.PriceType);
    }

    public void SetProductReward(ProductReward reward)
    {
        valueText.Text = reward.RewardValue.ToStringWithSuffix();
        bonusText.Text = $"+{reward.BonusValue.ToStringWithSuffix()}";
        // A pack without a bonus hides the whole tip, otherwise it would show "+0".
        bonus.IsActive = reward.BonusValue != 0;
    }

    /// <summary>The price is green if the player can pay it.</summary>
    public void SetAffordable(bool value) => board.Sprite = skin[value ? "button-good" : "button-off"];
}

public sealed class StoreSmallCategoryView : Column
{
    public StoreSmallCategoryView(Skin skin, EStoreCategory category)
    {
        Category = category;
        Spacing = Px(5);
        var head = Add(new Row { Spacing = Px(8) });
        Title = head.Add(new Label { Color = Skin.Wood, Zoom = 2 });
        Balance = head.Add(new Label { Color = Skin.Good, Zoom = 2 });
        // Three cells of 104 and two gaps of 6 take up 324 of the 346 that StoreView gives its
        // scroll area.
        var grid = Add(new Grid { Cell = Px(104, 92), Spacing = Px(6, 6), Columns = 3 });
        ProductCollection = new(grid, () => new(skin));
    }

    public EStoreCategory Category { get; }
    public Label Title { get; }

    /// <summary>How much of it the player has.</summary>
    public Label Balance { get; }
    public UiListCollection<StoreSmallProductItemView> ProductCollection { get; }
}

public sealed class StoreView : SheetView
{
    public StoreView(Skin skin, Tweens tweens) : base(skin, 376)
    {
        var content = new Column { Spacing = Px(10), Padding = new(0, Px(4), 0, Px(4)) };
        // This order fixes the indexes in SmallCategories. The titles and the energy balance in
        // StoreController rely on energy at 0 and coins at 1, and the scroll positions rely on
        // energy lying first.
        EStoreCategory[] categories = [EStoreCategory.Energy, EStoreCategory.Coins];
        SmallCategories = [.. categories.Select(c => content.Add(new StoreSmallCategoryView(skin, c)))];
        ScrollRect = Sheet.Add(new ScrollArea(content, skin) { Tweens = tweens, Size = Px(346, 266), Grow = 1 });
    }

    [Localization("purchase.store")] public Label Title => TitleText;
    [Localization("text.energy")] public Label EnergyTitle => SmallCategories[0].Title;
    [Localization("text.coins")] public Label CoinsTitle => SmallCategories[1].Title;
    public StoreSmallCategoryView[] SmallCategories { get; }
    public ScrollArea ScrollRect { get; }
}

/// <summary>Shows all packs; a click on one asks whether to buy it.</summary>
public sealed class StoreController(StoreView view, Skin skin, IClosableHandler closable, IStoreDatabase store,
    IProductRewardDatabase rewards, IPurchaseService purchases, IBalanceState balance, IUiReflectionManager reflection, SignalBus signalBus,
    FrameProviders frames) : UiController<StoreView>(view), IInitializable
{
    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Local);
        purchases.SubscribeOnInitialized(isReady =>
        {
            // The service may report more than once. AddAll fills both blocks in one go, so packs
            // in the energy block show that it has already run, and they aren't added twice.
            if (isReady && View.SmallCategories[0].ProductCollection.Count == 0) AddAll();
        }).AddTo(Subscriptions);
        // Only the balance of energy is shown here, since StoreWindow has a view of its own for the coins
        balance.Energy.Subscribe(energy => View.SmallCategories[0].Balance.Text = energy.ToString()).AddTo(Subscriptions);
        // Prices can be in energy or in coins, so a change of either balance can alter what is
        // affordable.
        balance.Energy.AsUnitObservable().Merge(balance.Coins.Changes.AsUnitObservable())
            .Subscribe(_ => ComparePrices()).AddTo(Subscriptions);
        signalBus.Subscribe<SignalOpenStoreWindowWithSettings>(signal =>
        {
            signalBus.OpenWindow<StoreWindow>(EWindowLayer.Local);
            float progress = signal.ScrollRectPosition == EScrollRectPosition.Starting ? 0 : 1;
            // Waits for the next update frame after opening the window before it moves the list,
            // instead of scrolling in the same call.
            Observable.NextFrame(frames.Update).Subscribe(_ => View.ScrollRect.Progress = new(0, progress));
        }).AddTo(Subscriptions);
    }

    protected override void OnShow() => purchases.ReleaseNotReleasedProducts();

    void AddAll()
    {
        foreach (var block in View.SmallCategories)
        {
            var category = store.GetCategory(block.Category);
            foreach (var id in category.ProductIds) Add(block, category, id);
        }
        // Balance changes that came before the packs existed had nothing to paint, so the new
        // packs are compared once here.
        ComparePrices();
    }

    void Add(StoreSmallCategoryView block, StoreCategory category, EProductId id)
    {
        var item = block.ProductCollection.Create();
        item.Name = "[StoreView] Button - " + id;
        reflection.Reflect(item);
        item.SetCategory(category);
        item.SetSprite(skin.GetProductSprite(id));
        item.SetProductMetadata(purchases.GetProductById(id.ToString()));
        item.SetProductReward(rewards.GetReward(id));
        // Product is read at the time of the click, not when the pack is made. It isn't null then,
        // since SetProductMetadata makes a pack without a product non-interactable.
        item.OnClickAsObservable().Subscribe(_ => signalBus.Fire(new SignalOpenBuySmallProductConfirmationWindow(new(id, item.Product!))));
    }

    void ComparePrices()
    {
        // Packs without product data have no price to compare, so their board stays as it is.
        foreach (var item in View.SmallCategories.SelectMany(block => block.ProductCollection))
            if (item.Product is { } product) item.SetAffordable(balance.CanPay(product.Price, product.PriceType));
    }
}
