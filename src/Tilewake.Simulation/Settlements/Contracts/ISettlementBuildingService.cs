namespace Tilewake.Settlements;

public enum EBuildingGroup { Static, UnitProduce, ResourceProduce }

public interface ISettlementBuildingService
{
    /// <summary>False when the settlement may have only one building of the type and has it already.</summary>
    bool CanBuild(Uid settlement, EObjectType type);

    void GetBuildings(Uid settlement, EObjectType type, List<GameEntity> buildings);

    /// <summary>Whether the building is unfinished and no worker can reach it. Then others are built as if it did not exist.</summary>
    bool IsAbandoned(GameEntity building);

    /// <summary>Its unfinished buildings, without abandoned ones.</summary>
    List<GameEntity> GetBuildingsForConstruction(Uid settlement);

    Vector2Short? GetPositionForBuilding(Uid settlement, EObjectType type, Vector2Short builderPosition);

    /// <summary>The number of buildings for construction.</summary>
    int GetNotCompletedBuildingCount(Uid settlement);

    void AddBuilding(SettlementEntity settlement, GameEntity building);
    void RemoveBuilding(SettlementEntity settlement, GameEntity building);
}

/// <summary>The buildings of each settlement, without a search through the world.</summary>
public interface ISettlementBuildingGroupCache
{
    void Add(Uid settlement, GameEntity building);
    void Remove(Uid settlement, GameEntity building);
    HashSet<GameEntity> GetBuildingsGroup(Uid settlement, EBuildingGroup group);
    HashSet<GameEntity> GetBuildings(Uid settlement);

    /// <summary>Its warehouses, or its main hut as long as it has none.</summary>
    IEnumerable<GameEntity> GetWarehouse(Uid settlement);
}
