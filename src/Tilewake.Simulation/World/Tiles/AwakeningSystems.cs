using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.World;

/// <summary>
/// Wakes a changed tile and its neighbours when their type is an active one, and lets them sleep when not. Only a tenth of the waiting
/// tiles is handled in a frame, so that a large change never stops the game.
/// </summary>
public sealed class TileAwakeningSystem(IMap map, IMapEntityHolder tiles, ITileLayersDatabase layers, ITileLayersService types)
    : IInitializeSystem, IExecuteSystem, ICleanupSystem, IDisposeSystem
{
    const int MinIterations = 16;

    readonly Queue<Vector2Short> changed = new(1024);

    // The queue isn't saved. So in a loaded world all tiles wait again to which something can spread or which can flow themselves
    public void Initialize()
    {
        if (!map.IsLoaded) return;
        int open = layers.WaterGroundLayers | layers.GrassGroundLayers | layers.LavaLayers | 1 << (int)ETileType.Acid;
        foreach (var tile in map.RectPoints)
            if (open.Has(map.TileTypes.Get(tile))) changed.Enqueue(tile);
    }

    public void Execute()
    {
        int count = Math.Min(changed.Count, Math.Max((int)MathF.Round(changed.Count / 10f), MinIterations));
        for (; count > 0; count--)
        {
            var tile = changed.Dequeue();
            Wake(tile);
            foreach (var direction in ConstantValues.DistributionDirections) Wake(tile + direction);
        }
    }

    // Runs after all other systems, so that no change is missed
    public void Cleanup()
    {
        foreach (var tile in map.TileTypes.Replaced.Keys) changed.Enqueue(tile);
    }

    void Wake(Vector2Short position)
    {
        var tile = tiles.GetEntityOrEmpty(position);
        if (!tile.IsEmpty) tile.SetSleep(!types.IsActiveLayer(tile.tileType));
    }

    public void Dispose() => changed.Clear();
}

/// <summary>Lets every changed tile flash.</summary>
public sealed class TileChangeSystem(IMap map, IParticleEffectService particles) : IExecuteSystem
{
    public void Execute()
    {
        foreach (var tile in map.TileTypes.Replaced.Keys) particles.Play(EParticleEffectType.TileChange, tile);
    }
}

public sealed class TimeoutClearSystem(IMap map, ITimeProvider timeProvider) : IExecuteSystem
{
    public void Execute()
    {
        if (map.Timeouts.GetGroupCollection().Count == 0) return;
        using var waiting = map.Timeouts.GetGroup();
        foreach (var tile in waiting.List)
            if (timeProvider.Time > map.Timeouts.Get(tile)) map.Timeouts.Remove(tile);
    }
}

public sealed class MapEntityTileChangeCollectorSystem(IMap map) : ICleanupSystem
{
    public void Cleanup() => map.ClearEventGroups();
}
