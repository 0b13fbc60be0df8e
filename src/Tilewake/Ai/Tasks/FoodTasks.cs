/*
 * Gives behaviour trees the tasks for finding food or material and taking it. A Plan task picks
 * the nearest fitting source in sight, notes what and how much to take, and sets the target;
 * Harvest later checks both again, waits for the Harvest cooldown and hands the noted item over.
 * Grass goes another way, since a tile is the target and no plan is made. Much can change between
 * planning and taking, so the later steps fail rather than trust what was found before.
 */
using Serilog;

namespace Tilewake.Ai;

/// <summary>Finding something to eat or to harvest, and taking it.</summary>
public sealed class FoodTasks : ATaskGroup
{
    const int GrassFood = 5, Tries = 10;

    public FoodTasks(GameContext game, IItemService items, IUnitMayConsumedDatabase edible, IPlantService plants, ICooldownService cooldowns, IConsumeFoodService eating, IMapMath math,
        IMapEntityHolder tiles, ITileLayersService layers, IMapService map, IRandomProvider random, IUnitUtils units, IUnitService spawning)
    {
        Plan("find any animal food", EVisibleObjectGroup.Units, EItemType.Meat, ETaskType.Attacking, (e, t) => !t.isDead);
        Plan("find predator food", EVisibleObjectGroup.Units, EItemType.Meat, ETaskType.Attacking, (e, t) => !t.isDead && CanEat(e, t));
        // The limit of 8 attackers matches the weight of ZombieHunting in BrainActions; change
        // both together.
        Plan("zombie find victim", EVisibleObjectGroup.Units, EItemType.Meat, ETaskType.Attacking, (e, t) => !t.isDead && CanEat(e, t) && game.GetEnemiesCount(t) < 9);
        Plan("find food herbivores", EVisibleObjectGroup.Plants, EItemType.Wheat, ETaskType.Harvesting, (e, t) => !t.isGrowing && CanEat(e, t) && IsFree(t));
        Plan("plan eat corps", EVisibleObjectGroup.Units, EItemType.Meat, ETaskType.Harvesting, (e, t) => t.isDead);
        // Asks for a mature plant, where "find food herbivores" is content with one that is not
        // growing.
        Plan("plan food plant harvesting", EVisibleObjectGroup.Plants, EItemType.Wheat, ETaskType.Harvesting, (e, t) => CanEat(e, t) && plants.IsMature(t) && IsFree(t));
        Plan("plan straw harvesting", EVisibleObjectGroup.Plants, EItemType.Straw, ETaskType.Harvesting, (e, t) => IsFree(t));
        Plan("plan tree harvesting", EVisibleObjectGroup.Plants, EItemType.Wood, ETaskType.Harvesting, (e, t) => t.isTree && IsFree(t));
        Condition("has planned harvesting condition", e => e.hasPlanedHarvest);
        Action("consume food", e => Harvest(e, (target, item) => eating.ConsumeFood(e.uid.Value, target.uid.Value, item.amount)));

        Try("find ground food", e =>
        {
            using var near = ListPool<Vector2Short>.Instance.Obtain();
            math.GetTilePositions(e.position.Value, ConstantValues.BrushName.CIRCLE, 2, near.List);
            // Indexes below 0 are ten random picks, which spread animals over the meadow; from 0
            // on each tile is looked at in turn, so grass is found if there is any. With 13 tiles
            // that makes 23 looks at most, with none the loop does not start.
            for (int i = -Tries; i < near.List.Count && near.List.Count > 0; i++)
            {
                var tile = tiles.GetEntity(near.List[i < 0 ? random.Range(near.List.Count) : i]);
                if (!layers.IsGrassLayer(tile.tileType)) continue;
                e.ReplaceTarget(tile.uid, ETaskType.Harvesting, ETargetType.Tile);
                return true;
            }
            return false;
        });
        Action("eat ground tile", e =>
        {
            if (cooldowns.HasCooldown(e.uid.Value, ECooldownType.Harvest)) return ETaskStatus.Continue;
            var tile = tiles.GetEntity(e.mapPosition.Value);
            // The tile under the unit may have been eaten bare during the wait.
            if (!layers.IsGrassLayer(tile.tileType)) return ETaskStatus.Failure;
            map.ChangeTileLevel(tile, -1);
            // Hunger counts upwards to being full: at 98 of 100 a bite of 5 gives 100.
            e.ReplaceHunger(Math.Min(e.hunger.Value + GrassFood, e.maxHunger.Value));
            return ETaskStatus.Success;
        });

        // An assignment, not a comparison: it removes the corpse and yields true, and so the task
        // succeeds.
        Try("cockroach eat corpse", e => units.GetDeadTargetEntity(e, out var corpse) && (corpse.isDestroyed = true));
        Try("cockroach growing", e =>
        {
            // Indexes 0 and 1 grow, so 2 is the last. Growing replaces the entity by a new one,
            // which starts with nothing of the old one's state but position and level.
            if (e.level.Index > 1) return false;
            e.isDestroyed = true;
            spawning.Spawn(EObjectType.AncientCockroach, e.position.Value, e.level.Index + 1);
            return true;
        });

        bool CanEat(GameEntity eater, GameEntity food) => edible.CanConsume(eater.objectType.Value, food.objectType.Value);
        // Keeps two units from planning the same plant while one is harvesting it.
        bool IsFree(GameEntity plant) => game.GetInteractorsCount(plant.uid.Value, ETaskType.Harvesting) == 0;

        // The nearest that has some of it; all of that is planned to be taken
        void Plan(string name, EVisibleObjectGroup group, EItemType type, ETaskType task, Func<GameEntity, GameEntity, bool> filter) => Try(name, e =>
        {
            var found = TargetTasks.Closest(e, t => !t.isDestroyed && filter(e, t) && items.GetItemAmount(t.uid.Value, type) > 0, group);
            // Written only when something was found; otherwise an earlier plan stays, and the
            // task's failure is what tells the tree.
            if (found is not null) e.ReplacePlanedHarvest(new(type, items.GetItemAmount(found.uid.Value, type)));
            return TargetTasks.Target(e, found, task);
        });

        ETaskStatus Harvest(GameEntity e, Action<GameEntity, ItemVo> take)
        {
            // Needs both halves of a plan. The target is held as a uid, so the entity behind it
            // may be gone by now.
            if (!e.hasTarget || !e.hasPlanedHarvest) return ETaskStatus.Failure;
            if (game.GetEntityWithUid(e.target.Uid) is not { isDestroyed: false } target)
            {
                Log.Debug("[FoodTasks] Target is null, uid: {Uid}", e.target.Uid);
                return ETaskStatus.Failure;
            }
            // Renews the task and the mark on the target about once a second, not in every step of
            // the wait.
            if (cooldowns.AddCooldown(e.uid.Value, ECooldownType.Interaction, 1))
            {
                e.ReplaceTask(ETaskType.Harvesting);
                target.isInteracted = true;
            }
            // Only waits here; the cooldown itself is started by tasks in WaitingTasks.
            if (cooldowns.HasCooldown(e.uid.Value, ECooldownType.Harvest)) return ETaskStatus.Continue;
            var item = e.planedHarvest.Item;
            // Somebody else may have emptied the target during the wait.
            if (!items.HasItemWithType(target.uid.Value, item.type)) return ETaskStatus.Failure;
            take(target, item);
            // Used up, so "has planned harvesting condition" turns false and a new plan is needed
            // for the next meal.
            e.RemovePlanedHarvest();
            return ETaskStatus.Success;
        }
    }
}
