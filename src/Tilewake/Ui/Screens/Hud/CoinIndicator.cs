using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public interface IStoreButtonView
{
    Button StoreButton { get; }
}

public interface IStoreButtonHandler : IPanelHandler<IStoreButtonView>;

/// <summary>Opens the store, unless it is open already.</summary>
public sealed class StoreButtonHandler(IWindowState windowState, SignalBus signalBus)
    : APanelHandler<IStoreButtonView>, IStoreButtonHandler
{
    public override void Initialize(IStoreButtonView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        view.StoreButton.OnClickAsObservable().Where(_ => windowState.CurrentWindowName != WindowNames.STORE)
            .Subscribe(_ => signalBus.OpenWindow(WindowNames.STORE, layer));
    }
}

/// <summary>How many coins there are; changes are counted up or down.</summary>
public sealed class CoinIndicatorView : UiView, IStoreButtonView
{
    const float ShortCount = 0.9f, LongCount = 1.6f;

    readonly Tweens tweens;
    readonly Picture coin;
    Tween count;

    public CoinIndicatorView(Skin skin, Tweens tweens)
    {
        this.tweens = tweens;
        var panel = Add(new Row(skin["panel"])
        {
            Anchor = Anchor.TopLeft, Position = Px(7, -6), Padding = new(Px(8), Px(5), Px(6), Px(5)), Spacing = Px(5), Catches = true
        });
        coin = panel.Add(new Picture(skin["coin"]));
        CoinText = panel.Add(new Label());
        StoreButton = panel.Add(new SignButton(skin, "plus", "slot") { Size = Px(17, 17), Name = "[CoinIndicatorView] Button - Store" });
    }

    public Label CoinText { get; }
    [AudioEvent, AnalyticViewEvent("CoinIndicator", "AddCoins")] public Button StoreButton { get; }

    /// <summary>Where flying coins go.</summary>
    public Vector2 CoinPlace => coin.Rect.center;

    public void SetCoinsAmount(int amount)
    {
        count.Kill();
        CoinText.Text = amount.ToString();
    }

    /// <summary>
    /// Counts from the old number to the new one. The greater the rise compared with the new number, the longer it takes. Numbers can be
    /// below 0: a player may spend coins that a spin has won before the counter shows them.
    /// </summary>
    public void AnimateReward(int fromCoins, int toCoins)
    {
        float change = toCoins == 0 ? 0 : Math.Clamp(1 - (float)fromCoins / toCoins, 0, 1);
        count.Kill();
        count = tweens.To(0, 1, ShortCount + (LongCount - ShortCount) * change, t =>
            CoinText.Text = Math.Max(0, (int)(fromCoins + ((double)toCoins - fromCoins) * t)).ToString())
            .SetEase(Ease.Linear);
    }
}

public sealed class CoinIndicatorController(CoinIndicatorView view, IStoreButtonHandler storeButton, IBalanceState balance,
    SignalBus signalBus) : UiController<CoinIndicatorView>(view), IInitializable
{
    // The number that the counter shows, or will show when its animation ends
    int lastCoins;

    public void Initialize()
    {
        storeButton.Initialize(View, EWindowLayer.Local);
        lastCoins = balance.Coins.Value;
        View.SetCoinsAmount(lastCoins);
        signalBus.Subscribe<SignalCoinChange>(OnCoinChanged).AddTo(Subscriptions);
    }

    void OnCoinChanged(SignalCoinChange change)
    {
        int from = lastCoins;
        lastCoins = change.EventType switch
        {
            ENumeralEventType.Add => from + change.Value,
            ENumeralEventType.Sub => from - change.Value,
            ENumeralEventType.Set => change.Value,
            _ => throw new ArgumentOutOfRangeException(nameof(change)),
        };
        if (change.EventType == ENumeralEventType.Set) View.SetCoinsAmount(lastCoins);
        else View.AnimateReward(from, lastCoins);
    }
}
