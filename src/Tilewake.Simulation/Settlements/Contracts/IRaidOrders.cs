namespace Tilewake.Settlements;

public interface IRaidOrders
{
    /// <summary>The settlement that a unit is to attack; Uid.Empty if it is on no raid.</summary>
    Uid GetEnemy(GameEntity unit);

    /// <summary>
    /// Whether one settlement may begin a fight with the other: both are of similar size and have no peace. An empty one is never spared.
    /// </summary>
    bool MayFight(Uid home, Uid other);
}
