namespace Tilewake.Entities;

/// <summary>Took damage in this frame.</summary>
[Game(32)]
[Event("Game", 4, 6)]
public sealed class DamagedComponent : IComponent
{
    public override string ToString() => "IsDamaged";
}

[Game(33)]
[Event("Game", 6, 7)]
public sealed class DeadComponent : IComponent
{
    public override string ToString() => "IsDead";
}

[Game(34)]
public sealed class HerbivorousComponent : IComponent
{
    public override string ToString() => "IsHerbivorous";
}

[Game(38)]
public sealed class MovingToGameEntity : IComponent
{
    public override string ToString() => "IsMovingToGameEntity";
}

/// <summary>Not in use, never set: a unit that walks to a tile has the place in its EndPointComponent.</summary>
[Game(39)]
public sealed class MovingToTile : IComponent
{
    public override string ToString() => "IsMovingToTile";
}

[Game(41)]
public sealed class PredatorComponent : IComponent
{
    public override string ToString() => "IsPredator";
}

/// <summary>The unit moves on water only: its moveType in assets/tables/units.json is Nautical.</summary>
[Game(116)]
public sealed class BoatComponent : IComponent
{
    public override string ToString() => "IsBoat";
}

[Game(42)]
[Event("Game", 112, 33), Event("Game", 113, 34, EventKind.Removed)]
public sealed class SwimmingComponent : IComponent
{
    public override string ToString() => "IsSwimming";
}

[Game(44)]
public sealed class UnitComponent : IComponent
{
    public override string ToString() => "IsUnit";
}

[Game(48)]
[Event("Game", 100, 18)]
public sealed class LookComponent : IComponent
{
    public ELookDirection Value;

    public override string ToString() => $"Look: {Value}";
}

[Game(52)]
public sealed class PathComponent : IComponent
{
    public Vector2Short StartPosition;
    public Vector2Short TargetPosition;
    public List<Int2> Path = null!;
}

/// <summary>Chosen by chance, saved and shown to the player, but no fight asks for it.</summary>
[Game(63)]
[Event("Game", 0, 1)]
public sealed class AccuracyComponent : IComponent
{
    public float Value;

    public override string ToString() => $"Accuracy: {Value}";
}

/// <summary>Not in use, never set: whom a unit attacks stands in its TargetComponent.</summary>
[Game(65)]
public sealed class AttackTarget : IComponent
{
    public Uid Value;

    public override string ToString() => $"Target: {Value}";
}

[Game(66)]
[Event("Game", 3, 36)]
public sealed class CurrentAnimationComponent : IComponent
{
    public string Value = null!;

    public override string ToString() => $"CurrentAnimation: {Value}";
}

[Game(67)]
[Event("Game", 5, 5)]
public sealed class DamageComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Damage: {Value}";
}

/// <summary>Chosen by chance, saved and shown to the player, but no fight asks for it.</summary>
[Game(68)]
[Event("Game", 8, 9)]
public sealed class DefenceComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Defence: {Value}";
}

/// <summary>Chosen by chance, saved and shown to the player, but no fight asks for it.</summary>
[Game(69)]
[Event("Game", 9, 10)]
public sealed class DodgeComponent : IComponent
{
    public float Value;

    public override string ToString() => $"Dodge: {Value}";
}

/// <summary>
/// The place that the brain has chosen to walk to. Movement itself reads <see cref="MoveEndPointComponent"/>, which follows this one.
/// </summary>
[Game(70)]
public sealed class EndPointComponent : IComponent
{
    public Vector2 Value;

    public override string ToString() => $"EndPoint: {Value}";
}

/// <summary>Saved and shown to the player, but always 0: nothing that a unit does adds to it.</summary>
[Game(71)]
[Event("Game", 88, 11)]
public sealed class ExperienceComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Experience: {Value}";
}

/// <summary>Saved and shown to the player, but always 0: units make no friends.</summary>
[Game(72)]
[Event("Game", 89, 12)]
public sealed class FriendsComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Friends: {Value}";
}

/// <summary>Not in use, never set: what a unit is going to harvest stands in its PlanedHarvestComponent.</summary>
[Game(73)]
public sealed class HarvestItemComponent : IComponent
{
    public EItemType Value;

    public override string ToString() => $"HarvestItem: {Value}";
}

[Game(74)]
[Event("Game", 95, 13)]
public sealed class HealthComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Health: {Value}";
}

/// <summary>How well fed the unit is, in spite of the name: it starves at 0 and is full at MaxHunger.</summary>
[Game(75)]
[Event("Game", 96, 14)]
public sealed class HungerComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Hunger: {Value}";
}

[Game(76)]
[Event("Game", 97, 15)]
public sealed class InsideComponent : IComponent
{
    [EntityIndex] public Uid Uid;

    public override string ToString() => $"Inside: {Uid}";
}

[Game(77)]
[Event("Game", 98, 16)]
public sealed class KillsComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Kills: {Value}";
}

[Game(78)]
[Event("Game", 103, 21)]
public sealed class MaxHealthComponent : IComponent
{
    public int Value;

    public override string ToString() => $"MaxHealth: {Value}";
}

[Game(79)]
[Event("Game", 104, 22)]
public sealed class MaxHungerComponent : IComponent
{
    public int Value;

    public override string ToString() => $"MaxHunger: {Value}";
}

/// <summary>Shown to the player, but always 100: no unit rises by experience.</summary>
[Game(80)]
[Event("Game", 105, 24)]
public sealed class NextLevelExperienceComponent : IComponent
{
    public int Value;

    public override string ToString() => $"NextLevelExperience: {Value}";
}

[Game(81)]
public sealed class RangeViewComponent : IComponent
{
    public short Value;

    public override string ToString() => $"RangeView: {Value}";
}

/// <summary>The unit needs nothing, and nothing hunts or harms it. This is not saved.</summary>
[Game(115)]
public sealed class SafeComponent : IComponent
{
    public override string ToString() => "IsSafe";
}

[Game(82)]
[Event("Game", 110, 31)]
public sealed class SpeedComponent : IComponent
{
    public float Value;

    public override string ToString() => $"Speed: {Value}";
}

[Game(83)]
public sealed class TargetComponent : IComponent
{
    [EntityIndex] public Uid Uid;
    public ETaskType TaskType;
    public ETargetType TargetType;

    public override string ToString() => $"Target: {Uid} type: {TargetType} task type: {TaskType}";
}

[Game(84)]
[Event("Game", 114, 35)]
public sealed class UnitSpritePackComponent : IComponent
{
    public ESpritePackType Value;

    public override string ToString() => $"UnitSpritePack: {Value}";
}

[Game(85)]
public sealed class UnitTypeComponent : IComponent
{
    public EUnitType Value;

    public override string ToString() => $"UnitType: {Value}";
}

[Game(86)]
public sealed class VisionComponent : IComponent
{
    public VisionContext Value = null!;

    public override string ToString() => "Vision";
}
