namespace Tilewake.Persistence;

using Fields = (string Name, IByteData Form)[];

/// <summary>How worlds lay in their files before. These layouts never change: migrators read old worlds through them.</summary>
public static class GameStateLayouts
{
    static readonly IByteData
        boolean = Field(r => r.ReadBoolean(), (w, v) => w.Write(v)),
        int32 = Field(r => r.ReadInt32(), (w, v) => w.Write(v)),
        text = Field(r => r.ReadString(), (w, v) => w.Write(v)),
        int32Array = Field(r => r.ReadInt32Array(), (w, v) => w.Write(v)),
        nullableInt32 = Field(r => r.ReadNullableInt32(), (w, v) => w.Write(v)),
        nullableSingle = Field(r => r.ReadNullableSingle(), (w, v) => w.Write(v)),
        nullableVector2 = Field(r => r.ReadNullableVector2(), (w, v) => w.Write(v)),
        uid = Field(r => r.ReadUid(), (w, v) => w.Write(v)),
        nullableUid = Field(r => r.ReadNullableUid(), (w, v) => w.Write(v)),
        uidArray = Field(r => r.ReadUidArray(), (w, v) => w.Write(v)),
        tileTypeArray = Field(r => r.ReadTileTypeArray(), (w, v) => w.Write(v)),
        effectType = Field(r => r.ReadEffectType(), (w, v) => w.Write(v)),
        itemType = Field(r => r.ReadItemType(), (w, v) => w.Write(v)),
        objectType = Field(r => r.ReadObjectType(), (w, v) => w.Write(v)),
        raceType = Field(r => r.ReadRaceType(), (w, v) => w.Write(v)),
        nullableVector2Short = Field(r => r.ReadNullableVector2Short(), (w, v) => w.Write(v)),
        vector2ShortArray = Field(r => r.ReadVector2ShortArray(), (w, v) => w.Write(v)),
        rectPoints = Field(r => r.ReadRectShort(), (w, v) => w.Write(v)),
        mapInt32 = Field(r => r.ReadMapComponentsInt32(), (w, v) => w.Write(v)),
        mapSingle = Field(r => r.ReadMapComponentsSingle(), (w, v) => w.Write(v)),
        mapUid = Field(r => r.ReadMapIndexedUid(), (w, v) => w.Write(v));

    public static readonly RecordByteData
        GameStateByteData_v_1_2_0 = Of(new(1, 2, 0)),
        GameStateByteData_v_1_3_0 = Of(new(1, 3, 0)),
        PreviewVoByteData_v_1_3_0 = new(("Height", int32), ("Width", int32), ("TileTypes", tileTypeArray));

    static IByteData Field<T>(Func<ByteReader, T> read, Action<ByteWriter, T> write) => new FieldByteData<T>(read, write);

    static RecordByteData Of(Version version)
    {
        Fields since130(params Fields fields) => version >= new Version(1, 3, 0) ? fields : [];
        ListByteData list(params Fields fields) => new(new(fields));

        return new(
            ("MapState", new RecordByteData(
                ("Width", int32), ("Height", int32), ("Uids", uidArray), ("TileTypes", tileTypeArray), ("PlacedOnTile", mapUid),
                ("Burnts", mapInt32), ("Fires", mapInt32), ("Timeouts", mapSingle), ("NotSleeps", int32Array),
                ("SpriteIndexes", int32Array))),
            ("WorldState", new RecordByteData(("Deaths", nullableInt32), ("Age", nullableInt32))),
            ("Settlements", list([
                ("Uid", uid), ("Name", text), ("Leader", uid), ("CenterPosition", nullableVector2Short), ("Born", nullableInt32),
                ("Deaths", nullableInt32), ("Age", nullableInt32), ("MaterialIndex", int32),
                ("Walkways", list(("PlannedWalkwayCells", vector2ShortArray), ("StartPointUid", uid), ("EndPointUid", uid))),
                ("GardenBed", list(("Zone", rectPoints), ("IsCompleted", boolean), ("CurrentIndex", int32))),
                .. since130(("Race", raceType), ("Technologies", int32Array))])),
            ("Effects", list(("Uid", uid), ("Owner", nullableUid), ("EffectType", effectType), ("NextTick", nullableSingle))),
            ("Items", list(("Uid", uid), ("Owner", nullableUid), ("ItemType", itemType), ("Amount", int32))),
            ("Plants", list(
                ("Uid", uid), ("ObjectType", objectType), ("Position", nullableVector2), ("PlacedOnTile", nullableUid),
                ("SpriteIndex", nullableInt32), ("Level", nullableInt32))),
            ("Units", list(
                ("Uid", uid), ("ObjectType", objectType), ("Position", nullableVector2), ("Health", nullableInt32),
                ("Hunger", nullableInt32), ("Settlement", nullableUid), ("Level", nullableInt32), ("Name", text),
                ("Defence", nullableInt32), ("Accuracy", nullableSingle), ("Dodge", nullableSingle), ("Kills", nullableInt32),
                ("Age", nullableInt32), ("Experience", nullableInt32), ("Friends", nullableInt32), ("SpriteIndex", nullableInt32),
                ("Dead", boolean), ("Owner", nullableUid))),
            ("Buildings", list([
                ("Uid", uid), ("ObjectType", objectType), ("Settlement", nullableUid), ("Level", nullableInt32), ("Health", nullableInt32),
                ("BuildingProgress", nullableInt32), ("Position", nullableVector2), .. since130(("SpriteIndex", nullableInt32))])));
    }
}
