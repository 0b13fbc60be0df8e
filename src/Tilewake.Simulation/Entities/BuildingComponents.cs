namespace Tilewake.Entities;

[Game(27)]
[Event("Game", 107, 28)]
public sealed class ProduceProgressComponent : IComponent
{
    public int Value;

    public override string ToString() => $"ProduceProgress: {Value}";
}

/// <summary>Construction work that is still to do. The building is complete at 0, and also without this component.</summary>
[Game(28)]
[Event("Game", 108, 29)]
public sealed class ProgressComponent : IComponent
{
    public int Value;

    public override string ToString() => $"Progress: {Value}";
}

[Game(31)]
public sealed class BuildingComponent : IComponent
{
    public override string ToString() => "IsBuilding";
}

/// <summary>Drawn as ground cover, below everything that stands.</summary>
[Game(43)]
public sealed class TileCoverComponent : IComponent
{
    public override string ToString() => "IsTileCover";
}

/// <summary>
/// The building is mostly rock. For variety, half of all buildings are drawn mirrored, but on rock the light would then come from the wrong
/// side. So such buildings have other pictures that face the other way.
/// </summary>
[Game(117)]
public sealed class RockComponent : IComponent
{
    public override string ToString() => "IsRock";
}

/// <summary>Not in use, nothing reads it: IBuildingService.CanUpgrade tells whether a building can have its next level now.</summary>
[Game(45)]
public sealed class UpgradableComponent : IComponent
{
    public override string ToString() => "IsUpgradable";
}
