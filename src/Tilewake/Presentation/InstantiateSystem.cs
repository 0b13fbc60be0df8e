/*
 * Gives each newly instantiated entity its view: the system reacts to the mark, the factory
 * chooses a pool or builder by the kind of entity, and the view and entity are then linked to each
 * other.
 */
using Serilog;

namespace Tilewake.Presentation;

public interface IObjectFactory
{
    ILinkable Create(GameEntity entity);
}

/// <summary>Creates the view for a plant, a unit or a building.</summary>
public sealed class ObjectFactory(PlantViewPool plants, UnitViewPool units, BuildingViewPool buildings, BuildingTileViews tiles)
    : IObjectFactory
{
    /// <summary>
    /// Building tiles also fit the general building arm, so theirs has to come first.
    /// </summary>
    public ILinkable Create(GameEntity entity) => entity switch
    {
        { isPlant: true } => plants.Spawn(),
        { isUnit: true } => units.Spawn(),
        { isBuilding: true } when entity.objectType.Value.IsBuildingTile() => tiles.Create(entity),
        { isBuilding: true } => buildings.Spawn(),
        _ => throw new InvalidOperationException($"[ObjectFactory] Cannot instantiate entity {entity}"),
    };
}

/// <summary>Gives new things their views.</summary>
public sealed class InstantiateSystem(GameContext game, IObjectFactory factory) : ReactiveSystem<GameEntity>(game, GameMatcher.Instantiated)
{
    /// <summary>
    /// An entity that already has a link is passed over, so it doesn't get a second view.
    /// </summary>
    protected override bool Filter(GameEntity entity) => entity is { isInstantiated: true, hasLink: false, isDestroyed: false };

    protected override void Execute(GameEntity entity)
    {
        try { Show(entity); }
        catch (Exception e) { Log.Error(e, "[InstantiateSystem] {Entity} has no view", entity); }
    }

    void Show(GameEntity entity)
    {
        var view = factory.Create(entity);
        view.Link(entity, game);
        // Comes last, so an entity whose view failed to be created or linked stays without a link.
        entity.AddLink(view);
    }
}
