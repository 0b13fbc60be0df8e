/*
 * Shows one slot and lets the player save to it, load it or delete it. A SignalOpenSaveLoadWindow
 * stores the slot, refreshes the view and opens the window; the buttons then act on the stored
 * slot. Saving over a world, loading and deleting go through Ask first, and the confirmed action
 * runs inside WhileWaiting. Each action must end in CloseWaiting itself, since WhileWaiting gets
 * that callback only for errors. The dialog stays open after a save, a delete or a failed load,
 * and closes after a successful load.
 */
using Loom.Drawing;
using Loom.Frames;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class SaveLoadWindow(SaveLoadController controller) : WindowBase(WindowNames.SAVE_LOAD_WORLD, controller);

public sealed class SaveLoadView : DialogView
{
    readonly Picture iconObject, iconWorld;

    public SaveLoadView(Skin skin) : base(skin, 260)
    {
        iconObject = Sheet.Add(new Picture(skin["slot"]) { Size = new(160 * Art, 160 * Art) });
        iconWorld = iconObject.Add(new ImageRoundRect { Margin = 4 * Art });
        EmptyText = Sheet.Add(new Label { Size = Px(220, 0), Align = Align.Center });
        // Three buttons of 72 and two gaps of 6 take 228 of the 236 inside the padding. A
        // TextButton grows once its text is wider than 52, because it adds 20 to the text, so long
        // translations use up the remaining 8 quickly.
        var buttons = Sheet.Add(new Row { Spacing = 6 * Art });
        DeleteButton = buttons.Add(new TextButton(skin) { Size = new(72 * Art, 0), Name = "[SaveLoadView] Button - Delete" });
        LoadButton = buttons.Add(new TextButton(skin) { Size = new(72 * Art, 0), Name = "[SaveLoadView] Button - Load" });
        SaveButton = buttons.Add(new TextButton(skin, "button-good") { Size = new(72 * Art, 0), Name = "[SaveLoadView] Button - Save" });
    }

    [Localization("worlds.title")] public Label Title => TitleText;
    [AudioEvent] public TextButton SaveButton { get; }
    [AudioEvent] public TextButton LoadButton { get; }
    [AudioEvent] public TextButton DeleteButton { get; }
    [Localization("text.save")] public Label SaveText => SaveButton.Label;
    [Localization("text.load")] public Label LoadText => LoadButton.Label;
    [Localization("text.delete")] public Label DeleteText => DeleteButton.Label;
    [Localization("slot.hint")] public Label EmptyText { get; }

    /// <param name="picture">Null if there is none or if it can't be read.</param>
    public void SetPreview(bool hasWorld, Texture? picture)
    {
        // There are three cases: no world shows the hint, a world with a picture shows both, and a
        // world without one shows the bare frame.
        iconObject.IsActive = hasWorld;
        EmptyText.IsActive = !hasWorld;
        iconWorld.IsActive = picture is not null;
        iconWorld.Sprite = picture is null ? null : new Sprite(picture);
    }
}

/// <summary>
/// Saves, loads and deletes the world of one slot. The player must first confirm whatever loses a world. The waiting window is open during
/// the work, and closes even after an error.
/// </summary>
public sealed class SaveLoadController(SaveLoadView view, DialogHandler dialog, ISaveOrLoadWorldService worlds,
    IWorldPreviewService previews, SignalBus signalBus, FrameProviders frames) : UiController<SaveLoadView>(view), IInitializable
{
    /// <summary>
    /// Set by the signal before the window opens. The actions read it when they run, not when their
    /// button is clicked.
    /// </summary>
    int slotId;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        signalBus.Subscribe<SignalOpenSaveLoadWindow>(signal =>
        {
            // The slot must be stored first, because PreviewSlot reads it, and the view is filled
            // before the window appears.
            slotId = signal.SlotId;
            PreviewSlot();
            signalBus.OpenWindow<SaveLoadWindow>(EWindowLayer.Local);
        }).AddTo(Subscriptions);
        View.SaveButton.OnClickAsObservable().Subscribe(_ =>
        {
            // Saving to an empty slot loses nothing, so it starts without a question.
            if (worlds.HasProgress(slotId)) Ask("text.save", "message.save.world.confirmation", Save);
            else Save();
        });
        View.LoadButton.OnClickAsObservable().Subscribe(_ => Ask("text.load", "message.load.world.confirmation", Load));
        View.DeleteButton.OnClickAsObservable().Subscribe(_ => Ask("text.delete", "message.delete.world.confirmation", Delete));
    }

    void PreviewSlot()
    {
        bool hasWorld = worlds.HasProgress(slotId);
        // An empty slot can only be saved to, so the other two buttons are hidden.
        View.LoadButton.IsActive = View.DeleteButton.IsActive = hasWorld;
        View.SetPreview(hasWorld, previews.GetPreview(slotId));
    }

    void Ask(string title, string message, Action confirmed) =>
        signalBus.Fire(
            new SignalOpenConfirmationWindow(StringUtils.ToLocalizationPattern(title),
                StringUtils.ToLocalizationPattern(message), confirmed));

    void WhileWaiting(Action work) => signalBus.WhileWaiting(frames, work, CloseWaiting);

    /// <summary>
    /// Reached after success, after a refused load and after an error. The preview is read again
    /// because the work may have added, replaced or removed the world of this slot.
    /// </summary>
    void CloseWaiting()
    {
        PreviewSlot();
        signalBus.CloseWindow<WaitingWindow>(EWindowLayer.Local);
    }

    /// <summary>
    /// The end of the save is reported through the callback, so the waiting window stays until then
    /// and not merely until SaveProgress returns.
    /// </summary>
    void Save() => WhileWaiting(() => worlds.SaveProgress(slotId, _ => CloseWaiting()));

    void Load() => WhileWaiting(() =>
    {
        // A load that returns false throws nothing, so the waiting window has to be closed here.
        // The dialog stays open for another choice.
        if (!worlds.LoadProgress(slotId))
        {
            CloseWaiting();
            return;
        }
        // The world runs for some frames before it is shown
        Observable.TimerFrame(3, frames.EndOfFrame).Subscribe(_ =>
        {
            CloseWaiting();
            signalBus.CloseWindow<SaveLoadWindow>(EWindowLayer.Local);
        });
    });

    /// <summary>
    /// Removal has no callback: once RemoveProgress returns, the slot is previewed again, now as
    /// empty.
    /// </summary>
    void Delete() => WhileWaiting(() =>
    {
        worlds.RemoveProgress(slotId);
        CloseWaiting();
    });
}
