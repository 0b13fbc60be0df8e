/*
 * Decides whether an object type may be put on given ground, and holds the table of tile types per
 * object. PlacementTable indexes its rows by type once, when it is built, and Check tests them
 * against the object and terrain tables. PlacementService reads the tile types of the map and
 * leaves the verdict on each to ITileLayersService.
 */
using System.Text.Json.Serialization;
using Tilewake.Frame;

namespace Tilewake.World;

/// <param name="MayPlacedOnTiles">Where an object may be put.</param>
/// <param name="MayExistOnTiles">Where it may stay when the ground under it changes.</param>
public sealed record PlacementParametersVo(EObjectType Type, TileLayers MayPlacedOnTiles, TileLayers MayExistOnTiles);

public interface IPlacementParametersDatabase
{
    PlacementParametersVo Get(EObjectType type);
}

public sealed class PlacementTable : IPlacementParametersDatabase, ITable
{
    readonly Dictionary<EObjectType, PlacementParametersVo> byType = [];

    [JsonConstructor]
    public PlacementTable(PlacementParametersVo[] parameters)
    {
        Parameters = parameters;
        // The first row of a type wins and a repeated one does not throw here; Parameters still
        // holds both, so Check sees the repeat.
        foreach (var row in parameters) byType.TryAdd(row.Type, row);
    }

    public PlacementParametersVo[] Parameters { get; }

    /// <summary>
    /// Throws instead of returning null, so a type without a row shows up at the first lookup.
    /// </summary>
    public PlacementParametersVo Get(EObjectType type) => byType.TryGetValue(type, out var found) ? found
        : throw new KeyNotFoundException($"[PlacementParametersDatabase] No parameters for object type {type}");

    /// <summary>
    /// Without a terrain table the loop has nothing to visit, and only the rows themselves are
    /// checked.
    /// </summary>
    public void Check(TableCheck check)
    {
        check.Rows(Parameters, row => row.Type, [.. check.Objects.GetPlants(), .. check.Objects.GetBuildings()], isOrdered: false);
        // Only land is checked: nothing has to stand on liquids
        foreach (var ground in check.Other<TerrainTable>()?.Tiles ?? [])
            check.That(!ground.Sets.Contains(ETileSet.Land) || Parameters.Any(row => row.MayExistOnTiles.Has(ground.Type)), "parameters",
                $"nothing can stand on {ground.Type}: add it to mayExistOnTiles of what can, and to mayPlacedOnTiles of what grows or is"
                    + " built there");
    }
}

public interface IPlacementService
{
    /// <summary>Whether the whole area lies on the map and on ground that suits the object.</summary>
    bool IsSuitableArea(EObjectType objectType, RectPoints area);

    bool IsTileSuitable(EObjectType objectType, Vector2Short position);
    bool IsTileSuitable(EObjectType objectType, ETileType tileType);
}

public sealed class PlacementService(ITileLayersService layers, IMapEntityHolder tiles, IMap map) : IPlacementService
{
    public bool IsSuitableArea(EObjectType objectType, RectPoints area)
    {
        // Tested first, so that no tile type is read off the map. One unsuitable tile then refuses
        // the whole area.
        if (!area.IsInside(tiles.MapRect)) return false;
        foreach (var tile in area)
            if (!layers.CanPlace(objectType, map.TileTypes.Get(tile))) return false;
        return true;
    }

    /// <summary>
    /// The bounds test stands on the left so that a position off the map gives false before its
    /// tile type is read.
    /// </summary>
    public bool IsTileSuitable(EObjectType objectType, Vector2Short position) =>
        tiles.MapRect.Contains(position) && IsTileSuitable(objectType, map.TileTypes.Get(position));

    public bool IsTileSuitable(EObjectType objectType, ETileType tileType) => layers.CanPlace(objectType, tileType);
}
