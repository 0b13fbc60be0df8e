using System.Text.Json.Serialization;
using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

public enum EUnitEatingType { Predator, Herbivoros }

/// <param name="Speed">Tiles a second.</param>
/// <param name="Hungry">How much food the unit can hold.</param>
public sealed record UnitLevelParametersVo(float Speed, int Hungry, int ConsumedFood = 0);

/// <param name="Looks">
/// The names of its sprites. With several names, such as a brown and a white pig, each unit gets one of them. "{level}" stands for the
/// level of the unit.
/// </param>
/// <param name="Consumes">What it eats. A unit that eats nothing is never hungry.</param>
/// <param name="MinIdleTime">Seconds that it stands around at least.</param>
public sealed record UnitSettingVo(EObjectType Type, EUnitType UnitType, EUnitEatingType EatingType, ENameConfig NameConfigType,
    EMoveType MoveType, ERaceType Race, int MinIdleTime, int MaxIdleTime, string[] Looks, EObjectType[] Consumes,
    UnitLevelParametersVo[] Levels)
{
    [JsonIgnore] public bool IsBoat => MoveType == EMoveType.Nautical;
    [JsonIgnore] public bool Eats => Consumes.Length > 0;
}

/// <param name="MinSpawnInterval">Seconds until another one may come out of the woods.</param>
public sealed record AnimalSpawnSettingsVo(EObjectType AnimalType, int WorldLimit, int MinSpawnInterval, int MaxSpawnInterval);

public interface IUnitSettingsDatabase
{
    UnitSettingVo Get(EObjectType type);
    UnitLevelParametersVo GetParameters(EObjectType type, int level);
}

public interface IUnitMayConsumedDatabase
{
    bool CanConsume(EObjectType consumer, EObjectType consumed);
}

public interface IUnitRaceDatabase
{
    ERaceType GetRace(EObjectType type);
}

public interface IAnimalsSpawnDatabase
{
    AnimalSpawnSettingsVo[] AnimalSpawnSettings { get; }
}

public sealed record UnitTable(UnitSettingVo[] Units, AnimalSpawnSettingsVo[] AnimalSpawnSettings)
    : IUnitSettingsDatabase, IUnitMayConsumedDatabase, IUnitRaceDatabase, IAnimalsSpawnDatabase, ITable
{
    public UnitSettingVo Get(EObjectType type) => Units[(int)type - ConstantValues.UNIT_OBJECTS_SHIFT];

    public UnitLevelParametersVo GetParameters(EObjectType type, int level) => Get(type).Levels[level];
    public bool CanConsume(EObjectType consumer, EObjectType consumed) => Get(consumer).Consumes.Contains(consumed);
    public ERaceType GetRace(EObjectType type) => Get(type).Race;

    public void Check(TableCheck check)
    {
        check.Rows(Units, unit => unit.Type, check.Objects.GetUnits());
        foreach (var unit in Units)
        {
            check.That(unit.Looks.Length > 0 && unit.Levels.Length > 0, $"{unit.Type}", "needs at least one look and one level");
            foreach (string look in unit.Looks)
                for (int level = 0; level < unit.Levels.Length; level++)
                    check.Sprite(look.Replace("{level}", level.ToString()) + "/walk-side", $"{unit.Type}.looks");
            foreach (string look in unit.Looks.Take(1))
                check.FarSprite(look.Split('/')[0], $"{unit.Type}.looks", isDot: !unit.IsBoat);
            check.That(unit.Levels.All(l => l.Hungry > 0 && l.Speed > 0), $"{unit.Type}.levels", "speed and hungry must be greater than 0");
            foreach (var food in unit.Consumes) CheckFood(check, unit, food);
            if (unit.Race != ERaceType.None) CheckVillager(check, unit);
        }
    }

    // Plants are eaten for their Wheat and units for their Meat, which ItemTable checks
    static void CheckFood(TableCheck check, UnitSettingVo unit, EObjectType food)
    {
        if (ObjectParametersDatabase.IsUnit(food)) return;
        bool isPlant = ObjectParametersDatabase.IsPlant(food);
        check.That(isPlant, $"{unit.Type}.consumes", $"names {food}, but only plants and units can be eaten: take it out");
        check.That(!isPlant || check.Other<ItemTable>()?.GetItemWithType(food, EItemType.Wheat).amount != 0, $"{unit.Type}.consumes",
            $"names {food}, which has no Wheat to eat: take it out, or add Wheat to its row in startItems of assets/tables/items.json");
    }

    void CheckVillager(TableCheck check, UnitSettingVo unit)
    {
        check.That(check.Other<BuildingTable>()?.FindBuilding(unit.Type, 0).BuildingType != EObjectType.None, $"{unit.Type}",
            "comes out of no building: add it to the units of one in assets/tables/buildings.json");
        if (unit.IsBoat) return;
        foreach (var hunter in Units.Where(hunter => hunter.Consumes.Contains(EObjectType.Human)))
            check.That(hunter.Consumes.Contains(unit.Type), $"{hunter.Type}.consumes", $"names Human but not {unit.Type}: add it");
    }
}
