namespace Tilewake.Frame;

public interface ICacheWeighted
{
    /// <summary>The item's own weight and those of all before it (the cumulative weight).</summary>
    int MaxWeight { get; }
}

public static class WeightedRandomExtension
{
    public static int GetWeightedRandomIndex<T>(this IRandomProvider randomProvider, IReadOnlyList<T> values) where T : ICacheWeighted =>
        values.IndexAt(randomProvider.Range(values[^1].MaxWeight));

    /// <param name="drawn">A number below the sum of all weights.</param>
    public static int IndexAt<T>(this IReadOnlyList<T> values, int drawn) where T : ICacheWeighted
    {
        for (int i = 0; i < values.Count; i++)
            if (drawn < values[i].MaxWeight) return i;
        return values.Count - 1;
    }

    public static T GetWeightedRandom<T>(this IRandomProvider randomProvider, IReadOnlyList<T> values) where T : ICacheWeighted =>
        values[randomProvider.GetWeightedRandomIndex(values)];
}
