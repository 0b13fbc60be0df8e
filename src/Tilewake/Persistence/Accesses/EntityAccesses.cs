/*
 * Picks the entities of each kind with a matcher and hooks into the two paths of the base classes.
 * On a save, an entity is copied into a reused record, which goes to the writer. On a load, kinds
 * with many entities are first asked CanBe; then Read calls Fit, creates the entity, applies the
 * component accesses and ends with OnEntitySetState. Records are thus rejected or corrected before
 * their entity exists. Effects look up their owners in the world, so they depend on
 * GameStateAccess restoring the objects first.
 */
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.Persistence;

// Which entities of each kind are saved, and what their records need besides the accesses in SavedComponents

public sealed class WorldStateEntityAccess(WorldContext world)
    : ASingleEntityAccess<WorldEntity, WorldState>(world, WorldMatcher.Info)
{
    protected override void OnEntitySetState(WorldEntity entity)
    {
        // The matcher of this class asks for Info, so the flag is what lets the next save find the
        // restored entity instead of writing an empty record.
        entity.isInfo = true;
        entity.isLoaded = true;
    }
}

public sealed class SettlementStateEntityAccess(SettlementContext settlement)
    : AMultipleEntityAccess<SettlementEntity, SettlementState>(settlement,
        SettlementMatcher.AllOf(SettlementMatcher.Uid).NoneOf(SettlementMatcher.Destroyed))
{
    protected override void OnEntitySetState(SettlementEntity entity) => entity.isLoaded = true;
}

public sealed class EffectStateEntityAccess(EffectContext effect, GameContext game, IEffectVariablesDatabase variables)
    : AMultipleEntityAccess<EffectEntity, EffectState>(effect,
        EffectMatcher.AllOf(EffectMatcher.EffectType, EffectMatcher.Uid).NoneOf(EffectMatcher.Destroyed))
{
    protected override void OnEntitySetState(EffectEntity entity) => entity.isApply = true;

    /// <summary>
    /// Drops an effect without an owner, with an owner that isn't in the world, or with one that
    /// can't have it. For this the units, plants and buildings must already be restored.
    /// </summary>
    protected override bool CanBe(EffectState state)
    {
        var row = variables.Get(state.EffectType);
        if (state.Owner is not { } uid || game.GetEntityWithUid(uid) is not { } owner || !row.CanBelongTo(owner)) return false;
        if (!row.IsUnique) return true;
        // ReadState creates each accepted effect before it checks the next record, so duplicates
        // meet here: of two records with the same unique type and owner, the first is kept and the
        // second left out.
        foreach (var other in effect.GetEntitiesWithOwner(uid))
            if (other.effectType.Value == state.EffectType) return false;
        return true;
    }
}

public sealed class ItemStateEntityAccess : AMultipleEntityAccess<ItemEntity, ItemState>
{
    /// <summary>
    /// Only Owner is named, because changes of the type, amount and uid already reach the cache
    /// through the events of the group. A saved component that is in neither place would keep its
    /// old bytes in the cache after a change.
    /// </summary>
    public ItemStateEntityAccess(ItemContext item) : base(item,
        ItemMatcher.AllOf(ItemMatcher.ItemType, ItemMatcher.Amount, ItemMatcher.Uid).NoneOf(ItemMatcher.Destroyed)) =>
        KeepRecords(ItemComponentsLookup.Owner);
}

/// <summary>An object on the map. Objects that are about to disappear aren't saved.</summary>
public abstract class AObjectStateEntityAccess<TState>(GameContext game, int kind)
    : AMultipleEntityAccess<GameEntity, TState>(game,
        GameMatcher.AllOf(kind, GameComponentsLookup.Uid, GameComponentsLookup.ObjectType)
            .NoneOf(GameComponentsLookup.Destroyed, GameComponentsLookup.DestroyAfterTime))
    where TState : class, IByteConvertable, new()
{
    protected override void OnEntitySetState(GameEntity entity)
    {
        entity.isInstantiated = true;
        entity.isLoaded = true;
    }
}

public sealed class PlantStateEntityAccess : AObjectStateEntityAccess<PlantState>
{
    readonly IPlantsParametersDatabase parameters;

    public PlantStateEntityAccess(GameContext game, IPlantsParametersDatabase parameters) : base(game, GameComponentsLookup.Plant)
    {
        this.parameters = parameters;
        // Plant, Uid and ObjectType are left to the matcher. Any further component that is saved
        // for plants must be added here, or saves would repeat outdated values.
        KeepRecords(GameComponentsLookup.Position, GameComponentsLookup.SpriteIndex, GameComponentsLookup.Level);
    }

    /// <summary>
    /// MaxLevel itself is allowed: with a MaxLevel of 4, a saved 7 becomes 4, and a missing level
    /// becomes 0.
    /// </summary>
    protected override void Fit(PlantState plant) =>
        plant.Level = Math.Clamp(plant.Level ?? 0, 0, parameters.Get(plant.ObjectType).MaxLevel);

    protected override void OnEntitySetState(GameEntity entity)
    {
        // The matcher asks for the Plant component, so this flag makes the restored entity part of
        // later saves. Units and buildings do the same with their own flags.
        entity.isPlant = true;
        base.OnEntitySetState(entity);
    }
}

/// <summary>
/// GameStateAccess writes the units on one thread while the other parts are written on another, so
/// Save and PlaceInside may only read the world.
/// </summary>
public sealed class UnitStateEntityAccess(GameContext game, IUnitSettingsDatabase settings)
    : AObjectStateEntityAccess<UnitState>(game, GameComponentsLookup.Unit)
{
    // Fills the record directly. The accesses of SavedComponents would take a quarter longer: a world can have thousands of units, and the
    // game waits until all are copied
    protected override void Save(GameEntity unit, UnitState saved)
    {
        // Every field must be set for every unit, even to null, because the record is reused: a
        // unit without hunger would otherwise be saved with the hunger of the unit before it. Uid
        // and ObjectType need no check, since the matcher demands them.
        saved.Uid = unit.uid.Value;
        saved.ObjectType = unit.objectType.Value;
        saved.Position = unit.hasPosition ? unit.position.Value : PlaceInside(unit);
        saved.Health = unit.hasHealth ? unit.health.Value : null;
        saved.Hunger = unit.hasHunger ? unit.hunger.Value : null;
        saved.Settlement = unit.hasSettlement ? unit.settlement.Uid : null;
        saved.Level = unit.hasLevel ? unit.level.Index : null;
        saved.Name = unit.hasName ? unit.name.Value : "";
        saved.Defence = unit.hasDefence ? unit.defence.Value : null;
        saved.Accuracy = unit.hasAccuracy ? unit.accuracy.Value : null;
        saved.Dodge = unit.hasDodge ? unit.dodge.Value : null;
        saved.Kills = unit.hasKills ? unit.kills.Value : null;
        saved.Age = unit.hasAge ? unit.age.Value.TotalDays : null;
        saved.Experience = unit.hasExperience ? unit.experience.Value : null;
        saved.Friends = unit.hasFriends ? unit.friends.Value : null;
        saved.SpriteIndex = unit.hasSpriteIndex ? unit.spriteIndex.Value : null;
        saved.Dead = unit.isDead;
        saved.Owner = unit.hasOwner ? unit.owner.Uid : null;
    }

    // A worker inside a mine has no position, so the position of the mine is saved
    Vector2? PlaceInside(GameEntity unit) =>
        unit.hasInside && game.GetEntityWithUid(unit.inside.Uid) is { hasPosition: true } building ? building.position.Value : null;

    protected override void Fit(UnitState unit)
    {
        var kind = settings.Get(unit.ObjectType);
        // The level is corrected first because the hunger limit depends on it: with three levels,
        // a saved 5 becomes 2, and hunger is then limited by Levels[2]. The table needs at least
        // one level, or Math.Clamp throws.
        int level = Math.Clamp(unit.Level ?? 0, 0, kind.Levels.Length - 1);
        unit.Level = level;
        if (unit.Hunger is { } food) unit.Hunger = Math.Clamp(food, 0, kind.Levels[level].Hungry);
        // Only kinds with a race can belong to a settlement
        if (kind.Race == ERaceType.None) unit.Settlement = null;
    }

    protected override void OnEntitySetState(GameEntity entity)
    {
        entity.isUnit = true;
        base.OnEntitySetState(entity);
    }
}

public sealed class BuildingStateEntityAccess(GameContext game, IBuildingParametersDatabase parameters)
    : AObjectStateEntityAccess<BuildingState>(game, GameComponentsLookup.Building)
{
    protected override void Fit(BuildingState building)
    {
        var kind = parameters.Get(building.ObjectType);
        int level = Math.Clamp(building.Level ?? 0, 0, kind.Levels.Length - 1);
        building.Level = level;
        // Uses the corrected level, since each level has its own amount of work. A missing
        // progress stays null and doesn't become 0.
        if (building.Progress is { } work) building.Progress = Math.Clamp(work, 0, kind.Levels[level].BuildingConstructionWork);
        // Only kinds with a settlement area can belong to a settlement
        if (kind.SettlementArea is null) building.Settlement = null;
    }

    protected override void OnEntitySetState(GameEntity entity)
    {
        entity.isBuilding = true;
        base.OnEntitySetState(entity);
    }
}
