/*
 * Draws walls and floors that belong to map tiles, and keeps for each tile the building type, the
 * layer mask and the index of its picture. Initialize must size these arrays before Create enters
 * a building and returns the view that links it to its tile. The view passes material changes to
 * Paint and empties the tile through Clear. Whenever a tile changes, its neighbours are drawn anew
 * too, since each picture depends on what stands beside it.
 */
using Loom.Drawing;

namespace Tilewake.Settlements;

/// <summary>What buildings that are drawn as tiles lay on the ground: walls that close a way, piers that open one.</summary>
public interface IBuildingTileService
{
    /// <summary>A mask of building layers for each tile of the map.</summary>
    long[] BuildingLayerMasks { get; }

    void Initialize(int width, int height);
    ILinkable Create(GameEntity building);
    long GetBuildingLayerMask(Vector2Short position);

    /// <summary>Lets it reach out to its neighbours of the same family.</summary>
    void UpdateTileSprite(GameEntity building);
}

public sealed class BuildingTileService(IMap map, IBuildingParametersDatabase parameters, IBuildingTilesDatabase looks, Assets assets,
    SpriteField sprites) : IBuildingTileService, IResetable
{
    /// <summary>Takes the place of a view: its picture belongs to the tile.</summary>
    sealed class BuildingTileView(BuildingTileService tiles, Vector2Short tile)
        : LinkableView<GameEntity>, IMaterialListener, IMaterialRemovedListener
    {
        protected override void Listen(GameEntity building)
        {
            building.AddMaterialListener(this);
            building.AddMaterialRemovedListener(this);
            // Paints at once with the material that holds now, as the listeners tell only of later
            // changes.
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

    /// <summary>
    /// Zero is a valid index of a picture, so an empty tile needs a value outside the range, and
    /// new arrays must be filled with it.
    /// </summary>
    const int None = -1;

    EObjectType[] buildingTiles = [];
    int[] pictures = [];
    int width;

    public long[] BuildingLayerMasks { get; private set; } = [];

    public void Initialize(int width, int height)
    {
        // Must come first: it removes the old pictures while their indices are still known.
        Reset();
        this.width = width;
        int count = width * height;
        (buildingTiles, BuildingLayerMasks, pictures) = (new EObjectType[count], new long[count], new int[count]);
        Array.Fill(pictures, None);
    }

    /// <summary>
    /// Row by row: with a width of 100, tile (3, 2) is 203. Nothing is checked here, and (-1, 2)
    /// would give 199 in the row before, so neighbours are tested against the map first.
    /// </summary>
    int IndexOf(Vector2Short tile) => tile.x + tile.y * width;

    public long GetBuildingLayerMask(Vector2Short position) => BuildingLayerMasks[IndexOf(position)];

    public ILinkable Create(GameEntity building)
    {
        var (tile, type) = (building.mapPosition.Value, building.objectType.Value);
        buildingTiles[IndexOf(tile)] = type;
        BuildingLayerMasks[IndexOf(tile)] = parameters.GetBuildingLayerMask(type);
        // Only after the type is entered, because the neighbours read it to decide whether they
        // join.
        UpdateWithNeighbours(tile);
        return new BuildingTileView(this, tile);
    }

    void Paint(Vector2Short tile, Material? material)
    {
        if (pictures[IndexOf(tile)] is not None and var picture) sprites[picture].Material = material;
    }

    void Clear(Vector2Short tile)
    {
        // The next world may be smaller already
        if (!map.RectPoints.Contains(tile) || buildingTiles.Length == 0) return;
        int index = IndexOf(tile);
        (buildingTiles[index], BuildingLayerMasks[index]) = (EObjectType.None, 0);
        // The type is None by now, so this removes the picture of the tile and lets the neighbours
        // close their ends.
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
        // Does nothing for a building without a position, and draws nothing before Create has
        // entered its type.
        if (building.hasMapPosition) UpdateTileSprite(building.mapPosition.Value);
    }

    void UpdateTileSprite(Vector2Short tile)
    {
        // A reference into the array, so that a new or removed picture is stored by plain
        // assignment.
        ref int picture = ref pictures[IndexOf(tile)];
        var type = buildingTiles[IndexOf(tile)];
        if (type == EObjectType.None)
        {
            if (picture != None) sprites.Remove(picture);
            picture = None;
            return;
        }
        bool isFloor = type.IsBuildingFloorTile();
        // Whoever walks on a floor is in front of it: it stands one tile farther north than it is drawn
        if (picture == None) picture = sprites.Add(isFloor ? tile + Vector2.UnitY : tile, shadow: isFloor ? Shadow.None : Shadow.Strip,
            far: assets.Far[parameters.Get(type).Look + "/0"]);
        sprites[picture].Offset = isFloor ? new(0, -16) : default;
        // Masks 0 and 1 share the first picture, so 15 pictures serve 16 masks: neighbours in
        // directions 0 and 2 give 1 + 4 = 5 and picture 4.
        sprites[picture].Sprite = looks.Get(type)[Math.Max(0, NeighbourMask(tile, isFloor) - 1)];
        // Measured from the sprite, so it must follow the line that sets it.
        sprites[picture].Half = assets.Half(sprites[picture].Sprite);
    }

    int NeighbourMask(Vector2Short tile, bool isFloor)
    {
        int mask = 0;
        for (int i = 0; i < 4; i++)
        {
            var next = tile + ConstantValues.DistributionDirections[i];
            if (!map.RectPoints.Contains(next)) continue;
            var type = buildingTiles[IndexOf(next)];
            // Bit i stands for direction i. Floors join only floors and walls only walls; the edge
            // of the map counts as no neighbour.
            if (isFloor ? type.IsBuildingFloorTile() : type.IsBuildingWallTile()) mask |= 1 << i;
        }
        return mask;
    }

    public void Reset()
    {
        // Pictures are removed before the arrays are emptied. Views that are cleared later find no
        // tiles and leave Clear at once.
        foreach (int picture in pictures)
            if (picture != None) sprites.Remove(picture);
        (buildingTiles, BuildingLayerMasks, pictures) = ([], [], []);
    }
}
