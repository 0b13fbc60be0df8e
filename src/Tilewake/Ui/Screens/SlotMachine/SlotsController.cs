using Loom.Frames;
using Loom.Signals;
using R3;
using Serilog;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class SlotMachineWindow(CoinIndicatorController coins, SlotsController slots)
    : WindowBase(WindowNames.SLOT_MACHINE, coins, slots), IPopUp, INoneHidden;

/// <summary>Plays the machine: one spin for a click; after the button was held for a second, one spin after the other.</summary>
public sealed class SlotsController(SlotsView view, IClosableHandler closable, IStoreButtonHandler storeButton, ISlotsEnergyHandler energy,
    ISlotMachineService machine, IReelsChangingService reels, ISlotCoinsWinningDatabase coinEffects, IProductRewardDatabase rewards,
    ITutorialService tutorial, TutorialContext tour, IMainAudioEngine audio, SignalBus signalBus, FrameProviders frames)
    : UiController<SlotsView>(view), IInitializable
{
    static readonly TimeSpan HoldTime = TimeSpan.FromSeconds(1), WinTime = TimeSpan.FromSeconds(0.7);

    bool autoSpin, isSpinning, isPausing;
    IDisposable? waitAutoSpin;

    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Local);
        storeButton.Initialize(View, EWindowLayer.Local);
        energy.Initialize(View.SlotsEnergyView, EWindowLayer.Local);
        View.BetButton.OnClickAsObservable().Subscribe(_ => machine.UpScaleBet());
        View.SpinButton.OnHoldAsObservable().Subscribe(isDown =>
        {
            if (isDown) OnPress();
            else OnRelease();
        });
        machine.Bet.Subscribe(bet =>
        {
            View.BetButtonText.Text = StringUtils.ToLocalizationPattern(bet.ToString());
            View.JackpotText.Text = machine.GetJackpotAmount().ToString();
        }).AddTo(Subscriptions);
    }

    // The hint about automatic spinning is hidden until the tutorial is finished, since it doesn't work before
    protected override void OnShow() => View.AutoSpinButtonText.Opacity = tutorial.IsFirstStart() ? 0 : 1;

    // Automatic spinning stops when the window closes, so that no energy is spent unseen
    protected override void OnHide()
    {
        reels.SaveState();
        autoSpin = false;
        if (!isSpinning) StopSpinning();
    }

    void Play(string sound) => audio.Event(AudioEvent.OneShot(sound));

    void OnPress()
    {
        Play(AudioPack.SLOT_MACHINE_ACTIVATION_ROLLING);
        View.MoveSpinButton(isDown: true);
        View.ChangeSpinButtonText(isAutoSpin: false);
        if (autoSpin)
        {
            // This press only ends automatic spinning, also between two spins
            autoSpin = false;
            return;
        }
        waitAutoSpin?.Dispose();
        waitAutoSpin = Observable.Timer(HoldTime, frames.Timers).Subscribe(_ => OnHeld());
        Spin();
    }

    void OnRelease()
    {
        waitAutoSpin?.Dispose();
        waitAutoSpin = null;
        if (isSpinning || autoSpin) View.MoveSpinButton(isDown: autoSpin);
        else StopSpinning();
    }

    void OnHeld()
    {
        if (tutorial.IsFirstStart()) return;
        View.ChangeSpinButtonText(isAutoSpin: true);
        autoSpin = true;
        if (!isPausing) Spin();
    }

    void StopSpinning()
    {
        // The button may still be held: it must not start automatic spinning any more
        waitAutoSpin?.Dispose();
        autoSpin = false;
        View.MoveSpinButton(isDown: false);
        View.ChangeSpinButtonText(isAutoSpin: false);
        View.CloseButton.IsActive = true;
    }

    void Spin()
    {
        if (isSpinning) return;
        if (!machine.IsCanSpin())
        {
            StopSpinning();
            signalBus.Fire(new SignalOpenBuyMoreEnergyWindow(rewards.GetReward(EProductId.EnergyPack1).RewardValue));
            AnalyticsEvents.WindowEvent(WindowNames.SLOT_MACHINE, "BuyMoreEnergy");
            return;
        }
        isSpinning = true;
        View.CloseButton.IsActive = false;
        // Spins in the tutorial use reels of their own and don't count
        if (tour.stepEntity is null) reels.SpinCounterUpdate();
        View.HideReward();
        int bet = machine.Bet.CurrentValue;
        AnalyticsEvents.SpinEvent(autoSpin, bet);
        var result = machine.Spin();
        // Saves the counted spins together with the coins. Otherwise, if the game were killed now, a lucky spin could be repeated after the
        // next start
        reels.SaveState();
        if (machine.Bet.CurrentValue < bet) View.BlinkBetButton();
        if (result.WinningCoins > 0) AnalyticsEvents.CoinGet(EPlaceType.SlotMachine);
        Log.Information("[SlotsController] Spin to {Combination}", result.SymbolsCombination);
        Play(AudioPack.SLOT_MACHINE_ROLLING);
        View.SpinToSymbols(result.SymbolsCombination, () => Play(AudioPack.SLOT_MACHINE_STOP)).Subscribe(_ => OnStopped(result));
    }

    void OnStopped(SpinResult result)
    {
        View.ShowReward(result.WinningCoins);
        if (result.WinningCoins > 0)
        {
            Play(AudioPack.SLOT_MACHINE_WINS);
            View.PlayRewardEffect(result.WinningReels, coinEffects.GetCoinsAmount(result.SymbolsCombination));
        }
        isSpinning = false;
        // A win is shown for a while before the next automatic spin. A player who ends automatic spinning then pays for no further spin
        isPausing = true;
        Observable.Timer(result.WinningCoins > 0 ? WinTime : TimeSpan.Zero, frames.Timers).Subscribe(_ =>
        {
            isPausing = false;
            if (autoSpin) Spin();
        });
        if (!autoSpin && waitAutoSpin is null) StopSpinning();
        result.AddEvent();
    }

    public override void Dispose()
    {
        // The game may end while the window is open
        if (IsActive) reels.SaveState();
        waitAutoSpin?.Dispose();
        base.Dispose();
    }
}

public interface ISlotsEnergyHandler : IPanelHandler<SlotsEnergyView>;

/// <summary>Shows the energy, compared with the most that a day brings in the present era.</summary>
public sealed class SlotsEnergyHandler(ITechnologiesState technologies, IDailyEnergyDatabase database, IBalanceState balance)
    : APanelHandler<SlotsEnergyView>, ISlotsEnergyHandler, IDisposable
{
    IDisposable subscription = Disposable.Empty;

    public override void Initialize(SlotsEnergyView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        subscription = technologies.Era.CombineLatest(balance.Energy, (era, energy) => (database.Get(era).Limit, energy))
            .Subscribe(now => View.UpdateEnergySlider(now.energy, now.Limit));
    }

    public void Dispose() => subscription.Dispose();
}
