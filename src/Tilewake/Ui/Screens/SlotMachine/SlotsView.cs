/*
 * Builds the slot machine's screen and plays its animations, while the controller decides what
 * happens. A round runs through SpinToSymbols, which starts the reels, then ShowReward once they
 * have stopped, PlayRewardEffect for a win, and HideReward when the next round begins. Hiding may
 * have to wait for the show animation, which two flags and the reward tween settle between them.
 * HoldButton turns pointer events into a stream of true and false for the spin button, and
 * SlotsEnergyView draws the energy row.
 */
using Loom.Frames;
using Loom.Motion;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>A button that reports both when it is pressed and when it is released. A click from code reports both at once.</summary>
public sealed class HoldButton : Button, IPointerHandler
{
    readonly Subject<bool> holds = new();
    /// <summary>
    /// isHeld lasts from a reported press to its release. wasHeld lasts until the click that
    /// follows, so that OnClick can tell a pointer click from one raised by code.
    /// </summary>
    bool isHeld, wasHeld;

    public HoldButton(Skin skin, string look) : base(skin.States(look)) =>
        Label = Add(new Label { Color = Color.white, Outline = Skin.Ink, Zoom = 2 });

    public Label Label { get; }

    /// <summary>True when pressed, false when released.</summary>
    public Observable<bool> OnHoldAsObservable() => holds;

    /// <summary>
    /// Implementing the interface again brings pointer events here instead of to Button's own
    /// handler. The inherited method therefore has to be called by hand to keep the normal button
    /// behaviour.
    /// </summary>
    void IPointerHandler.OnPointerDown(in PointerEvent pointer)
    {
        OnPointerDown(pointer);
        // A disabled button reports no press. isHeld then stays false, so the release is dropped
        // as well.
        if (!IsInteractable) return;
        isHeld = wasHeld = true;
        holds.OnNext(true);
    }

    void IPointerHandler.OnPointerUp(in PointerEvent pointer)
    {
        OnPointerUp(pointer);
        // Checks isHeld and not IsInteractable: a button that is disabled while held must still
        // report its release, and a false must not come without a true before it.
        if (!isHeld) return;
        isHeld = false;
        holds.OnNext(false);
    }

    protected override void OnClick()
    {
        // For a pointer click the press was already reported on pointer down. Reporting it again
        // would look like a second press, which starts a spin or ends automatic spinning.
        if (!wasHeld)
        {
            holds.OnNext(true);
            holds.OnNext(false);
        }
        wasHeld = false;
        base.OnClick();
    }

    public override void Dispose()
    {
        // Disposing an R3 subject also completes it, so subscriptions to the hold stream end with
        // the button.
        holds.Dispose();
        base.Dispose();
    }
}

/// <summary>The player's energy, compared with the most that a day can bring.</summary>
public sealed class SlotsEnergyView : Row
{
    public SlotsEnergyView(Skin skin)
    {
        Spacing = Px(4);
        Add(new Picture(skin["bolt"]));
        SpinCountSlider = Add(new ProgressBar(skin, "yellow") { Size = Px(118, 13) });
        SpinCountSliderText = Add(new Label());
        AddSpinsInfoText = Add(new Label { Color = Skin.Good });
        StoreButton = Add(new SignButton(skin, "plus", "slot") { Size = Px(17, 17), Name = "[SlotsView] Button - Store" });
    }

    public Slider SpinCountSlider { get; }
    public Label SpinCountSliderText { get; }
    public Label AddSpinsInfoText { get; }
    public Button StoreButton { get; }

    public void UpdateEnergySlider(int energy, int maxEnergy)
    {
        // The cast avoids an integer division, which would give 0 for any energy below the limit.
        // With 40 of 100 the value is 0.4 and the extra label is hidden; with 130 of 100 the text
        // reads "100/100" and the extra label "+30".
        SpinCountSlider.Value = (float)energy / maxEnergy;
        SpinCountSliderText.Text = $"{Math.Min(energy, maxEnergy)}/{maxEnergy}";
        AddSpinsInfoText.Text = $"+{energy - maxEnergy}";
        AddSpinsInfoText.IsActive = energy > maxEnergy;
    }
}

/// <param name="Invert">Whether the reels run upwards.</param>
public readonly record struct SpinSettings(bool Invert, params ReelSetting[] Reels);

/// <summary>The slot machine: three reels, the last win, and the spin button.</summary>
public sealed class SlotsView : SheetView, IStoreButtonView
{
    /// <summary>
    /// The reward label grows to 1.2 times its size in 0.2 s and settles at 1 in 0.035 s. Hiding it
    /// takes the longer time again.
    /// </summary>
    const float TIME_INCREASING = 0.2f, TIME_DECREASING = 0.035f, COEFFICIENT_INCREASING = 1.2f;
    const float ButtonTime = 0.25f, ButtonWay = 5 * Art;

    public static readonly string
        SpinText = StringUtils.ToLocalizationPattern("slot.spin_button"),
        AutoSpinText = StringUtils.ToLocalizationPattern("slot.auto_spin_button");

    // Each reel starts a little later than the one before it and runs longer: the last one decides
    static readonly SpinSettings spinSettings = new(false, new(0, 3.6f, 0.7f), new(0.08f, 3.6f, 0.95f), new(0.16f, 3.6f, 1.2f));

    readonly Tweens tweens;
    readonly CoinShower rewardEffect;
    readonly CoinIndicatorView coins;
    readonly Picture spinButtonOutline, betButtonOutline;
    readonly UiNode window;
    readonly Lamps lamps;
    /// <summary>
    /// The latest animation of each kind, kept so that a new one can replace it. Kill also runs on
    /// the default value, before the first animation.
    /// </summary>
    Tween reward, button, bet;
    /// <summary>
    /// isRewardShown holds from ShowReward until the hiding really starts. waitHideAnimation notes
    /// that hiding was requested while the show animation was still running.
    /// </summary>
    bool isRewardShown, waitHideAnimation;

    public SlotsView(Skin skin, Tweens tweens, FrameLoop loop, CoinIndicatorView coins) : base(skin, 250)
    {
        this.tweens = tweens;
        this.coins = coins;
        Sheet.Spacing = Px(6);

        var jackpot = Sheet.Add(new Row { Spacing = Px(5) });
        JackpotTitle = jackpot.Add(new Label { Color = Skin.Wood });
        jackpot.Add(new Picture(skin["coin"]));
        JackpotText = jackpot.Add(new Label { Color = Skin.Danger, Zoom = 2 });

        window = Sheet.Add(new Row(skin["title"]) { Padding = Px(8), Spacing = Px(6), Stretches = true, Grow = 1 });
        // The position in this array must equal the number of the enum value, because
        // SpinToSymbols casts a symbol to int and the reel uses that as its index. The enum
        // therefore has to count up from 0 without gaps.
        var symbols = Enum.GetValues<EReelSymbolType>().Select(s => skin["reel/" + s]).ToArray();
        // Makes one reel for each setting, so that SpinToSymbols can use the same index for both.
        ReelSpinnerViews = [.. spinSettings.Reels.Select(_ =>
        {
            var frame = window.Add(new Panel(skin["slot-on"]) { Padding = Px(2) });
            return frame.Add(new ReelSpinnerView(symbols, loop));
        })];
        // Lamps and arrows stay out of the layout, otherwise the row would give them room beside
        // the reels.
        lamps = window.Add(new Lamps(loop.Clock) { InLayout = false, Anchor = Anchor.Fill });
        window.Add(new Picture(skin["arrow-right"]) { InLayout = false, Anchor = Anchor.Left, Position = Px(-6, 0) });
        window.Add(new Picture(skin["arrow-left"]) { InLayout = false, Anchor = Anchor.Right, Position = Px(6, 0) });

        var paid = Sheet.Add(new Picture(skin["bar"]) { Size = Px(176, 24) });
        RewardText = paid.Add(new Label { Color = Skin.Gold, Zoom = 2 });

        SlotsEnergyView = Sheet.Add(new SlotsEnergyView(skin));
        var buttons = Sheet.Add(new Row { Spacing = Px(8) });
        BetButton = buttons.Add(new TextButton(skin) { Size = Px(74, 30), Name = "[SlotsView] Button - Bet" });
        betButtonOutline = BetButton.Add(new Picture(skin["frame-hovered"]) { Margin = 0, Opacity = 0 });
        // The spin button sinks into this shaft when it is pressed
        var shaft = buttons.Add(new Picture(skin["bar"]) { Size = Px(112, 34), Clips = true });
        SpinButton = shaft.Add(new HoldButton(skin, "button-bad") { Margin = 0, Name = "[SlotsView] Button - Spin" });
        spinButtonOutline = SpinButton.Add(new Picture(skin["frame-hovered"]) { Margin = 0, IsActive = false });
        shaft.Add(new Picture { Anchor = Anchor.AlongBottom, Size = Px(0, 1), Color = Skin.Ink });
        AutoSpinButtonText = Sheet.Add(new Label { Color = Skin.Wood });
        rewardEffect = Add(new CoinShower(skin, loop));
        // Has to come after SpinButton and its outline are created, since it changes both.
        ChangeSpinButtonText(false);
    }

    [Localization("slot.title")] public Label Title => TitleText;
    [Localization("slot.jackpot")] public Label JackpotTitle { get; }
    public Label JackpotText { get; }
    public ReelSpinnerView[] ReelSpinnerViews { get; }
    public Label RewardText { get; }
    public SlotsEnergyView SlotsEnergyView { get; }
    [AudioEvent] public Button StoreButton => SlotsEnergyView.StoreButton;
    [AudioEvent] public TextButton BetButton { get; }
    public HoldButton SpinButton { get; }
    [Localization("slot.bet_button", dynamic: true)] public Label BetButtonText => BetButton.Label;
    [Localization("arg.one", dynamic: true)] public Label SpinButtonText => SpinButton.Label;
    [Localization("text.auto_spin")] public Label AutoSpinButtonText { get; }

    /// <summary>Starts all reels; the result fires once, when all of them have stopped.</summary>
    public Observable<Unit> SpinToSymbols(SymbolsCombination symbols, Action reelStopped)
    {
        lamps.Play(Lamps.EPattern.Chase);
        // Select is lazy: a reel starts when Zip runs through the query. With offset and running
        // time added, the reels stop after about 0.7, 1.03 and 1.36 s, and reelStopped is called
        // for each of them.
        var stops = ReelSpinnerViews.Select((reel, i) => reel.SpinToItem(spinSettings.Invert, spinSettings.Reels[i], (int)symbols[i])
            .Do(_ => reelStopped()));
        // Zip waits for one value from every reel, so the slowest one sets the moment. A reel that
        // is already spinning returns an empty stream, and then the result completes without
        // firing.
        return Observable.Zip(stops).Select(_ => Unit.Default);
    }

    public void ChangeSpinButtonText(bool isAutoSpin)
    {
        SpinButtonText.Text = isAutoSpin ? AutoSpinText : SpinText;
        spinButtonOutline.IsActive = isAutoSpin;
    }

    public void MoveSpinButton(bool isDown)
    {
        // A quick release can come before the downward move has ended. Without Kill, two
        // animations would pull the button to different places.
        button.Kill();
        button = tweens.Move(SpinButton, new(0, isDown ? -ButtonWay : 0), ButtonTime);
    }

    /// <summary>The button blinks when the bet has changed without a click on it.</summary>
    public void BlinkBetButton()
    {
        const int Blinks = 4;
        bet.Kill();
        // Four blinks in 1.4 s take 0.35 s each, with the outline lit for the first 60%: t = 0.3
        // gives 1.2 % 1 = 0.2, so it is lit. At t = 1 the remainder is 0 again, so the test t < 1
        // is needed to leave the outline dark. Linear easing keeps the blinks even.
        bet = tweens.Start(1.4f, t => betButtonOutline.Opacity = t < 1 && t * Blinks % 1 < 0.6f ? 1 : 0).SetEase(Ease.Linear);
    }

    public void ShowReward(int coins)
    {
        isRewardShown = true;
        lamps.Play(coins < 1 ? Lamps.EPattern.Calm : Lamps.EPattern.Win);
        RewardText.Text = coins < 1 ? "" : $"{coins}";
        RewardText.Scale = 0;
        // A hide animation that was still running would shrink the label and then empty the new
        // text.
        reward.Kill();
        reward = tweens.Sequence(
            tweens.Scale(RewardText, COEFFICIENT_INCREASING, TIME_INCREASING),
            tweens.Scale(RewardText, 1, TIME_DECREASING),
            tweens.Wait(0.5f))
            .OnComplete(() =>
            {
                // Carries out a HideReward that came too early. The show animation lasts 0.735 s,
                // but after a win the next automatic spin starts after 0.7 s, so this is the usual
                // way then.
                if (waitHideAnimation) HideReward();
            });
    }

    /// <summary>If the reward is still being shown, it is hidden when its animation ends.</summary>
    public void HideReward()
    {
        // Computed afresh on each call. The call from OnComplete relies on the finished tween no
        // longer being alive, otherwise it would only wait again.
        waitHideAnimation = isRewardShown && reward.IsAlive;
        if (!isRewardShown || waitHideAnimation) return;
        isRewardShown = false;
        reward = tweens.Scale(RewardText, 0, TIME_INCREASING).OnComplete(() => RewardText.Text = "");
    }

    /// <param name="reels">The reels that are part of the win.</param>
    public void PlayRewardEffect(int[] reels, int amount)
    {
        // The numbers are zero-based indexes into ReelSpinnerViews. The highlight stays until the
        // reel's next SpinToItem resets it.
        foreach (int reel in reels) ReelSpinnerViews[reel].Highlight();
        rewardEffect.Target = coins.CoinPlace;
        rewardEffect.Play(window.Rect.center, amount);
    }
}
