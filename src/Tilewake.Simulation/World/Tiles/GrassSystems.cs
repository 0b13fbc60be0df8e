/*
 * Spreads grass from awake grass tiles and puts those to sleep that have nowhere left to spread.
 * Both systems get their tiles from AAwakeTileSystem, so a sleeping tile costs no visit until
 * something wakes it.
 */
using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>Grass grows onto the bare ground beside it, but neither from nor onto burnt tiles.</summary>
public sealed class GrassDistributionSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, IGrassService grass,
    ITileLayersDatabase layers)
    : AAwakeTileSystem(time, tiles, map, layers.GrassLayers)
{
    protected override void ProcessEntity(MapEntity tile)
    {
        if (tile.hasBurnt) return;
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            var next = Tiles.GetEntityOrEmpty(tile.tilePosition + direction);
            if (next.IsEmpty || next.hasBurnt || !layers.GrassGroundLayers.Has(next.tileType)) continue;
            grass.TryPlaceGrass(next);
            // One attempt per visit, so the pace of growth follows the number of visits.
            return;
        }
    }
}

public sealed class GrassTileSleepSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, ITileLayersDatabase layers)
    : AAwakeTileSystem(time, tiles, map, layers.GrassLayers)
{
    protected override void ProcessEntity(MapEntity tile)
    {
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            var next = Tiles.GetEntityOrEmpty(tile.tilePosition + direction);
            // A burnt neighbour keeps the tile awake although nothing grows there yet, because it
            // may take grass once it is no longer burnt.
            if (!next.IsEmpty && (next.hasBurnt || layers.GrassGroundLayers.Has(next.tileType))) return;
        }
        tile.SetSleep(true);
    }
}
