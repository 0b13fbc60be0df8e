namespace Tilewake.Living;

public interface IConsumeFoodService
{
    /// <summary>Eats out of a plant, a corpse or a store, as much as the eater lacks.</summary>
    int ConsumeFood(Uid consumer, Uid holder, int amount);
}

public sealed class ConsumeFoodService(GameContext game, IItemService items, IPlagueService plague) : IConsumeFoodService
{
    public int ConsumeFood(Uid consumer, Uid holder, int amount)
    {
        if (game.GetEntityWithUid(consumer) is not { } eater) return 0;
        int wanted = Math.Min(amount, eater.maxHunger.Value - eater.hunger.Value);
        int eaten = items.ConsumeItem(holder, new(EItemType.Wheat, wanted));
        // Plants and stores hold wheat, corpses meat
        if (eaten == 0) eaten = items.ConsumeItem(holder, new(EItemType.Meat, wanted));
        if (eaten <= 0) return 0;
        plague.Spread(consumer, holder);
        eater.ReplaceHunger(eater.hunger.Value + eaten);
        return eaten;
    }
}
