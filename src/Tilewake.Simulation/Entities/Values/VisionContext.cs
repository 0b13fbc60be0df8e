using Tilewake.World;

namespace Tilewake.Entities;

public enum EVisibleObjectGroup
{
    Plants, Units, Buildings,
}

/// <summary>What an entity saw when it last looked around.</summary>
public sealed class VisionContext
{
    public static readonly int ObjectsCount = Enum.GetValues<EVisibleObjectGroup>().Length;

    readonly HashSet<GameEntity>[] visibleObjects = [.. Enumerable.Range(0, ObjectsCount).Select(_ => new HashSet<GameEntity>())];

    /// <summary>From the lowest row up, each from left to right.</summary>
    public List<MapEntity> VisibleTiles { get; } = [];

    /// <summary>What it cannot get to, and the time at which it looks there again.</summary>
    public List<(Uid Uid, float Time)> GivenUp { get; } = [];

    public IReadOnlyCollection<GameEntity> GetGroup(EVisibleObjectGroup group) => visibleObjects[(int)group];
    public HashSet<GameEntity> GetGroupWithWriteAccess(EVisibleObjectGroup group) => visibleObjects[(int)group];

    public void Clear()
    {
        VisibleTiles.Clear();
        foreach (var group in visibleObjects) group.Clear();
    }
}
