/*
 * Keeps component indices as bits of two words, Low for 0 to 63 and High for 64 to 127. The value
 * is immutable: With and Without return a changed copy, which the caller must store. Entity uses
 * CountBelow to find a component's place in its sorted array, so the set and that array must
 * change together.
 */
namespace Loom.Entities;

/// <summary>A set of component indices below <see cref="Size"/> (a bit set).</summary>
public readonly record struct ComponentSet(ulong Low, ulong High)
{
    public const int Size = 128;

    public static ComponentSet Of(params ReadOnlySpan<int> indices)
    {
        var set = default(ComponentSet);
        foreach (int index in indices) set = set.With(index);
        return set;
    }

    public bool IsEmpty => (Low | High) == 0;
    public int Count => BitOperations.PopCount(Low) + BitOperations.PopCount(High);

    /// <summary>The lowest index of a set that is not empty.</summary>
    public int First => Low != 0 ? BitOperations.TrailingZeroCount(Low) : 64 + BitOperations.TrailingZeroCount(High);

    /// <summary>How many lower indices the set has.</summary>
    public int CountBelow(int index) => index < 64
        ? BitOperations.PopCount(Low & (1ul << index) - 1)
        : BitOperations.PopCount(Low) + BitOperations.PopCount(High & (1ul << index) - 1);

    /// <summary>
    /// Shifting a ulong uses only the low six bits of the count, so index 70 reads bit 6 of High
    /// without a subtraction. The range isn't checked: 130 would read the bit of 66.
    /// </summary>
    public bool Has(int index) => ((index < 64 ? Low : High) >> index & 1) != 0;
    public ComponentSet With(int index) => index < 64 ? this with { Low = Low | 1ul << index } : this with { High = High | 1ul << index };
    public ComponentSet Without(int index) =>
        index < 64 ? this with { Low = Low & ~(1ul << index) } : this with { High = High & ~(1ul << index) };
    public bool Overlaps(ComponentSet other) => (Low & other.Low | High & other.High) != 0;
    public bool Contains(ComponentSet other) => (Low & other.Low) == other.Low && (High & other.High) == other.High;
    public static ComponentSet operator |(ComponentSet a, ComponentSet b) => new(a.Low | b.Low, a.High | b.High);
}
