/*
 * Answers questions about types of ground from masks and heights in the databases. The layer tests
 * and the object tests each come down to one bit of a mask. The steps up and down both go through
 * Walk, which searches the stack of layers by height. Nothing is kept here between calls, so the
 * answers follow the databases.
 */
namespace Tilewake.World;

public interface ITileLayersService
{
    bool IsActiveLayer(ETileType type);
    bool IsGrassLayer(ETileType type);
    bool IsGrassGroundLayer(ETileType type);
    bool IsLandLayer(ETileType type);
    bool AllowForGardenBed(ETileType type);
    bool IsAllowForWalkway(ETileType type);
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
    public bool IsActiveLayer(ETileType type) => layers.ActiveLayers.Has(type);
    public bool IsGrassLayer(ETileType type) => layers.GrassLayers.Has(type);
    public bool IsGrassGroundLayer(ETileType type) => layers.GrassGroundLayers.Has(type);
    public bool IsLandLayer(ETileType type) => layers.LandLayers.Has(type);
    public bool AllowForGardenBed(ETileType type) => layers.AllowGardenBedLayers.Has(type);
    public bool IsAllowForWalkway(ETileType type) => layers.AllowWalkway.Has(type);
    public bool IsDirt(ETileType type) => layers.Dirt.Has(type);
    public bool IsFireResistantLayer(ETileType type) => layers.FireResistantLayers.Has(type);
    public bool IsFireDistributeLayer(ETileType type) => layers.FireDistributeLayers.Has(type);
    public bool IsAllowForSnow(ETileType type) => layers.AllowForSnow.Has(type);
    public bool IsSnowLayer(ETileType type) => layers.SnowLayers.Has(type);
    public bool IsLiquidLayer(ETileType type) => layers.LiquidLayers.Has(type);
    public bool IsLavaLayer(ETileType type) => layers.LavaLayers.Has(type);
    public bool IsUnderShadowLayer(ETileType type) => layers.UnderShadowLayers.Has(type);
    public bool IsWaterLayer(ETileType type) => layers.WaterLayers.Has(type);
    public bool IsWaterGroundLayer(ETileType type) => layers.WaterGroundLayers.Has(type);

    public bool TryGetUpperLayer(ref ETileType type, int step) => Walk(ref type, step, 1);
    public bool TryGetBottomLayer(ref ETileType type, int step) => Walk(ref type, step, -1);

    /// <summary>
    /// Relies on the stack running from lowest to highest. With heights 0, 1, 2, 3, a start at
    /// height 1 and two steps up, it skips 0 and 1, takes 2, then 3, and stops. Five steps up would
    /// also end at 3 and return true. From 3 nothing is higher, so type stays as it was and the
    /// result is false.
    /// </summary>
    bool Walk(ref ETileType type, int step, int way)
    {
        var stack = layers.TileLayers;
        bool found = false;
        // Taken once, before the loop overwrites type, so that all entries are compared with the
        // starting layer.
        int start = layers.GetHeight(type);
        // Going down, i ends at -1, which as uint is larger than any length, so one condition ends
        // the loop both ways.
        for (int i = way > 0 ? 0 : stack.Length - 1; (uint)i < (uint)stack.Length; i += way)
        {
            // Multiplying by way turns "higher" into "lower" for the walk down. Layers of the same
            // height as the start are skipped too.
            if ((layers.GetHeight(stack[i]) - start) * way <= 0) continue;
            type = stack[i];
            found = true;
            if (--step == 0) break;
        }
        return found;
    }

    public bool CanPlace(EObjectType objectType, ETileType tileType) => placements.Get(objectType).MayPlacedOnTiles.Has(tileType);
    public bool CanExist(EObjectType objectType, ETileType tileType) => placements.Get(objectType).MayExistOnTiles.Has(tileType);

    /// <summary>
    /// FindAll builds a new list in the same order and leaves the given one untouched.
    /// </summary>
    public List<EObjectType> CanPlacedOnTile(List<EObjectType> objectTypes, ETileType tileType) =>
        objectTypes.FindAll(type => CanPlace(type, tileType));
}
