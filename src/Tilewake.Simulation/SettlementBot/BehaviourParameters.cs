namespace Tilewake.SettlementBot;

/// <summary>How warlike, collecting and trading a settlement, a type of building or a type of unit is.</summary>
public readonly record struct BehaviourParameters(float Warlike, float Collector, float Trader)
{
    public static readonly BehaviourParameters One = new(1, 1, 1);

    public Vector3 ToVector3() => new(Warlike, Collector, Trader);
    static BehaviourParameters From(Vector3 v) => new(v.X, v.Y, v.Z);

    public BehaviourParameters Normalized => From(Vector3.Normalize(ToVector3()));

    // A record prints all its properties, and Normalized would print itself again and again
    public override string ToString() => $"{nameof(BehaviourParameters)} {ToVector3()}";

    public static BehaviourParameters operator +(BehaviourParameters a, BehaviourParameters b) => From(a.ToVector3() + b.ToVector3());
    public static BehaviourParameters operator *(BehaviourParameters a, float scale) => From(a.ToVector3() * scale);
}

public static class BehaviourUtils
{
    /// <summary>
    /// How well a candidate suits a settlement, from 0 to 1. Compares the directions from the current to the desired character before and
    /// after adding the candidate: 1 when they are the same, 0 when they are opposite.
    /// </summary>
    public static float CalculateProfitability(BehaviourParameters desired, BehaviourParameters current, BehaviourParameters candidate)
    {
        var aim = desired.ToVector3();
        var now = current.ToVector3();
        var sum = now + candidate.ToVector3();
        var before = aim - now;
        var after = aim - (sum.Length() <= 1e-5f ? Vector3.Zero : Vector3.Normalize(sum));
        double lengths = Math.Sqrt((double)before.LengthSquared() * after.LengthSquared());
        return lengths < 1e-15 ? 1 : 1 - (float)(Math.Acos(Math.Clamp(Vector3.Dot(before, after) / lengths, -1, 1)) / Math.PI);
    }
}

static class BehaviourExtensions
{
    public static BehaviourParameters Sum(this IBuildingBehaviourParametersDatabase behaviours, IEnumerable<GameEntity> buildings)
    {
        var sum = BehaviourParameters.One;
        foreach (var building in buildings)
        {
            var row = behaviours.GetBehaviour(building.objectType.Value);
            sum += row.Parameters * row.CountCoeff;
        }
        return sum;
    }

    public static float Weigh(this IBuildingBehaviourParametersDatabase behaviours, SettlementBotContext context,
        BehaviourParameters current, EObjectType candidate) =>
        BehaviourUtils.CalculateProfitability(context.Behaviour, current, behaviours.GetBehaviour(candidate).Parameters);
}
