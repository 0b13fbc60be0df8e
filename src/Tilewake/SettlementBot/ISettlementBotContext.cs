namespace Tilewake.SettlementBot;

/// <summary>What the mind of a settlement keeps for it.</summary>
public interface ISettlementBotContext
{
    IReserveItemsAction FoodReserve { get; }
}

/// <summary>Goods that are set aside for a purpose.</summary>
public interface IReserveItemsAction
{
    /// <summary>Takes out as much as there is, up to an amount.</summary>
    ItemVo ConsumeReserved(EItemType type, int amount);
}

public interface ISettlementBotContextsHolder
{
    ISettlementBotContext? Find(Uid settlement);
}
