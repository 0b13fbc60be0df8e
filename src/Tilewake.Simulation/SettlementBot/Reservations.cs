using Serilog;
using Tilewake.Living;

namespace Tilewake.SettlementBot;

/// <summary>Lists of items with one entry for each item type.</summary>
static class ItemLists
{
    static int IndexOf(List<ItemVo> items, EItemType type)
    {
        for (int i = 0; i < items.Count; i++)
            if (items[i].type == type) return i;
        return -1;
    }

    public static int AmountOf(this List<ItemVo> items, EItemType type)
    {
        int index = IndexOf(items, type);
        return index < 0 ? 0 : items[index].amount;
    }

    public static void Put(this List<ItemVo> items, ItemVo added)
    {
        if (added.amount <= 0) return;
        int index = IndexOf(items, added.type);
        if (index < 0) items.Add(added);
        else items[index] = added with { amount = items[index].amount + added.amount };
    }

    /// <returns>The amount that was taken: the wanted one, or less when there is less.</returns>
    public static ItemVo Take(this List<ItemVo> items, ItemVo wanted)
    {
        int index = IndexOf(items, wanted.type);
        if (index < 0 || wanted.amount <= 0) return wanted with { amount = 0 };
        int taken = Math.Min(items[index].amount, wanted.amount), left = items[index].amount - taken;
        if (left == 0) items.RemoveAt(index);
        else items[index] = wanted with { amount = left };
        return wanted with { amount = taken };
    }
}

/// <summary>What all plans of a settlement together still lack of one kind of goods; the lowest weight is the most urgent.</summary>
public readonly record struct RequiredItems(EItemType ItemType, int Count, float Weight = 0);

public static class RequirementItemsUtils
{
    static readonly IComparer<RequiredItems> RequiredItemsComparer = Comparer<RequiredItems>.Create(
        (a, b) => a.Weight == b.Weight ? a.ItemType.CompareTo(b.ItemType) : a.Weight.CompareTo(b.Weight));

    static int IndexOf(List<RequiredItems> required, EItemType type)
    {
        for (int i = 0; i < required.Count; i++)
            if (required[i].ItemType == type) return i;
        return -1;
    }

    public static bool Has(this List<RequiredItems> required, EItemType type) => IndexOf(required, type) >= 0;

    public static void Add(this List<RequiredItems> required, ItemVo item)
    {
        if (item.amount <= 0) return;
        int index = IndexOf(required, item.type);
        if (index < 0) required.Add(new(item.type, item.amount));
        else required[index] = required[index] with { Count = required[index].Count + item.amount };
    }

    public static void Remove(this List<RequiredItems> required, ItemVo item)
    {
        int index = IndexOf(required, item.type);
        if (index < 0 || item.amount <= 0) return;
        int left = required[index].Count - item.amount;
        if (left < 0)
            Log.Warning("[RequirementItemsUtils] Required resources {Item} count cannot be negative!", item.type);
        if (left <= 0) required.RemoveAt(index);
        else required[index] = required[index] with { Count = left };
    }

    /// <summary>Sorts the list: first the item with the fewest collectors compared to the amount that is needed.</summary>
    public static void UpdateItemsWeight(IItemsCollectWeightDatabase weights, Dictionary<EItemType, HashSet<GameEntity>> collectors,
        List<RequiredItems> required)
    {
        for (int i = 0; i < required.Count; i++)
        {
            var (type, count, _) = required[i];
            var row = weights.GetWeight(type);
            float need = row.RequirementWeight * count;
            int gathering = collectors.TryGetValue(type, out var set) ? set.Count : 0;
            required[i] = new(type, count, need > 0 ? row.CollectorWeight * gathering / need : 0);
        }
        required.MinHeapSort(RequiredItemsComparer);
    }
}

/// <summary>Goods that are set aside for one purpose, so that nothing else counts on them.</summary>
public sealed class ReserveItemsAction
{
    readonly List<ItemVo> requiredItems = [], reservedItems = [];

    public bool IsUsed { get; private set; }
    public bool IsSatisfied => requiredItems.Count == 0;

    /// <summary>How many goods are still lacking, of all kinds together.</summary>
    public int RequiredCount => requiredItems.Sum(item => item.amount);

    /// <summary>Marks the goods as spent, so that they are not given back.</summary>
    public void Use() => IsUsed = true;

    public int GetRequiredCount(EItemType type) => requiredItems.AmountOf(type);
    public int GetReservedCount(EItemType type) => reservedItems.AmountOf(type);

    /// <summary>Reserves what is available of the goods that are still lacking.</summary>
    public void RefillRequired(List<ItemVo> available, List<RequiredItems> required)
    {
        for (int i = requiredItems.Count - 1; i >= 0; i--)
        {
            var found = available.Take(requiredItems[i]);
            reservedItems.Put(found);
            requiredItems.Take(found);
            required.Remove(found);
        }
    }

    /// <summary>Gives back the reserved goods and reserves these items instead.</summary>
    public void UpdateRequired(List<ItemVo> available, List<RequiredItems> required, params ReadOnlySpan<ItemVo> items)
    {
        UnreserveResources(available);
        RemoveRequired(required);
        foreach (var item in items)
        {
            requiredItems.Put(item);
            required.Add(item);
        }
        RefillRequired(available, required);
    }

    /// <summary>Gives all reserved goods back.</summary>
    public void UnreserveResources(List<ItemVo> available)
    {
        foreach (var item in reservedItems) available.Put(item);
        reservedItems.Clear();
    }

    /// <summary>Stops asking for the goods that are still lacking.</summary>
    public void RemoveRequired(List<RequiredItems> required)
    {
        foreach (var item in requiredItems) required.Remove(item);
        requiredItems.Clear();
    }

    /// <summary>Takes an amount out of the reserved goods, or less when there is less.</summary>
    public ItemVo ConsumeReserved(ItemVo item) => reservedItems.Take(item);
}

/// <summary>Reserves goods for the plans of a settlement and gives them back.</summary>
public static class ReserveItemsUtils
{
    public static ReserveItemsAction AddReserve(this SettlementBotContext context, params ReadOnlySpan<ItemVo> items)
    {
        var reserve = new ReserveItemsAction();
        context.ReserveItemsActions.Add(reserve);
        reserve.UpdateRequired(context.AvailableItems, context.RequiredItems, items);
        return reserve;
    }

    public static void RemoveReserve(this SettlementBotContext context, ReserveItemsAction reserve)
    {
        if (!reserve.IsUsed) reserve.UnreserveResources(context.AvailableItems);
        reserve.RemoveRequired(context.RequiredItems);
        context.ReserveItemsActions.Remove(reserve);
        context.RefillRequired();
    }

    public static void ItemAdded(this SettlementBotContext context, ItemVo item)
    {
        context.AvailableItems.Put(item);
        context.RefillRequired();
    }

    public static void ItemsAdded(this SettlementBotContext context, IList<ItemVo> items)
    {
        for (int i = 0; i < items.Count; i++) context.AvailableItems.Put(items[i]);
        context.RefillRequired();
    }

    /// <summary>Shares out the available goods; the oldest reservation comes first.</summary>
    public static void RefillRequired(this SettlementBotContext context)
    {
        foreach (var reserve in context.ReserveItemsActions) reserve.RefillRequired(context.AvailableItems, context.RequiredItems);
    }
}
