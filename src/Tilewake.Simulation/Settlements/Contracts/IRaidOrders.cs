namespace Tilewake.Settlements;

public interface IRaidOrders
{
    /// <summary>The settlement that a unit is to attack; Uid.Empty if it is on no raid.</summary>
    Uid GetEnemy(GameEntity unit);

    /// <summary>Whether one settlement may raid the other now: neither has peace. That of the other ends with its people.</summary>
    bool MayRaid(Uid home, Uid other);

    /// <summary>
    /// Whether soldiers may attack people of the other settlement whom they meet, without a raid. They may not while either has peace, nor
    /// if one settlement is much weaker: it would die out, since nothing limits such fights.
    /// </summary>
    bool MaySkirmish(Uid home, Uid other);

    /// <summary>How strong a raid may be. Against a much weaker settlement, or a newcomer, only so few set out that it survives.</summary>
    float MostStrength(Uid home, Uid enemy);
}
