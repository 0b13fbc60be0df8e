namespace Tilewake.Entities;

/// <summary>
/// Tells buildings apart, by the ranges of their numbers in EObjectType. Volcanoes and places for fishing count as environment here. But they
/// are placed like buildings, so their entities have a BuildingComponent, the tables have rows for them among the buildings, and
/// ObjectParametersDatabase counts them there, too.
/// </summary>
public static class ObjectUtils
{
    static bool In(EObjectType type, int from, int to) => (int)type >= from && (int)type < to;

    /// <summary>Whether villages or zombies have such buildings. False for a volcano, whose entity has isBuilding.</summary>
    public static bool IsBuilding(this EObjectType type) => type.IsBuildingNotTile() || type.IsBuildingTile();
    public static bool IsBuildingNotTile(this EObjectType type) =>
        In(type, ConstantValues.BUILDING_OBJECTS_SHIFT, ConstantValues.ENVIRONMENT_OBJECTS_SHIFT);
    public static bool IsEnvironment(this EObjectType type) =>
        In(type, ConstantValues.ENVIRONMENT_OBJECTS_SHIFT, ConstantValues.BUILDING_TILE_FLOOR_SHIFT);
    public static bool IsBuildingTile(this EObjectType type) => type.IsBuildingFloorTile() || type.IsBuildingWallTile();
    public static bool IsBuildingFloorTile(this EObjectType type) =>
        In(type, ConstantValues.BUILDING_TILE_FLOOR_SHIFT, ConstantValues.BUILDING_TILE_WALL_SHIFT);
    public static bool IsBuildingWallTile(this EObjectType type) =>
        In(type, ConstantValues.BUILDING_TILE_WALL_SHIFT, ConstantValues.LAST_INDEX_SHIFT);
}
