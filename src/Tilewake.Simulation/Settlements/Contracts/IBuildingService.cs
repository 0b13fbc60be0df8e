namespace Tilewake.Settlements;

public interface IBuildingService
{
    bool CanUpgrade(GameEntity building);

    /// <summary>Whether a settlement may have only one of the type.</summary>
    bool IsUnique(EObjectType type);

    void CompleteBuilding(GameEntity building);
    void InitializeBuilding(GameEntity building, int level, bool isCompleted);

    /// <summary>Begins the work for the next level.</summary>
    void UpgradeBuilding(GameEntity building);
}

/// <summary>Not in use: only HasResourcesForBuildTask asks for it, and no tree has that task.</summary>
public interface IBuildingResourceService
{
    bool HasResourcesForBuilding(Uid holder, EObjectType type, int level);
    List<ItemVo> NeededItemsForBuilding(Uid holder, EObjectType type, int level);
}

public interface IPlaceInObjectService
{
    /// <returns>False when there is no room inside.</returns>
    bool PlaceInside(Uid insideEntityUid, GameEntity entity);
}

public interface IBuildingUpgradeDatabase
{
    /// <summary>What a level costs.</summary>
    ItemVo[] GetItems(EObjectType type, int level);

    /// <summary>What must be true of a settlement before it begins a level.</summary>
    RuleDataVo[] GetRules(EObjectType type, int level);

    bool IsUnique(EObjectType type);
}
