/*
 * Carries components between entities and save records, one static field for each component, with
 * a function for loading and one for saving. Of collects these fields by reflection and keeps
 * those that fit both the entity and the record type, so a new public field here takes part
 * without being registered. Reflection promises no order, so no load function may count on another
 * component being set already. Saving overwrites the record's field even if the entity lacks the
 * component, since the record may still hold another entity's value.
 */
namespace Tilewake.Persistence;

// The fields of save records that hold a component's value. Null stands for an entity without the component.

public interface IUidProperty : IProperty { Uid Uid { get; set; } }
public interface IOwnerProperty : IProperty { Uid? Owner { get; set; } }
public interface INameProperty : IProperty { string Name { get; set; } }
public interface IAgeProperty : IProperty { int? Age { get; set; } } // days

public interface IObjectTypeProperty : IProperty { EObjectType ObjectType { get; set; } }
public interface IPositionProperty : IProperty { Vector2? Position { get; set; } }
public interface ISpriteIndexProperty : IProperty { int? SpriteIndex { get; set; } }
public interface ILevelProperty : IProperty { int? Level { get; set; } }
public interface IHealthProperty : IProperty { int? Health { get; set; } }
/// <summary>
/// Holds an id and not an object, so a unit can be read without its settlement being there yet.
/// </summary>
public interface ISettlementProperty : IProperty { Uid? Settlement { get; set; } }
public interface IProgressProperty : IProperty { int? Progress { get; set; } }
public interface IHungerProperty : IProperty { int? Hunger { get; set; } }
public interface IInsideProperty : IProperty { Uid? Inside { get; set; } }
/// <summary>
/// Reset passes null, which reflection turns into false here, as it turns it into 0 for Amount.
/// </summary>
public interface IDeadProperty : IProperty { bool Dead { get; set; } }
public interface IAccuracyProperty : IProperty { float? Accuracy { get; set; } }
public interface IDefenceProperty : IProperty { int? Defence { get; set; } }
public interface IDodgeProperty : IProperty { float? Dodge { get; set; } }
public interface IExperienceProperty : IProperty { int? Experience { get; set; } }
public interface IFriendsProperty : IProperty { int? Friends { get; set; } }
public interface IKillsProperty : IProperty { int? Kills { get; set; } }

public interface IEffectTypeProperty : IProperty { EEffectType EffectType { get; set; } }
public interface INextTickProperty : IProperty { float? NextTick { get; set; } } // seconds that are left
public interface IItemTypeProperty : IProperty { EItemType ItemType { get; set; } }
public interface IAmountProperty : IProperty { int Amount { get; set; } }

public interface ILeaderProperty : IProperty { Uid Leader { get; set; } }
/// <summary>
/// Whole tile coordinates, unlike the floats of IPositionProperty.
/// </summary>
public interface ICenterPositionProperty : IProperty { Vector2Short? CenterPosition { get; set; } }
public interface IBornProperty : IProperty { int? Born { get; set; } }
public interface IDeathsProperty : IProperty { int? Deaths { get; set; } }
public interface IWalkwaysProperty : IProperty { List<WalkwayState>? Walkways { get; set; } }
public interface IGardenBedProperty : IProperty { List<GardenBedArea>? GardenBed { get; set; } }
public interface IRaceProperty : IProperty { ERaceType Race { get; set; } }
public interface IMaterialIndexProperty : IProperty { int MaterialIndex { get; set; } }

/// <summary>
/// Every component that a save keeps: how it comes out of the record into a new entity, and how it gets into the record. Loading uses the
/// Replace methods, so that it raises events like any other change.
/// </summary>
public static class SavedComponents
{
    /// <summary>The accesses to all fields of a record, which its interfaces name.</summary>
    public static IPropertyAccess<TEntity, TState>[] Of<TEntity, TState>() =>
        [.. typeof(SavedComponents).GetFields().Select(field => field.GetValue(null)).OfType<IPropertyAccess<TEntity, TState>>()];

    /// <summary>
    /// Typed by IUidEntity and not by one class, so it serves every entity that implements this
    /// interface. Saving doesn't ask whether there is an id, so the entity must already have one.
    /// </summary>
    public static readonly PropertyAccess<IUidEntity, IUidProperty> UidPropertyAccess = new(
        (entity, saved) =>
        {
            // Comes before ReplaceUid, so that whatever reacts to its event finds the id already
            // reserved.
            UidGenerator.Reserve(saved.Uid);
            entity.ReplaceUid(saved.Uid);
        },
        (entity, saved) => saved.Uid = entity.uid.Value);

    /// <summary>
    /// Null leaves the new entity without an owner component. When saving, the conditional takes
    /// its type from the field, so a missing owner becomes a real null and not an empty id.
    /// </summary>
    public static readonly PropertyAccess<IOwnerEntity, IOwnerProperty> OwnerPropertyAccess = new(
        (entity, saved) => { if (saved.Owner is { } value) entity.ReplaceOwner(value); },
        (entity, saved) => saved.Owner = entity.hasOwner ? entity.owner.Uid : null);

    /// <summary>
    /// The pattern rejects null and empty texts alike, so an entity whose name is empty comes back
    /// without a name component.
    /// </summary>
    public static readonly PropertyAccess<INameEntity, INameProperty> NamePropertyAccess = new(
        (entity, saved) => { if (saved.Name is { Length: > 0 } name) entity.ReplaceName(name); },
        (entity, saved) => saved.Name = entity.hasName ? entity.name.Value : "");

    /// <summary>
    /// Only TotalDays is saved, and the other two parts start at 0 again: an age with 12 full days
    /// comes back as new(12, 0, 0), whatever had passed of the next day.
    /// </summary>
    public static readonly PropertyAccess<IAgeEntity, IAgeProperty> AgePropertyAccess = new(
        (entity, saved) => { if (saved.Age is { } days) entity.ReplaceAge(new(days, 0, 0)); },
        (entity, saved) => saved.Age = entity.hasAge ? entity.age.Value.TotalDays : null);

    /// <summary>
    /// Loaded without a test, since the type can't be null. Saving expects that the entity has one.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IObjectTypeProperty> ObjectTypePropertyAccess = new(
        (entity, saved) => entity.ReplaceObjectType(saved.ObjectType),
        (entity, saved) => saved.ObjectType = entity.objectType.Value);

    /// <summary>
    /// In a checked world the test always succeeds, since GameStateCheck removes plants, units and
    /// buildings without a position.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IPositionProperty> PositionPropertyAccess = new(
        (entity, saved) => { if (saved.Position is { } value) entity.ReplacePosition(value); },
        (entity, saved) => saved.Position = entity.hasPosition ? entity.position.Value : null);

    /// <summary>
    /// GameStateCheck makes a negative index null, so such an entity gets no sprite index from its
    /// record.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, ISpriteIndexProperty> SpriteIndexPropertyAccess = new(
        (entity, saved) => { if (saved.SpriteIndex is { } value) entity.ReplaceSpriteIndex(value); },
        (entity, saved) => saved.SpriteIndex = entity.hasSpriteIndex ? entity.spriteIndex.Value : null);

    /// <summary>
    /// Level 0 is a value of its own and is loaded; only null means that there is no level. A
    /// negative level has become 0 in GameStateCheck.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, ILevelProperty> LevelPropertyAccess = new(
        (entity, saved) => { if (saved.Level is { } value) entity.ReplaceLevel(value); },
        (entity, saved) => saved.Level = entity.hasLevel ? entity.level.Index : null);

    /// <summary>
    /// A health of 0 is saved as 0 and comes back as 0, so it isn't mixed up with an entity that
    /// has no health component.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IHealthProperty> HealthPropertyAccess = new(
        (entity, saved) => { if (saved.Health is { } value) entity.ReplaceHealth(value); },
        (entity, saved) => saved.Health = entity.hasHealth ? entity.health.Value : null);

    /// <summary>
    /// GameStateCheck has emptied ids of settlements that aren't in the file, so after it this sets
    /// only ids of settlements that are loaded too.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, ISettlementProperty> SettlementPropertyAccess = new(
        (entity, saved) => { if (saved.Settlement is { } value) entity.ReplaceSettlement(value); },
        (entity, saved) => saved.Settlement = entity.hasSettlement ? entity.settlement.Uid : null);

    /// <summary>
    /// Saved and loaded like the rest, although BuildingState leaves it out when it compares.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IProgressProperty> ProgressPropertyAccess = new(
        (entity, saved) => { if (saved.Progress is { } value) entity.ReplaceProgress(value); },
        (entity, saved) => saved.Progress = entity.hasProgress ? entity.progress.Value : null);

    public static readonly PropertyAccess<GameEntity, IHungerProperty> HungerPropertyAccess = new(
        (entity, saved) => { if (saved.Hunger is { } value) entity.ReplaceHunger(value); },
        (entity, saved) => saved.Hunger = entity.hasHunger ? entity.hunger.Value : null);

    public static readonly PropertyAccess<GameEntity, IInsideProperty> InsidePropertyAccess = new(
        (entity, saved) => { if (saved.Inside is { } value) entity.ReplaceInside(value); },
        (entity, saved) => saved.Inside = entity.hasInside ? entity.inside.Uid : null);

    /// <summary>
    /// A flag has no Replace method and no null: the assignment also clears it when the record says
    /// false.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IDeadProperty> DeadPropertyAccess = new(
        (entity, saved) => entity.isDead = saved.Dead,
        (entity, saved) => saved.Dead = entity.isDead);

    /// <summary>
    /// GameStateCheck has turned NaN into null, so a damaged number ends here as a missing
    /// component and doesn't reach the entity.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IAccuracyProperty> AccuracyPropertyAccess = new(
        (entity, saved) => { if (saved.Accuracy is { } value) entity.ReplaceAccuracy(value); },
        (entity, saved) => saved.Accuracy = entity.hasAccuracy ? entity.accuracy.Value : null);

    public static readonly PropertyAccess<GameEntity, IDefenceProperty> DefencePropertyAccess = new(
        (entity, saved) => { if (saved.Defence is { } value) entity.ReplaceDefence(value); },
        (entity, saved) => saved.Defence = entity.hasDefence ? entity.defence.Value : null);

    public static readonly PropertyAccess<GameEntity, IDodgeProperty> DodgePropertyAccess = new(
        (entity, saved) => { if (saved.Dodge is { } value) entity.ReplaceDodge(value); },
        (entity, saved) => saved.Dodge = entity.hasDodge ? entity.dodge.Value : null);

    /// <summary>
    /// In a checked world the number lies from 0 to 1,000,000,000, as do friends and kills: a -5 in
    /// the file is loaded as 0.
    /// </summary>
    public static readonly PropertyAccess<GameEntity, IExperienceProperty> ExperiencePropertyAccess = new(
        (entity, saved) => { if (saved.Experience is { } value) entity.ReplaceExperience(value); },
        (entity, saved) => saved.Experience = entity.hasExperience ? entity.experience.Value : null);

    public static readonly PropertyAccess<GameEntity, IFriendsProperty> FriendsPropertyAccess = new(
        (entity, saved) => { if (saved.Friends is { } value) entity.ReplaceFriends(value); },
        (entity, saved) => saved.Friends = entity.hasFriends ? entity.friends.Value : null);

    public static readonly PropertyAccess<GameEntity, IKillsProperty> KillsPropertyAccess = new(
        (entity, saved) => { if (saved.Kills is { } value) entity.ReplaceKills(value); },
        (entity, saved) => saved.Kills = entity.hasKills ? entity.kills.Value : null);

    /// <summary>
    /// Set without a test, as GameStateCheck refuses a world with an effect of type None.
    /// </summary>
    public static readonly PropertyAccess<EffectEntity, IEffectTypeProperty> EffectTypePropertyAccess = new(
        (entity, saved) => entity.ReplaceEffectType(saved.EffectType),
        (entity, saved) => saved.EffectType = entity.effectType.Value);

    /// <summary>
    /// Stores the delay that is left and not a point in time, so it stays right however long the
    /// file lies unused.
    /// </summary>
    public static readonly PropertyAccess<EffectEntity, INextTickProperty> NextTickPropertyAccess = new(
        (entity, saved) => { if (saved.NextTick is { } value) entity.ReplaceNextTick(value); },
        (entity, saved) => saved.NextTick = entity.hasNextTick ? entity.nextTick.Delay : null);

    public static readonly PropertyAccess<ItemEntity, IItemTypeProperty> ItemTypePropertyAccess = new(
        (entity, saved) => entity.ReplaceItemType(saved.ItemType),
        (entity, saved) => saved.ItemType = entity.itemType.Value);

    /// <summary>
    /// GameStateCheck has joined records of the same owner and type, so 30 and 12 arrive here as
    /// one item entity with 42.
    /// </summary>
    public static readonly PropertyAccess<ItemEntity, IAmountProperty> AmountPropertyAccess = new(
        (entity, saved) => entity.ReplaceAmount(saved.Amount),
        (entity, saved) => saved.Amount = entity.amount.Value);

    /// <summary>
    /// Uid.Empty must not become a component, or hasLeader would be true for a settlement without a
    /// leader. GameStateCheck also writes it when the leader isn't in the file.
    /// </summary>
    public static readonly PropertyAccess<SettlementEntity, ILeaderProperty> LeaderPropertyAccess = new(
        (entity, saved) => { if (saved.Leader != Uid.Empty) entity.ReplaceLeader(saved.Leader); },
        (entity, saved) => saved.Leader = entity.hasLeader ? entity.leader.Uid : Uid.Empty);

    /// <summary>
    /// A center outside the map has become null in GameStateCheck, so that settlement is loaded
    /// without one.
    /// </summary>
    public static readonly PropertyAccess<SettlementEntity, ICenterPositionProperty> CenterPositionPropertyAccess = new(
        (entity, saved) => { if (saved.CenterPosition is { } value) entity.ReplaceCenterPosition(value); },
        (entity, saved) => saved.CenterPosition = entity.hasCenterPosition ? entity.centerPosition.Value : null);

    public static readonly PropertyAccess<SettlementEntity, IBornProperty> BornPropertyAccess = new(
        (entity, saved) => { if (saved.Born is { } value) entity.ReplaceBorn(value); },
        (entity, saved) => saved.Born = entity.hasBorn ? entity.born.Value : null);

    /// <summary>
    /// Serves both the world and its settlements through IDeathsEntity. For the world,
    /// GameStateCheck has replaced null by 0, so the component is always set; a settlement can
    /// still lack it.
    /// </summary>
    public static readonly PropertyAccess<IDeathsEntity, IDeathsProperty> DeathsPropertyAccess = new(
        (entity, saved) => { if (saved.Deaths is { } value) entity.ReplaceDeaths(value); },
        (entity, saved) => saved.Deaths = entity.hasDeaths ? entity.deaths.Value : null);

    /// <summary>
    /// Replaces even when the record has null, so a loaded settlement always has a list, if only an
    /// empty one, and is saved with an empty list from then on. Each Walkway is built anew from its
    /// cells and the ids of its two ends, and GetState gives the record back. The collection
    /// expression runs the query at once, so the record keeps no link to the entity's list.
    /// </summary>
    public static readonly PropertyAccess<SettlementEntity, IWalkwaysProperty> WalkwaysPropertyAccess = new(
        (entity, saved) => entity.ReplaceWalkways(
            [.. (saved.Walkways ?? []).Select(state => new Walkway(state.PlannedWalkwayCells, state.StartPointUid, state.EndPointUid))]),
        (entity, saved) => saved.Walkways = entity.hasWalkways ? [.. entity.walkways.Value.Select(walkway => walkway.GetState())] : null);

    // Copied, so that the record doesn't change when a settler digs on
    public static readonly PropertyAccess<SettlementEntity, IGardenBedProperty> GardenBedPropertyAccess = new(
        (entity, saved) => entity.ReplaceGardenBed(saved.GardenBed ?? []),
        (entity, saved) => saved.GardenBed = entity.hasGardenBed ? [.. entity.gardenBed.Value.Select(bed => bed.Copy())] : null);

    /// <summary>
    /// Loading sets the component even for None, so a settlement that was saved without a race has
    /// one afterwards, with the value None.
    /// </summary>
    public static readonly PropertyAccess<SettlementEntity, IRaceProperty> RacePropertyAccess = new(
        (entity, saved) => entity.ReplaceRace(saved.Race),
        (entity, saved) => saved.Race = entity.hasRace ? entity.race.Value : ERaceType.None);

    /// <summary>
    /// Works like the race: a missing index is saved as 0, and after loading it can't be told from
    /// a real 0.
    /// </summary>
    public static readonly PropertyAccess<SettlementEntity, IMaterialIndexProperty> MaterialIndexPropertyAccess = new(
        (entity, saved) => entity.ReplaceMaterialIndex(saved.MaterialIndex),
        (entity, saved) => saved.MaterialIndex = entity.hasMaterialIndex ? entity.materialIndex.Value : 0);
}
