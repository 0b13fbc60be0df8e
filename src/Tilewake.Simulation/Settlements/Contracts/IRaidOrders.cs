namespace Tilewake.Settlements;

public interface IRaidOrders
{
    /// <summary>The settlement that a unit is to attack; Uid.Empty if it is on no raid.</summary>
    Uid GetEnemy(GameEntity unit);

    /// <summary>
    /// Whether one settlement may raid the other now. It may not while either has peace after its founding or after a raid, but the other's
    /// peace ends when all its people have died.
    /// </summary>
    bool MayRaid(Uid home, Uid other);

    /// <summary>
    /// Whether soldiers may attack people of the other settlement whom they meet, without a raid. They may not while either has peace, nor
    /// if one settlement is much weaker: it would die out, since any number of soldiers may join such a fight.
    /// </summary>
    bool MaySkirmish(Uid home, Uid other);

    /// <summary>
    /// How strong all raiders together may be; infinite if nothing limits the raid. The limit helps weak settlements to survive, and spares
    /// newcomers and their older neighbours.
    /// </summary>
    float MostStrength(Uid home, Uid enemy);
}
