namespace Tilewake.Settlements;

public interface IRaidOrders
{
    /// <summary>The settlement that a unit is to attack; Uid.Empty if it is on no raid.</summary>
    Uid GetEnemy(GameEntity unit);

    /// <summary>
    /// Whether one settlement may begin a fight with the other: neither has peace. One without people is never spared.
    /// </summary>
    bool MayFight(Uid home, Uid other);

    /// <summary>Whether nobody of the settlement is alive; boats don't count.</summary>
    bool IsEmpty(Uid settlement);
}
