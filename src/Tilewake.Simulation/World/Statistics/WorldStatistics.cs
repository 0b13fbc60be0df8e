using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>
/// Makes the one entity that carries the figures of the world. Age and deaths may come from a save, the others are counted.
/// </summary>
public sealed class InitializeWorldSystem(WorldContext world) : IInitializeSystem
{
    public void Initialize()
    {
        var info = world.infoEntity;
        if (info is null)
        {
            info = world.CreateEntity();
            info.isInfo = true;
            info.AddAge(new AgeDate(0, 0, 0));
            info.AddDeaths(0);
        }
        info.AddPopulation(0);
        info.AddInfected(0);
        info.AddBuildings(0);
        info.AddAnimals(0);
    }
}

/// <summary>Counts what is in the world. It always counts everything again, so that no number can become wrong with time.</summary>
public sealed class WorldStatistics(WorldContext world, GameContext game, EffectContext effects)
{
    readonly Group<GameEntity> units = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit).NoneOf(GameMatcher.Destroyed));
    readonly Group<GameEntity> buildings = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building).NoneOf(GameMatcher.Destroyed));
    readonly Group<EffectEntity> running =
        effects.GetGroup(EffectMatcher.AllOf(EffectMatcher.Executable, EffectMatcher.Applied).NoneOf(EffectMatcher.Destroyed));

    public void CountAnimals() =>
        world.infoEntity!.ReplaceAnimals(Count(units, unit => unit.hasUnitType && unit.unitType.Value != EUnitType.Humanoid));

    // Archers and heavy warriors have never counted: this is a rule of the game, not an oversight
    public void CountPopulation() =>
        world.infoEntity!.ReplacePopulation(
            Count(units, unit => unit.hasObjectType && unit.objectType.Value is EObjectType.Human or EObjectType.HumanWarrior));

    // Places for fishing are only placed like buildings: they do not count
    public void CountBuildings() => world.infoEntity!.ReplaceBuildings(
        Count(buildings, building => building.objectType.Value != EObjectType.FishPlace));

    public void CountInfected() => world.infoEntity!.ReplaceInfected(Count(running,
        effect => effect.effectType.Value == EEffectType.Plague
            && game.GetEntityWithUid(effect.owner.Uid) is { isUnit: true, isDestroyed: false }));

    static int Count<T>(Group<T> group, Func<T, bool> filter) where T : Entity
    {
        int count = 0;
        foreach (var entity in group)
            if (filter(entity)) count++;
        return count;
    }
}

/// <summary>Counts again once a frame when an entity has come or gone.</summary>
public abstract class AWorldCounterSystem<TEntity>(Context<TEntity> context, Matcher<TEntity> trigger, Action count)
    : ReactiveListSystem<TEntity>(context, trigger) where TEntity : Entity, new()
{
    protected override bool Filter(TEntity entity) => true;
    protected override void Execute(List<TEntity> entities) => count();
}

public sealed class AddAnimalInWorldSystem(GameContext game, WorldStatistics statistics)
    : AWorldCounterSystem<GameEntity>(game, GameMatcher.Unit, statistics.CountAnimals);

public sealed class RemoveAnimalInWorldSystem(GameContext game, WorldStatistics statistics)
    : AWorldCounterSystem<GameEntity>(game, GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Destroyed), statistics.CountAnimals);

public sealed class AddPopulationInWorldSystem(GameContext game, WorldStatistics statistics)
    : AWorldCounterSystem<GameEntity>(game, GameMatcher.Unit, statistics.CountPopulation);

public sealed class RemovePopulationInWorldSystem(GameContext game, WorldStatistics statistics)
    : AWorldCounterSystem<GameEntity>(game, GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Destroyed), statistics.CountPopulation);

public sealed class AddBuildingInWorldSystem(GameContext game, WorldStatistics statistics)
    : AWorldCounterSystem<GameEntity>(game, GameMatcher.Building, statistics.CountBuildings);

public sealed class RemoveBuildingInWorldSystem(GameContext game, WorldStatistics statistics)
    : AWorldCounterSystem<GameEntity>(game, GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Destroyed), statistics.CountBuildings);

public sealed class AddInfectedInWorldSystem(EffectContext effects, WorldStatistics statistics)
    : AWorldCounterSystem<EffectEntity>(effects, EffectMatcher.Applied, statistics.CountInfected);

public sealed class RemoveInfectedInWorldSystem(EffectContext effects, WorldStatistics statistics)
    : AWorldCounterSystem<EffectEntity>(effects, EffectMatcher.Destroyed, statistics.CountInfected);

/// <summary>Adds new deaths to the number. Units that were dead when the world was loaded are in the saved number already.</summary>
public sealed class AddDeathsInWorldSystem(GameContext game, WorldContext world)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Dead), IInitializeSystem
{
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDead: true };
    protected override void Execute(GameEntity entity) => world.infoEntity!.ReplaceDeaths(world.infoEntity.deaths.Value + 1);
    public void Initialize() => Clear();
}

/// <summary>Ten days pass every five seconds, for the world and for each living settlement.</summary>
public sealed class AddWorldAgeSystem(ITimeProvider timeProvider, WorldContext world, SettlementContext settlements)
    : IntervalExecuteSystem(timeProvider, Seconds)
{
    public const float SecondsPerDay = (float)Seconds / Days;

    const int Seconds = 5, Days = 10;

    readonly Group<SettlementEntity> living =
        settlements.GetGroup(SettlementMatcher.AllOf(SettlementMatcher.Age).NoneOf(SettlementMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        world.infoEntity!.ReplaceAge(world.infoEntity.age.Value.AddDays(Days));
        foreach (var settlement in living) settlement.ReplaceAge(settlement.age.Value.AddDays(Days));
    }
}
