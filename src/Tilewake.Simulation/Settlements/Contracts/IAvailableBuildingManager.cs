namespace Tilewake.Settlements;

/// <summary>What villages know how to build, in the order in which it was learned.</summary>
public interface IAvailableBuildingManager
{
    void AddAvailableBuilding(EObjectType type, int level);
    bool IsUpgradeAvailable(EObjectType type, int level);
    IReadOnlyList<AvailableBuilding> GetAvailableTechnologies(ERaceType race);
}

/// <param name="Level">The highest one.</param>
public readonly record struct AvailableBuilding(EObjectType Type, int Level);
