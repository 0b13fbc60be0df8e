/*
 * Gives the orders of a settlement or building one shared form: a fixed weight, a cooldown of 1
 * and a behaviour tree that does the work. The concrete classes pair an EActionType with a tree
 * name, which ATreeAction hands to the tree factory once, on construction. ActionLibrary keeps one
 * object per type and gives it to every unit that asks, so the progress of a unit belongs in its
 * memory, which Execute passes to the tree, and not in fields here.
 */
namespace Tilewake.Ai;

/// <summary>
/// An action that a settlement or a building orders: a search for its EActionType finds the code that does so. Its steps stand in
/// assets/minds/people.txt, under the name of its tree.
/// </summary>
public abstract class ABotTreeAction(IBehaviourTreeFactory trees, EActionType type, string treeName)
    : ATreeAction(trees, type, treeName, cooldown: 1)
{
    /// <summary>
    /// Does not look at the unit at all, so whether an order makes sense has to be settled before
    /// the unit gets the action, or inside the tree.
    /// </summary>
    public override float GetWeight(GameEntity entity) => ConstantValues.WeightCoefficients.SETTLEMENT_ORDER;
}

public sealed class FoundationPlacementTreeAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.FoundationPlacement, TreeNames.PLACE_FOUNDATION);

public sealed class BuildingConstructionAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.BuildingConstruction, TreeNames.BUILDING_CONSTRUCTION);

public sealed class BuildingUpgradeAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.BuildingUpgrade, TreeNames.UPGRADE_BUILDING);

public sealed class WheatPlantingAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.WheatPlanting, TreeNames.PLANT_WHEAT);

public sealed class WalkwayMakingAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.WalkwayMaking, TreeNames.MAKE_WALKWAY);

public sealed class GardenBedCreationAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.GardenBedCreation, TreeNames.GARDEN_BED_CREATION);

public sealed class HarvestTreeAction(IBehaviourTreeFactory trees) : ABotTreeAction(trees, EActionType.HarvestTree, TreeNames.HARVEST_TREE);

public sealed class HarvestStrawAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.HarvestStraw, TreeNames.HARVEST_STRAW);

public sealed class HarvestWheatAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.HarvestWheat, TreeNames.HARVEST_WHEAT);

public sealed class MoveToGameEntityAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.MoveToGameEntity, TreeNames.MOVE_TO_GAME_ENTITY);

/// <summary>Not in use: no village orders it. Only tests send a unit somewhere with it.</summary>
public sealed class MoveToEndPointAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.MoveToEndPoint, TreeNames.MOVE_TO_END_POINT);

public sealed class TowerDefenceAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.TowerDefence, TreeNames.TOWER_DEFENCE);

public sealed class BuildingProduceResourceAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.BuildingProduceResource, TreeNames.BUILDING_PRODUCE_RESOURCE);

public sealed class DeliverResourceAction(IBehaviourTreeFactory trees)
    : ABotTreeAction(trees, EActionType.DeliverResource, TreeNames.DELIVER_RESOURCE)
{
    /// <summary>
    /// Shows the unit with the Transfer sprites during the delivery. No End is needed here, since
    /// the one in ATreeAction puts the Standard sprites back.
    /// </summary>
    public override bool Begin(GameEntity entity)
    {
        entity.ReplaceSpritePackIfNotEqual(ESpritePackType.Transfer);
        return true;
    }
}
