/*
 * Defines the records that a GameState holds in its lists, and the WorldState beside them.
 * SavedComponents fills them from entities and reads them back through the interfaces they
 * implement, so the interfaces of a record decide which components it keeps. GameStateCheck then
 * corrects them in place, which needs the public setters. Where the built-in equality of records
 * would be too strict, Equals leaves out or loosens some fields and compares the rest through the
 * bytes that SavedRecord writes.
 */
namespace Tilewake.Persistence;

// One record for each kind of thing that a world keeps. Some fields are always empty, but keep their place in the file. Two records are
// equal if they describe the same object in the same state. Their property Compared is a copy without the fields that don't count for this.

static class SavedRecord
{
    /// <summary>
    /// Compares what would be written, so lists count by their contents and order, and a float must
    /// match to the last bit.
    /// </summary>
    public static bool AreSame(IByteConvertable a, IByteConvertable b) => BytesOf(a).SequenceEqual(BytesOf(b));

    static ReadOnlySpan<byte> BytesOf(IByteConvertable record)
    {
        // Each record gets a new writer, so that Written holds the bytes of this one alone.
        var writer = new ByteWriter();
        writer.Write(record);
        return writer.Written.Span;
    }
}

[ByteDataContext("WorldState")]
public sealed partial record WorldState : IByteConvertable, IDeathsProperty, IAgeProperty
{
    /// <summary>
    /// Null and 0 are not equal here, but GameStateCheck turns null into 0, so a checked world has
    /// both numbers.
    /// </summary>
    [ByteDataIndex(0)] public int? Deaths { get; set; }
    [ByteDataIndex(1)] public int? Age { get; set; }
}

[ByteDataContext("SettlementState")]
public sealed partial record SettlementState : IByteConvertable, IUidProperty, INameProperty, ILeaderProperty, ICenterPositionProperty,
    IBornProperty, IDeathsProperty, IAgeProperty, IMaterialIndexProperty, IWalkwaysProperty, IGardenBedProperty, IRaceProperty
{
    [ByteDataIndex(0)] public Uid Uid { get; set; }
    [ByteDataIndex(1)] public string Name { get; set; } = "";
    [ByteDataIndex(2)] public Uid Leader { get; set; }
    [ByteDataIndex(3)] public Vector2Short? CenterPosition { get; set; }
    [ByteDataIndex(4)] public int? Born { get; set; }
    [ByteDataIndex(5)] public int? Deaths { get; set; }
    [ByteDataIndex(6)] public int? Age { get; set; }
    [ByteDataIndex(7)] public int MaterialIndex { get; set; }
    [ByteDataIndex(8)] public List<WalkwayState>? Walkways { get; set; }
    [ByteDataIndex(9)] public List<GardenBedArea>? GardenBed { get; set; }
    [ByteDataIndex(10)] public ERaceType Race { get; set; }

    /// <summary>
    /// Built-in equality compares lists by reference, so two settlements read from the same file
    /// would differ as soon as they had a list of walkways or garden beds. Their bytes compare the
    /// contents instead.
    /// </summary>
    public bool Equals(SettlementState? other) => other is not null && SavedRecord.AreSame(this, other);
    public override int GetHashCode() => Uid.GetHashCode();
}

[ByteDataContext("EffectState")]
public sealed partial record EffectState : IByteConvertable, IUidProperty, IOwnerProperty, IEffectTypeProperty, INextTickProperty
{
    [ByteDataIndex(0)] public Uid Uid { get; set; }
    /// <summary>
    /// GameStateCheck removes an effect whose owner is null or isn't a saved plant, unit or
    /// building. For an item, the owner may also be a settlement.
    /// </summary>
    [ByteDataIndex(1)] public Uid? Owner { get; set; }
    [ByteDataIndex(2)] public EEffectType EffectType { get; set; }
    [ByteDataIndex(3)] public float? NextTick { get; set; }

    /// <summary>
    /// Two effects with 1.5 and 0.2 seconds left are equal if id, owner and type match.
    /// </summary>
    public bool Equals(EffectState? other) => other is not null && SavedRecord.AreSame(Compared, other.Compared);
    /// <summary>
    /// The with expression makes a new copy, so the record itself keeps its NextTick. This must
    /// stay private: the built-in ToString of a record prints public properties, and would call
    /// itself without end on a copy of the same type.
    /// </summary>
    EffectState Compared => this with { NextTick = null };
    public override int GetHashCode() => Uid.GetHashCode();
}

[ByteDataContext("ItemState")]
public sealed partial record ItemState : IByteConvertable, IUidProperty, IOwnerProperty, IItemTypeProperty, IAmountProperty
{
    [ByteDataIndex(0)] public Uid Uid { get; set; }
    [ByteDataIndex(1)] public Uid? Owner { get; set; }
    [ByteDataIndex(2)] public EItemType ItemType { get; set; }
    [ByteDataIndex(3)] public int Amount { get; set; }
}

[ByteDataContext("PlantState")]
public sealed partial record PlantState : IByteConvertable, IUidProperty, IObjectTypeProperty, IPositionProperty, ISpriteIndexProperty,
    ILevelProperty
{
    [ByteDataIndex(0)] public Uid Uid { get; set; }
    [ByteDataIndex(1)] public EObjectType ObjectType { get; set; }
    [ByteDataIndex(2)] public Vector2? Position { get; set; }
    /// <summary>
    /// PlantState implements no interface with this field, so SavedComponents.Of finds no access
    /// that would save or load it.
    /// </summary>
    [ByteDataIndex(3)] public Uid? PlacedOnTile { get; set; }
    [ByteDataIndex(4)] public int? SpriteIndex { get; set; }
    [ByteDataIndex(5)] public int? Level { get; set; }
}

[ByteDataContext("UnitState")]
public sealed partial record UnitState : IByteConvertable, IUidProperty, IObjectTypeProperty, IPositionProperty, IHealthProperty,
    IHungerProperty, ISettlementProperty, ILevelProperty, INameProperty, IDefenceProperty, IAccuracyProperty, IDodgeProperty,
    IKillsProperty, IAgeProperty, IExperienceProperty, IFriendsProperty, ISpriteIndexProperty, IDeadProperty, IOwnerProperty
{
    [ByteDataIndex(0)] public Uid Uid { get; set; }
    [ByteDataIndex(1)] public EObjectType ObjectType { get; set; }
    [ByteDataIndex(2)] public Vector2? Position { get; set; }
    [ByteDataIndex(3)] public int? Health { get; set; }
    [ByteDataIndex(4)] public int? Hunger { get; set; }
    [ByteDataIndex(5)] public Uid? Settlement { get; set; }
    [ByteDataIndex(6)] public int? Level { get; set; }
    [ByteDataIndex(7)] public string Name { get; set; } = "";
    [ByteDataIndex(8)] public int? Defence { get; set; }
    [ByteDataIndex(9)] public float? Accuracy { get; set; }
    [ByteDataIndex(10)] public float? Dodge { get; set; }
    [ByteDataIndex(11)] public int? Kills { get; set; }
    [ByteDataIndex(12)] public int? Age { get; set; }
    [ByteDataIndex(13)] public int? Experience { get; set; }
    [ByteDataIndex(14)] public int? Friends { get; set; }
    [ByteDataIndex(15)] public int? SpriteIndex { get; set; }
    [ByteDataIndex(16)] public bool Dead { get; set; }
    [ByteDataIndex(17)] public Uid? Owner { get; set; }
    [ByteDataIndex(18)] public Uid? Inside { get; set; }

    /// <summary>
    /// The bytes of a float differ at the smallest deviation, so Compared empties these fields in
    /// both copies, and the real records are compared afterwards. Another float that may deviate
    /// needs both steps: if it were only emptied, a change to it would go unnoticed.
    /// </summary>
    public bool Equals(UnitState? other) => other is not null && SavedRecord.AreSame(Compared, other.Compared)
        && NullableUtils.Equals(Position, other.Position, 2) && NullableUtils.Equals(Accuracy, other.Accuracy)
        && NullableUtils.Equals(Dodge, other.Dodge);

    // Equals compares the first three approximately
    UnitState Compared => this with { Position = null, Accuracy = null, Dodge = null, Inside = null };
    /// <summary>
    /// Units whose positions differ slightly can be equal and must then have the same hash code, so
    /// only the id goes into it.
    /// </summary>
    public override int GetHashCode() => Uid.GetHashCode();
}

[ByteDataContext("BuildingState")]
public sealed partial record BuildingState : IByteConvertable, IUidProperty, IObjectTypeProperty, ISettlementProperty, ILevelProperty,
    IHealthProperty, IProgressProperty, IPositionProperty
{
    [ByteDataIndex(0)] public Uid Uid { get; set; }
    [ByteDataIndex(1)] public EObjectType ObjectType { get; set; }
    [ByteDataIndex(2)] public Uid? Settlement { get; set; }
    [ByteDataIndex(3)] public int? Level { get; set; }
    [ByteDataIndex(4)] public int? Health { get; set; }
    [ByteDataIndex(5)] public int? Progress { get; set; }
    [ByteDataIndex(6)] public Vector2? Position { get; set; }
    [ByteDataIndex(7)] public int? SpriteIndex { get; set; }

    public bool Equals(BuildingState? other) => other is not null && SavedRecord.AreSame(Compared, other.Compared);
    /// <summary>
    /// A building at progress 10 equals the same one at progress 60, while health and position must
    /// match exactly.
    /// </summary>
    BuildingState Compared => this with { Progress = null, SpriteIndex = null };
    public override int GetHashCode() => Uid.GetHashCode();
}
