namespace Tilewake.Foundation;

/// <summary>
/// Random numbers (xorshift) from a seed of their own, so that the result of parallel work does not depend on the order of the threads.
/// </summary>
public struct RandomGenerator
{
    uint state;

    public RandomGenerator(uint seed)
    {
        // After 0 only zeros would follow
        state = seed == 0 ? 0x9E3779B9 : seed;
        NextUInt();
    }

    /// <summary>
    /// A generator for one of many items. Its seed is a hash (Wang hash), so neighbouring indices have nothing in common.
    /// </summary>
    public static RandomGenerator FromIndex(uint seed, uint index)
    {
        uint n = seed + index + 62;
        n = n ^ 61 ^ n >> 16;
        n *= 9;
        n ^= n >> 4;
        n *= 668265261;
        return new(n ^ n >> 15);
    }

    public uint NextUInt()
    {
        uint value = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return value;
    }

    public uint Next(uint max) => (uint)((ulong)NextUInt() * max >> 32);
    public int NextInt(int min, int max) => min + (int)Next((uint)(max - min));

    /// <summary>From 0 to 1, both of which occur.</summary>
    public float NextFloat() => (NextUInt() >> 8) / 16777215f;

    public float Between(float from, float to) => float.Lerp(from, to, NextFloat());

    /// <summary>From 0 up to, not including, 1.</summary>
    public double NextDouble() => ((ulong)NextUInt() << 20 ^ NextUInt()) * (1.0 / (1ul << 52));
}
