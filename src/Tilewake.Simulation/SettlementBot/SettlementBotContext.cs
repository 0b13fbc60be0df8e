namespace Tilewake.SettlementBot;

/// <summary>
/// The mind of one settlement: its desired character, its goods and its work. It is not saved: a loaded settlement plans anew.
/// </summary>
public sealed class SettlementBotContext
{
    int lastWorkId;

    public SettlementBotContext(SettlementEntity settlement)
    {
        SettlementEntity = settlement;
        FoodReserve = this.AddReserve();
    }

    public BehaviourParameters Behaviour { get; set; } = BehaviourParameters.One.Normalized;
    public SettlementEntity SettlementEntity { get; }

    /// <summary>Goods that are not reserved.</summary>
    public List<ItemVo> AvailableItems { get; } = [];

    /// <summary>What all reservations together still lack.</summary>
    public List<RequiredItems> RequiredItems { get; } = [];

    /// <summary>The workers that collect each item at the moment.</summary>
    public Dictionary<EItemType, HashSet<GameEntity>> ItemsCollectors { get; } = [];

    /// <summary>The oldest first.</summary>
    public List<ReserveItemsAction> ReserveItemsActions { get; } = [];

    public List<IWorkAction> WorkActions { get; } = [];

    /// <summary>
    /// The oldest reservation, so it gets its goods before all others. Only the food for a new child can come before it (see
    /// <see cref="FoodBufferBotProcessor"/>).
    /// </summary>
    public ReserveItemsAction FoodReserve { get; }

    /// <summary>
    /// Whether somebody starves: then no food is spent on new children. Never true in a village that has lost most of its workers, since
    /// without children it would die out.
    /// </summary>
    public bool HasFamine { get; set; }

    /// <summary>Game time since which the store has held enough food for another child without a break. A birth begins it anew.</summary>
    public float HasPlentySince { get; set; }

    /// <summary>
    /// Types of buildings for which no place was found. They are planned again at this game time, or when the settlement has grown to this
    /// area.
    /// </summary>
    public Dictionary<EObjectType, (float Time, int Area)> WithoutPlace { get; } = [];

    /// <summary>Types whose next level lacks goods that nobody brings, and the game time at which it is planned again.</summary>
    public Dictionary<EObjectType, float> WithoutGoods { get; } = [];

    /// <summary>Items of which there is none far and wide, and the game time until which nobody is sent for them.</summary>
    public Dictionary<EItemType, float> NotFound { get; } = [];

    /// <summary>Raids from which the warriors have not come home yet.</summary>
    public List<Raid> Raids { get; } = [];

    /// <summary>Settlements that it has decided not to attack, and the game time until which it does not think of them again.</summary>
    public Dictionary<Uid, float> Spared { get; } = [];

    /// <summary>Whether this item was looked for a moment ago, and there is none far and wide.</summary>
    public bool IsNotFound(EItemType type, float now) => now < NotFound.GetValueOrDefault(type);

    /// <summary>Whether the next level of this type waits for goods that nobody brings.</summary>
    public bool LacksGoods(EObjectType type, float now) => now < WithoutGoods.GetValueOrDefault(type);

    public int GetNextWorkId() => ++lastWorkId;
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
    public SettlementBotContext? Find(Uid settlement)
    {
        foreach (var context in contexts)
            if (context.SettlementEntity.hasUid && context.SettlementEntity.uid.Value == settlement) return context;
        return null;
    }

    public SettlementBotContext? Remove(Uid settlement)
    {
        var found = Find(settlement);
        if (found is not null) contexts.Remove(found);
        return found;
    }
}
