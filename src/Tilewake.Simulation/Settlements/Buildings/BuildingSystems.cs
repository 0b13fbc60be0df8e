using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Settlements;

/// <summary>Sets up loaded buildings with what a save does not keep.</summary>
public sealed class BuildingLoadSystem(GameContext game, IBuildingService buildings) : IInitializeSystem
{
    readonly Group<GameEntity> loaded =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Loaded).NoneOf(GameMatcher.Destroyed));

    public void Initialize()
    {
        foreach (var building in loaded)
        {
            if (!building.hasMapPosition) building.AddMapPosition(building.position.Value.RoundVector2Short());
            // A loaded building keeps its own progress, whatever isCompleted says
            buildings.InitializeBuilding(building, building.hasLevel ? building.level.Index : 0, isCompleted: true);
        }
    }
}

/// <summary>Plays the sound of construction at the beginning and at the end of the work, and completes finished buildings.</summary>
public sealed class BuildingCompletedSystem(GameContext game, IBuildingService buildings, IWorldAudioEngine sounds)
    : AGameComponentReplacedReactiveSystem<ProgressComponent, int>(game)
{
    const int Missing = -1;

    protected override int GetDefault() => Missing;
    protected override int GetValue(ProgressComponent component) => component.Value;

    protected override void OnReplaced(GameEntity entity, int last, int next)
    {
        // When several builders finish at once, the progress is set to 0 more than once
        if (last == next || !entity.isBuilding || !entity.hasPosition) return;
        if (last <= 0 && next > 0 || last > 0 && next == 0) sounds.Play(AudioPack.BUILDING_CONSTRUCTION, entity.position.Value);
        if (next == 0 && entity is { isDestroyed: false, hasDestroyAfterTime: false }) buildings.CompleteBuilding(entity);
    }
}

public sealed class BuildingVisionSystem(GameContext game, IVisionService vision, ITimeProvider timeProvider)
    : IntervalExecuteSystem(timeProvider, 0.25f)
{
    // Only buildings with a brain use what they see
    readonly Group<GameEntity> watching = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Vision, GameMatcher.Brain));

    protected override void UpdateInterval()
    {
        foreach (var building in watching) vision.RequestUpdate(building);
    }
}

/// <summary>Lets a zombie out of each zombie house every eight seconds, as long as the house has fewer than five.</summary>
public sealed class ZombieBuildingSpawnSystem(GameContext game, ICooldownService cooldowns, IUnitService units) : IExecuteSystem
{
    readonly Group<GameEntity> buildings = game.GetGroup(GameMatcher
        .AllOf(GameMatcher.Building, GameMatcher.ObjectType, GameMatcher.Position)
        .NoneOf(GameMatcher.Destroyed, GameMatcher.DestroyAfterTime));

    public void Execute()
    {
        foreach (var house in buildings)
        {
            if (house.objectType.Value != EObjectType.ZombieHouse
                || !cooldowns.AddCooldown(house.uid.Value, ECooldownType.Spawn, ConstantValues.Unit.ZOMBIE_HOUSE_INTERRUPTION))
                continue;
            if (game.PeekEntitiesWithOwner(house.uid.Value).Count < ConstantValues.Unit.MAX_ZOMBIES_PER_HOUSE) Spawn(house);
        }
    }

    void Spawn(GameEntity house)
    {
        var owner = house.uid.Value;
        units.Spawn(EObjectType.Zombie, house.position.Value, 0, zombie => zombie.AddOwner(owner));
    }
}

public sealed class VolcanoEruptionSystem(GameContext game, IFlightService flights, IDamageApplyService damages, ITimeProvider timeProvider)
    : IntervalExecuteSystem(timeProvider, 0.3f)
{
    static readonly Vector2 crater = new(0, 2.75f);

    readonly Group<GameEntity> buildings =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.MapPosition, GameMatcher.ObjectType));

    protected override void UpdateInterval()
    {
        foreach (var building in buildings)
        {
            if (building.objectType.Value != EObjectType.Volcano) continue;
            var landing = flights.Throw(EParticleEffectType.BallisticLava, building.mapPosition.Value + crater, out var tile);
            damages.Apply(new LavaDamage(landing, tile));
        }
    }
}
