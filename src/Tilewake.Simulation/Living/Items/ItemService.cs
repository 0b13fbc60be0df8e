/*
 * Keeps the goods of a holder as item entities, each with an owner, a type and an amount. Nearly
 * all work goes through Find, which picks the live entity for a holder and type: AddItems raises
 * its amount or creates it, the removing methods lower it. An emptied stock stays at 0 here;
 * RemoveItemSystem marks it as destroyed later. Listeners are kept per recipient and are called
 * from AddItems, which MoveItems uses too.
 */
namespace Tilewake.Living;

/// <summary>
/// Items are amounts, not objects on the map. Everything that has a uid can hold some of each type. The goods of a village belong to the
/// uid of the village, not to that of its warehouse.
/// </summary>
public interface IItemService
{
    List<ItemVo> GetItems(Uid holder);
    bool HasItems(Uid holder, IList<ItemVo> items);
    bool HasItemWithType(Uid holder, EItemType type);
    int GetItemAmount(Uid holder, EItemType type);
    void AddItems(Uid recipient, ItemVo item);

    /// <summary>Listeners of the recipient get the whole list in one call.</summary>
    void AddItems(Uid recipient, IList<ItemVo> items);

    void MoveItems(Uid holder, Uid recipient, ItemVo item);
    void MoveItems(Uid holder, Uid recipient, IList<ItemVo> items);
    void RemoveItems(Uid holder, ItemVo item);
    void RemoveItems(Uid holder, IList<ItemVo> items);

    /// <summary>Takes all or nothing.</summary>
    bool TryRemoveItems(Uid holder, IList<ItemVo> items);

    void RemoveAllItems(Uid holder);

    /// <summary>Takes the amount, or less when there is less, and returns how much it took.</summary>
    int ConsumeItem(Uid holder, ItemVo item);

    /// <summary>The items that a unit carries. Meat is left out: that is the unit's own body.</summary>
    List<ItemVo> GetLoad(Uid carrier);

    ItemVo GetItemVo(ItemEntity entity);
    void AddItemsAddedListener(Uid holder, Action<IList<ItemVo>> listener);
    void RemoveItemsAddedListener(Uid holder, Action<IList<ItemVo>> listener);
}

public sealed class ItemService(ItemContext context) : IItemService
{
    /// <summary>
    /// A holder has an entry only while it has listeners; the last removal drops it.
    /// </summary>
    readonly Dictionary<Uid, EventHolder<IList<ItemVo>>> addItemListeners = [];

    /// <summary>
    /// Entities marked as destroyed can still be listed under their owner. Skipping them makes
    /// AddItems create a new stock instead of filling one that is about to go.
    /// </summary>
    ItemEntity? Find(Uid holder, EItemType type)
    {
        foreach (var item in context.PeekEntitiesWithOwner(holder))
            if (item.itemType.Value == type && !item.isDestroyed) return item;
        return null;
    }

    /// <summary>
    /// Unlike Find, this does not filter: emptied stocks come with amount 0, and those marked as
    /// destroyed are included. GetLoad drops the empty ones for that reason.
    /// </summary>
    public List<ItemVo> GetItems(Uid holder)
    {
        var items = new List<ItemVo>();
        foreach (var item in context.PeekEntitiesWithOwner(holder)) items.Add(GetItemVo(item));
        return items;
    }

    public List<ItemVo> GetLoad(Uid carrier)
    {
        var load = GetItems(carrier);
        load.RemoveAll(static item => item.type == EItemType.Meat || item.amount == 0);
        return load;
    }

    public bool HasItems(Uid holder, IList<ItemVo> items)
    {
        // The second test matters for an amount of 0, which is met only when a stock of that type
        // exists. Entries are compared one by one with the full stock, so the list has to name
        // each type once. An empty list gives true.
        for (int i = 0; i < items.Count; i++)
            if (GetItemAmount(holder, items[i].type) < items[i].amount || !HasItemWithType(holder, items[i].type)) return false;
        return true;
    }

    public bool HasItemWithType(Uid holder, EItemType type) => Find(holder, type) is not null;
    public int GetItemAmount(Uid holder, EItemType type) => Find(holder, type)?.amount.Value ?? 0;

    public void AddItems(Uid recipient, ItemVo item) => AddItems(recipient, [item]);

    public void AddItems(Uid recipient, IList<ItemVo> items)
    {
        foreach (var (type, amount) in items)
        {
            // Keeps an amount of 0 from creating an empty stock.
            if (amount == 0) continue;
            if (Find(recipient, type) is { } stock) stock.ReplaceAmount(stock.amount.Value + amount);
            else context.CreateItem(recipient, type, amount);
        }
        // Comes after the loop, so listeners find the new amounts in place. They get the list as
        // it was passed in, entries of 0 included, and are called for an empty list too.
        if (addItemListeners.TryGetValue(recipient, out var listeners)) listeners.Invoke(items);
    }

    public void MoveItems(Uid holder, Uid recipient, ItemVo item) => MoveItems(holder, recipient, [item]);

    public void MoveItems(Uid holder, Uid recipient, IList<ItemVo> items)
    {
        // Removing comes first because it throws when something is lacking; the recipient then
        // gets nothing, and no goods come into being.
        RemoveItems(holder, items);
        AddItems(recipient, items);
    }

    public void RemoveItems(Uid holder, ItemVo item)
    {
        // A missing stock is an error even for an amount of 0. Callers that are not sure of the
        // stock use TryRemoveItems, or ConsumeItem for a partial amount.
        var stock = Find(holder, item.type)
            ?? throw new InvalidOperationException($"[ItemService] Owner with uid {holder} do not have item with type {item.type}");
        if (stock.amount.Value < item.amount)
            throw new InvalidOperationException(
                $"[ItemService] Owner with uid {holder} do not have required item type {item.type} amount {item.amount}");
        // Taking exactly what is there is allowed and leaves 0; the entity itself is not destroyed
        // here.
        stock.ReplaceAmount(stock.amount.Value - item.amount);
    }

    public void RemoveItems(Uid holder, IList<ItemVo> items)
    {
        // Stops with an exception at the first entry that cannot be taken, when the entries before
        // it are already gone. TryRemoveItems asks HasItems beforehand for this reason.
        foreach (var item in items) RemoveItems(holder, item);
    }

    public bool TryRemoveItems(Uid holder, IList<ItemVo> items)
    {
        if (!HasItems(holder, items)) return false;
        RemoveItems(holder, items);
        return true;
    }

    public void RemoveAllItems(Uid holder)
    {
        // Writes 0 instead of destroying the entities, so that systems reacting to Amount get to
        // see it: a plant emptied this way can be destroyed by APlantEmptySystem.
        foreach (var item in context.GetEntitiesWithOwner(holder)) item.ReplaceAmount(0);
    }

    public int ConsumeItem(Uid holder, ItemVo item)
    {
        if (Find(holder, item.type) is not { } stock) return 0;
        // A stock of 3 gives 3 when 5 are asked for, and a negative request gives 0. Math.Clamp
        // throws when its upper bound is below 0, so a stock must not be negative.
        int taken = Math.Clamp(item.amount, 0, stock.amount.Value);
        // When nothing is taken the amount is not written, so nothing is set off by an unchanged
        // stock.
        if (taken > 0) stock.ReplaceAmount(stock.amount.Value - taken);
        return taken;
    }

    public ItemVo GetItemVo(ItemEntity entity) => new(entity.itemType.Value, entity.amount.Value);

    public void AddItemsAddedListener(Uid holder, Action<IList<ItemVo>> listener)
    {
        if (!addItemListeners.TryGetValue(holder, out var listeners)) addItemListeners.Add(holder, listeners = new());
        listeners.Add(listener);
    }

    public void RemoveItemsAddedListener(Uid holder, Action<IList<ItemVo>> listener)
    {
        if (!addItemListeners.TryGetValue(holder, out var listeners)) return;
        listeners.Remove(listener);
        if (!listeners.HasListeners) addItemListeners.Remove(holder);
    }
}

public static class ItemExtensions
{
    /// <summary>
    /// Does not look for a stock that the holder already has. Called directly for such a type it
    /// makes a second one, and Find returns just the first that it meets; AddItems searches before
    /// it calls this.
    /// </summary>
    public static ItemEntity CreateItem(this ItemContext context, Uid holder, EItemType type, int amount)
    {
        var item = context.CreateEntity();
        item.AddUid(UidGenerator.Next());
        item.AddOwner(holder);
        item.AddItemType(type);
        item.AddAmount(amount);
        return item;
    }
}
