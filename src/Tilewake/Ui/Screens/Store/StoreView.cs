using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Screens;

/// <summary>Opens the store where these packs lie.</summary>
public readonly record struct SignalOpenStoreWindowWithSettings(EStoreCategory Category);

public sealed class StoreWindow(CoinIndicatorController coins, StoreController store) : WindowBase(WindowNames.STORE, coins, store);

static class PriceSigns
{
    public static string Sign(this EPriceType type) => type == EPriceType.Energy ? "bolt" : "coin";
}

/// <summary>A pack: what it holds, how much of that is a present, and its price.</summary>
public sealed class StoreSmallProductItemView : Button
{
    readonly Skin skin;
    readonly Picture iconImage, board, priceSign;
    readonly Label valueText, bonusText, priceText;
    readonly UiNode bonus;

    public StoreSmallProductItemView(Skin skin) : base(skin.States("slot"))
    {
        (this.skin, Travel) = (skin, 0);
        iconImage = Add(new Picture { Position = Px(0, 1) });
        valueText = Add(new Label { Anchor = Anchor.Top, Position = Px(0, -4), Color = Skin.Ink, Zoom = 2 });
        bonus = Add(new Panel(skin["tip"]) { Anchor = Anchor.TopRight, Position = Px(3, 3), Padding = (Px(4), Px(2)) });
        bonusText = bonus.Add(new Label { Color = Skin.Good });
        board = Add(new Picture(skin["button-good"]) { Anchor = Anchor.AlongBottom, Position = Px(0, 5), Size = Px(-12, 20) });
        var price = board.Add(new Row { Spacing = Px(4) });
        priceSign = price.Add(new Picture());
        priceText = price.Add(new Label());
    }

    [AudioEvent] public Button Tile => this;

    public void SetProduct(ProductReward reward, Product? product)
    {
        iconImage.Sprite = skin[$"store/{reward.ProductId}"];
        valueText.Text = reward.RewardValue.ToString();
        (bonusText.Text, bonus.IsActive) = ($"+{reward.BonusValue}", reward.BonusValue != 0);
        // What the shop does not know cannot be bought
        (priceText.Text, Interactable) = (product?.LocalizedPriceString ?? "-", product is not null);
        priceSign.Sprite = skin[reward.PriceType.Sign()];
    }

    /// <summary>Green is the price that the player can pay.</summary>
    public void SetAffordable(bool value) => board.Sprite = skin[value ? "button-good" : "button-off"];
}

public sealed class StoreSmallCategoryView : Column
{
    public StoreSmallCategoryView(Skin skin, EStoreCategory category)
    {
        (Category, Spacing) = (category, Px(5));
        var head = Add(new Row { Spacing = Px(8) });
        Title = head.Add(new Label { Color = Skin.Wood, Zoom = 2 });
        Balance = head.Add(new Label { Color = Skin.Good, Zoom = 2 });
        var grid = Add(new Grid { Cell = Px(104, 92), Spacing = Px(6, 6), Columns = 3 });
        ProductCollection = new(grid, () => new(skin));
    }

    public EStoreCategory Category { get; }
    public Label Title { get; }

    /// <summary>What the player has of it.</summary>
    public Label Balance { get; }
    public UiListCollection<StoreSmallProductItemView> ProductCollection { get; }
}

public sealed class StoreView : UiView, IClosableView
{
    public StoreView(Skin skin, Tweens tweens)
    {
        Add(new Picture { Margin = 0, Color = Skin.Ink.WithAlpha(0.45f), Catches = true });
        var sheet = Add(new Sheet(skin, 376));
        (TitleText, CloseButton) = (sheet.Title, sheet.CloseButton);
        CloseButton.Name = "[StoreView] Button - Close";
        var content = new Column { Spacing = Px(10), Padding = new(0, Px(4), 0, Px(4)) };
        EStoreCategory[] categories = [EStoreCategory.Energy, EStoreCategory.Coins];
        SmallCategories = [.. categories.Select(c => content.Add(new StoreSmallCategoryView(skin, c)))];
        ScrollRect = sheet.Add(new ScrollArea(content, skin) { Tweens = tweens, Size = Px(346, 266) });
    }

    [Localization("purchase.store")] public Label TitleText { get; }
    [Localization("text.energy")] public Label EnergyTitle => SmallCategories[0].Title;
    [Localization("text.coins")] public Label CoinsTitle => SmallCategories[1].Title;
    [AudioEvent] public Button CloseButton { get; }
    public StoreSmallCategoryView[] SmallCategories { get; }
    public ScrollArea ScrollRect { get; }
}

/// <summary>Shows all packs; a click on one asks whether to buy it.</summary>
public sealed class StoreController(StoreView view, IClosableHandler closable, IStoreDatabase store,
    IProductRewardDatabase rewards, IPurchaseService purchases, IBalanceState balance, IUiReflectionManager reflection, SignalBus signalBus,
    FrameProviders frames) : UiController<StoreView>(view), IInitializable, IDisposable
{
    IDisposable subscriptions = Disposable.Empty;

    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Local);
        foreach (var block in View.SmallCategories)
            foreach (var id in store.GetCategory(block.Category).ProductIds) Add(block, id);
        // Coins are counted above all windows
        subscriptions = Disposable.Combine(
            balance.Energy.Subscribe(energy => View.SmallCategories[0].Balance.Text = energy.ToString()),
            balance.Energy.AsUnitObservable().Merge(balance.Coins.Changes.AsUnitObservable()).Subscribe(_ => ComparePrices()),
            signalBus.Subscribe<SignalOpenStoreWindowWithSettings>(signal =>
            {
                signalBus.OpenWindow<StoreWindow>(EWindowLayer.Local);
                float end = signal.Category == EStoreCategory.Energy ? 0 : 1;
                Observable.NextFrame(frames.Update).Subscribe(_ => View.ScrollRect.Progress = new(0, end));
            }));
    }

    void Add(StoreSmallCategoryView block, EProductId id)
    {
        var item = block.ProductCollection.Create();
        item.Name = "[StoreView] Button - " + id;
        reflection.Reflect(item);
        var product = purchases.GetProductById(id.ToString());
        item.SetProduct(rewards.GetReward(id), product);
        if (product is null) return;
        item.OnClickAsObservable().Subscribe(_ => signalBus.Fire(new SignalOpenBuySmallProductConfirmationWindow(new(id, product))));
    }

    void ComparePrices()
    {
        foreach (var block in View.SmallCategories)
            foreach (var (i, id) in store.GetCategory(block.Category).ProductIds.Index())
            {
                var reward = rewards.GetReward(id);
                int wealth = reward.PriceType == EPriceType.Energy ? balance.Energy.Value : balance.Coins.Value;
                block.ProductCollection[i].SetAffordable(reward.Price <= wealth);
            }
    }

    public void Dispose() => subscriptions.Dispose();
}
