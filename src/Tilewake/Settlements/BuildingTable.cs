/*
 * Answers which tiles a building type covers from a lookup that is built once with the table, and
 * lets Check report the types for which GetPlacementArea would throw.
 */
namespace Tilewake.Settlements;

/// <param name="Area">The tiles that it covers, counted from the tile that it is placed on.</param>
public sealed record BuildingParametersVo(EObjectType Type, short[] Area);

public interface IBuildingParametersDatabase
{
    RectPoints GetPlacementArea(EObjectType type);
}

public sealed record BuildingTable(BuildingParametersVo[] Buildings) : IBuildingParametersDatabase, ITable
{
    /// <summary>
    /// Each Area needs at least four numbers. A shorter one, or two rows of one type, throws as
    /// soon as the table is made.
    /// </summary>
    readonly Dictionary<EObjectType, RectPoints> areas = Buildings.ToDictionary(b => b.Type, b => new RectPoints(b.Area[0], b.Area[1], b.Area[2], b.Area[3]));

    public RectPoints GetPlacementArea(EObjectType type) => areas.TryGetValue(type, out var area) ? area
        : throw new KeyNotFoundException($"[BuildingParametersDatabase] No building parameters for {type}");

    public void Check(TableCheck check)
    {
        foreach (var type in Enum.GetValues<EObjectType>().Where(t => (int)t >= ConstantValues.BUILDING_OBJECTS_SHIFT)) check.That(areas.ContainsKey(type), "buildings", $"has no row for {type}");
    }
}
