/*
 * Runs the life of units from hunger to decay: effects, healing, acid, spawning, animation and
 * death. The systems don't call each other but work through components on the same entities and
 * through services. Interval and execute systems poll, while reactive ones wait for a component to
 * change. Death is a chain: LowAnimalHealthSystem sets isDead, three reactive systems then strip
 * hunger, brain and plans from the unit, and PutrefactionSystem finally marks the corpse
 * destroyed.
 */
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

public sealed class AddHungerEffectUnitSystem(GameContext game, IEffectService effects) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Unit);
    /// <summary>
    /// A unit without maxHunger, or with a maximum of 0, gets no hunger effect.
    /// </summary>
    protected override bool Filter(GameEntity entity) =>
        entity is { isUnit: true, hasMaxHunger: true, maxHunger.Value: > 0, isDestroyed: false, isDead: false };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) effects.AddEffect(entity.uid.Value, EEffectType.Hunger);
    }
}

/// <summary>Who stands in flames burns.</summary>
public sealed class UnitBurningSystem(GameContext game, IMap map, IEffectService effects) : IExecuteSystem
{
    readonly Group<GameEntity> units =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.MapPosition).NoneOf(GameMatcher.Dead, GameMatcher.Destroyed));

    public void Execute()
    {
        // Spares the walk over all units while nothing burns. Otherwise each unit's own tile is
        // looked up, and immunity is asked only for those in flames.
        if (map.Fires.GetGroupCollection().Count == 0) return;
        foreach (var unit in units)
            if (map.Fires.Get(unit.mapPosition.Value) > 0 && !effects.HasEffect(unit.uid.Value, EEffectType.FireImmune))
                effects.AddEffect(unit.uid.Value, EEffectType.Burning);
    }
}

/// <summary>A well-fed unit that was left in peace gets better.</summary>
public sealed class FedRegenerationSystem(ITimeProvider timeProvider, IUnitUtils units, ICooldownService cooldowns, IHealthService health)
    : IntervalExecuteSystem(timeProvider, ConstantValues.Unit.FED_REGENERATION_INTERVAL)
{
    protected override void UpdateInterval()
    {
        using var all = units.GetUnitsOnMap();
        foreach (var unit in all.List)
        {
            // The hungry value rises with hunger, so a unit above the threshold share is not
            // well-fed. If the threshold were 0.5, a unit with a maximum of 100 would still heal
            // at 50 but not at 51. A running Regeneration cooldown also bars healing.
            if (!unit.hasMaxHunger || unit.GetHungryValue() > ConstantValues.Unit.HUNGER_THRESHOLD * unit.maxHunger.Value
                || cooldowns.HasCooldown(unit.uid.Value, ECooldownType.Regeneration))
                continue;
            if (unit.health.Value < unit.maxHealth.Value) health.Add(unit, ConstantValues.Unit.FED_REGENERATION_VALUE);
        }
    }
}

/// <summary>
/// Hurts units on acid tiles once per interval unless they are immune. The position is checked
/// first because GetUnitsOnMap also returns units that have none, and the tile lookup needs it.
/// </summary>
public sealed class AcidDamageSystem(ITimeProvider timeProvider, IUnitUtils units, IMapEntityHolder tiles, IEffectService effects,
    IDamageService damages) : IntervalExecuteSystem(timeProvider, ConstantValues.Tiles.ACID_DAMAGE_INTERRUPTION)
{
    protected override void UpdateInterval()
    {
        using var all = units.GetUnitsOnMap();
        foreach (var unit in all.List)
            if (unit.hasMapPosition && tiles.GetEntity(unit.mapPosition.Value).tileType == ETileType.Acid
                && !effects.HasEffect(unit.uid.Value, EEffectType.AcidImmune))
                damages.Damage(unit, ConstantValues.Tiles.ACID_DAMAGE);
    }
}

/// <summary>Wild animals come out of the woods, as long as there are not too many of their kind.</summary>
public sealed class AnimalSpawnSystem(ITimeProvider timeProvider, IAnimalsSpawnDatabase database, IUnitUtils units, IMapEntityHolder tiles,
    IRandomProvider random, IUnitService service, IAllowForMovingService moving)
    : IntervalExecuteSystem(timeProvider, 1)
{
    /// <summary>
    /// Runs parallel to spawnTimes and to the rows of AnimalSpawnSettings: one index means the same
    /// animal in all three, so the rows must keep their order and number after construction.
    /// </summary>
    readonly int[] counters = new int[database.AnimalSpawnSettings.Length];
    readonly int[] spawnTimes = [.. database.AnimalSpawnSettings.Select(s => random.Range(s.MinSpawnInterval, s.MaxSpawnInterval))];

    protected override void UpdateInterval()
    {
        for (int i = 0; i < counters.Length; i++)
        {
            // With a spawn time of 3, the counter reaches 1 and 2 without effect and the third
            // call tries to spawn. Counter and time are then renewed whether or not an animal
            // appeared, so a failed try waits a whole new interval.
            if (++counters[i] < spawnTimes[i]) continue;
            var settings = database.AnimalSpawnSettings[i];
            TrySpawn(settings);
            (counters[i], spawnTimes[i]) = (0, random.Range(settings.MinSpawnInterval, settings.MaxSpawnInterval));
        }
    }

    /// <summary>
    /// Spawns at most one animal. Random tiles are tried until one fits, and when none does within
    /// the allowed tries, nothing happens. Animals inside something or dead don't count towards the
    /// limit, since GetUnitsOnMap leaves them out.
    /// </summary>
    void TrySpawn(AnimalSpawnSettingsVo settings)
    {
        using var all = units.GetUnitsOnMap();
        int alive = 0;
        foreach (var unit in all.List) if (unit.objectType.Value == settings.AnimalType) alive++;
        if (alive >= settings.WorldLimit) return;
        for (int i = 0; i < ConstantValues.Unit.ANIMALS_TRY_SPAWN_AMOUNT; i++)
        {
            var tile = new Vector2Short(random.Range(tiles.MapRect.width), random.Range(tiles.MapRect.height));
            // Nobody comes out on a palisade
            if (tiles.GetEntity(tile).tileType != ETileType.Forest || !moving.CanMove(settings.AnimalType, tile)) continue;
            service.Spawn(settings.AnimalType, tile, 0);
            return;
        }
    }
}

/// <summary>Acid that lies around long enough begins to crawl.</summary>
public sealed class AcidSlimeSpawnSystem(ITimeProvider timeProvider, IUnitUtils units, IMapEntityHolder tiles, IRandomProvider random,
    IUnitService service) : IntervalExecuteSystem(timeProvider, ConstantValues.Unit.ACID_SLIME_SPAWN_INTERVAL)
{
    const int SpawnLevel = 2;

    /// <summary>
    /// Tries saved up between intervals. Whole ones are spent and the fraction is kept: from 2.5,
    /// two tries are made and 0.5 stays for the next interval.
    /// </summary>
    float amountToTrySpawn;

    protected override void UpdateInterval()
    {
        using var all = units.GetUnitsOnMap();
        int alive = all.List.Count(u => u.objectType.Value == EObjectType.AcidSlime);
        // The cap is the number of free places, so even if every try succeeds the limit holds.
        // With a limit of 10 and 9 alive, one try at most is left; with 10 alive the savings drop
        // to 0.
        amountToTrySpawn = Math.Min(
            amountToTrySpawn + tiles.MapRect.Points / ConstantValues.Unit.ACID_SLIME_TILE_AMOUNT_PER_INTERVAL_SPAWN,
            ConstantValues.Unit.ACID_SLIME_WORLD_LIMIT - alive);
        for (; amountToTrySpawn >= 1; amountToTrySpawn--)
        {
            var tile = new Vector2Short(random.Range(tiles.MapRect.width), random.Range(tiles.MapRect.height));
            // A try that misses the acid is spent all the same, so slimes come faster the more
            // acid there is. If a tenth of the tiles were acid, ten tries would bring about one
            // slime.
            if (tiles.GetEntity(tile).tileType == ETileType.Acid) service.Spawn(EObjectType.AcidSlime, tile, SpawnLevel);
        }
    }
}

/// <summary>A corpse loses its meat, and is gone when none is left.</summary>
public sealed class PutrefactionSystem(ITimeProvider timeProvider, GameContext game, IItemService items)
    : IntervalExecuteSystem(timeProvider, 1)
{
    static readonly ItemVo consumed = new(EItemType.Meat, 2);

    /// <summary>
    /// Not limited to units: whatever is dead decays here. Marking an entity destroyed takes it out
    /// of this group, so it is not asked for meat again.
    /// </summary>
    readonly Group<GameEntity> dead = game.GetGroup(GameMatcher.AllOf(GameMatcher.Dead).NoneOf(GameMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        foreach (var entity in dead)
            if (items.ConsumeItem(entity.uid.Value, consumed) == 0) entity.isDestroyed = true;
    }
}

/// <summary>
/// Shows a new task at once, where UpdateMovingAnimationSystem would take up to four frames. The
/// filter reads the brain only after hasBrain has been confirmed.
/// </summary>
public sealed class UnitChangeTaskSystem(GameContext game, IAnimationService animations) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Task);
    protected override bool Filter(GameEntity entity) =>
        entity is { isSwimming: false, isUnit: true, hasTask: true, isDead: false, isDestroyed: false, hasBrain: true }
            && !entity.brain.Value.IsStopped;

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) animations.UpdateAnimation(entity);
    }
}

/// <summary>Shows who came to rest or to his feet again. A new task is shown at once, so each has his turn once in four frames only.</summary>
public sealed class UpdateMovingAnimationSystem(GameContext game, IAnimationService animations) : IExecuteSystem
{
    const int Turns = 4;

    readonly Group<GameEntity> moving = game.GetGroup(GameMatcher.AllOf(GameMatcher.Path, GameMatcher.Unit).NoneOf(GameMatcher.Dead));

    int turn;

    public void Execute()
    {
        // An entity is due when turn plus its place in the group divides by 4: in turn 1 these are
        // places 3, 7 and 11, in turn 0 places 0, 4 and 8. This spreads the work evenly over the
        // frames.
        turn = (turn + 1) % Turns;
        int i = turn;
        foreach (var entity in moving)
            if (i++ % Turns == 0 && entity.hasBrain && !entity.brain.Value.IsStopped) animations.UpdateAnimation(entity);
    }
}

/// <summary>
/// Declares any unit dead whose health falls below 1, not just animals; at exactly 1 it still
/// lives. Setting isDead here triggers the systems that react to Dead. Units already dead are
/// filtered out, so their death is not set off again.
/// </summary>
public sealed class LowAnimalHealthSystem(GameContext game) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Health);
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDestroyed: false, hasHealth: true, isDead: false };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities)
            if (entity.health.Value < 1) entity.isDead = true;
    }
}

public sealed class RemoveHungerEffectFromDeadSystem(GameContext game, IEffectService effects) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Dead);
    /// <summary>
    /// Asks for isDead again, because an entity may have changed between being collected and being
    /// handled.
    /// </summary>
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDead: true, isDestroyed: false };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) effects.RemoveEffect(entity.uid.Value, EEffectType.Hunger);
    }
}

/// <summary>
/// Stops the brain but leaves it on the entity, so hasBrain remains true for a corpse. Code that
/// drives brains has to look at IsStopped or isDead as well.
/// </summary>
public sealed class DisableAiFromDeadSystem(GameContext game) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Dead);
    protected override bool Filter(GameEntity entity) => entity is { hasBrain: true, isDead: true, isDestroyed: false };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) entity.brain.Value.SetStop(true);
    }
}

/// <summary>The dead want nothing any more, and nobody wants anything of them as if they lived.</summary>
public sealed class UnitDeadSystem(GameContext game, ICooldownService cooldowns, IEnumerable<IUnitDeathStrategy> strategies)
    : ReactiveSystem<GameEntity>(game)
{
    /// <summary>
    /// Copied once, so that the injected sequence is not run through anew for each death.
    /// </summary>
    readonly IUnitDeathStrategy[] strategies = [.. strategies];

    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Dead);
    /// <summary>
    /// Destroyed units are let through, unlike in the other systems that react to Dead, so that
    /// nobody keeps them as a target.
    /// </summary>
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDead: true };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities)
        {
            // The copy is needed because removing a target changes the very set of entities that
            // is being walked.
            foreach (var other in game.GetEntitiesWithTarget(entity.uid.Value).ToArray()) other.SafeRemoveTarget();
            // The new task causes no animation, as UnitChangeTaskSystem skips the dead.
            if (entity.hasTask) entity.ReplaceTask(ETaskType.None);
            entity.StopMove();
            if (entity.hasPath) entity.RemovePath();
            entity.SafeRemoveTarget();
            cooldowns.ClearEntityCooldowns(entity.uid.Value);
            // Strategies come last and so find the unit without task, path, target or cooldowns.
            // Every one that matches its type runs, in the order given.
            foreach (var strategy in strategies)
                if (strategy.Type == entity.objectType.Value) strategy.Execute(entity);
        }
    }
}
