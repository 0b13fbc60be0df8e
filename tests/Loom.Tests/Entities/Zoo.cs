/*
 * Declares the components of the animal and keeper contexts for the entity tests. The number in
 * Animal or Keeper and the first one in Event share one row of indices without gaps or doubles:
 * animals use 0 to 8, keepers 0 to 3.
 */
namespace Loom.Tests.Entities;

// Two small contexts that contain every kind of component that the generator supports

public sealed class AnimalAttribute(int index) : ContextAttribute(index);
public sealed class KeeperAttribute(int index) : ContextAttribute(index);

[Animal(0), Keeper(0)]
[Event("Animal", 5, 2), Event("Keeper", 3, 1, EventKind.Any)]
public sealed class NameComponent : IComponent
{
    [PrimaryEntityIndex] public string Value = "";
}

/// <summary>
/// Places 1 to 4 tell animal events in this order: hunger, name, hunger removed, asleep.
/// </summary>
[Animal(1)]
[Event("Animal", 6, 1), Event("Animal", 7, 3, EventKind.Removed)]
public sealed class HungerComponent : IComponent
{
    public int Value;
    public int Limit;
}

[Animal(2)]
[Event("Animal", 8, 4)]
public sealed class AsleepComponent : IComponent;

[Animal(3)]
public sealed class CageComponent : IComponent
{
    [EntityIndex] public int Number;
}

[Animal(4)]
public sealed class Roaming : IComponent;

[Keeper(1), Unique]
public sealed class LanternComponent : IComponent
{
    public float Light;
}

[Keeper(2), Unique]
public sealed class OnDutyComponent : IComponent;
