namespace Tilewake.Settlements;

/// <summary>What buildings that are drawn as tiles lay on the ground: walls that close a way, piers that open one.</summary>
public interface IBuildingTileService
{
    /// <summary>A mask of building layers for each tile of the map.</summary>
    long[] BuildingLayerMasks { get; }

    void Initialize(int width, int height);
    long GetBuildingLayerMask(Vector2Short position);
}

public sealed class BuildingTileService : IBuildingTileService
{
    int width;

    public long[] BuildingLayerMasks { get; private set; } = [];
    public void Initialize(int width, int height) => (this.width, BuildingLayerMasks) = (width, new long[width * height]);
    public long GetBuildingLayerMask(Vector2Short position) => BuildingLayerMasks[position.x + position.y * width];
}
