/*
 * Decides whether a unit could stand on a tile, from the ground and the building layers there. The
 * overloads turn a unit type into its move type and a position into a tile, and end in the last
 * one. Whether a way leads there is left to LandFinder.
 */
using Tilewake.World;

namespace Tilewake.Living;

public interface IAllowForMovingService
{
    bool CanMove(EObjectType unitType, Vector2Short position);
    bool CanMove(EObjectType unitType, MapEntity tile);
    bool CanMove(EMoveType moveType, Vector2Short position);
    bool CanMove(EMoveType moveType, MapEntity tile);
}

public sealed class AllowForMovingService(IMapEntityHolder tiles, IBuildingTileService buildings, IMovingLayersDatabase layers,
    IUnitSettingsDatabase units) : IAllowForMovingService
{
    public bool CanMove(EObjectType unitType, Vector2Short position) => CanMove(units.Get(unitType).MoveType, position);
    public bool CanMove(EObjectType unitType, MapEntity tile) => CanMove(units.Get(unitType).MoveType, tile);
    public bool CanMove(EMoveType moveType, Vector2Short position) => CanMove(moveType, tiles.GetEntityOrEmpty(position));

    /// <summary>
    /// IsEmpty is tested first, so an empty tile gives false before its type or position is read.
    /// </summary>
    public bool CanMove(EMoveType moveType, MapEntity tile) => !tile.IsEmpty
        && layers.Get(moveType).IsOpen(tile.tileType, buildings.GetBuildingLayerMask(tile.tilePosition));
}
