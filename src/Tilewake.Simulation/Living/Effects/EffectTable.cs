/*
 * Holds the rows that describe the effects and turns the JSON variables of a row into a typed
 * record on demand. GetVariables finds the row by its type; on the first request Read builds the
 * record by reflection, with the parameters of its constructor deciding which JSON names may and
 * must be there. The result is kept per effect type and handed out again afterwards. Check
 * compares the rows with the effect classes that Registration finds, and reads the variables of
 * those that take some, so that a bad value shows up in the check and not at its first use.
 */
using System.Reflection;
using System.Text.Json;
using Tilewake.Frame;

namespace Tilewake.Living;

/// <param name="IsUnique">Whether an owner can have the effect only once.</param>
/// <param name="IsFlag">Whether the effect does nothing by itself: other code only asks who has it.</param>
/// <param name="Variables">The numbers that the effect works with, by their names in its record.</param>
/// <param name="Owners">What can have the effect; null means everything.</param>
public sealed record EffectVariablesVo(EEffectType Type, bool IsUnique = true, bool IsFlag = false, JsonElement Variables = default,
    EObjectGroup[]? Owners = null)
{
    /// <summary>
    /// Asks for unit first, then plant; whatever is neither counts as a building, so an entity of
    /// some other kind passes when Owners contains Building.
    /// </summary>
    public bool CanBelongTo(GameEntity owner) => Owners is null
        || Owners.Contains(owner.isUnit ? EObjectGroup.Unit : owner.isPlant ? EObjectGroup.Plant : EObjectGroup.Building);
}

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

/// <summary>Parts of the base values for the unit's type and level. They are added to its health and its damage.</summary>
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
    /// <summary>
    /// Filled on demand and keyed by the effect type alone, not by the record type. An effect must
    /// therefore be read with the same T everywhere: with another one the stored object comes back
    /// and the cast in GetVariables fails.
    /// </summary>
    readonly Dictionary<EEffectType, object> variables = [];

    // The rows stand in the order of the types, without None
    public EffectVariablesVo Get(EEffectType type) => Effects[(int)type - 1];
    public bool IsFlag(EEffectType type) => Get(type).IsFlag;

    public T GetVariables<T>(EEffectType type) where T : class => (T)GetVariables(Get(type), typeof(T));

    /// <summary>
    /// The assignment stores the new record and is also the result. When Read throws, nothing is
    /// stored, so the next call tries again.
    /// </summary>
    object GetVariables(EffectVariablesVo row, Type record) =>
        variables.TryGetValue(row.Type, out object? found) ? found : variables[row.Type] = Read(row.Variables, record);

    /// <summary>
    /// Turns the name of a parameter into the name used in JSON: HealthModifier becomes
    /// healthModifier. The comparisons with it are case-sensitive.
    /// </summary>
    static string NameOf(ParameterInfo parameter) => JsonNamingPolicy.CamelCase.ConvertName(parameter.Name!);

    /// <summary>Gives each parameter of the record the variable of its name.</summary>
    static object Read(JsonElement row, Type record)
    {
        // A positional sealed record has one public constructor, as its copy constructor is
        // private, so index 0 is the one with the variables.
        var parameters = record.GetConstructors()[0].GetParameters();
        string all = string.Join(", ", parameters.Select(NameOf));
        // A row without variables has an element of kind Undefined and ends here, even if every
        // parameter has a default.
        if (row.ValueKind != JsonValueKind.Object) throw new InvalidDataException($"must be an object with {all}");
        // Unknown names are refused before anything is built. Otherwise a misspelled variable
        // whose parameter has a default would go unnoticed, and the default would be used.
        foreach (var variable in row.EnumerateObject())
            if (!parameters.Any(parameter => NameOf(parameter) == variable.Name))
                throw new InvalidDataException($"{record.Name} has no {variable.Name}, only {all}");
        // Arguments go in the order of the parameters, not in that of the JSON. The value in the
        // row wins, then the default; with neither, the exception leaves before the constructor is
        // invoked.
        return record.GetConstructors()[0].Invoke([.. parameters.Select(parameter =>
            row.TryGetProperty(NameOf(parameter), out var value) ? Convert(value, parameter)
            : parameter.HasDefaultValue ? parameter.DefaultValue : throw new InvalidDataException($"needs {NameOf(parameter)}"))]);
    }

    static object Convert(JsonElement value, ParameterInfo parameter)
    {
        try
        {
            // Types are matched exactly, so a nullable int ends in the last arm. Its
            // InvalidDataException is not among those caught below and keeps its own message,
            // while 1.5 for an int or an unknown enum name is reported as "must be".
            return parameter.ParameterType switch
            {
                { IsEnum: true } type => Enum.Parse(type, value.GetString()!),
                var type when type == typeof(int) => value.GetInt32(),
                var type when type == typeof(float) => value.GetSingle(),
                var type when type == typeof(bool) => value.GetBoolean(),
                var type when type == typeof(string) => value.GetString()!,
                var type => throw new InvalidDataException($"{NameOf(parameter)} is of a type that variables cannot have: {type.Name}"),
            };
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException or ArgumentException)
        {
            throw new InvalidDataException($"{NameOf(parameter)} must be {parameter.ParameterType.Name}, not {value.GetRawText()}");
        }
    }

    public void Check(TableCheck check)
    {
        // Get computes the index from the type, so the order counts: the type with value 1 is read
        // from Effects[0]. Skip(1) drops the lowest enum value, which has no row.
        check.Rows(Effects, effect => effect.Type, Enum.GetValues<EEffectType>().Skip(1));
        // A lookup accepts null as a key and gives an empty sequence for a missing one, so classes
        // without a type and types without a class need no special treatment.
        var classes = Registration.ClassesOf<IEffect>().ToLookup(EffectAttribute.Of);
        foreach (var effect in classes[null])
            check.That(false, "effects", $"{effect.Name} has no type: write [Effect(EEffectType. ...)] above the class");
        foreach (var type in Enum.GetValues<EEffectType>().Skip(1))
        {
            // Searches instead of calling Get, because while the table is being checked a row may
            // be missing or in the wrong place.
            var row = Array.Find(Effects, row => row.Type == type);
            Type[] own = [.. classes[type]];
            check.That(own.Length <= 1, $"{type}", $"has two classes, {string.Join(" and ", own.Select(c => c.Name))}: keep one");
            if (row?.IsFlag == true)
                check.That(own.Length == 0, $"{type}.isFlag", $"{own.FirstOrDefault()?.Name} would never run: take isFlag out");
            else if (own.Length == 0)
                check.That(false, $"{type}", $"has no class: write one with [Effect(EEffectType.{type})] above it in "
                    + "Living/Effects/EffectImplementations.cs, or add \"isFlag\": true to its row when it only is a mark for other rules");
            else if (row is not null) CheckVariables(row, own[0], check);
        }
    }

    void CheckVariables(EffectVariablesVo row, Type? effect, TableCheck check)
    {
        // Climbs the base classes until it meets AEffectWithVariables<>, so classes in between do
        // no harm. For AEffectWithVariables<BurningVariables> the type argument is
        // BurningVariables.
        while (effect is not null && !(effect.IsGenericType && effect.GetGenericTypeDefinition() == typeof(AEffectWithVariables<>)))
            effect = effect.BaseType;
        // The climb went past object: the effect takes no variables, and whatever its row has
        // there is not read.
        if (effect is null) return;
        try
        {
            // Reading the record is itself the test of names and types, and it leaves the record
            // in the cache. Records without a tick pass; a tick of 0 fails, 0.5 passes.
            check.That(GetVariables(row, effect.GenericTypeArguments[0]) is not ITickVariable { Tick: <= 0 },
                $"{row.Type}.variables", "tick must be greater than 0");
        }
        catch (InvalidDataException e) { check.That(false, $"{row.Type}.variables", e.Message); }
    }
}
