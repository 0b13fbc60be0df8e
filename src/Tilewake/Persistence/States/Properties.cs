/*
 * Gives each saved field an interface of its own, so that one PropertyAccess can serve all records
 * that have the field. Each interface must declare exactly one property: PropertyAccess finds it
 * with Single, which throws if there are none or several. The property's type also decides how an
 * entity without the component is told apart, by null or by an empty value.
 */
namespace Tilewake.Persistence;

// The fields of save records that hold a component's value. Null stands for an entity without the component.

public interface IUidProperty : IProperty { Uid Uid { get; set; } }
public interface IOwnerProperty : IProperty { Uid? Owner { get; set; } }
/// <summary>
/// Never null by its type: an empty text stands for an entity without a name, and Reset writes that
/// too.
/// </summary>
public interface INameProperty : IProperty { string Name { get; set; } }
/// <summary>
/// An int, so parts of a day are not kept.
/// </summary>
public interface IAgeProperty : IProperty { int? Age { get; set; } } // days

public interface IObjectTypeProperty : IProperty { EObjectType ObjectType { get; set; } }
public interface IPositionProperty : IProperty { Vector2? Position { get; set; } }
public interface ISpriteIndexProperty : IProperty { int? SpriteIndex { get; set; } }
public interface ILevelProperty : IProperty { int? Level { get; set; } }
public interface IHealthProperty : IProperty { int? Health { get; set; } }
public interface ISettlementProperty : IProperty { Uid? Settlement { get; set; } }
public interface IProgressProperty : IProperty { int? Progress { get; set; } }
public interface IHungerProperty : IProperty { int? Hunger { get; set; } }
public interface IInsideProperty : IProperty { Uid? Inside { get; set; } }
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
/// <summary>
/// Has no null, as an item is saved only with an amount. GameStateCheck refuses a negative one, but
/// lets 0 pass.
/// </summary>
public interface IAmountProperty : IProperty { int Amount { get; set; } }

/// <summary>
/// Uid.Empty takes the place of null for a settlement without a leader.
/// </summary>
public interface ILeaderProperty : IProperty { Uid Leader { get; set; } }
public interface ICenterPositionProperty : IProperty { Vector2Short? CenterPosition { get; set; } }
public interface IBornProperty : IProperty { int? Born { get; set; } }
public interface IDeathsProperty : IProperty { int? Deaths { get; set; } }
public interface IWalkwaysProperty : IProperty { List<WalkwayState>? Walkways { get; set; } }
public interface IGardenBedProperty : IProperty { List<GardenBedArea>? GardenBed { get; set; } }
public interface IRaceProperty : IProperty { ERaceType Race { get; set; } }
public interface IMaterialIndexProperty : IProperty { int MaterialIndex { get; set; } }
