namespace Tilewake.Entities;

/// <summary>A planned road between two buildings, tile by tile, and which of its tiles are paved.</summary>
public sealed class Walkway(Vector2Short[] cells, Uid start, Uid end)
{
    readonly bool[] completed = new bool[cells.Length];

    public Vector2Short[] PlannedWalkwayCells => cells;
    public Uid StartPointUid => start;
    public Uid EndPointUid => end;

    public bool IsCompleted(int cell) => completed[cell];
    public void SetCompleted(int cell, bool value) => completed[cell] = value;

    public WalkwayState GetState() => new() { PlannedWalkwayCells = [.. cells], StartPointUid = start, EndPointUid = end };
}
