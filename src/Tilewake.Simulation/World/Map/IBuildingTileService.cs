namespace Tilewake.World;

/// <summary>Tells on which tiles walls block the way and piers open it.</summary>
public interface IBuildingTileService
{
    /// <summary>A mask of building layers for each tile of the map.</summary>
    long[] BuildingLayerMasks { get; }

    /// <summary>Where a wall or a pier has come or gone since this list was cleared last.</summary>
    List<Vector2Short> Changed { get; }

    void Initialize(int width, int height);
    long GetBuildingLayerMask(Vector2Short position);
}
