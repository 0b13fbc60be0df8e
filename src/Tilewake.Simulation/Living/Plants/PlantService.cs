using System.Diagnostics.CodeAnalysis;
using Tilewake.World;

namespace Tilewake.Living;

public interface IPlantService
{
    /// <summary>Plants, unless too many plants of the same group stand around the tile.</summary>
    bool TrySpreadPlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant);

    /// <summary>Plants on any free tile that suits, however many plants stand around it.</summary>
    bool PlacePlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant);

    bool IsMature(GameEntity entity);

    /// <summary>Lets a group choose a plant for a tile that lies on the map and neither burns nor is burnt.</summary>
    bool TryExecuteStrategy(ISpreadStrategy strategy, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant);
}

public sealed class PlantService(GameContext game, IPlacementService placement, IMapEntityHolder tiles, IPlantsParametersDatabase plants,
    IPlantsSpreadDatabase spreads, IPlantGroupsService groups, IPlacedOnTileService placed) : IPlantService
{
    public bool TrySpreadPlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant)
    {
        plant = null;
        if (!CanStand(plantType, position)) return false;
        var spread = spreads.Get(plants.Get(plantType).SpreadType);
        return !groups.IsCrowded(spread.SpreadType, position, spread.PlantingsArea, spread.Density)
            && PlacePlant(plantType, position, out plant);
    }

    bool CanStand(EObjectType plantType, Vector2Short position)
    {
        var tile = tiles.GetEntity(position);
        return placement.IsTileSuitable(plantType, tile.tileType) && placed.IsMapPlaceFree(tile);
    }

    public bool PlacePlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant)
    {
        plant = null;
        if (!CanStand(plantType, position)) return false;
        plant = game.CreatePlant(plantType, position);
        tiles.GetEntity(position).AddPlacedOnTile(plant.uid.Value);
        return true;
    }

    public bool IsMature(GameEntity entity) => entity is { isPlant: true, isGrowing: false };

    public bool TryExecuteStrategy(ISpreadStrategy strategy, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant)
    {
        plant = null;
        return tiles.GetEntityOrEmpty(position) is { IsEmpty: false, hasFire: false, hasBurnt: false } tile
            && strategy.TryPlant(tile, out plant);
    }
}
