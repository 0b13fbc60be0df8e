namespace Tilewake.Persistence;

// One record for each kind of thing that a world keeps. Their fields stand in the order of the file; some are unused but keep their place.
// Two are equal when they show the same thing in the same state; what moves on by itself from frame to frame is not compared.

public sealed record WorldState : IByteConvertable, IDeathsProperty, IAgeProperty
{
    public int? Deaths { get; set; }
    public int? Age { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Deaths);
        writer.Write(Age);
    }

    public void FromByte(ByteReader reader) => (Deaths, Age) = (reader.ReadNullableInt32(), reader.ReadNullableInt32());
}

public sealed record SettlementState : IByteConvertable, IUidProperty, INameProperty, ILeaderProperty, ICenterPositionProperty,
    IBornProperty, IDeathsProperty, IAgeProperty, IMaterialIndexProperty, IWalkwaysProperty, IGardenBedProperty, IRaceProperty
{
    public Uid Uid { get; set; }
    public string Name { get; set; } = "";
    public Uid Leader { get; set; }
    public Vector2Short? CenterPosition { get; set; }
    public int? Born { get; set; }
    public int? Deaths { get; set; }
    public int? Age { get; set; }
    public int MaterialIndex { get; set; }
    public List<WalkwayState>? Walkways { get; set; }
    public List<GardenBedArea>? GardenBed { get; set; }
    public ERaceType Race { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Uid);
        writer.Write(Name);
        writer.Write(Leader);
        writer.Write(CenterPosition);
        writer.Write(Born);
        writer.Write(Deaths);
        writer.Write(Age);
        writer.Write(MaterialIndex);
        writer.Write<WalkwayState>(Walkways ?? []);
        writer.Write<GardenBedArea>(GardenBed ?? []);
        writer.Write(Race);
    }

    public void FromByte(ByteReader reader)
    {
        Uid = reader.ReadUid();
        Name = reader.ReadString();
        Leader = reader.ReadUid();
        CenterPosition = reader.ReadNullableVector2Short();
        Born = reader.ReadNullableInt32();
        Deaths = reader.ReadNullableInt32();
        Age = reader.ReadNullableInt32();
        MaterialIndex = reader.ReadInt32();
        Walkways = reader.ReadList<WalkwayState>(smallest: 12);
        GardenBed = reader.ReadList<GardenBedArea>(smallest: 13);
        Race = reader.ReadRaceType();
    }

    public bool Equals(SettlementState? other) => other is not null
        && Plain.Equals(other.Plain) && (Walkways ?? []).SequenceEqual(other.Walkways ?? [])
        && (GardenBed ?? []).SequenceEqual(other.GardenBed ?? []);

    (Uid, string, Uid, Vector2Short?, int?, int?, int?, int, ERaceType) Plain =>
        (Uid, Name, Leader, CenterPosition, Born, Deaths, Age, MaterialIndex, Race);

    public override int GetHashCode() => Uid.GetHashCode();
}

public sealed record EffectState : IByteConvertable, IUidProperty, IOwnerProperty, IEffectTypeProperty, INextTickProperty
{
    public Uid Uid { get; set; }
    public Uid? Owner { get; set; }
    public EEffectType EffectType { get; set; }
    public float? NextTick { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Uid);
        writer.Write(Owner);
        writer.Write(EffectType);
        writer.Write(NextTick);
    }

    public void FromByte(ByteReader reader) => (Uid, Owner, EffectType, NextTick) =
        (reader.ReadUid(), reader.ReadNullableUid(), reader.ReadEffectType(), reader.ReadNullableSingle());

    public bool Equals(EffectState? other) =>
        other is not null && (Uid, Owner, EffectType).Equals((other.Uid, other.Owner, other.EffectType));
    public override int GetHashCode() => Uid.GetHashCode();
}

public sealed record ItemState : IByteConvertable, IUidProperty, IOwnerProperty, IItemTypeProperty, IAmountProperty
{
    public Uid Uid { get; set; }
    public Uid? Owner { get; set; }
    public EItemType ItemType { get; set; }
    public int Amount { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Uid);
        writer.Write(Owner);
        writer.Write(ItemType);
        writer.Write(Amount);
    }

    public void FromByte(ByteReader reader) =>
        (Uid, Owner, ItemType, Amount) = (reader.ReadUid(), reader.ReadNullableUid(), reader.ReadItemType(), reader.ReadInt32());
}

public sealed record PlantState : IByteConvertable, IUidProperty, IObjectTypeProperty, IPositionProperty, ISpriteIndexProperty,
    ILevelProperty
{
    public Uid Uid { get; set; }
    public EObjectType ObjectType { get; set; }
    public Vector2? Position { get; set; }
    public int? SpriteIndex { get; set; }
    public int? Level { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Uid);
        writer.Write(ObjectType);
        writer.Write(Position);
        writer.Write((Uid?)null);
        writer.Write(SpriteIndex);
        writer.Write(Level);
    }

    public void FromByte(ByteReader reader)
    {
        Uid = reader.ReadUid();
        ObjectType = reader.ReadObjectType();
        Position = reader.ReadNullableVector2();
        reader.ReadNullableUid();
        SpriteIndex = reader.ReadNullableInt32();
        Level = reader.ReadNullableInt32();
    }
}

public sealed record UnitState : IByteConvertable, IUidProperty, IObjectTypeProperty, IPositionProperty, IHealthProperty, IHungerProperty,
    ISettlementProperty, ILevelProperty, INameProperty, IDefenceProperty, IAccuracyProperty, IDodgeProperty, IKillsProperty, IAgeProperty,
    IExperienceProperty, IFriendsProperty, ISpriteIndexProperty, IDeadProperty, IOwnerProperty
{
    public Uid Uid { get; set; }
    public EObjectType ObjectType { get; set; }
    public Vector2? Position { get; set; }
    public int? Health { get; set; }
    public int? Hunger { get; set; }
    public Uid? Settlement { get; set; }
    public int? Level { get; set; }
    public string Name { get; set; } = "";
    public int? Defence { get; set; }
    public float? Accuracy { get; set; }
    public float? Dodge { get; set; }
    public int? Kills { get; set; }
    public int? Age { get; set; }
    public int? Experience { get; set; }
    public int? Friends { get; set; }
    public int? SpriteIndex { get; set; }
    public bool Dead { get; set; }
    public Uid? Owner { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Uid);
        writer.Write(ObjectType);
        writer.Write(Position);
        writer.Write(Health);
        writer.Write(Hunger);
        writer.Write(Settlement);
        writer.Write(Level);
        writer.Write(Name);
        writer.Write(Defence);
        writer.Write(Accuracy);
        writer.Write(Dodge);
        writer.Write(Kills);
        writer.Write(Age);
        writer.Write(Experience);
        writer.Write(Friends);
        writer.Write(SpriteIndex);
        writer.Write(Dead);
        writer.Write(Owner);
        writer.Write((Uid?)null);
    }

    public void FromByte(ByteReader reader)
    {
        Uid = reader.ReadUid();
        ObjectType = reader.ReadObjectType();
        Position = reader.ReadNullableVector2();
        Health = reader.ReadNullableInt32();
        Hunger = reader.ReadNullableInt32();
        Settlement = reader.ReadNullableUid();
        Level = reader.ReadNullableInt32();
        Name = reader.ReadString();
        Defence = reader.ReadNullableInt32();
        Accuracy = reader.ReadNullableSingle();
        Dodge = reader.ReadNullableSingle();
        Kills = reader.ReadNullableInt32();
        Age = reader.ReadNullableInt32();
        Experience = reader.ReadNullableInt32();
        Friends = reader.ReadNullableInt32();
        SpriteIndex = reader.ReadNullableInt32();
        Dead = reader.ReadBoolean();
        Owner = reader.ReadNullableUid();
        reader.ReadNullableUid();
    }

    public bool Equals(UnitState? other) => other is not null && Plain.Equals(other.Plain)
        && NullableUtils.Equals(Position, other.Position, 2) && NullableUtils.Equals(Accuracy, other.Accuracy)
        && NullableUtils.Equals(Dodge, other.Dodge);

    public override int GetHashCode() => Uid.GetHashCode();

    (Uid, EObjectType, int?, int?, Uid?, int?, string, int?, int?, int?, int?, int?, int?, bool, Uid?) Plain =>
        (Uid, ObjectType, Health, Hunger, Settlement, Level, Name, Defence, Kills, Age, Experience, Friends, SpriteIndex, Dead, Owner);
}

public sealed record BuildingState : IByteConvertable, IUidProperty, IObjectTypeProperty, ISettlementProperty, ILevelProperty,
    IHealthProperty, IProgressProperty, IPositionProperty
{
    public Uid Uid { get; set; }
    public EObjectType ObjectType { get; set; }
    public Uid? Settlement { get; set; }
    public int? Level { get; set; }
    public int? Health { get; set; }
    public int? Progress { get; set; }
    public Vector2? Position { get; set; }

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Uid);
        writer.Write(ObjectType);
        writer.Write(Settlement);
        writer.Write(Level);
        writer.Write(Health);
        writer.Write(Progress);
        writer.Write(Position);
        writer.Write((int?)null);
    }

    public void FromByte(ByteReader reader)
    {
        Uid = reader.ReadUid();
        ObjectType = reader.ReadObjectType();
        Settlement = reader.ReadNullableUid();
        Level = reader.ReadNullableInt32();
        Health = reader.ReadNullableInt32();
        Progress = reader.ReadNullableInt32();
        Position = reader.ReadNullableVector2();
        reader.ReadNullableInt32();
    }

    public bool Equals(BuildingState? other) => other is not null && Plain.Equals(other.Plain);

    (Uid, EObjectType, Uid?, int?, int?, Vector2?) Plain => (Uid, ObjectType, Settlement, Level, Health, Position);

    public override int GetHashCode() => Uid.GetHashCode();
}
