/*
 * Builds the list of actions that brains choose from, each a behaviour tree paired with a function
 * that weighs it. Create goes through Add, which makes a TreeAction for every tree the factory
 * has. Weights are comparable only with each other: a brain runs the highest and ignores those
 * below 0, so changing one number shifts its rank against the rest. TreeAction keeps nothing about
 * the entity itself; progress lies in the entity's memory, which is why one action can serve many
 * entities.
 */
namespace Tilewake.Ai;

/// <summary>Runs a tree while it seems worthwhile, and leaves the unit standing when it ends.</summary>
public sealed class TreeAction(EActionType type, float cooldown, IBehaviourTree tree, Func<GameEntity, float> weight) : IAction
{
    public EActionType Type => type;
    public float Cooldown => cooldown;
    public float GetWeight(GameEntity entity) => weight(entity);
    public bool Begin(GameEntity entity) => true;
    /// <summary>
    /// The tree finds its place again through the entity's memory, so the list must not carry over
    /// from another tree; Brain clears it when it ends a work.
    /// </summary>
    public ETaskStatus Execute(GameEntity entity) => tree.Update(entity.memory.Value, entity);

    public bool End(GameEntity entity)
    {
        // Reached through Work.End, so a walk stops as well when a heavier action takes over
        // halfway.
        entity.StopMove();
        return true;
    }
}

/// <summary>All that a brain can do, and how worthwhile each thing is to an entity at the moment. Below 0 it is out of the question.</summary>
public sealed class BrainActions(IBehaviourTreeFactory trees, IWeightHelpingService helping, IUnitMayConsumedDatabase edible, ITileLayersService layers, IEffectService effects,
    IRandomProvider random, GameContext game, IAttackHelpingService attacks)
{
    /// <summary>
    /// No only has to be below 0. Ordered beats wandering at 10 but yields to protecting at 500,
    /// and to SettlementEat once 1300 * hunger exceeds 300: at 0.2 that is 260, at 0.25 it is 325.
    /// </summary>
    const float No = -10, Ordered = 300;

    readonly List<IAction> actions = [];

    /// <summary>
    /// Fills the list held by this object and returns that same list, so it is meant to be called
    /// once; a second call would append everything again.
    /// </summary>
    public IReadOnlyList<IAction> Create()
    {
        // A hunger of 0 gives weight 0, which is still allowed but loses to wandering at 10.
        // Eating wins from just above 0.01, and plants at 1200 go before grass at the same hunger.
        Add(EActionType.HerbivorousTileEating, 5, "Find herbivorous tile food", e => helping.HasTileInVision(e, t => layers.IsGrassLayer(t.tileType)) ? 1000 * Hunger(e) : No);
        Add(EActionType.HerbivorousGameEntityEating, 5, "Find herbivorous game entity food", e => Sees(e, EVisibleObjectGroup.Plants, p => CanEat(e, p)) ? 1200 * Hunger(e) : No);
        Add(EActionType.EnemyAvoiding, 2, "Avoid enemy", Fear);
        Add(EActionType.HerbivorousWandering, 5, "Herbivorous wandering", _ => 10);
        Add(EActionType.PredatorHuntingNormal, 5, "Predator hunting extreme", e => SeesAlive(e, u => CanEat(e, u)) ? 500 * Hunger(e) : No);
        Add(EActionType.PredatorHuntingExtreme, 2, "Predator hunting extreme", e => SeesAlive(e, _ => true) ? 500 * Hunger(e) : No);
        Add(EActionType.PredatorEating, 2, "Corpses eating", e => SeesCorpse(e) ? 1000 * Hunger(e) : No);
        // Up to 8 enemies on one victim, the same limit that "zombie find victim" in FoodTasks
        // writes as below 9. If they differ, this action can win while its search finds nobody.
        Add(EActionType.ZombieHunting, 0.5f, "Zombie attack", e => SeesAlive(e, u => edible.CanConsume(EObjectType.Zombie, u.objectType.Value) && game.GetEnemiesCount(u) <= 8) ? 1000 : No);
        // Higher than any fixed weight in this list, so the effect overrides ordinary behaviour.
        Add(EActionType.Madness, 1, "Madness", e => effects.HasEffect(e.uid.Value, EEffectType.Madness) ? 10_000 : No);
        Add(EActionType.CockroachEating, 2, "Cockroach eating", e => SeesCorpse(e) ? 700 : No);
        Add(EActionType.CockroachHunting, 1, "Predator hunting extreme", e => SeesAlive(e, u => u.objectType.Value != EObjectType.AncientCockroach) ? 300 : No);
        // Refused while ProtectInhabitant is the current action, so a unit that already fights for
        // its settlement is not drawn off by whoever attacks it.
        Add(EActionType.SelfDefence, 0.5f, "Self defence", e => !e.brain.Value.IsCurrentAction(EActionType.ProtectInhabitant) && Sees(e, EVisibleObjectGroup.Units, u => Attacks(u, e)) ? 400 : No);
        Add(EActionType.AttackPredatorInRange, 1, "Attack predator in range", e => SeesAlive(e, u => u.isPredator && game.CanAttackTarget(u)) ? 500 : No);
        Add(EActionType.ProtectInhabitant, 1, "Protect inhabitant",
            e => e.hasSettlement && SeesAlive(e, u => u.hasSettlement && u.settlement.Uid != e.settlement.Uid) ? 500 : No);
        Add(EActionType.AttackEnemySettlement, 0.5f, "Attack enemy settlement", _ => 350);
        Add(EActionType.SettlementWandering, 5, "Settlement wandering", _ => 10);
        Add(EActionType.SlimeHunting, 0.5f, "Predator hunting normal", e => SeesAlive(e, u => u.objectType.Value != EObjectType.AcidSlime && CanEat(e, u)) ? 300 : No);
        Add(EActionType.SettlementEat, 4.5f, "Settlement eat", e => e.hasSettlement ? 1300 * Hunger(e) : No);
        Add(EActionType.AttackEnemyBuilding, 2, "Attack enemy building",
            e => Sees(e, EVisibleObjectGroup.Buildings, b => attacks.IsEnemyBuilding(e.hasSettlement ? e.settlement.Uid : Uid.Empty, b)) ? 400 : No);
        // These weigh the same whatever the entity's state, so a brain that was given one keeps it
        // eligible until the work is removed.
        foreach (var (type, tree) in ((EActionType, string)[])
        [
            (EActionType.FoundationPlacement, "Place foundation"), (EActionType.BuildingConstruction, "Building construction"), (EActionType.BuildingUpgrade, "Upgrade building"),
            (EActionType.WheatPlanting, "Plant wheat"), (EActionType.WalkwayMaking, "Make walkway"), (EActionType.HarvestTree, "Harvest tree"), (EActionType.HarvestStraw, "Harvest straw"),
            (EActionType.MoveToGameEntity, "Move to game entity without end point"), (EActionType.GardenBedCreation, "Garden bed creation"), (EActionType.HarvestWheat, "Harvest wheat"),
            (EActionType.MoveToEndPoint, "Move to end point"), (EActionType.TowerDefence, "Tower defence"), (EActionType.BuildingProduceResource, "Building produce resource"),
            (EActionType.DeliverResource, "Deliver resource"),
        ]) Add(type, 1, tree, _ => Ordered);
        return actions;
    }

    void Add(EActionType type, float cooldown, string tree, Func<GameEntity, float> weight)
    {
        // An action whose tree is absent is left out without a word, so callers must not count on
        // finding every type in the list.
        if (trees.Has(tree)) actions.Add(new TreeAction(type, cooldown, trees.Create(tree), weight));
    }

    float Hunger(GameEntity entity) => helping.GetNormalizedHungerWeight(entity);
    bool CanEat(GameEntity entity, GameEntity other) => edible.CanConsume(entity.objectType.Value, other.objectType.Value);
    bool Sees(GameEntity entity, EVisibleObjectGroup group, Func<GameEntity, bool> condition) => helping.HasEntityInVision(entity, group, condition);
    /// <summary>
    /// The dead stay in the same vision group as the living, as SeesCorpse shows, so each search
    /// has to say which it wants.
    /// </summary>
    bool SeesAlive(GameEntity entity, Func<GameEntity, bool> condition) => Sees(entity, EVisibleObjectGroup.Units, unit => !unit.isDead && condition(unit));
    bool SeesCorpse(GameEntity entity) => Sees(entity, EVisibleObjectGroup.Units, unit => unit.isDead);
    /// <summary>
    /// The task type matters: a unit that flees has its pursuer as target too, but with Walking,
    /// and must not pass for an attacker.
    /// </summary>
    static bool Attacks(GameEntity unit, GameEntity target) => unit.hasTarget && unit.target.Uid == target.uid.Value && unit.target.TaskType == ETaskType.Attacking;

    // Who eats grass runs at once, others the sooner the worse they are hurt
    float Fear(GameEntity entity)
    {
        using var enemies = ListPool<GameEntity>.Instance.Obtain();
        game.GetEnemies(entity, enemies.List);
        int range = entity.rangeView.Value;
        // Compares squares to spare the root: with a range of 6, an enemy 4 and 3 tiles off
        // counts, as 25 < 36. Enemies without a map position are ignored, and with nobody near the
        // result is below 0.
        if (!enemies.List.Exists(enemy => enemy.hasMapPosition && (enemy.mapPosition.Value - entity.mapPosition.Value).sqrMagnitude < range * range)) return -1;
        // The share of health lost, raised to the fourth power below, so slight wounds hardly
        // matter: half the health gone adds 1500 * 0.0625, about 94, nine tenths gone about 984.
        float hurt = (float)(entity.maxHealth.Value - entity.health.Value) / entity.maxHealth.Value;
        return (entity.isHerbivorous ? 300 : 0) + 1500 * hurt * hurt * hurt * hurt + 120 * random.Value;
    }
}
