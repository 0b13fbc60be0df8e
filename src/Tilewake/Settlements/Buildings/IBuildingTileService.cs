namespace Tilewake.Settlements;

/// <summary>Floors and walls, which are drawn as tiles and open or close the way for units.</summary>
public interface IBuildingTileService : IResetable
{
    /// <summary>By tile index; none where nothing is built.</summary>
    EObjectType[] BuildingTiles { get; }

    /// <summary>By tile index, a bit for each layer that is laid there.</summary>
    long[] BuildingLayerMasks { get; }

    void Initialize(int width, int height);
    ILinkable Create(GameEntity building);
    long GetBuildingLayerMask(Vector2Short position);
    void UpdateTileSprite(GameEntity building);
}
