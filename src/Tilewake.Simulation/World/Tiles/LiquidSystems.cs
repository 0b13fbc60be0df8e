using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>A liquid runs onto the first tile beside it that takes it, and goes on from there.</summary>
public abstract class ASpillSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, long liquids, long spillOnTiles)
    : AAwakeTileSystem(time, tiles, map, liquids)
{
    protected abstract void Spill(MapEntity target);

    protected override void ProcessEntity(MapEntity tile)
    {
        if (!TryFindNeighbour(tile.tilePosition, spillOnTiles, out var target)) return;
        Spill(target);
        target.SetSleep(false);
    }
}

/// <summary>Lets a liquid sleep when there is no tile beside it to flow to.</summary>
public abstract class ATileSleepSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, long liquids, long spillOnTiles)
    : AAwakeTileSystem(time, tiles, map, liquids)
{
    protected override void ProcessEntity(MapEntity tile)
    {
        if (!TryFindNeighbour(tile.tilePosition, spillOnTiles, out _)) tile.SetSleep(true);
    }
}

/// <summary>Fills basins, and thins acid to shallow water.</summary>
public sealed class WaterSpillsSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, IMapService mapService, IWaterService water,
    ITileLayersDatabase layers)
    : ASpillSystem(time, tiles, map, layers.WaterLayers, layers.WaterGroundLayers | AcidSpillsSystem.Acid)
{
    protected override void Spill(MapEntity target)
    {
        if (!water.TryPlaceWater(target)) mapService.UpdateTileType(target, ETileType.ShallowWater);
    }
}

public sealed class WaterTileSleepSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, ITileLayersDatabase layers)
    : ATileSleepSystem(time, tiles, map, layers.WaterLayers, layers.WaterGroundLayers | AcidSpillsSystem.Acid);

public sealed class AcidSpillsSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, IMapService mapService,
    ITileLayersDatabase layers)
    : ASpillSystem(time, tiles, map, Acid, layers.WaterGroundLayers)
{
    internal const long Acid = 1L << (int)ETileType.Acid;

    protected override void Spill(MapEntity target) => mapService.UpdateTileType(target, ETileType.Acid);
}

public sealed class AcidSleepSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, ITileLayersDatabase layers)
    : ATileSleepSystem(time, tiles, map, AcidSpillsSystem.Acid, layers.WaterGroundLayers);

/// <summary>The hottest lava runs in random directions; what it leaves behind is a stage cooler.</summary>
public sealed class LavaSpillsSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, IMapService mapService,
    ITerrainDatabase terrain, ITileLayersService layers, IRandomProvider random)
    : AAwakeTileSystem(time, tiles, map, 1L << (int)ETileType.YellowLava)
{
    readonly int height = terrain.GetHeight(ETileType.YellowLava);

    protected override void ProcessEntity(MapEntity tile)
    {
        var next = Tiles.GetEntityOrEmpty(tile.tilePosition + ConstantValues.DistributionDirections[random.Range(4)]);
        if (next.IsEmpty || next.tileType == ETileType.YellowLava || terrain.GetHeight(next.tileType) > height) return;
        mapService.UpdateTileType(tile, ETileType.OrangeLava);
        mapService.UpdateTileType(next, next.tileType == ETileType.OrangeLava ? ETileType.YellowLava
            : layers.IsWaterLayer(next.tileType) ? ETileType.Hill : ETileType.OrangeLava);
    }
}

/// <summary>Lava that is no longer at its hottest hardens after a while.</summary>
public sealed class LavaTimeoutSetSystem(IMap map, IMapEntityHolder tiles, ITimeProvider timeProvider) : IExecuteSystem
{
    public void Execute()
    {
        foreach (var position in map.TileTypes.Replaced.Keys)
        {
            var tile = tiles.GetEntity(position);
            if (tile.tileType is ETileType.RedLava or ETileType.OrangeLava)
                tile.ReplaceTimeout(timeProvider.Time + ConstantValues.Tiles.LAVA_COOLING_TIME);
            else if (tile.tileType == ETileType.YellowLava) tile.RemoveTimeout();
        }
    }
}

public sealed class LavaCoolingSystem(IMap map, IMapEntityHolder tiles, IMapService mapService) : IExecuteSystem
{
    public void Execute()
    {
        if (map.Timeouts.GetRemovedCollection().Count == 0) return;
        using var cooled = map.Timeouts.GetRemoved();
        foreach (var position in cooled.List)
        {
            var tile = tiles.GetEntity(position);
            if (tile.tileType == ETileType.RedLava) mapService.UpdateTileType(tile, ETileType.Hill);
            else if (tile.tileType == ETileType.OrangeLava) mapService.UpdateTileType(tile, ETileType.RedLava);
        }
    }
}

/// <summary>
/// New acid eats a layer off the land beside it. Of a road it leaves bare soil, which can be paved again: the layer below a road is the sea
/// bed, through which acid would run on into all streets of a town.
/// </summary>
public sealed class AcidReactionSystem(IMap map, IMapEntityHolder tiles, IMapService mapService, ITileLayersService layers) : IExecuteSystem
{
    public void Execute()
    {
        // The loop visits only the tiles that had changed before it began, not those that it changes itself
        foreach (var position in map.TileTypes.Replaced.Keys)
        {
            if (map.TileTypes.Get(position) != ETileType.Acid) continue;
            foreach (var direction in ConstantValues.DistributionDirections)
            {
                var next = tiles.GetEntityOrEmpty(position + direction);
                if (next.IsEmpty || next.tileType == ETileType.Acid || layers.IsWaterLayer(next.tileType)
                    || layers.IsWaterGroundLayer(next.tileType)) continue;
                if (next.tileType == ETileType.Road) mapService.UpdateTileType(next, ETileType.GroundPlain);
                else mapService.ChangeTileLevel(next, -1);
            }
        }
    }
}

/// <summary>Acid turns into rock when the fire on it goes out.</summary>
public sealed class AcidFireReactionSystem(IMap map, IMapEntityHolder tiles, IMapService mapService) : IExecuteSystem
{
    public void Execute()
    {
        if (map.Fires.GetRemovedCollection().Count == 0) return;
        using var goneOut = map.Fires.GetRemoved();
        foreach (var position in goneOut.List)
            if (tiles.GetEntity(position) is { tileType: ETileType.Acid } tile) mapService.UpdateTileType(tile, ETileType.Rock);
    }
}
