namespace Tilewake.Persistence;

/// <summary>What the player owns outside of any world. Only tests ask for it; the game asks for the single parts.</summary>
public interface IProfileState
{
    IBalanceState Balance { get; }
    IDailyEnergyState DailyEnergy { get; }
    ITechnologiesState Technologies { get; }
    IUnlockToolState UnlockTool { get; }
}

public sealed class ProfileState(IBalanceState balance, ITechnologiesState technologies, IUnlockToolState unlockTool,
    IDailyEnergyState dailyEnergy) : IProfileState
{
    public IBalanceState Balance => balance;
    public IDailyEnergyState DailyEnergy => dailyEnergy;
    public ITechnologiesState Technologies => technologies;
    public IUnlockToolState UnlockTool => unlockTool;
}
