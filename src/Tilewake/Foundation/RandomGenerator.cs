namespace Tilewake.Foundation;

/// <summary>A small row of random numbers of its own, for work that must not depend on who else draws. 0 as a seed would give only zeros.</summary>
public struct RandomGenerator(uint seed)
{
    uint state = seed == 0 ? 0x6E624EB7 : seed;

    /// <summary>A generator for one of many items; neighbouring indices have nothing in common.</summary>
    public static RandomGenerator FromIndex(uint seed, uint index)
    {
        uint n = seed ^ (index + 62) * 0x9E3779B9;
        n = (n ^ n >> 16) * 0x85EBCA6B;
        n = (n ^ n >> 13) * 0xC2B2AE35;
        return new(n ^ n >> 16);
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
    public float NextFloat() => (NextUInt() >> 8) * (1f / 16777215);
    public double NextDouble() => ((ulong)NextUInt() << 20 ^ NextUInt()) * (1.0 / (1ul << 52));
    public bool NextBool() => (NextUInt() & 1) == 1;
}
