/*
 * Shows the goods of one owner as rows with a picture and an amount, kept up to date by entity
 * listeners. A subclass chooses the owner; OnShow then makes a row for each item the owner has,
 * and OnOwner adds rows for goods that come later. Each row listens to its own item and asks to be
 * despawned when that item is destroyed. OnHide ends the listening and clears the rows, and it
 * must run before the list can be filled for another owner, so OnShow calls it first.
 */
using Loom.Drawing;
using Loom.Ui;
using R3;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public interface IItemIconsDatabase
{
    Sprite? GetIcon(EItemType itemType);
}

/// <summary>Each kind of goods has a picture in the interface's sprite sheet.</summary>
public sealed class ItemIconsDatabase(Skin skin) : IItemIconsDatabase
{
    public Sprite? GetIcon(EItemType itemType)
    {
        // Meat has a picture name of its own; other types put "item-" before the name from Assets.
        // If the atlas lacks the picture the result is null, and the row shows only its amount.
        string name = itemType == EItemType.Meat ? "meat" : "item-" + Assets.NameOf(itemType);
        return skin.Atlas.Has(name) ? skin[name] : null;
    }
}

/// <summary>One kind of goods: its picture and amount. The row disappears when the owner has none left.</summary>
public sealed class ItemInformationView : Row, IDespawnable, IItemAmountListener, IItemTypeListener, IItemDestroyedListener
{
    readonly IItemIconsDatabase icons;
    readonly Picture image;
    readonly Label itemCountText;
    Action? despawn;

    public ItemInformationView(IItemIconsDatabase icons)
    {
        this.icons = icons;
        Spacing = Px(4);
        image = Add(new UiNode { Size = Px(16, 16) }).Add(new Picture());
        itemCountText = Add(new Label());
    }

    public ItemEntity? Item { get; private set; }

    public void SetDespawn(Action despawn) => this.despawn = despawn;

    /// <summary>
    /// Registers the row, then calls two of the handlers by hand, so that amount and picture are
    /// right at once and not only after the next change. Call Unlisten before giving the row
    /// another item: Item is overwritten here, and the old item would keep its listeners.
    /// </summary>
    public void Listen(ItemEntity item)
    {
        Item = item;
        item.AddItemDestroyedListener(this);
        item.AddItemAmountListener(this);
        item.AddItemTypeListener(this);
        OnAmount(item, item.amount.Value);
        OnItemType(item, item.itemType.Value);
    }

    public void Unlisten()
    {
        // The entity may be disabled by now or have lost its listeners, and then only the
        // reference is dropped. Checking the amount listener is enough for all three, because
        // Listen adds them together.
        if (Item is { isEnabled: true, hasItemAmountListener: true } item)
        {
            item.RemoveItemDestroyedListener(this);
            item.RemoveItemAmountListener(this);
            item.RemoveItemTypeListener(this);
        }
        Item = null;
    }

    public void OnAmount(ItemEntity entity, int value) => itemCountText.Text = value.ToStringWithSuffix();
    public void OnItemType(ItemEntity entity, EItemType value) => image.Sprite = icons.GetIcon(value);
    public void OnDestroyed(ItemEntity entity) => despawn?.Invoke();
}

public sealed class UiResourceInformationPooledCollection(UiNode collectionRoot, Func<ItemInformationView> template)
    : UiDespawnablePooledCollection<ItemInformationView>(collectionRoot, template)
{
    protected override void OnDespawn(ItemInformationView view)
    {
        // Without this, a row that is used again would still receive the amounts of its former
        // item.
        view.Unlisten();
        base.OnDespawn(view);
    }
}

/// <summary>The goods of one owner; if there are none, a short text.</summary>
public sealed class ResourcesInformationView : Column
{
    public ResourcesInformationView(IItemIconsDatabase icons)
    {
        Spacing = Px(6);
        (StoresLabel, ResourcesLabel) = AInformationView.AddWideFigure(this);
        // Four columns of 52 and three gaps of 4 take 220, which fits the 222 of the wide figure
        // above.
        ResourcesGroup = Add(new Grid { Cell = Px(52, 18), Spacing = Px(4, 2), Columns = 4 });
        ResourcesInformationCollection = new(ResourcesGroup, () => new ItemInformationView(icons));
    }

    [Localization("settlement.stores")] public Label StoresLabel { get; }
    [Localization("settlement.resources")] public Label ResourcesLabel { get; }
    public Grid ResourcesGroup { get; }
    public UiResourceInformationPooledCollection ResourcesInformationCollection { get; }
}

public interface IResourceInformationHandler : IPanelHandler<ResourcesInformationView>
{
    void OnShow();
    void OnHide();
}

/// <summary>Lists the goods of one owner, and updates the list while it is shown.</summary>
public abstract class AResourceInformationHandler(InputContext input, ItemContext items, IUiReflectionManager reflection)
    : APanelHandler<ResourcesInformationView>, IResourceInformationHandler, IItemOwnerListener
{
    /// <summary>
    /// Exists from OnShow to OnHide, only to carry the owner listener. It isn't tied to one owner,
    /// which is why OnOwner compares the uid.
    /// </summary>
    ItemEntity? resourceListenerEntity;
    IDisposable despawnDisposable = Disposable.Empty;
    Uid targetUid;

    protected abstract Uid GetTargetUid(InputContext input);

    public override void Initialize(ResourcesInformationView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        reflection.Reflect(view);
    }

    public void OnShow()
    {
        // Removes what an earlier OnShow left, so calling it twice doesn't double the listener or
        // the rows.
        OnHide();
        resourceListenerEntity = items.CreateEntity();
        resourceListenerEntity.AddItemOwnerListener(this);
        targetUid = GetTargetUid(input);
        // The order by type holds for the goods present now; OnOwner adds later ones without
        // sorting.
        foreach (var item in items.GetEntitiesWithOwner(targetUid).OrderBy(item => item.itemType.Value)) ShowItem(item);
        despawnDisposable = View.ResourcesInformationCollection.OnItemDespawn.Subscribe(_ => OnItemCountChange());
        OnItemCountChange();
    }

    public void OnHide()
    {
        // Ends the subscription before Clear, so that rows removed there can't run
        // OnItemCountChange. OnHide also works before the first OnShow, since the disposable
        // starts as Empty and the entity as null.
        despawnDisposable.Dispose();
        if (resourceListenerEntity is { isEnabled: true, hasItemOwnerListener: true } listener) items.DestroyEntity(listener);
        resourceListenerEntity = null;
        targetUid = Uid.Empty;
        View.ResourcesInformationCollection.Clear();
    }

    public void OnOwner(ItemEntity entity, Uid uid)
    {
        if (uid != targetUid) return;
        ShowItem(entity);
        OnItemCountChange();
    }

    void ShowItem(ItemEntity item)
    {
        // The owner listener may report an item that already has a row; it must not get a second
        // one.
        if (item.isDestroyed || View.ResourcesInformationCollection.Any(row => row.Item == item)) return;
        View.ResourcesInformationCollection.Create().Listen(item);
    }

    void OnItemCountChange() => View.ResourcesLabel.IsActive = View.ResourcesInformationCollection.Count == 0;
}

public sealed class SettlementResourceInformationHandler(InputContext input, ItemContext items, IUiReflectionManager reflection)
    : AResourceInformationHandler(input, items, reflection)
{
    /// <summary>
    /// Read at each OnShow, so a settlement selected while the list is visible appears in it only
    /// after the next OnShow.
    /// </summary>
    protected override Uid GetTargetUid(InputContext input) => input.hasCurentSettlement ? input.curentSettlement.Value : Uid.Empty;
}
