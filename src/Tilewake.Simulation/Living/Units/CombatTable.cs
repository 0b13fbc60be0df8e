using System.Text.Json.Serialization;
using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.Living;

public enum EAttackType { None, Melee, Range }

/// <summary>What a unit is seen fighting with. Without a weapon it leaps at its enemy.</summary>
public enum EWeapon { None, Blade, Bow }

/// <param name="DistanceSqr">How far an attack reaches, squared.</param>
/// <param name="RangeView">The side of the square that the unit or building sees, in tiles.</param>
/// <param name="AttackOffset">How far above the unit its arrow starts.</param>
public sealed record CombatLevelSettings(EAttackType Type, float DistanceSqr, int Damage, int Health, short RangeView,
    float AttackOffset = 0);

/// <param name="Weapon">Buildings have none.</param>
public sealed record CombatSetting(EObjectType ObjectType, CombatLevelSettings[] Levels, EWeapon? Weapon = null);

public interface ICombatDatabase
{
    CombatLevelSettings Get(EObjectType type, int level);
}

public interface IWeaponDatabase
{
    EWeapon GetWeapon(EObjectType unit);
}

public sealed record CombatTable(CombatSetting[] Settings) : ICombatDatabase, IWeaponDatabase, ITable
{
    readonly Dictionary<EObjectType, CombatSetting> byType = Settings.ToDictionary(s => s.ObjectType);

    public CombatLevelSettings Get(EObjectType type, int level) =>
        byType.TryGetValue(type, out var setting) && level < setting.Levels.Length ? setting.Levels[level]
        : throw new KeyNotFoundException($"[CombatDatabase] No attack setting for {type} level {level}");

    /// <summary>All units with a weapon.</summary>
    [JsonIgnore]
    public IEnumerable<EObjectType> Soldiers =>
        Settings.Where(row => row.Weapon is EWeapon.Blade or EWeapon.Bow).Select(row => row.ObjectType);

    public EWeapon GetWeapon(EObjectType unit) => byType[unit].Weapon!.Value;

    public void Check(TableCheck check)
    {
        check.Rows(Settings, row => row.ObjectType, [.. check.Objects.GetUnits(), .. check.Objects.GetBuildings()], isOrdered: false);
        var units = check.Other<UnitTable>()?.Units.ToDictionary(unit => unit.Type, unit => unit.Levels.Length);
        var buildings = check.Other<BuildingTable>()?.Buildings.ToDictionary(building => building.Type, building => building.Levels.Length);
        foreach (var (type, levels, weapon) in Settings)
        {
            bool isUnit = ObjectParametersDatabase.IsUnit(type);
            check.That(isUnit == (weapon is not null), $"{type}.weapon",
                "units need None, Blade or Bow, and nothing else has a weapon");
            check.That(weapon is null || (weapon == EWeapon.Bow) == levels.Any(l => l.Type == EAttackType.Range), $"{type}.weapon",
                "must be Bow if its levels have the type Range, and only then");
            check.That(levels.All(l => l.Health > 0), $"{type}.levels", "health must be greater than 0");
            var (file, all) = isUnit ? ("units", units) : ("buildings", buildings);
            check.That(all?.TryGetValue(type, out int count) != true || count == levels.Length, $"{type}.levels",
                $"are {levels.Length}, but {type} has {all?.GetValueOrDefault(type)} in assets/tables/{file}.json: give each level its row"
                    + " in both");
        }
    }
}

public interface ICombatService
{
    /// <summary>Gives a unit or building the strength of its kind and level. A loaded one keeps its saved health.</summary>
    void InitializeCombatParameters(GameEntity entity);
}

public sealed class CombatService(ICombatDatabase database) : ICombatService
{
    public void InitializeCombatParameters(GameEntity entity)
    {
        var row = database.Get(entity.objectType.Value, entity.level.Index);
        if (!entity.isLoaded || !entity.hasHealth) entity.ReplaceHealth(row.Health);
        entity.ReplaceMaxHealth(row.Health);
        entity.ReplaceRangeView(row.RangeView);
        entity.ReplaceDamage(row.Damage);
        entity.ReplaceVision(new());
    }
}
