using Tilewake.Frame;

namespace Tilewake.Debugging;

/// <summary>Marks systems that only run in a debug build.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DebugSystemAttribute : Attribute;

public sealed record DebugStartEnergy(bool IsEnabled = false, int Energy = 0);

public sealed record DebugStartCoins(bool IsEnabled = false, int Coins = 0);

/// <summary>How a debug build begins each world.</summary>
public interface IDebugSettingsDatabase
{
    /// <summary>If false, the tutorial counts as done.</summary>
    bool EnableTutorial { get; }

    /// <summary>Begins the tutorial with every world.</summary>
    bool AlwaysStartTutorial { get; }

    /// <summary>All units are always hungry.</summary>
    bool AllEnemiesSpawnHunger { get; }

    DebugStartEnergy DebugStartEnergy { get; }
    DebugStartCoins DebugStartCoins { get; }
    bool ResetCollectedEnergy { get; }
}

public sealed record DebugSettingsDatabase(bool EnableTutorial, bool AlwaysStartTutorial, bool AllEnemiesSpawnHunger,
    DebugStartEnergy DebugStartEnergy, DebugStartCoins DebugStartCoins, bool ResetCollectedEnergy) : IDebugSettingsDatabase, ITable
{
    public void Check(TableCheck check)
    {
        check.That(DebugStartEnergy.Energy >= 0, "debugStartEnergy", "must not be negative");
        check.That(DebugStartCoins.Coins >= 0, "debugStartCoins", "must not be negative");
    }
}
