/*
 * Weighs the ways in which units get food: grass tiles, plants, the settlement, corpses and living
 * prey. GetWeight first checks that the source is there, by sight or by membership of a
 * settlement, and answers Never without it. Then a constant is multiplied by the normalized
 * hunger, so that these actions compete by the hunger of the unit; CockroachEatingAction alone
 * leaves hunger out. Finding the way and eating are left to the behaviour trees.
 */
using Tilewake.Living;
using Tilewake.World;
using Weights = Tilewake.Entities.ConstantValues.WeightCoefficients;

namespace Tilewake.Ai;

public sealed class HerbivorousTileEatAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, ITileLayersService layers)
    : ATreeAction(trees, EActionType.HerbivorousTileEating, TreeNames.FIND_HERBIVOROUS_TILE_FOOD, cooldown: 5)
{
    /// <summary>
    /// Kept in a field, so that GetWeight doesn't create a new delegate on each call.
    /// </summary>
    readonly Func<MapEntity, bool> isGrass = tile => layers.IsGrassLayer(tile.tileType);

    /// <summary>
    /// Tiles are MapEntity objects, which the search of ASeeingAction doesn't cover, so the Never
    /// case is written out here.
    /// </summary>
    public override float GetWeight(GameEntity entity) =>
        helping.HasTileInVision(entity, isGrass) ? Weights.HERBIVORES_TILE_EATING * helping.GetNormalizedHungerWeight(entity) : Never;
}

public sealed class HerbivorousGameEntityEatAction(IBehaviourTreeFactory trees, IWeightHelpingService helping,
    IUnitMayConsumedDatabase edible)
    : ASeeingAction(trees, EActionType.HerbivorousGameEntityEating, TreeNames.FIND_HERBIVOROUS_GAME_ENTITY_FOOD, cooldown: 5, helping,
        EVisibleObjectGroup.Plants)
{
    /// <summary>
    /// The table alone decides which plants in view suit; isDead isn't asked, unlike for prey.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) => edible.CanConsume(entity, seen);
    protected override float Weight(GameEntity entity) => Weights.HERBIVORES_GAME_ENTITY_EATING * helping.GetNormalizedHungerWeight(entity);
}

public sealed class SettlementEatAction(IBehaviourTreeFactory trees, IWeightHelpingService helping)
    : ATreeAction(trees, EActionType.SettlementEat, TreeNames.SETTLEMENT_EAT, cooldown: 4.5f)
{
    /// <summary>
    /// Only membership is checked. Neither sight nor the stock of food has a say in the weight.
    /// </summary>
    public override float GetWeight(GameEntity entity) =>
        entity.hasSettlement ? Weights.SETTLEMENT_EATING * helping.GetNormalizedHungerWeight(entity) : Never;
}

public abstract class ACorpseEatingAction(IBehaviourTreeFactory trees, EActionType type, string treeName, IWeightHelpingService helping)
    : ASeeingAction(trees, type, treeName, cooldown: 2, helping)
{
    /// <summary>
    /// Any dead unit in view will do, whatever its kind. The hunting actions ask for the opposite,
    /// so one unit never suits both at the same moment.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) => seen.isDead;
}

public sealed class PredatorEatingAction(IBehaviourTreeFactory trees, IWeightHelpingService helping)
    : ACorpseEatingAction(trees, EActionType.PredatorEating, TreeNames.CORPSES_EATING, helping)
{
    protected override float Weight(GameEntity entity) => Weights.PREDATOR_EATING * helping.GetNormalizedHungerWeight(entity);
}

public sealed class CockroachEatingAction(IBehaviourTreeFactory trees, IWeightHelpingService helping)
    : ACorpseEatingAction(trees, EActionType.CockroachEating, TreeNames.COCKROACH_EATING, helping)
{
    /// <summary>
    /// Without the hunger factor, a corpse in view weighs the same for a full cockroach as for a
    /// starving one.
    /// </summary>
    protected override float Weight(GameEntity entity) => Weights.COCKROACH_CORPSE_EATING;
}

/// <summary>
/// How wolves and bears hunt. In spite of its name it runs the tree "Predator hunting extreme", in which a unit that finds no prey attacks
/// even its own kind. The tree "Predator hunting normal" is that of slimes (SlimeHuntingAction).
/// </summary>
public sealed class PredatorHuntingNormalAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, IUnitMayConsumedDatabase edible)
    : ASeeingAction(trees, EActionType.PredatorHuntingNormal, TreeNames.PREDATOR_HUNTING_EXTREME, cooldown: 5, helping)
{
    /// <summary>
    /// Both units are passed, so the answer depends on who hunts; zombies and slimes name a fixed
    /// type instead.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) => !seen.isDead && edible.CanConsume(entity, seen);
    protected override float Weight(GameEntity entity) => Weights.PREDATOR_HUNTING_NORMAL * helping.GetNormalizedHungerWeight(entity);
}

/// <summary>Not in use: no unit has this action in assets/tables/minds.json.</summary>
public sealed class PredatorHuntingExtremeAction(IBehaviourTreeFactory trees, IWeightHelpingService helping)
    : ASeeingAction(trees, EActionType.PredatorHuntingExtreme, TreeNames.PREDATOR_HUNTING_EXTREME, cooldown: 2, helping)
{
    /// <summary>
    /// Without a question to the table, the unit's own kind and inedible units suit, too.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) => !seen.isDead;
    protected override float Weight(GameEntity entity) => Weights.PREDATOR_HUNTING_EXTREME * helping.GetNormalizedHungerWeight(entity);
}
