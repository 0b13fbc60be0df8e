using Tilewake.Living;

namespace Tilewake.World;

// The four small rules of how water, grass, snow and fire change a tile. What a type turns into lies beside it in the order of types.
// The unsafe forms are for callers who know already that the tile is of the right kind.

public interface IWaterService
{
    bool TryGetWaterTileType(ref ETileType type);
    ETileType GetWaterTileTypeUnsafe(ETileType type);
    void PlaceWaterUnsafe(MapEntity tile);

    /// <summary>Fills an empty basin.</summary>
    bool TryPlaceWater(MapEntity tile);
}

public sealed class WaterService(ITileLayersService layers, IMapService map) : IWaterService
{
    public bool TryGetWaterTileType(ref ETileType type)
    {
        if (!layers.IsWaterGroundLayer(type)) return false;
        type = GetWaterTileTypeUnsafe(type);
        return true;
    }

    public ETileType GetWaterTileTypeUnsafe(ETileType type) => type + 1;
    public void PlaceWaterUnsafe(MapEntity tile) => map.UpdateTileType(tile, GetWaterTileTypeUnsafe(tile.tileType));

    public bool TryPlaceWater(MapEntity tile)
    {
        if (!layers.IsWaterGroundLayer(tile.tileType)) return false;
        PlaceWaterUnsafe(tile);
        return true;
    }
}

public interface IGrassService
{
    bool TryGetGrassTileType(ref ETileType type);
    ETileType GetGrassTileTypeUnsafe(ETileType type);
    void PlaceGrassUnsafe(MapEntity tile);

    /// <summary>Lets grass grow on bare ground, from where it spreads.</summary>
    bool TryPlaceGrass(MapEntity tile);

    /// <summary>Takes the grass away.</summary>
    bool TryPlaceUnderGrassTile(MapEntity tile);
    void PlaceUnderGrassTileUnsafe(MapEntity tile);
}

public sealed class GrassService(ITileLayersService layers, IMapService map) : IGrassService
{
    public bool TryGetGrassTileType(ref ETileType type)
    {
        if (!layers.IsGrassGroundLayer(type)) return false;
        type = GetGrassTileTypeUnsafe(type);
        return true;
    }

    public ETileType GetGrassTileTypeUnsafe(ETileType type) => type + 2;
    public void PlaceGrassUnsafe(MapEntity tile) => map.UpdateTileType(tile, GetGrassTileTypeUnsafe(tile.tileType));
    public void PlaceUnderGrassTileUnsafe(MapEntity tile) => map.ChangeTileLevel(tile, -1);

    public bool TryPlaceGrass(MapEntity tile)
    {
        if (!layers.IsGrassGroundLayer(tile.tileType)) return false;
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

public sealed class SnowService(ITileLayersService layers, IMapService map) : ISnowService
{
    public bool TryGetSnowTileType(ref ETileType type)
    {
        if (!layers.IsAllowForSnow(type)) return false;
        // The first snow only kills the grass
        if (layers.IsGrassLayer(type)) type -= 2;
        else type += 1;
        return true;
    }

    public bool TryPlaceSnow(MapEntity tile)
    {
        var type = tile.tileType;
        if (!TryGetSnowTileType(ref type)) return false;
        map.UpdateTileType(tile, type);
        return true;
    }

    public bool TryPlaceUnderSnowTile(MapEntity tile)
    {
        if (!layers.IsSnowLayer(tile.tileType)) return false;
        if (tile.tileType == ETileType.Ice) map.UpdateTileType(tile, ETileType.ShallowWater);
        else map.ChangeTileLevel(tile, -1);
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
        if (layers.IsFireResistantLayer(tile.tileType) || snow.TryPlaceUnderSnowTile(tile)) return;
        if (!tile.hasFire || tile.fire != Full) tile.ReplaceFire(Full);
    }
}

public interface ILavaBurningService
{
    /// <summary>Sets alight what stands in lava.</summary>
    void Burn(GameEntity entity);
}

public sealed class LavaBurningService(IEffectService effects) : ILavaBurningService
{
    public void Burn(GameEntity entity)
    {
        if (!effects.HasEffect(entity.uid.Value, EEffectType.LavaImmune)) effects.AddEffect(entity.uid.Value, EEffectType.LavaBurning);
    }
}
