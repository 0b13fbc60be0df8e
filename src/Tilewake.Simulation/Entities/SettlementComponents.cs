namespace Tilewake.Entities;

[Settlement(9)]
[Event("Settlement", 0, 2)]
public sealed class AreaComponent : IComponent
{
    public int Value;
}

[Settlement(10)]
[Event("Settlement", 1, 3)]
public sealed class BornComponent : IComponent
{
    public int Value;
}

[Settlement(11), World(3)]
[Event("Settlement", 35, 5), Event("World", 12, 3)]
public sealed class BuildingsComponent : IComponent
{
    public int Value;
}

/// <summary>Where the first building of the settlement stood. This is saved, but no rule asks for it.</summary>
[Settlement(12)]
public sealed class CenterPositionComponent : IComponent
{
    public Vector2Short Value;
}

/// <summary>Not in use, always 0: how long a building waits before the next settler is the cooldown ECooldownType.Spawn.</summary>
[Settlement(13)]
public sealed class CreateSettlerTimeComponent : IComponent
{
    public float Value;
}

[Settlement(14), World(4)]
[Event("Settlement", 36, 6), Event("World", 13, 4)]
public sealed class DeathsComponent : IComponent
{
    public int Value;
}

/// <summary>Not in use, never set: the era is that of the player, in ITechnologiesState.</summary>
[Settlement(15)]
public sealed class EraComponent : IComponent
{
    public EEraType Value;
}

[Settlement(16)]
public sealed class GardenBedComponent : IComponent
{
    public List<GardenBedArea> Value = null!;
}

[Settlement(17)]
public sealed class GridComponent : IComponent
{
    public List<BuildingZone> Value = null!;
}

[Settlement(18), World(5)]
[Event("Settlement", 38, 9), Event("World", 14, 5)]
public sealed class InfectedComponent : IComponent
{
    public int Value;
}

[Settlement(19)]
[Event("Settlement", 31, 10)]
public sealed class LeaderComponent : IComponent
{
    public Uid Uid;
}

[Settlement(20)]
public sealed class MaterialIndexComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Material with index {Value}";
}

[Settlement(21)]
[Event("Settlement", 32, 11)]
public sealed class MaxPopulationComponent : IComponent
{
    public int Value;
}

[Settlement(22), World(6)]
[Event("Settlement", 40, 14), Event("World", 15, 7)]
public sealed class PopulationComponent : IComponent
{
    public int Value;
}

/// <summary>Not in use, always 0: settlers have no fixed trade. AUnitWorkAction gives each work to one who is free.</summary>
[Settlement(24)]
[Event("Settlement", 2, 4)]
public sealed class BuildersComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Builders: {Value}";
}

/// <summary>Not in use, always 0: ISettlementUnitProfessionCache knows the soldiers of a settlement.</summary>
[Settlement(25)]
[Event("Settlement", 3, 7)]
public sealed class DefendersComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Defenders: {Value}";
}

/// <summary>Not in use, always 0: see BuildersComponent.</summary>
[Settlement(26)]
[Event("Settlement", 30, 8)]
public sealed class FarmersComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Farmers: {Value}";
}

/// <summary>Not in use, always 0: see BuildersComponent.</summary>
[Settlement(27)]
[Event("Settlement", 33, 12)]
public sealed class MinersComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Miners: {Value}";
}

/// <summary>Not in use, always 0: see BuildersComponent.</summary>
[Settlement(28)]
[Event("Settlement", 41, 15)]
public sealed class WoodcuttersComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Woodcutters: {Value}";
}

[Settlement(29)]
public sealed class WalkwaysComponent : IComponent
{
    public List<Walkway> Value = null!;
}

/// <summary>
/// How old the settlement was when it last took part in a raid, on either side, in days; 0 before the first one. It is not saved:
/// SettlementBotManager gives loaded settlements a new value.
/// </summary>
[Settlement(42)]
public sealed class LastRaidComponent : IComponent
{
    public int Age;
}
