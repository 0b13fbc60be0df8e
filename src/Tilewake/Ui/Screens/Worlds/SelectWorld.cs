/*
 * Lists the world slots in a grid and sends a click on to the dialog that fits the slot.
 * Initialize creates one item for each slot, in order, so the index of an item is also its slot
 * number, and both the click handler and OnShow rely on that. Items start as closed, and each
 * OnShow updates those that are unlocked. A click on an unlocked slot fires
 * SignalOpenSaveLoadWindow, and one on a locked slot asks to unlock the first that is still
 * locked.
 */
using Loom.Drawing;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public readonly record struct SignalOpenSaveLoadWindow(int SlotId);

public sealed class SelectWorldWindow(SelectWorldController controller) : WindowBase(WindowNames.SELECT_WORLD, controller);

/// <summary>A slot: the picture of its world, the word that it is empty, or a lock.</summary>
public sealed class SelectWorldItem : Button
{
    readonly Picture icon, closeImage;
    readonly Label emptyText;

    public SelectWorldItem(Skin skin) : base(skin.States("slot"))
    {
        icon = Add(new ImageRoundRect { Margin = 4 * Art });
        closeImage = Add(new Picture(skin["lock"]) { Zoom = 2 });
        emptyText = Add(new Label { Color = Skin.Wood });
        Travel = 0;
    }

    /// <summary>
    /// The attribute needs a property to stand on, so the item exposes itself as the button.
    /// </summary>
    [AudioEvent] public Button Tile => this;
    [Localization("slot.empty")] public Label EmptyText => emptyText;

    /// <param name="picture">Null if it can't be read: then the frame is bare.</param>
    public void SetWorld(Texture? picture) => Set(picture is null ? null : new Sprite(picture));
    public void SetEmpty() => Set(isEmpty: true);
    public void SetClosed() => Set(isClosed: true);

    /// <summary>
    /// Sets all three parts on each call, so nothing of the former state remains. With no argument
    /// given, all are hidden and only the frame is left.
    /// </summary>
    void Set(Sprite? world = null, bool isEmpty = false, bool isClosed = false)
    {
        icon.Sprite = world;
        icon.IsActive = world is not null;
        emptyText.IsActive = isEmpty;
        closeImage.IsActive = isClosed;
    }
}

public sealed class SelectWorldView : DialogView
{
    public SelectWorldView(Skin skin) : base(skin, 350)
    {
        // Three cells of 100 and two gaps of 6 make 312, which fits into the 326 inside the
        // padding.
        var grid = Sheet.Add(new Grid { Cell = new(100 * Art, 100 * Art), Spacing = new(6 * Art, 6 * Art), Columns = 3 });
        UiSelectWorldCollection = new(grid, () => new SelectWorldItem(skin));
    }

    [Localization("worlds.title")] public Label Title => TitleText;
    public UiListCollection<SelectWorldItem> UiSelectWorldCollection { get; }
}

public sealed class SelectWorldController(SelectWorldView view, DialogHandler dialog, IWorldSlotsService slots,
    ISaveOrLoadWorldService worlds, IWorldPreviewService previews, SignalBus signalBus, IUiReflectionManager reflection)
    : UiController<SelectWorldView>(view), IInitializable
{
    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        for (int i = 0; i < slots.SlotsCount; i++)
        {
            // The handler needs its own copy. All handlers would share i, which ends at
            // SlotsCount: with six slots each click would report slot 6.
            int slot = i;
            var item = View.UiSelectWorldCollection.Create();
            item.Name = "[SelectWorldView] Button - WorldItem" + slot;
            // Items are created here and not in the constructor of the view, so each is handed to
            // the reflection manager on its own.
            reflection.Reflect(item);
            item.SetClosed();
            item.OnClickAsObservable().Subscribe(_ => OnWorldSlotClick(slot));
        }
    }

    // Slots are unlocked in order, whichever locked one was clicked
    void OnWorldSlotClick(int slot)
    {
        // If slots 0 and 1 are open and the player clicks 4, the signal carries 2. First always
        // finds one, since the clicked slot is itself locked.
        if (!slots.IsSlotLocked(slot)) signalBus.Fire(new SignalOpenSaveLoadWindow(slot));
        else signalBus.Fire(new SignalOpenUnlockWorldSlotByAdsWindow(Enumerable.Range(0, slots.SlotsCount).First(slots.IsSlotLocked)));
    }

    protected override void OnShow()
    {
        for (int i = 0; i < View.UiSelectWorldCollection.Count; i++)
        {
            // A locked slot keeps the closed look from Initialize. One that has been unlocked
            // since then loses it here.
            if (slots.IsSlotLocked(i)) continue;
            if (worlds.HasProgress(i)) View.UiSelectWorldCollection[i].SetWorld(previews.GetPreview(i));
            else View.UiSelectWorldCollection[i].SetEmpty();
        }
    }
}
