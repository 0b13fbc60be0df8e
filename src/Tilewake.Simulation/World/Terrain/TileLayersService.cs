namespace Tilewake.World;

public interface ITileLayersService
{
    bool IsActiveLayer(ETileType type);
    bool IsGrassLayer(ETileType type);
    bool IsGrassGroundLayer(ETileType type);
    bool IsLandLayer(ETileType type);
    bool AllowForGardenBed(ETileType type);
    bool IsAllowForWalkway(ETileType type);
    bool CanDestroyByLighting(ETileType type);
    bool IsDirt(ETileType type);
    bool IsFireResistantLayer(ETileType type);
    bool IsFireDistributeLayer(ETileType type);
    bool IsAllowForSnow(ETileType type);
    bool IsSnowLayer(ETileType type);
    bool IsLiquidLayer(ETileType type);
    bool IsLavaLayer(ETileType type);
    bool IsUnderShadowLayer(ETileType type);
    bool IsWaterLayer(ETileType type);
    bool IsWaterGroundLayer(ETileType type);

    /// <summary>Goes this many layers up, or as many as there are; false when there is none.</summary>
    bool TryGetUpperLayer(ref ETileType type, int step);

    /// <summary>Goes this many layers down, or as many as there are; false when there is none.</summary>
    bool TryGetBottomLayer(ref ETileType type, int step);

    /// <summary>Whether an object may be put there.</summary>
    bool CanPlace(EObjectType objectType, ETileType tileType);

    /// <summary>Whether an object may go on standing there.</summary>
    bool CanExist(EObjectType objectType, ETileType tileType);

    /// <summary>The types that may be put there.</summary>
    List<EObjectType> CanPlacedOnTile(List<EObjectType> objectTypes, ETileType tileType);
}

public sealed class TileLayersService(ITerrainDatabase layers, IPlacementParametersDatabase placements) : ITileLayersService
{
    static bool Has(int mask, ETileType type) => (mask & 1 << (int)type) != 0;

    public bool IsActiveLayer(ETileType type) => Has(layers.ActiveLayers, type);
    public bool IsGrassLayer(ETileType type) => Has(layers.GrassLayers, type);
    public bool IsGrassGroundLayer(ETileType type) => Has(layers.GrassGroundLayers, type);
    public bool IsLandLayer(ETileType type) => Has(layers.LandLayers, type);
    public bool AllowForGardenBed(ETileType type) => Has(layers.AllowGardenBedLayers, type);
    public bool IsAllowForWalkway(ETileType type) => Has(layers.AllowWalkway, type);
    public bool CanDestroyByLighting(ETileType type) => Has(layers.DestroyByLighting, type);
    public bool IsDirt(ETileType type) => Has(layers.Dirt, type);
    public bool IsFireResistantLayer(ETileType type) => Has(layers.FireResistantLayers, type);
    public bool IsFireDistributeLayer(ETileType type) => Has(layers.FireDistributeLayers, type);
    public bool IsAllowForSnow(ETileType type) => Has(layers.AllowForSnow, type);
    public bool IsSnowLayer(ETileType type) => Has(layers.SnowLayers, type);
    public bool IsLiquidLayer(ETileType type) => Has(layers.LiquidLayers, type);
    public bool IsLavaLayer(ETileType type) => Has(layers.LavaLayers, type);
    public bool IsUnderShadowLayer(ETileType type) => Has(layers.UnderShadowLayers, type);
    public bool IsWaterLayer(ETileType type) => Has(layers.WaterLayers, type);
    public bool IsWaterGroundLayer(ETileType type) => Has(layers.WaterGroundLayers, type);

    public bool TryGetUpperLayer(ref ETileType type, int step) => Walk(ref type, step, 1);
    public bool TryGetBottomLayer(ref ETileType type, int step) => Walk(ref type, step, -1);

    bool Walk(ref ETileType type, int step, int way)
    {
        var (stack, found) = (layers.TileLayers, false);
        int start = layers.GetHeight(type);
        for (int i = way > 0 ? 0 : stack.Length - 1; (uint)i < (uint)stack.Length; i += way)
        {
            if ((layers.GetHeight(stack[i]) - start) * way <= 0) continue;
            (type, found) = (stack[i], true);
            if (--step == 0) break;
        }
        return found;
    }

    public bool CanPlace(EObjectType objectType, ETileType tileType) => placements.Get(objectType).MayPlacedOnTiles.Has(tileType);
    public bool CanExist(EObjectType objectType, ETileType tileType) => placements.Get(objectType).MayExistOnTiles.Has(tileType);

    public List<EObjectType> CanPlacedOnTile(List<EObjectType> objectTypes, ETileType tileType) =>
        objectTypes.FindAll(type => CanPlace(type, tileType));
}
