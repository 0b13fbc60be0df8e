using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Tilewake.Frame;

namespace Tilewake.Living;

/// <param name="IsUnique">An owner has it once at most.</param>
/// <param name="IsFlag">It does nothing by itself; other rules ask for it.</param>
/// <param name="Variables">The numbers that the effect works with, by their names in its record.</param>
public sealed record EffectVariablesVo(EEffectType Type, bool IsUnique = true, bool IsFlag = false, JsonElement Variables = default);

/// <summary>Seconds between two steps.</summary>
public interface ITickVariable
{
    float Tick { get; }
}

/// <param name="Damage">Health that a step costs when there is no food left.</param>
/// <param name="Rate">Food that a step eats.</param>
public sealed record HungerVariables(float Tick, float Rate, int Damage) : ITickVariable;

public sealed record PlagueVariables(float Tick, int Damage) : ITickVariable;

/// <param name="Damage">The part of the full health that a step costs.</param>
public sealed record BurningVariables(float Tick, float Damage) : ITickVariable;

public sealed record LavaBurningVariables(float Tick, float Damage) : ITickVariable;

/// <summary>Parts of what the unit has by its kind and level, which are added to it.</summary>
public interface IHealthAttackEffectVariable
{
    float HealthModifier { get; }
    float AttackModifier { get; }
}

public sealed record BlessingVariables(float HealthModifier, float AttackModifier) : IHealthAttackEffectVariable;

public sealed record CursingVariables(float HealthModifier, float AttackModifier) : IHealthAttackEffectVariable;

public interface ISpeedEffectVariable
{
    float SpeedModifier { get; }
}

public sealed record AcceleratingEffectVariable(float SpeedModifier) : ISpeedEffectVariable;

public sealed record DeceleratingEffectVariable(float SpeedModifier) : ISpeedEffectVariable;

/// <param name="Amount">Places for settlers.</param>
public sealed record ExpandSettlementVariables(int Amount);

public interface IEffectVariablesDatabase
{
    EffectVariablesVo Get(EEffectType type);
    bool IsFlag(EEffectType type);
    T GetVariables<T>(EEffectType type) where T : class;
}

public sealed record EffectTable(EffectVariablesVo[] Effects) : IEffectVariablesDatabase, ITable
{
    static readonly Dictionary<EEffectType, JsonTypeInfo> records = new()
    {
        [EEffectType.Hunger] = EffectJson.Default.HungerVariables,
        [EEffectType.Plague] = EffectJson.Default.PlagueVariables,
        [EEffectType.Burning] = EffectJson.Default.BurningVariables,
        [EEffectType.LavaBurning] = EffectJson.Default.LavaBurningVariables,
        [EEffectType.Blessing] = EffectJson.Default.BlessingVariables,
        [EEffectType.Cursing] = EffectJson.Default.CursingVariables,
        [EEffectType.Accelerating] = EffectJson.Default.AcceleratingEffectVariable,
        [EEffectType.Decelerating] = EffectJson.Default.DeceleratingEffectVariable,
        [EEffectType.ExpandSettlement3] = EffectJson.Default.ExpandSettlementVariables,
        [EEffectType.ExpandSettlement4] = EffectJson.Default.ExpandSettlementVariables,
        [EEffectType.ExpandSettlement5] = EffectJson.Default.ExpandSettlementVariables,
        [EEffectType.ExpandSettlement6] = EffectJson.Default.ExpandSettlementVariables,
    };

    readonly Dictionary<EEffectType, object> variables = Effects.Where(e => !e.IsFlag).ToDictionary(e => e.Type, Read);

    static object Read(EffectVariablesVo row)
    {
        if (row.Variables.ValueKind != JsonValueKind.Object) throw new InvalidDataException($"{row.Type}: has no variables");
        try { return row.Variables.Deserialize(records[row.Type])!; }
        // The place that it tells is one within the row
        catch (JsonException e) { throw new InvalidDataException($"{row.Type}.variables: {e.Message}"); }
    }

    // The rows stand in the order of the types, without None
    public EffectVariablesVo Get(EEffectType type) => Effects[(int)type - 1];
    public bool IsFlag(EEffectType type) => Get(type).IsFlag;

    public T GetVariables<T>(EEffectType type) where T : class => variables.TryGetValue(type, out object? found) ? (T)found
        : throw new KeyNotFoundException($"[EffectVariablesDatabase] Cannot find effect variables type {type}");

    public void Check(TableCheck check)
    {
        check.That(Effects.Select(e => e.Type).SequenceEqual(Enum.GetValues<EEffectType>().Skip(1)), "effects",
            "must have one row for each effect, in order");
        foreach (var (type, read) in variables)
            check.That(read is not ITickVariable { Tick: <= 0 }, $"{type}.tick", "must be greater than 0");
    }
}

/// <summary>How the numbers of each effect lie in the table.</summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip, RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true)]
[JsonSerializable(typeof(HungerVariables))]
[JsonSerializable(typeof(PlagueVariables))]
[JsonSerializable(typeof(BurningVariables))]
[JsonSerializable(typeof(LavaBurningVariables))]
[JsonSerializable(typeof(BlessingVariables))]
[JsonSerializable(typeof(CursingVariables))]
[JsonSerializable(typeof(AcceleratingEffectVariable))]
[JsonSerializable(typeof(DeceleratingEffectVariable))]
[JsonSerializable(typeof(ExpandSettlementVariables))]
sealed partial class EffectJson : JsonSerializerContext;
