namespace Tilewake.Entities;

/// <summary>The ground a building keeps for itself, and the ground that it makes part of its settlement.</summary>
public readonly record struct BuildingZone(RectPoints OccupiedArea, RectPoints SettlementArea, Vector2Short Position)
{
    public BuildingZone(RectPoints occupiedArea, RectPoints settlementArea) : this(occupiedArea, settlementArea, Vector2Short.zero) { }

    public override string ToString() => $"OccupiedArea: {OccupiedArea}, SettlementArea: {SettlementArea}";
}
