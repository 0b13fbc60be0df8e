/*
 * Lets the player unlock a slot by watching videos, and shows how many are done and how many are
 * needed. The signal stores the slot, fills the counter and opens the window. The button starts a
 * video with OnWatched as its callback, which adds one to the count and then either refreshes the
 * counter or closes the window. The counts are kept by the slots service, so this controller
 * remembers only the slot number.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>
/// SlotId is the slot to unlock, which may differ from the one the player clicked:
/// SelectWorldController sends the first locked one.
/// </summary>
public readonly record struct SignalOpenUnlockWorldSlotByAdsWindow(int SlotId);

public sealed class UnlockWorldSlotByAdsWindow(UnlockWorldSlotByAdsController controller)
    : WindowBase(WindowNames.UNLOCK_WORLD_SLOT_BY_ADS, controller);

public sealed class UnlockWorldSlotByAdsView : DialogView
{
    public UnlockWorldSlotByAdsView(Skin skin) : base(skin, 230)
    {
        Sheet.Add(new Picture(skin["theatre"]));
        HintText = Sheet.Add(new Label { Size = Px(202, 0), Align = Align.Center });
        MessageText = Sheet.Add(new Label { Size = Px(202, 0), Align = Align.Center, Color = Skin.Good });
        ViewButton =
            Sheet.Add(new TextButton(skin, "button-good") { Size = Px(110, 0), Name = "[UnlockWorldSlotByAdsView] Button - View" });
    }

    [AudioEvent] public TextButton ViewButton { get; }
    [Localization("text.open_slot")] public Label Title => TitleText;
    [Localization("message.video.hint")] public Label HintText { get; }
    /// <summary>
    /// Its text changes while the window is open: RefreshCounter fills in the two numbers.
    /// </summary>
    [Localization("message.video.viewed", dynamic: true)] public Label MessageText { get; }
    [Localization("text.unlock")] public Label ViewButtonText => ViewButton.Label;
}

/// <summary>Unlocks a slot after the player has watched enough ads, or the theatre plays that the game shows instead.</summary>
public sealed class UnlockWorldSlotByAdsController(UnlockWorldSlotByAdsView view, DialogHandler dialog, IWorldSlotsService slots,
    IAdService ads, SignalBus signalBus) : UiController<UnlockWorldSlotByAdsView>(view), IInitializable
{
    int slotId;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        View.ViewButton.OnClickAsObservable().Subscribe(_ => ads.ShowVideo(OnWatched));
        signalBus.Subscribe<SignalOpenUnlockWorldSlotByAdsWindow>(signal =>
        {
            // Stored before RefreshCounter, which looks up the counts of this slot.
            slotId = signal.SlotId;
            RefreshCounter();
            signalBus.OpenWindow<UnlockWorldSlotByAdsWindow>(EWindowLayer.Local);
        }).AddTo(Subscriptions);
    }

    /// <summary>
    /// Passes the watched count first and the needed count second: after one video of three these
    /// are "1" and "3".
    /// </summary>
    void RefreshCounter() =>
        View.MessageText.Text = StringUtils.ToLocalizationPattern($"{slots.WatchedFor(slotId)}", $"{slots.NeedWatchedFor(slotId)}");

    /// <summary>
    /// The view must be counted before the lock is checked, otherwise the last one needed would
    /// leave the window open. If three are needed and two were watched, this call makes it three
    /// and the window closes; after the second it only shows the new count.
    /// </summary>
    void OnWatched()
    {
        slots.AddWatchedFor(slotId);
        if (slots.IsSlotLocked(slotId)) RefreshCounter();
        else signalBus.CloseWindowOf(View, EWindowLayer.Local);
    }
}
