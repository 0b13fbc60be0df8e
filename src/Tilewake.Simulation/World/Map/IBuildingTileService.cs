namespace Tilewake.World;

/// <summary>Where walls close a way and piers open one.</summary>
public interface IBuildingTileService
{
    /// <summary>A mask of building layers for each tile of the map.</summary>
    long[] BuildingLayerMasks { get; }

    void Initialize(int width, int height);
    long GetBuildingLayerMask(Vector2Short position);
}
