namespace Tilewake.Entities;

public enum EObjectGroup { None, Plant, Building, Unit }

public readonly record struct ObjectParametersVo(EObjectType Type, EObjectGroup Group);

/// <summary>
/// Tells whether a type of object is a plant, a building or a unit, and so which tables need a row for it. Volcanoes and places for fishing
/// are buildings here, but not for ObjectUtils.IsBuilding. No constructor can ask for this interface, since it is not registered: use the
/// static methods of the class.
/// </summary>
public interface IObjectParametersDatabase
{
    ObjectParametersVo Get(EObjectType type);
    List<EObjectType> GetBuildings();
    List<EObjectType> GetPlants();
}

public sealed class ObjectParametersDatabase : IObjectParametersDatabase
{
    readonly Dictionary<EObjectType, ObjectParametersVo> parameters =
        Enum.GetValues<EObjectType>().ToDictionary(type => type, type => new ObjectParametersVo(type, GroupOf(type)));

    public static bool IsPlant(EObjectType type) => type != EObjectType.None && (int)type < ConstantValues.UNIT_OBJECTS_SHIFT;

    public static bool IsUnit(EObjectType type) =>
        (int)type is >= ConstantValues.UNIT_OBJECTS_SHIFT and < ConstantValues.BUILDING_OBJECTS_SHIFT;

    static EObjectGroup GroupOf(EObjectType type) => type == EObjectType.None ? EObjectGroup.None
        : IsPlant(type) ? EObjectGroup.Plant : IsUnit(type) ? EObjectGroup.Unit : EObjectGroup.Building;

    public ObjectParametersVo Get(EObjectType type) => parameters.TryGetValue(type, out var found) ? found
        : throw new KeyNotFoundException($"[ObjectParametersDatabase] No parameters for type {type}");

    List<EObjectType> GetGroup(EObjectGroup group) => [.. parameters.Values.Where(p => p.Group == group).Select(p => p.Type)];
    public List<EObjectType> GetBuildings() => GetGroup(EObjectGroup.Building);
    public List<EObjectType> GetPlants() => GetGroup(EObjectGroup.Plant);
    public List<EObjectType> GetUnits() => GetGroup(EObjectGroup.Unit);
}
