/*
 * Describes world files field by field, as trees of named forms that migrators use to copy or skip
 * bytes. Records of simple fields are the building blocks, settlements hold lists of such records,
 * and Of joins the map, the world state and the six lists of entities into a whole file for one
 * version. The names serve the code alone and do not stand in the file, so the order and the form
 * of the fields are what must match the bytes. Changing a shared part changes the layouts that are
 * built from it.
 */
using static Tilewake.Persistence.FieldForms;

namespace Tilewake.Persistence;

/// <summary>
/// The layouts of world files and their parts. The name of each ends with the version that it came with; later versions use it until there
/// is a newer one of the same part. Worlds of 1.4.0 already have the layout that is called 1.5.0 here. These layouts never change:
/// migrators read old worlds through them.
/// </summary>
public static class GameStateLayouts
{
    /// <summary>
    /// Static fields are set from top to bottom, so a layout has to stand below the ones that it
    /// uses; above them it would find null. Spreading Fields takes over the older fields and adds
    /// new ones at the end. Settlements of 1.5.0 build on 1.2.0 and not on 1.3.0, so they have Race
    /// but no Technologies: coming from 1.3.0, that array must be skipped. Units of 1.5.0 end with
    /// Inside, which takes a single 0 byte when empty. The preview puts Height before Width, the
    /// map state the reverse.
    /// </summary>
    public static readonly ByteConvertableByteData
        MapStateByteData_v_1_3_0 = new(
            ("Width", Int32ByteData), ("Height", Int32ByteData), ("Uids", UidArrayByteData), ("TileTypes", TileTypeArrayByteData),
            ("PlacedOnTile", MapIndexedUidByteData), ("Burnts", MapComponentsInt32ByteData), ("Fires", MapComponentsInt32ByteData),
            ("Timeouts", MapComponentsSingleByteData), ("NotSleeps", Int32ArrayByteData), ("SpriteIndexes", Int32ArrayByteData)),
        WorldStateByteData_v_1_3_0 = new(("Deaths", NullableInt32ByteData), ("Age", NullableInt32ByteData)),
        WalkwayStateByteData_v_1_3_0 = new(
            ("PlannedWalkwayCells", Vector2ShortArrayByteData), ("StartPointUid", UidByteData), ("EndPointUid", UidByteData)),
        GardenBedAreaByteData_v_1_3_0 = new(
            ("Zone", RectPointsByteData), ("IsCompleted", BooleanByteData), ("CurrentIndex", Int32ByteData)),
        SettlementStateByteData_v_1_2_0 = new(
            ("Uid", UidByteData), ("Name", StringByteData), ("Leader", UidByteData), ("CenterPosition", NullableVector2ShortByteData),
            ("Born", NullableInt32ByteData), ("Deaths", NullableInt32ByteData), ("Age", NullableInt32ByteData),
            ("MaterialIndex", Int32ByteData), ("Walkways", new ByteConvertableListByteData(WalkwayStateByteData_v_1_3_0)),
            ("GardenBed", new ByteConvertableListByteData(GardenBedAreaByteData_v_1_3_0))),
        SettlementStateByteData_v_1_3_0 = new(
            [.. SettlementStateByteData_v_1_2_0.Fields, ("Race", RaceTypeByteData), ("Technologies", Int32ArrayByteData)]),
        SettlementStateByteData_v_1_5_0 = new([.. SettlementStateByteData_v_1_2_0.Fields, ("Race", RaceTypeByteData)]),
        EffectStateByteData_v_1_3_0 = new(
            ("Uid", UidByteData), ("Owner", NullableUidByteData), ("EffectType", EffectTypeByteData), ("NextTick", NullableSingleByteData)),
        ItemStateByteData_v_1_3_0 = new(
            ("Uid", UidByteData), ("Owner", NullableUidByteData), ("ItemType", ItemTypeByteData), ("Amount", Int32ByteData)),
        PlantStateByteData_v_1_3_0 = new(
            ("Uid", UidByteData), ("ObjectType", ObjectTypeByteData), ("Position", NullableVector2ByteData),
            ("PlacedOnTile", NullableUidByteData), ("SpriteIndex", NullableInt32ByteData), ("Level", NullableInt32ByteData)),
        UnitStateByteData_v_1_3_0 = new(
            ("Uid", UidByteData), ("ObjectType", ObjectTypeByteData), ("Position", NullableVector2ByteData),
            ("Health", NullableInt32ByteData), ("Hunger", NullableInt32ByteData), ("Settlement", NullableUidByteData),
            ("Level", NullableInt32ByteData), ("Name", StringByteData), ("Defence", NullableInt32ByteData),
            ("Accuracy", NullableSingleByteData), ("Dodge", NullableSingleByteData), ("Kills", NullableInt32ByteData),
            ("Age", NullableInt32ByteData), ("Experience", NullableInt32ByteData), ("Friends", NullableInt32ByteData),
            ("SpriteIndex", NullableInt32ByteData), ("Dead", BooleanByteData), ("Owner", NullableUidByteData)),
        UnitStateByteData_v_1_5_0 = new([.. UnitStateByteData_v_1_3_0.Fields, ("Inside", NullableUidByteData)]),
        BuildingStateByteData_v_1_2_0 = new(
            ("Uid", UidByteData), ("ObjectType", ObjectTypeByteData), ("Settlement", NullableUidByteData),
            ("Level", NullableInt32ByteData), ("Health", NullableInt32ByteData), ("BuildingProgress", NullableInt32ByteData),
            ("Position", NullableVector2ByteData)),
        BuildingStateByteData_v_1_3_0 = new([.. BuildingStateByteData_v_1_2_0.Fields, ("SpriteIndex", NullableInt32ByteData)]),
        PreviewVoByteData_v_1_3_0 = new(("Height", Int32ByteData), ("Width", Int32ByteData), ("TileTypes", TileTypeArrayByteData)),

        GameStateByteData_v_1_2_0 = Of(SettlementStateByteData_v_1_2_0, UnitStateByteData_v_1_3_0, BuildingStateByteData_v_1_2_0),
        GameStateByteData_v_1_3_0 = Of(SettlementStateByteData_v_1_3_0, UnitStateByteData_v_1_3_0, BuildingStateByteData_v_1_3_0),
        GameStateByteData_v_1_5_0 = Of(SettlementStateByteData_v_1_5_0, UnitStateByteData_v_1_5_0, BuildingStateByteData_v_1_3_0);

    /// <summary>
    /// Takes the three kinds of record that differ between the versions; the other parts are the
    /// same in all three layouts. The 1.3.0 and 1.5.0 worlds share their building record, so only
    /// settlements and units differ between those two.
    /// </summary>
    static ByteConvertableByteData Of(ByteConvertableByteData settlement, ByteConvertableByteData unit, ByteConvertableByteData building)
    {
        static ByteConvertableListByteData list(ByteConvertableByteData record) => new(record);
        // The same order as in GameStateAccess.WriteState. The lists have their count in front, so
        // a world without settlements has four 0 bytes there and goes on with the count of
        // effects.
        return new(
            ("MapState", MapStateByteData_v_1_3_0), ("WorldState", WorldStateByteData_v_1_3_0), ("Settlements", list(settlement)),
            ("Effects", list(EffectStateByteData_v_1_3_0)), ("Items", list(ItemStateByteData_v_1_3_0)),
            ("Plants", list(PlantStateByteData_v_1_3_0)), ("Units", list(unit)), ("Buildings", list(building)));
    }
}
