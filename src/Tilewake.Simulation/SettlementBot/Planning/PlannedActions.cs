namespace Tilewake.SettlementBot;

/// <summary>Something that a settlement would like to do. Two plans for the same thing are equal, whatever their weight.</summary>
public interface IPlannedAction
{
    /// <summary>The lowest is done first.</summary>
    float Weight { get; }
}

public sealed record BuildingPlannedPlannedAction(EObjectType ObjectType, int Level) : IPlannedAction
{
    public required float Weight { get; init; }
    public bool Equals(BuildingPlannedPlannedAction? other) => other is not null && (ObjectType, Level) == (other.ObjectType, other.Level);
    public override int GetHashCode() => HashCode.Combine(ObjectType, Level);
}

/// <summary>A plan that is about one entity: a building or a unit.</summary>
public abstract record ATargetPlannedAction(Uid TargetUid) : IPlannedAction
{
    public required float Weight { get; init; }
    public virtual bool Equals(ATargetPlannedAction? other) => other is not null && EqualityContract == other.EqualityContract
        && TargetUid == other.TargetUid;
    public override int GetHashCode() => TargetUid.GetHashCode();
}

public sealed record BuildingConstructionPlannedAction(Uid TargetUid) : ATargetPlannedAction(TargetUid);

/// <param name="Level">The level after the upgrade.</param>
public sealed record BuildingUpgradePlannedAction(Uid TargetUid, EObjectType ObjectType, int Level) : ATargetPlannedAction(TargetUid)
{
    public bool Equals(BuildingUpgradePlannedAction? other) => base.Equals(other);
    public override int GetHashCode() => base.GetHashCode();
}

public sealed record BuildingProduceResourcePlannedAction(Uid TargetUid) : ATargetPlannedAction(TargetUid);

public sealed record UnitEatPlannedAction(Uid UnitUid, int FoodCount) : ATargetPlannedAction(UnitUid)
{
    public bool Equals(UnitEatPlannedAction? other) => base.Equals(other);
    public override int GetHashCode() => base.GetHashCode();
}

public sealed record GardenBedBuildingPlannedAction(Vector2Short Position) : IPlannedAction
{
    public required float Weight { get; init; }
    public bool Equals(GardenBedBuildingPlannedAction? other) => other is not null && Position == other.Position;
    public override int GetHashCode() => Position.GetHashCode();
}

public sealed record PlantPlannedAction(EObjectType ObjectType, GardenBedArea GardenBedArea) : IPlannedAction
{
    public required float Weight { get; init; }
    public bool Equals(PlantPlannedAction? other) => other is not null && ObjectType == other.ObjectType
        && GardenBedArea.Equals(other.GardenBedArea);
    public override int GetHashCode() => GardenBedArea.GetHashCode();
}

public sealed record WalkwayPlannedAction(Walkway Walkway) : IPlannedAction
{
    public required float Weight { get; init; }
    public bool Equals(WalkwayPlannedAction? other) => Walkway == other?.Walkway;
    public override int GetHashCode() => Walkway.GetHashCode();
}

/// <summary>A unit is to be created or trained in a building. Plans for the same building, type and level are equal.</summary>
/// <param name="TargetUid">The building.</param>
public abstract record AUnitProducePlannedAction(Uid TargetUid, EObjectType ObjectType, int Level) : ATargetPlannedAction(TargetUid)
{
    public virtual bool Equals(AUnitProducePlannedAction? other) => base.Equals(other)
        && (ObjectType, Level) == (other.ObjectType, other.Level);
    public override int GetHashCode() => HashCode.Combine(TargetUid, ObjectType, Level);
}

public sealed record UnitCreatePlannedAction(Uid TargetUid, EObjectType ObjectType, int Level)
    : AUnitProducePlannedAction(TargetUid, ObjectType, Level);

/// <param name="UnitUid">The settler to be trained. Not compared, since any other would do as well.</param>
public sealed record UnitUpgradePlannedAction(Uid TargetUid, Uid UnitUid, EObjectType ObjectType, int Level)
    : AUnitProducePlannedAction(TargetUid, ObjectType, Level)
{
    public bool Equals(UnitUpgradePlannedAction? other) => base.Equals(other);
    public override int GetHashCode() => base.GetHashCode();
}
