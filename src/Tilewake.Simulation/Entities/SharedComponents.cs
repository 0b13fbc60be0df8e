namespace Tilewake.Entities;

[DailyEnergy(8), Item(0)]
[Event("DailyEnergy", 0, 1), Event("Item", 5, 1)]
public sealed class AmountComponent : IComponent
{
    public int Value;
}

/// <summary>The game time at which the entity is marked as destroyed.</summary>
[Game(10), DailyEnergy(9)]
public sealed class DestroyAfterTimeComponent : IComponent
{
    public float Value;

    public override string ToString() => $"DestroyAfterTime: {Value}";
}

/// <summary>The entity is finished; the cleanup of this frame removes it, until then it is still found.</summary>
[Game(11), Settlement(4), DailyEnergy(10), Input(0), Item(1), Effect(0), Tutorial(0)]
[Event("Game", 91, 37)]
[Event("Settlement", 37, 16)]
[Event("DailyEnergy", 1, 6)]
[Event("Input", 11, 1)]
[Event("Item", 6, 4)]
[Event("Effect", 8, 2)]
[Event("Tutorial", 9, 1)]
public sealed class DestroyedComponent : IComponent
{
    public override string ToString() => "Destroyed";
}

[Game(12), DailyEnergy(11)]
public sealed class LinkComponent : IComponent
{
    public ILinkable Value = null!;

    public override string ToString() => "Link";
}

[Game(13), Settlement(5)]
[Event("Game", 92, 23), Event("Settlement", 39, 13)]
public sealed class NameComponent : IComponent
{
    public string Value = null!;
}

[Effect(1), Item(2), Game(14), DailyEnergy(12)]
[Event("Effect", 9, 1, EventKind.Any)]
[Event("Item", 7, 3, EventKind.Any)]
[Event("Game", 93, 26, EventKind.Any)]
[Event("DailyEnergy", 2, 2, EventKind.Any)]
public sealed class OwnerComponent : IComponent
{
    [EntityIndex] public Uid Uid;

    public override string ToString() => $"Owner: {Uid}";
}

/// <summary>A point in the world. For a bubble with energy that the player can collect, it is a point on the screen.</summary>
[Game(15), DailyEnergy(13)]
[Event("Game", 94, 27), Event("DailyEnergy", 3, 3)]
public sealed class PositionComponent : IComponent
{
    public Vector2 Value;

    public override string ToString() => $"Position: {Value}";
}

/// <summary>Which of its looks the object has.</summary>
[Game(16)]
public sealed class SpriteIndexComponent : IComponent
{
    public int Value;
}

[Game(17), Effect(2), Item(3), Settlement(6), DailyEnergy(14)]
public sealed class UidComponent : IComponent
{
    // Effects and items are looked up by their owner only
    [PrimaryEntityIndex("Game", "Settlement", "DailyEnergy")] public Uid Value;

    public override string ToString() => Value.ToString();
}

/// <summary>The entity comes from a save, so configuring it keeps the saved values, such as its health.</summary>
[Game(37), Settlement(7)]
public sealed class LoadedComponent : IComponent
{
    public override string ToString() => "IsLoaded";
}

[Game(64), Settlement(8), World(2)]
[Event("Game", 90, 2), Event("Settlement", 34, 1), Event("World", 11, 1)]
public sealed class AgeComponent : IComponent
{
    public AgeDate Value;

    public override string ToString() => $"Age: {Value}";
}

/// <summary>Only the race of a settlement is read, not that of a unit.</summary>
[Game(87), Settlement(23)]
public sealed class RaceComponent : IComponent
{
    public ERaceType Value;

    public override string ToString() => $"Race: {Value}";
}
