/*
 * Each service works out a new type for a tile, from its terrain row or its layer, and hands the
 * change to IMapService. The TryGet methods only compute a type, while the TryPlace methods test
 * the tile, change it and return whether they did. Fire depends on snow: burning a snowy tile
 * melts it instead of lighting it. The services keep no state of their own between calls.
 */
namespace Tilewake.World;

// These services say how water, grass, snow and fire change a tile. What a type turns into stands in its row in assets/tables/terrain.json.
// Methods whose names end in Unsafe are for callers that have already checked the type of the tile.

public interface IWaterService
{
    /// <summary>
    /// The argument is both input and output: it is overwritten only when the result is true, and
    /// keeps its old value otherwise.
    /// </summary>
    bool TryGetWaterTileType(ref ETileType type);
    ETileType GetWaterTileTypeUnsafe(ETileType type);
    void PlaceWaterUnsafe(MapEntity tile);

    /// <summary>Fills an empty basin.</summary>
    bool TryPlaceWater(MapEntity tile);
}

public sealed class WaterService(ITerrainDatabase terrain, IMapService map) : IWaterService
{
    public bool TryGetWaterTileType(ref ETileType type)
    {
        if (terrain.GetRow(type).Water is not { } water) return false;
        type = water;
        return true;
    }

    /// <summary>
    /// A type without a water form comes back unchanged, so a caller that skipped the check gets no
    /// error, and PlaceWaterUnsafe then updates the tile to the type it already has.
    /// </summary>
    public ETileType GetWaterTileTypeUnsafe(ETileType type) => terrain.GetRow(type).Water ?? type;
    public void PlaceWaterUnsafe(MapEntity tile) => map.UpdateTileType(tile, GetWaterTileTypeUnsafe(tile.tileType));

    public bool TryPlaceWater(MapEntity tile)
    {
        if (terrain.GetRow(tile.tileType).Water is null) return false;
        PlaceWaterUnsafe(tile);
        return true;
    }
}

public interface IGrassService
{
    bool TryGetGrassTileType(ref ETileType type);
    ETileType GetGrassTileTypeUnsafe(ETileType type);
    void PlaceGrassUnsafe(MapEntity tile);

    /// <summary>Lets grass grow on bare ground, and wakes the tile so that the grass spreads from there.</summary>
    bool TryPlaceGrass(MapEntity tile);

    /// <summary>Takes the grass away.</summary>
    bool TryPlaceUnderGrassTile(MapEntity tile);
    void PlaceUnderGrassTileUnsafe(MapEntity tile);
}

public sealed class GrassService(ITerrainDatabase terrain, ITileLayersService layers, IMapService map) : IGrassService
{
    public bool TryGetGrassTileType(ref ETileType type)
    {
        if (terrain.GetRow(type).Grass is not { } grass) return false;
        type = grass;
        return true;
    }

    public ETileType GetGrassTileTypeUnsafe(ETileType type) => terrain.GetRow(type).Grass ?? type;
    /// <summary>
    /// Unlike TryPlaceGrass, this does not wake the tile. A caller that wants the grass to spread
    /// from here must do that itself.
    /// </summary>
    public void PlaceGrassUnsafe(MapEntity tile) => map.UpdateTileType(tile, GetGrassTileTypeUnsafe(tile.tileType));
    /// <summary>
    /// Goes down one level instead of looking up a row, and does not test for grass.
    /// TryPlaceUnderGrassTile makes that test first.
    /// </summary>
    public void PlaceUnderGrassTileUnsafe(MapEntity tile) => map.ChangeTileLevel(tile, -1);

    public bool TryPlaceGrass(MapEntity tile)
    {
        if (terrain.GetRow(tile.tileType).Grass is null) return false;
        PlaceGrassUnsafe(tile);
        tile.SetSleep(false);
        return true;
    }

    public bool TryPlaceUnderGrassTile(MapEntity tile)
    {
        if (!layers.IsGrassLayer(tile.tileType)) return false;
        PlaceUnderGrassTileUnsafe(tile);
        return true;
    }
}

public interface ISnowService
{
    bool TryGetSnowTileType(ref ETileType type);
    bool TryPlaceSnow(MapEntity tile);

    /// <summary>Melts snow and ice.</summary>
    bool TryPlaceUnderSnowTile(MapEntity tile);
}

public sealed class SnowService(ITerrainDatabase terrain, ITileLayersService layers, IMapService map) : ISnowService
{
    public bool TryGetSnowTileType(ref ETileType type)
    {
        if (terrain.GetRow(type).Snow is not { } snow) return false;
        type = snow;
        return true;
    }

    public bool TryPlaceSnow(MapEntity tile)
    {
        // The lookup overwrites a local copy, so the tile itself changes only through
        // UpdateTileType, and not at all when its type has no snow form.
        var type = tile.tileType;
        if (!TryGetSnowTileType(ref type)) return false;
        map.UpdateTileType(tile, type);
        return true;
    }

    public bool TryPlaceUnderSnowTile(MapEntity tile)
    {
        if (!layers.IsSnowLayer(tile.tileType)) return false;
        map.UpdateTileType(tile, terrain.GetThawed(tile.tileType));
        return true;
    }
}

public interface IFireService
{
    void Burn(MapEntity tile);
}

public sealed class FireService(ITileLayersService layers, ISnowService snow) : IFireService
{
    const int Full = 100;

    public void Burn(MapEntity tile)
    {
        // The order matters: a fire-resistant tile returns before the snow is tried, so it does
        // not melt here. On other tiles, melting uses up the call: the first Burn only removes the
        // snow, and a later one can light the ground beneath if that is not resistant.
        if (layers.IsFireResistantLayer(tile.tileType) || snow.TryPlaceUnderSnowTile(tile)) return;
        // A weaker fire is set back to full, for example from 40 to 100. One already at 100 is
        // left alone, which spares a needless replacement.
        if (!tile.hasFire || tile.fire != Full) tile.ReplaceFire(Full);
    }
}
