namespace Tilewake.SettlementBot;

/// <summary>Lists of goods with one entry a kind.</summary>
static class ItemLists
{
    public static int AmountOf(this List<ItemVo> items, EItemType type) => items.Find(item => item.type == type).amount;

    public static void Put(this List<ItemVo> items, ItemVo added)
    {
        if (added.amount <= 0) return;
        int index = items.FindIndex(item => item.type == added.type);
        if (index < 0) items.Add(added);
        else items[index] = added with { amount = items[index].amount + added.amount };
    }

    /// <returns>What there was of it, up to the wanted amount.</returns>
    public static ItemVo Take(this List<ItemVo> items, ItemVo wanted)
    {
        int index = items.FindIndex(item => item.type == wanted.type);
        if (index < 0 || wanted.amount <= 0) return wanted with { amount = 0 };
        int taken = Math.Min(items[index].amount, wanted.amount), left = items[index].amount - taken;
        if (left == 0) items.RemoveAt(index);
        else items[index] = wanted with { amount = left };
        return wanted with { amount = taken };
    }
}

/// <summary>Goods that are set aside for one purpose, so that nothing else counts on them.</summary>
public sealed class ReserveItemsAction
{
    readonly List<ItemVo> requiredItems = [], reservedItems = [];

    public ReserveItemsAction(IEnumerable<ItemVo> items)
    {
        foreach (var item in items) requiredItems.Put(item);
    }

    public bool IsUsed { get; private set; }
    public bool IsSatisfied => requiredItems.Count == 0;
    public IReadOnlyList<ItemVo> Required => requiredItems;

    /// <summary>The goods are spent.</summary>
    public void Use() => IsUsed = true;

    public int GetRequiredCount(EItemType type) => requiredItems.AmountOf(type);
    public int GetReservedCount(EItemType type) => reservedItems.AmountOf(type);

    public void RefillRequired(List<ItemVo> available)
    {
        for (int i = requiredItems.Count - 1; i >= 0; i--)
        {
            var found = available.Take(requiredItems[i]);
            reservedItems.Put(found);
            requiredItems.Take(found);
        }
    }

    /// <summary>Gives all back.</summary>
    public void Release(List<ItemVo> available)
    {
        foreach (var item in reservedItems) available.Put(item);
        reservedItems.Clear();
    }

    /// <summary>Is for something else from now on.</summary>
    public void UpdateRequired(List<ItemVo> available, params ReadOnlySpan<ItemVo> items)
    {
        Release(available);
        requiredItems.Clear();
        foreach (var item in items) requiredItems.Put(item);
        RefillRequired(available);
    }

    /// <summary>Takes out as much as there is, up to an amount.</summary>
    public ItemVo ConsumeReserved(EItemType type, int amount) => reservedItems.Take(new(type, amount));
}
