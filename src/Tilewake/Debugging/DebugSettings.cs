using Tilewake.Frame;

namespace Tilewake.Debugging;

/// <summary>Only a debug build has this system.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DebugSystemAttribute : Attribute;

public sealed record DebugStartEnergy(bool IsEnabled = false, int Energy = 0);

public sealed record DebugStartCoins(bool IsEnabled = false, int Coins = 0);

/// <summary>How a debug build begins each world.</summary>
public interface IDebugSettingsDatabase
{
    /// <summary>Without it the tour counts as taken.</summary>
    bool EnableTutorial { get; }

    /// <summary>Begins the tour with every world.</summary>
    bool AlwaysStartTutorial { get; }

    /// <summary>Nobody ever has anything in his belly.</summary>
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
