namespace Tilewake.Frame;

/// <summary>Draws all random numbers of the simulation. The same seed gives the same game again, whatever machine it runs on.</summary>
public sealed class LoomRandomProvider(uint seed) : IRandomProvider
{
    RandomGenerator generator = RandomGenerator.FromIndex(seed, 0);

    public float Value => generator.NextFloat();
    public int Range(int min, int max) => max <= min ? min : min + (int)generator.Next((uint)(max - min));
    public int Range(int max) => Range(0, max);
    public short Range(short max) => (short)Range(0, max);
    public float Range(float min, float max) => min + (max - min) * generator.NextFloat();
    public float Range(float max) => Range(0, max);

    public Vector2 GetVector2()
    {
        // By trial (rejection sampling), since sine and cosine are not the same on every machine
        while (true)
        {
            float x = Range(-1f, 1f), y = Range(-1f, 1f);
            if (x * x + y * y <= 1) return new(x, y);
        }
    }
}

public sealed class LoomSeedProvider(IRandomProvider random) : ISeedProvider
{
    public int Seed => random.Range(int.MinValue, int.MaxValue);
}
