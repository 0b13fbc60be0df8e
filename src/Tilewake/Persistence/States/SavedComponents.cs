namespace Tilewake.Persistence;

/// <summary>
/// Every component that a save keeps: how it comes out of the record into a new entity, how it gets into the record, and what the
/// record holds without it. All writes to entities replace, so that they raise events like any other change.
/// </summary>
public static class SavedComponents
{
    public static readonly PropertyAccess<IUidEntity, IUidProperty> UidPropertyAccess = new(
        (entity, saved) =>
        {
            UidGenerator.Reserve(saved.Uid);
            entity.ReplaceUid(saved.Uid);
        },
        (entity, saved) => saved.Uid = entity.uid.Value,
        saved => saved.Uid = Uid.Empty);

    public static readonly PropertyAccess<IOwnerEntity, IOwnerProperty> OwnerPropertyAccess = new(
        (entity, saved) => { if (saved.Owner is { } value) entity.ReplaceOwner(value); },
        (entity, saved) => { if (entity.hasOwner) saved.Owner = entity.owner.Uid; },
        saved => saved.Owner = null);

    public static readonly PropertyAccess<INameEntity, INameProperty> NamePropertyAccess = new(
        (entity, saved) => { if (saved.Name is { Length: > 0 } name) entity.ReplaceName(name); },
        (entity, saved) => { if (entity.hasName) saved.Name = entity.name.Value; },
        saved => saved.Name = "");

    public static readonly PropertyAccess<IAgeEntity, IAgeProperty> AgePropertyAccess = new(
        (entity, saved) => { if (saved.Age is { } days) entity.ReplaceAge(new(days, 0, 0)); },
        (entity, saved) => { if (entity.hasAge) saved.Age = entity.age.Value.TotalDays; },
        saved => saved.Age = null);

    public static readonly PropertyAccess<GameEntity, IObjectTypeProperty> ObjectTypePropertyAccess = new(
        (entity, saved) => entity.ReplaceObjectType(saved.ObjectType),
        (entity, saved) => saved.ObjectType = entity.objectType.Value,
        saved => saved.ObjectType = EObjectType.None);

    public static readonly PropertyAccess<GameEntity, IPositionProperty> PositionPropertyAccess = new(
        (entity, saved) => { if (saved.Position is { } value) entity.ReplacePosition(value); },
        (entity, saved) => { if (entity.hasPosition) saved.Position = entity.position.Value; },
        saved => saved.Position = null);

    public static readonly PropertyAccess<GameEntity, ISpriteIndexProperty> SpriteIndexPropertyAccess = new(
        (entity, saved) => { if (saved.SpriteIndex is { } value) entity.ReplaceSpriteIndex(value); },
        (entity, saved) => { if (entity.hasSpriteIndex) saved.SpriteIndex = entity.spriteIndex.Value; },
        saved => saved.SpriteIndex = null);

    public static readonly PropertyAccess<GameEntity, ILevelProperty> LevelPropertyAccess = new(
        (entity, saved) => { if (saved.Level is { } value) entity.ReplaceLevel(value); },
        (entity, saved) => { if (entity.hasLevel) saved.Level = entity.level.Index; },
        saved => saved.Level = null);

    public static readonly PropertyAccess<GameEntity, IHealthProperty> HealthPropertyAccess = new(
        (entity, saved) => { if (saved.Health is { } value) entity.ReplaceHealth(value); },
        (entity, saved) => { if (entity.hasHealth) saved.Health = entity.health.Value; },
        saved => saved.Health = null);

    public static readonly PropertyAccess<GameEntity, ISettlementProperty> SettlementPropertyAccess = new(
        (entity, saved) => { if (saved.Settlement is { } value) entity.ReplaceSettlement(value); },
        (entity, saved) => { if (entity.hasSettlement) saved.Settlement = entity.settlement.Uid; },
        saved => saved.Settlement = null);

    public static readonly PropertyAccess<GameEntity, IProgressProperty> ProgressPropertyAccess = new(
        (entity, saved) => { if (saved.Progress is { } value) entity.ReplaceProgress(value); },
        (entity, saved) => { if (entity.hasProgress) saved.Progress = entity.progress.Value; },
        saved => saved.Progress = null);

    public static readonly PropertyAccess<GameEntity, IHungerProperty> HungerPropertyAccess = new(
        (entity, saved) => { if (saved.Hunger is { } value) entity.ReplaceHunger(value); },
        (entity, saved) => { if (entity.hasHunger) saved.Hunger = entity.hunger.Value; },
        saved => saved.Hunger = null);

    public static readonly PropertyAccess<GameEntity, IInsideProperty> InsidePropertyAccess = new(
        (entity, saved) => { if (saved.Inside is { } value) entity.ReplaceInside(value); },
        (entity, saved) => { if (entity.hasInside) saved.Inside = entity.inside.Uid; },
        saved => saved.Inside = null);

    public static readonly PropertyAccess<GameEntity, IDeadProperty> DeadPropertyAccess = new(
        (entity, saved) => entity.isDead = saved.Dead,
        (entity, saved) => saved.Dead = entity.isDead,
        saved => saved.Dead = false);

    public static readonly PropertyAccess<GameEntity, IAccuracyProperty> AccuracyPropertyAccess = new(
        (entity, saved) => { if (saved.Accuracy is { } value) entity.ReplaceAccuracy(value); },
        (entity, saved) => { if (entity.hasAccuracy) saved.Accuracy = entity.accuracy.Value; },
        saved => saved.Accuracy = null);

    public static readonly PropertyAccess<GameEntity, IDefenceProperty> DefencePropertyAccess = new(
        (entity, saved) => { if (saved.Defence is { } value) entity.ReplaceDefence(value); },
        (entity, saved) => { if (entity.hasDefence) saved.Defence = entity.defence.Value; },
        saved => saved.Defence = null);

    public static readonly PropertyAccess<GameEntity, IDodgeProperty> DodgePropertyAccess = new(
        (entity, saved) => { if (saved.Dodge is { } value) entity.ReplaceDodge(value); },
        (entity, saved) => { if (entity.hasDodge) saved.Dodge = entity.dodge.Value; },
        saved => saved.Dodge = null);

    public static readonly PropertyAccess<GameEntity, IExperienceProperty> ExperiencePropertyAccess = new(
        (entity, saved) => { if (saved.Experience is { } value) entity.ReplaceExperience(value); },
        (entity, saved) => { if (entity.hasExperience) saved.Experience = entity.experience.Value; },
        saved => saved.Experience = null);

    public static readonly PropertyAccess<GameEntity, IFriendsProperty> FriendsPropertyAccess = new(
        (entity, saved) => { if (saved.Friends is { } value) entity.ReplaceFriends(value); },
        (entity, saved) => { if (entity.hasFriends) saved.Friends = entity.friends.Value; },
        saved => saved.Friends = null);

    public static readonly PropertyAccess<GameEntity, IKillsProperty> KillsPropertyAccess = new(
        (entity, saved) => { if (saved.Kills is { } value) entity.ReplaceKills(value); },
        (entity, saved) => { if (entity.hasKills) saved.Kills = entity.kills.Value; },
        saved => saved.Kills = null);

    public static readonly PropertyAccess<EffectEntity, IEffectTypeProperty> EffectTypePropertyAccess = new(
        (entity, saved) => entity.ReplaceEffectType(saved.EffectType),
        (entity, saved) => saved.EffectType = entity.effectType.Value,
        saved => saved.EffectType = EEffectType.None);

    public static readonly PropertyAccess<EffectEntity, INextTickProperty> NextTickPropertyAccess = new(
        (entity, saved) => { if (saved.NextTick is { } value) entity.ReplaceNextTick(value); },
        (entity, saved) => { if (entity.hasNextTick) saved.NextTick = entity.nextTick.Delay; },
        saved => saved.NextTick = null);

    public static readonly PropertyAccess<ItemEntity, IItemTypeProperty> ItemTypePropertyAccess = new(
        (entity, saved) => entity.ReplaceItemType(saved.ItemType),
        (entity, saved) => saved.ItemType = entity.itemType.Value,
        saved => saved.ItemType = EItemType.None);

    public static readonly PropertyAccess<ItemEntity, IAmountProperty> AmountPropertyAccess = new(
        (entity, saved) => entity.ReplaceAmount(saved.Amount),
        (entity, saved) => saved.Amount = entity.amount.Value,
        saved => saved.Amount = 0);

    public static readonly PropertyAccess<SettlementEntity, ILeaderProperty> LeaderPropertyAccess = new(
        (entity, saved) => { if (saved.Leader != Uid.Empty) entity.ReplaceLeader(saved.Leader); },
        (entity, saved) => { if (entity.hasLeader) saved.Leader = entity.leader.Uid; },
        saved => saved.Leader = Uid.Empty);

    public static readonly PropertyAccess<SettlementEntity, ICenterPositionProperty> CenterPositionPropertyAccess = new(
        (entity, saved) => { if (saved.CenterPosition is { } value) entity.ReplaceCenterPosition(value); },
        (entity, saved) => { if (entity.hasCenterPosition) saved.CenterPosition = entity.centerPosition.Value; },
        saved => saved.CenterPosition = null);

    public static readonly PropertyAccess<SettlementEntity, IBornProperty> BornPropertyAccess = new(
        (entity, saved) => { if (saved.Born is { } value) entity.ReplaceBorn(value); },
        (entity, saved) => { if (entity.hasBorn) saved.Born = entity.born.Value; },
        saved => saved.Born = null);

    public static readonly PropertyAccess<IDeathsEntity, IDeathsProperty> DeathsPropertyAccess = new(
        (entity, saved) => { if (saved.Deaths is { } value) entity.ReplaceDeaths(value); },
        (entity, saved) => { if (entity.hasDeaths) saved.Deaths = entity.deaths.Value; },
        saved => saved.Deaths = null);

    public static readonly PropertyAccess<SettlementEntity, IWalkwaysProperty> WalkwaysPropertyAccess = new(
        (entity, saved) => entity.ReplaceWalkways(
            [.. (saved.Walkways ?? []).Select(state => new Walkway(state.PlannedWalkwayCells, state.StartPointUid, state.EndPointUid))]),
        (entity, saved) => { if (entity.hasWalkways) saved.Walkways = [.. entity.walkways.Value.Select(walkway => walkway.GetState())]; },
        saved => saved.Walkways = null);

    // Copied, since the record is written while the settlers dig on
    public static readonly PropertyAccess<SettlementEntity, IGardenBedProperty> GardenBedPropertyAccess = new(
        (entity, saved) => entity.ReplaceGardenBed(saved.GardenBed ?? []),
        (entity, saved) => { if (entity.hasGardenBed) saved.GardenBed = [.. entity.gardenBed.Value.Select(bed => bed.Copy())]; },
        saved => saved.GardenBed = null);

    public static readonly PropertyAccess<SettlementEntity, IRaceProperty> RacePropertyAccess = new(
        (entity, saved) => entity.ReplaceRace(saved.Race),
        (entity, saved) => { if (entity.hasRace) saved.Race = entity.race.Value; },
        saved => saved.Race = ERaceType.None);

    public static readonly PropertyAccess<SettlementEntity, IMaterialIndexProperty> MaterialIndexPropertyAccess = new(
        (entity, saved) => entity.ReplaceMaterialIndex(saved.MaterialIndex),
        (entity, saved) => { if (entity.hasMaterialIndex) saved.MaterialIndex = entity.materialIndex.Value; },
        saved => saved.MaterialIndex = 0);
}
