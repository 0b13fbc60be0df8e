namespace Tilewake.Entities;

/// <summary>The one action that was put on the brain from outside, by a settlement or a building.</summary>
[Game(18)]
public sealed class ActionComponent : IComponent
{
    public EActionType Value;

    public override string ToString() => $"Action: {Value}";
}

[Game(19)]
public sealed class BrainComponent : IComponent
{
    public IBrain Value = null!;

    public override string ToString() => "HasBrain";
}

/// <summary>Where the running behaviour tree goes on.</summary>
[Game(20)]
public sealed class MemoryComponent : IComponent
{
    public List<int> Value = null!;

    public override string ToString() => $"Memories: {string.Join(' ', Value)}";
}

/// <summary>
/// Where the unit is going at the moment; without it the unit stands still. ACalculateEndPointSystem takes it from the place that the brain
/// has chosen (<see cref="EndPointComponent"/>), or from where the target of the unit is by now.
/// </summary>
[Game(21)]
public sealed class MoveEndPointComponent : IComponent
{
    public Vector2 Value;

    public override string ToString() => $"MoveEndPoint: {Value}";
}

/// <summary>Not in use, always 0: a move ends where the path does.</summary>
[Game(22)]
public sealed class MoveEndTimeComponent : IComponent
{
    public float Value;

    public override string ToString() => $"MoveEndTime: {Value}";
}

[Game(23)]
public sealed class PlanedBuildingComponent : IComponent
{
    public EObjectType BuildingType;
    public Vector2Short Position;
    public int Level;

    public override string ToString() => $"PlanedBuilding: {BuildingType}, {Level}, {Position}";
}

[Game(24)]
public sealed class PlanedHarvestComponent : IComponent
{
    public ItemVo Item;

    public override string ToString() => $"PlanedHarvest: {Item}";
}

[Game(25)]
public sealed class TaskComponent : IComponent
{
    public ETaskType Value;

    public override string ToString() => $"TaskComponent: {Value}";
}

/// <summary>Not in use, never set: units wait for a cooldown, see AWaitingTask.</summary>
[Game(26)]
public sealed class WaitActionComponent : IComponent
{
    public float Time;

    public override string ToString() => $"WaitAction: {Time}";
}
