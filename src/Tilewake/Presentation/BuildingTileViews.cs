using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Shows the buildings that are drawn as tiles. Floors connect to floors, and walls to walls (autotiling).</summary>
public sealed class BuildingTileViews(IMap map, IBuildingParametersDatabase parameters, IBuildingTilesDatabase looks, Assets assets,
    SpriteField sprites) : IResetable
{
    /// <summary>The view of one of these buildings. <see cref="BuildingTileViews"/> keeps its picture.</summary>
    sealed class BuildingTileView(BuildingTileViews tiles, Vector2Short tile)
        : LinkableView<GameEntity>, IMaterialListener, IMaterialRemovedListener
    {
        protected override void Listen(GameEntity building)
        {
            building.AddMaterialListener(this);
            building.AddMaterialRemovedListener(this);
            OnMaterialRemoved(building);
        }

        protected override void Unlisten(GameEntity building)
        {
            building.RemoveMaterialListener(this);
            building.RemoveMaterialRemovedListener(this);
        }

        protected override void InternalClear(GameEntity building) => tiles.Clear(tile);

        public void OnMaterial(GameEntity entity, Material value) => tiles.Paint(tile, value);

        public void OnMaterialRemoved(GameEntity entity) => tiles.Paint(tile, entity.GetMaterial());
    }

    const int None = -1;

    EObjectType[] buildingTiles = [];
    int[] pictures = [];

    int IndexOf(Vector2Short tile) => tile.x + tile.y * map.RectPoints.width;

    public ILinkable Create(GameEntity building)
    {
        if (pictures.Length == 0)
        {
            buildingTiles = new EObjectType[map.RectPoints.Points];
            pictures = new int[map.RectPoints.Points];
            Array.Fill(pictures, None);
        }
        var tile = building.mapPosition.Value;
        buildingTiles[IndexOf(tile)] = building.objectType.Value;
        UpdateWithNeighbours(tile);
        return new BuildingTileView(this, tile);
    }

    void Paint(Vector2Short tile, Material? material)
    {
        int picture = pictures[IndexOf(tile)];
        if (picture != None) sprites[picture].Material = material;
    }

    void Clear(Vector2Short tile)
    {
        // If a view outlived its world, its tile could lie outside the map of the next one, which can be smaller
        if (!map.RectPoints.Contains(tile) || buildingTiles.Length == 0) return;
        buildingTiles[IndexOf(tile)] = EObjectType.None;
        UpdateWithNeighbours(tile);
    }

    void UpdateWithNeighbours(Vector2Short tile)
    {
        UpdateTileSprite(tile);
        foreach (var direction in ConstantValues.DistributionDirections)
            if (map.RectPoints.Contains(tile + direction)) UpdateTileSprite(tile + direction);
    }

    public void UpdateTileSprite(GameEntity building)
    {
        if (building.hasMapPosition && pictures.Length > 0) UpdateTileSprite(building.mapPosition.Value);
    }

    void UpdateTileSprite(Vector2Short tile)
    {
        ref int picture = ref pictures[IndexOf(tile)];
        var type = buildingTiles[IndexOf(tile)];
        if (type == EObjectType.None)
        {
            if (picture != None) sprites.Remove(picture);
            picture = None;
            return;
        }
        bool isFloor = type.IsBuildingFloorTile();
        // Sprites farther south are drawn in front. A floor is placed one tile farther north, so that units on it are drawn over it. The
        // pictures of walls contain their shadows: the game draws a shadow along the lower edge of a sprite, but a wall may run from north
        // to south
        if (picture == None) picture = sprites.Add(isFloor ? tile + Vector2.UnitY : tile, shadow: Shadow.None);
        // In the far view a floor reaches a little beyond its tile, and must not hide the units there
        sprites[picture].Depth = isFloor ? 1 : 0;
        sprites[picture].Offset = isFloor ? new(0, -IGround.ArtPixels) : default;
        sprites[picture].Sprite = looks.Get(type)[Math.Max(0, NeighbourMask(tile, isFloor) - 1)];
        sprites.SetFar(picture, assets.Far[parameters.Get(type).Look + "/0"], assets.Sizes(sprites[picture].Sprite));
    }

    int NeighbourMask(Vector2Short tile, bool isFloor)
    {
        int mask = 0;
        for (int i = 0; i < 4; i++)
        {
            var next = tile + ConstantValues.DistributionDirections[i];
            if (!map.RectPoints.Contains(next)) continue;
            var type = buildingTiles[IndexOf(next)];
            if (isFloor ? type.IsBuildingFloorTile() : type.IsBuildingWallTile()) mask |= 1 << i;
        }
        return mask;
    }

    public void Reset()
    {
        foreach (int picture in pictures)
            if (picture != None) sprites.Remove(picture);
        buildingTiles = [];
        pictures = [];
    }
}
