namespace Tilewake.Entities;

public sealed class GameAttribute(int index) : ContextAttribute(index);
public sealed class SettlementAttribute(int index) : ContextAttribute(index);
public sealed class DailyEnergyAttribute(int index) : ContextAttribute(index);
public sealed class WorldAttribute(int index) : ContextAttribute(index);
public sealed class InputAttribute(int index) : ContextAttribute(index);
public sealed class EffectAttribute(int index) : ContextAttribute(index);
public sealed class TutorialAttribute(int index) : ContextAttribute(index);
public sealed class ItemAttribute(int index) : ContextAttribute(index);

/// <summary>The name under which usage statistics report the value of the field.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ParameterAttribute(string name) : Attribute
{
    public string Name => name;
}
