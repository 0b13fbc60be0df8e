/*
 * Takes a unit from a request to its first action. Spawn puts a request in a queue, and
 * ExecuteRequests later creates the entity and hands it to the caller's onSpawn.
 * ConfigureUnitEntityStrategy fills in the components, with fresh values for new units and saved
 * ones for loaded units. OnUnitSpawnSystem then lets new units fall and runs the strategy of their
 * kind.
 */
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Living;

/// <summary>Creates units. Spawn only adds a request; the unit appears when UnitSpawnSystem has its turn in the frame.</summary>
public interface IUnitService : IRequestable
{
    /// <param name="onSpawn">Gets the new unit before it is configured.</param>
    void Spawn(EObjectType type, Vector2 position, int level, Action<GameEntity>? onSpawn = null);
}

public sealed class UnitService(GameContext game, IWorldAudioEngine audio) : IUnitService, IResetable
{
    readonly record struct Request(Vector2 Position, EObjectType Type, int Level, Action<GameEntity>? OnSpawn);

    readonly Queue<Request> requests = new();

    public void Spawn(EObjectType type, Vector2 position, int level, Action<GameEntity>? onSpawn) =>
        requests.Enqueue(new(position, type, level, onSpawn));

    public void ExecuteRequests()
    {
        // Requests that onSpawn adds are carried out in the same call, as the loop runs until the
        // queue is empty.
        while (requests.TryDequeue(out var request))
        {
            // The sound is looked up by the name of the enumeration member, so renaming a member
            // changes which sound is asked for.
            audio.Play(request.Type.ToString(), request.Position);
            var unit = game.CreateUnit(request.Type, request.Position, request.Level);
            request.OnSpawn?.Invoke(unit);
        }
    }

    /// <summary>
    /// Drops waiting requests, which would otherwise create their units after the reset.
    /// </summary>
    public void Reset() => requests.Clear();
}

public sealed class UnitSpawnSystem(IUnitService service) : ARequestExecuteSystem<IUnitService>(service);

/// <summary>Gives a unit its components. Values that come from a save are kept.</summary>
public sealed class ConfigureUnitEntityStrategy(IUnitSettingsDatabase settings, IItemService items, IStartItemsDatabase startItems,
    IRandomProvider random, INameGeneratorService names, IActionInitializeService actions, IUnitRaceDatabase races, ICombatService combat)
    : IConfigureObjectParameters
{
    public bool CanConfigure(GameEntity entity) => entity.isUnit;

    public void ConfigureEntity(GameEntity entity)
    {
        var unit = settings.Get(entity.objectType.Value);
        // Must come before the tests below, which fill in what neither a save nor Begin has set.
        if (!entity.isLoaded) Begin(entity, unit);
        if (!entity.hasLevel) entity.AddLevel(0);
        var level = unit.Levels[entity.level.Index];
        entity.AddUnitType(unit.UnitType);
        entity.AddUnitSpritePack(ESpritePackType.Standard);
        entity.AddRace(races.GetRace(unit.Type));
        entity.AddMaxHunger(level.Hungry);
        // An eater keeps the value it has, so loading does not feed it. A unit that eats nothing
        // is set to the full value of its level, even when loaded.
        if (!entity.hasHunger || !unit.Eats) entity.ReplaceHunger(level.Hungry);
        entity.AddSpeed(level.Speed);
        entity.AddNextLevelExperience(100);
        entity.AddLook(ELookDirection.Down);
        entity.AddMoveEndTime(0);
        if (!entity.hasCurrentAnimation) entity.AddCurrentAnimation(AnimationKeys.IDLE);
        entity.isPredator = unit.EatingType == EUnitEatingType.Predator;
        entity.isHerbivorous = unit.EatingType == EUnitEatingType.Herbivoros;
        entity.isBoat = unit.IsBoat;
        actions.InitializeDefaultBrain(entity);
        // Needs the level from above to find its row in the combat table.
        combat.InitializeCombatParameters(entity);
    }

    /// <summary>
    /// For new units only. Age, kills and name are tested first, so onSpawn may set them before.
    /// The other components have no such test, so onSpawn must not add them.
    /// </summary>
    void Begin(GameEntity entity, UnitSettingVo unit)
    {
        // The upper end is left out, so this draws 16 to 49, and defence below 0 to 6.
        if (!entity.hasAge) entity.AddAge(new(0, 0, random.Range(16, 50)));
        entity.AddExperience(0);
        if (!entity.hasKills) entity.AddKills(0);
        entity.AddDefence(random.Range(0, 7));
        entity.AddAccuracy(random.Range(0.6f, 1f));
        entity.AddDodge(random.Range(0.6f, 1f));
        entity.AddFriends(0);
        if (!entity.hasName) entity.AddName(names.GetName(unit.NameConfigType));
        entity.AddHunger(unit.Levels[0].Hungry);
        // Loaded units never come here, so loading does not hand out the start items again.
        items.AddItems(entity.uid.Value, startItems.GetItems(unit.Type));
    }
}

public interface IUnitSpawnStrategy
{
    EObjectType Type { get; }
    void Execute(GameEntity unit);
}

/// <summary>New units fall from the sky, and do nothing until they have landed.</summary>
public sealed class OnUnitSpawnSystem(GameContext game, IEnumerable<IUnitSpawnStrategy> strategies, ILifeTimeService lifeTimes,
    IAnimationService animations) : ReactiveSystem<GameEntity>(game, GameMatcher.Unit)
{
    readonly IUnitSpawnStrategy[] strategies = [.. strategies];

    /// <summary>
    /// Loaded units are left out: they neither fall again nor run their spawn strategy a second
    /// time.
    /// </summary>
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDestroyed: false, isLoaded: false };

    protected override void Execute(GameEntity entity)
    {
        Drop(entity);
        // Runs the first strategy of this kind and no further ones, unlike UnitDeadSystem, which
        // runs all that match.
        Array.Find(strategies, s => s.Type == entity.objectType.Value)?.Execute(entity);
    }

    void Drop(GameEntity unit)
    {
        unit.ReplaceCurrentAnimation(AnimationKeys.APPEAR);
        if (!unit.hasBrain) return;
        var brain = unit.brain.Value;
        // Remembered for the callback, which may run when the entity is gone or stands for another
        // unit.
        var uid = unit.uid.Value;
        // While the brain is stopped, UnitChangeTaskSystem leaves the animation alone, so a new
        // task cannot cut the fall short.
        brain.SetStop(true);
        lifeTimes.Create(ConstantValues.Animations.APPEAR_TIME).Subscribe(() =>
        {
            brain.SetStop(false);
            // Changes the animation only if this is still the same living unit. It replaces the
            // one of the fall by that of the current task.
            if (unit is { isEnabled: true, isDead: false, hasUid: true } && unit.uid.Value == uid) animations.UpdateAnimation(unit);
        });
    }
}
