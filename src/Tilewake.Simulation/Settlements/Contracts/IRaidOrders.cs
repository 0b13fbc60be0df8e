namespace Tilewake.Settlements;

public interface IRaidOrders
{
    /// <summary>The settlement that a unit is to attack; Uid.Empty if it is on no raid.</summary>
    Uid GetEnemy(GameEntity unit);
}
