using Tilewake.Frame;

namespace Tilewake.Progression;

/// <param name="MinEnergy">
/// The energy in a bubble is chosen at random from this up to below <paramref name="MaxEnergy"/>. The other pairs work the same way.
/// </param>
/// <param name="MinSpawnTimeS">Seconds between two bubbles.</param>
/// <param name="MinDespawnTimeS">Seconds that a bubble waits to be collected.</param>
/// <param name="Limit">Bubbles that can be collected in a day.</param>
public sealed record DailyEnergySettings(EEraType Era, int MinEnergy, int MaxEnergy, int MinSpawnTimeS, int MaxSpawnTimeS,
    int MinDespawnTimeS, int MaxDespawnTimeS, int Limit);

public interface IDailyEnergyDatabase
{
    DailyEnergySettings Get(EEraType era);
}

public sealed record DailyEnergyTable(DailyEnergySettings[] Settings) : IDailyEnergyDatabase, ITable
{
    public DailyEnergySettings Get(EEraType era)
    {
        foreach (var row in Settings)
            if (row.Era == era) return row;
        throw new KeyNotFoundException($"[DailyEnergyDatabase] No settings for era {era}");
    }

    public void Check(TableCheck check)
    {
        check.Rows(Settings, s => s.Era);
        foreach (var row in Settings)
            check.That(row is { MinEnergy: > 0, MinSpawnTimeS: > 0, MinDespawnTimeS: > 0, Limit: > 0 }, $"settings: {row.Era}",
                "needs values above 0");
    }
}
