using Tilewake.Frame;

namespace Tilewake.Living;

public enum EAttackType { None, Melee, Range }

/// <param name="DistanceSqr">How far a blow reaches, squared.</param>
/// <param name="RangeView">The side of the square that it sees, in tiles.</param>
/// <param name="AttackOffset">How far from its target it stands when it strikes.</param>
public sealed record CombatLevelSettings(EAttackType Type, float DistanceSqr, int Damage, int Health, short RangeView,
    float AttackOffset = 0);

public sealed record CombatSetting(EObjectType ObjectType, CombatLevelSettings[] Levels);

public interface ICombatDatabase
{
    CombatLevelSettings Get(EObjectType type, int level);
}

public sealed record CombatTable(CombatSetting[] Settings) : ICombatDatabase, ITable
{
    readonly Dictionary<EObjectType, CombatSetting> byType = Settings.ToDictionary(s => s.ObjectType);

    public CombatLevelSettings Get(EObjectType type, int level) =>
        byType.TryGetValue(type, out var setting) && level < setting.Levels.Length ? setting.Levels[level]
        : throw new KeyNotFoundException($"[CombatDatabase] No attack setting for {type} level {level}");

    public void Check(TableCheck check)
    {
        foreach (var type in Enum.GetValues<EObjectType>().Where(ObjectParametersDatabase.IsUnit))
            check.That(byType.ContainsKey(type), "settings", $"has no row for {type}");
        foreach (var setting in Settings)
            check.That(setting.Levels.All(l => l.Health > 0), $"{setting.ObjectType}.health", "must be greater than 0");
    }
}

public interface ICombatService
{
    /// <summary>Gives a unit or building the strength of its kind and level. What was loaded keeps its health.</summary>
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
