/*
 * Generates the ground of a new map from a seed, as one tile type per tile, row by row.
 * ConfigureMap must come first: it sets the size, seeds the random numbers and builds two height
 * fields. GenerateMap then turns the difference of the fields into bands of land and scatters sand
 * over the plains. All draws come from one random sequence, so their order decides what a seed
 * yields. Clear lets go of the fields, but the finished map can still be read.
 */
using Serilog;
using Tilewake.Frame;

namespace Tilewake.World;

public interface IMapGeneratorProvider
{
    int Width { get; }
    int Height { get; }

    /// <summary>The land as it was generated last.</summary>
    ETileType[] Map { get; }

    void ConfigureMap(ISeedProvider seedProvider, int width, int height);
    ETileType[] GenerateMap();

    /// <summary>The next seed from the map's own random numbers, for the plants on it.</summary>
    uint NextSeed();

    void Clear();
}

/// <summary>
/// Islands: the difference of two height fields (heightmaps), sunk towards the rim of the map and cut into bands of land.
/// </summary>
public sealed class MapGeneratorProvider(IGenerationSettingsDatabase database) : IMapGeneratorProvider
{
    const int FirstStep = 32;

    readonly GenerationSettings settings = database.Settings;
    SampleGenerator? first, second;
    RandomGenerator random;

    public int Width { get; private set; }
    public int Height { get; private set; }
    public ETileType[] Map { get; private set; } = [];

    public uint NextSeed() => random.NextUInt();

    public void ConfigureMap(ISeedProvider seedProvider, int width, int height)
    {
        (Width, Height) = (width, height);
        int seed = seedProvider.Seed;
        Log.Information("[MapGeneratorProvider] Seed: {Seed}", seed);
        random = new((uint)seed);
        // Each field draws several seeds through NextSeed while it is built, so swapping these two
        // lines or drawing a number in between changes the map that a seed gives. The fields wrap
        // coordinates with a bit mask, hence width and height must be powers of two.
        first = new(width, height, FirstStep, NextSeed);
        second = new(width, height, FirstStep, NextSeed);
    }

    public ETileType[] GenerateMap()
    {
        if (first is null || second is null) throw new InvalidOperationException("[MapGeneratorProvider] Configure the map first");
        Map = new ETileType[Width * Height];
        for (int i = 0; i < Map.Length; i++)
        {
            // Both x and y run from 1 at one edge through 0 in the middle to 1 at the other. The
            // high power keeps the rim narrow: at 0.5 it is about 0.00002, at 0.9 about 0.19 and
            // at the edge 1.
            double x = Math.Abs(2.0 * (i % Width) / (Width - 1) - 1), y = Math.Abs(2.0 * (i / Width) / (Height - 1) - 1),
                rim = Math.Pow(Math.Max(x, y), 16);
            // Where the fields are equal the height is -1, the lowest value before the rim is
            // taken off. The rim then costs about 3.7 at 0.9 and 20 at the edge, which pushes the
            // edge down into the sea.
            Map[i] = Band(3 * Math.Abs(first[i] - second[i]) - 1 - 20 * rim);
        }
        // The division gives a double, so the number of patches is rounded up: 1000 tiles with a
        // ratio of 300 get 4 patches. GenerationTable.Check demands a ratio above 0.
        for (int patch = 0; patch < Map.Length / settings.RatioSand; patch++) Sand();
        return Map;
    }

    /// <summary>
    /// Tests from the highest limit down, so the first match wins. This relies on the rising order
    /// that GenerationTable.Check demands. A height equal to a limit falls into the band below it.
    /// </summary>
    ETileType Band(double height) =>
        height > settings.NoiseShowHigher ? ETileType.SnowRock
        : height > settings.NoiseRockHigher ? ETileType.Rock
        : height > settings.NoiseHillHigher ? ETileType.Hill
        : height > settings.NoiseForestHigher ? ETileType.Forest
        : height > settings.NoisePlainHigher ? ETileType.Plain
        : height > settings.NoiseShallowWaterHigher ? ETileType.ShallowWater
        : height > settings.NoiseMiddleOceanHigher ? ETileType.Ocean : ETileType.DeepOcean;

    // A loose heap of small squares of sand, which replaces only plain land
    void Sand()
    {
        int draw(int max) => random.NextInt(0, max);
        int patchX = draw(Width), patchY = draw(Height);
        for (int heap = 0; heap < 10; heap++)
        {
            int heapX = patchX + draw(21) - 10, heapY = patchY + draw(21) - 10;
            for (int stamp = 0; stamp < 100; stamp++)
            {
                // The difference of two draws is most often near 0, so the squares crowd around
                // the middle of the heap and thin out outwards.
                int x = heapX + draw(5) - draw(5), y = heapY + draw(5) - draw(5);
                // Each stamp covers 3 by 3 tiles, cut off at the edges of the map, since a heap
                // may lie partly or wholly outside.
                for (int ty = Math.Max(0, y - 1); ty <= Math.Min(Height - 1, y + 1); ty++)
                    for (int tx = Math.Max(0, x - 1); tx <= Math.Min(Width - 1, x + 1); tx++)
                        if (Map[tx + ty * Width] == ETileType.Plain) Map[tx + ty * Width] = ETileType.Sand;
            }
        }
    }

    /// <summary>
    /// After this GenerateMap throws until ConfigureMap is called again. Map, the size and the
    /// random numbers stay, so NextSeed goes on with the same sequence.
    /// </summary>
    public void Clear() => first = second = null;
}
