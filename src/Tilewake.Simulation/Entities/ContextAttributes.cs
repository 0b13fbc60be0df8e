namespace Tilewake.Entities;

public sealed class GameAttribute(int index) : ContextAttribute(index);
public sealed class SettlementAttribute(int index) : ContextAttribute(index);
public sealed class DailyEnergyAttribute(int index) : ContextAttribute(index);
public sealed class WorldAttribute(int index) : ContextAttribute(index);
public sealed class InputAttribute(int index) : ContextAttribute(index);
public sealed class EffectAttribute(int index) : ContextAttribute(index);
public sealed class TutorialAttribute(int index) : ContextAttribute(index);
public sealed class ItemAttribute(int index) : ContextAttribute(index);

/// <summary>
/// The name that FieldParameterReader gives to the value of the field.
/// Not in use: usage statistics name their values where they are sent.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ParameterAttribute(string name) : Attribute
{
    public string Name => name;
}
