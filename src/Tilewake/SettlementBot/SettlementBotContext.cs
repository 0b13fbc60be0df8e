namespace Tilewake.SettlementBot;

/// <summary>What a settlement still lacks of one kind of goods; the lowest weight is the most urgent.</summary>
public readonly record struct RequiredItems(EItemType ItemType, int Count, float Weight = 0);

/// <summary>The mind of one settlement: its aim, what it counts on, and the work it has begun. A loaded settlement thinks anew.</summary>
public sealed class SettlementBotContext
{
    readonly List<ReserveItemsAction> reserves = [];

    public SettlementBotContext(SettlementEntity settlement)
    {
        SettlementEntity = settlement;
        FoodReserve = AddReserve([]);
    }

    public BehaviourParameters Behaviour { get; set; } = BehaviourParameters.One.Normalized;
    public SettlementEntity SettlementEntity { get; }

    /// <summary>Goods that nothing is planned for.</summary>
    public List<ItemVo> AvailableItems { get; } = [];

    /// <summary>Who gathers what at the moment.</summary>
    public Dictionary<EItemType, HashSet<GameEntity>> ItemsCollectors { get; } = [];

    public List<IWorkAction> WorkActions { get; } = [];

    /// <summary>Buildings for which no place was found; each new building brings new ground.</summary>
    public HashSet<EObjectType> WithoutPlace { get; } = [];

    /// <summary>When its warriors set out for the last time. A settlement begins in peace, and so does a loaded one.</summary>
    public float LastRaid { get; set; }

    /// <summary>Is served before all others.</summary>
    public ReserveItemsAction FoodReserve { get; }

    public ReserveItemsAction AddReserve(IEnumerable<ItemVo> items)
    {
        var reserve = new ReserveItemsAction(items);
        reserves.Add(reserve);
        reserve.RefillRequired(AvailableItems);
        return reserve;
    }

    public void RemoveReserve(ReserveItemsAction reserve)
    {
        if (!reserve.IsUsed) reserve.Release(AvailableItems);
        reserves.Remove(reserve);
    }

    public void ItemsAdded(ItemVo item) => ItemsAdded([item]);

    /// <summary>New goods go to those who have waited longest.</summary>
    public void ItemsAdded(IList<ItemVo> items)
    {
        foreach (var item in items) AvailableItems.Put(item);
        foreach (var reserve in reserves) reserve.RefillRequired(AvailableItems);
    }

    public bool IsRequired(EItemType type)
    {
        foreach (var reserve in reserves)
            if (reserve.GetRequiredCount(type) > 0) return true;
        return false;
    }

    /// <summary>What all plans together still lack, the most urgent first.</summary>
    public void GetRequiredItems(IItemsCollectWeightDatabase weights, List<RequiredItems> required)
    {
        using var missing = ListPool<ItemVo>.Instance.Obtain();
        foreach (var reserve in reserves)
            foreach (var item in reserve.Required) missing.List.Put(item);
        foreach (var (type, count) in missing.List)
        {
            var row = weights.GetWeight(type);
            int collectors = ItemsCollectors.TryGetValue(type, out var set) ? set.Count : 0;
            float need = row.RequirementWeight * count;
            required.Add(new(type, count, need > 0 ? row.CollectorWeight * collectors / need : 0));
        }
        required.Sort(static (a, b) => a.Weight.CompareTo(b.Weight) is not 0 and var order ? order : a.ItemType.CompareTo(b.ItemType));
    }
}

public interface ISettlementBotContextsHolder
{
    IReadOnlyList<SettlementBotContext> Contexts { get; }
    void Add(SettlementBotContext context);
    SettlementBotContext? Find(Uid settlement);
    SettlementBotContext? Remove(Uid settlement);
}

public sealed class SettlementBotContextsHolder : ISettlementBotContextsHolder
{
    readonly List<SettlementBotContext> contexts = [];

    public IReadOnlyList<SettlementBotContext> Contexts => contexts;
    public void Add(SettlementBotContext context) => contexts.Add(context);
    public SettlementBotContext? Find(Uid settlement) =>
        contexts.Find(context => context.SettlementEntity.hasUid && context.SettlementEntity.uid.Value == settlement);

    public SettlementBotContext? Remove(Uid settlement)
    {
        var found = Find(settlement);
        if (found is not null) contexts.Remove(found);
        return found;
    }
}
