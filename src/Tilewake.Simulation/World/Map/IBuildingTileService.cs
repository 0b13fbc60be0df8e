namespace Tilewake.World;

/// <summary>Tells on which tiles walls block the way and piers open it.</summary>
public interface IBuildingTileService
{
    /// <summary>A mask of building layers for each tile of the map.</summary>
    long[] BuildingLayerMasks { get; }

    void Initialize(int width, int height);
    long GetBuildingLayerMask(Vector2Short position);
}
