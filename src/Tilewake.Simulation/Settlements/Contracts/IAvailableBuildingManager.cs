namespace Tilewake.Settlements;

/// <summary>The buildings that villages know, in the order in which they were learned.</summary>
public interface IAvailableBuildingManager
{
    void AddAvailableBuilding(EObjectType type, int level);
    bool IsUpgradeAvailable(EObjectType type, int level);
    IReadOnlyList<AvailableBuilding> GetAvailableTechnologies(ERaceType race);
}

/// <param name="Level">The highest known level.</param>
public readonly record struct AvailableBuilding(EObjectType Type, int Level);
