using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>Where one kind of land ends and the next begins, by the height that the noise gives, and how much grows there.</summary>
/// <param name="NoiseShowHigher">Where snow begins: "Show" is an old misspelling.</param>
/// <param name="RatioSand">There is one patch of sand for this many tiles.</param>
/// <param name="ForestPlantsRatio">The chance of a small plant on a tile of grass. FirstPlants.cs makes it lower in forests.</param>
public sealed record GenerationSettings(double NoiseMiddleOceanHigher, double NoiseShallowWaterHigher, double NoisePlainHigher,
    double NoiseForestHigher, double NoiseHillHigher, double NoiseRockHigher, double NoiseShowHigher, double RatioSand,
    double ForestPlantsRatio, double SandPlantsRatio);

public interface IGenerationSettingsDatabase
{
    GenerationSettings Settings { get; }
}

public sealed record GenerationTable(GenerationSettings Settings) : IGenerationSettingsDatabase, ITable
{
    public void Check(TableCheck check)
    {
        double[] heights =
        [
            Settings.NoiseMiddleOceanHigher, Settings.NoiseShallowWaterHigher, Settings.NoisePlainHigher, Settings.NoiseForestHigher,
            Settings.NoiseHillHigher, Settings.NoiseRockHigher, Settings.NoiseShowHigher,
        ];
        check.That(heights.Zip(heights.Skip(1)).All(pair => pair.First < pair.Second), "settings",
            "each height must lie above the one before it");
        check.That(Settings.RatioSand > 0, "settings.ratioSand", "must be greater than 0");
    }
}
