namespace Tilewake.Settlements;

public interface IRaidOrders
{
    /// <summary>The settlement that a unit is to attack; Uid.Empty if it is on no raid.</summary>
    Uid GetEnemy(GameEntity unit);

    /// <summary>Whether one settlement may raid the other: neither has peace. One without people is never spared.</summary>
    bool MayFight(Uid home, Uid other);

    /// <summary>
    /// Whether soldiers of two settlements who meet fight without an order. They don't if one settlement is much weaker: it would die out,
    /// since nothing limits such fights.
    /// </summary>
    bool MaySkirmish(Uid home, Uid other);

    /// <summary>Against a weaker settlement only as many set out as it can fight off.</summary>
    int MostRaiders(Uid home, Uid enemy);
}
