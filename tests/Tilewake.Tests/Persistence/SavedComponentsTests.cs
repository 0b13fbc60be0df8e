/*
 * Checks that the records of a saved game and the accesses that carry values between them and the
 * components of entities fit together in both directions. Some tests fill entities by hand, copy
 * them into a Snapshot, load that into a new entity and compare the two as text. Others walk the
 * real records by reflection, so a field or interface without its counterpart fails with its name
 * in the message. The rest compare written bytes: an access that lives from save to save must
 * write what a fresh one writes, and units must be written as their single accesses would fill
 * them. The last tests pin down what loading does to missing values, to identities and to lists
 * that the game goes on changing.
 */
using System.Reflection;

namespace Tilewake.Tests.Persistence;

public class SavedComponentsTests
{
    /// <summary>A record with the properties of all other records.</summary>
    sealed record Snapshot : IUidProperty, IOwnerProperty, INameProperty, IAgeProperty, IObjectTypeProperty, IPositionProperty,
        ISpriteIndexProperty, ILevelProperty, IHealthProperty, ISettlementProperty, IProgressProperty, IHungerProperty, IInsideProperty,
        IDeadProperty, IAccuracyProperty, IDefenceProperty, IDodgeProperty, IExperienceProperty, IFriendsProperty, IKillsProperty,
        IEffectTypeProperty, INextTickProperty,
        IItemTypeProperty, IAmountProperty, ILeaderProperty, ICenterPositionProperty, IBornProperty, IDeathsProperty, IWalkwaysProperty,
        IGardenBedProperty, IRaceProperty, IMaterialIndexProperty
    {
        /// <summary>
        /// Record equality compares these properties one by one, but the two lists by reference.
        /// Comparing whole snapshots therefore works as long as the lists are null on both sides,
        /// which is the case after Reset and for a plant.
        /// </summary>
        public Uid Uid { get; set; }
        public Uid? Owner { get; set; }
        /// <summary>
        /// Not nullable, so the empty string stands for a missing name. Reset has to bring back
        /// this empty string and not null, or the comparison with a new Snapshot in ComesBackWhole
        /// fails.
        /// </summary>
        public string Name { get; set; } = "";
        public int? Age { get; set; }
        public EObjectType ObjectType { get; set; }
        public Vector2? Position { get; set; }
        public int? SpriteIndex { get; set; }
        public int? Level { get; set; }
        public int? Health { get; set; }
        public Uid? Settlement { get; set; }
        public int? Progress { get; set; }
        public int? Hunger { get; set; }
        public Uid? Inside { get; set; }
        public bool Dead { get; set; }
        public float? Accuracy { get; set; }
        public int? Defence { get; set; }
        public float? Dodge { get; set; }
        public int? Experience { get; set; }
        public int? Friends { get; set; }
        public int? Kills { get; set; }
        public EEffectType EffectType { get; set; }
        public float? NextTick { get; set; }
        public EItemType ItemType { get; set; }
        public int Amount { get; set; }
        public Uid Leader { get; set; }
        public Vector2Short? CenterPosition { get; set; }
        public int? Born { get; set; }
        public int? Deaths { get; set; }
        public List<WalkwayState>? Walkways { get; set; }
        public List<GardenBedArea>? GardenBed { get; set; }
        public ERaceType Race { get; set; }
        public int MaterialIndex { get; set; }
    }

    static IPropertyAccess<TEntity, Snapshot>[] AccessesOf<TEntity>() => SavedComponents.Of<TEntity, Snapshot>();

    static Snapshot Save<TEntity>(TEntity entity)
    {
        var saved = new Snapshot();
        // SetPropertyValue copies from the entity into the record, and SetObjectValue from the
        // record into the entity. The names don't show the direction, and mixing them up would
        // overwrite the side that is to be kept.
        foreach (var access in AccessesOf<TEntity>()) access.SetPropertyValue(entity, saved);
        return saved;
    }

    /// <summary>The values of all components, as text with every field.</summary>
    static string[] Describe(Entity entity, string[] names) =>
        [.. Enumerable.Range(0, names.Length).Where(entity.HasComponent).Select(i => $"{names[i]}: {Describe(entity.GetComponent(i))}")];

    /// <summary>
    /// Reads the public fields by reflection, so a field that is added to a component is compared
    /// without a change here. A component without fields gives an empty text after its name: what
    /// is compared then is whether it is there.
    /// </summary>
    static string Describe(IComponent component) => string.Join(", ",
        component.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public).Select(field => Show(field.GetValue(component))));

    /// <summary>
    /// Lists are written out element by element, because ToString of a list gives just the name of
    /// its type. A component with another kind of list needs its own case here, or two different
    /// lists would look the same. Null becomes an empty place in the joined text.
    /// </summary>
    static string? Show(object? value) => value switch
    {
        List<GardenBedArea> beds => string.Join("; ", beds.Select(bed => $"{bed.Zone} {bed.IsCompleted} {bed.CurrentIndex}")),
        List<Walkway> walkways => string.Join("; ",
            walkways.Select(way => $"{string.Join(' ', way.PlannedWalkwayCells)} {way.StartPointUid} {way.EndPointUid}")),
        _ => value?.ToString(),
    };

    /// <summary>
    /// The parameter components is the number of components that fill adds. It guards the
    /// comparison: without it, a fill that added nothing would compare two empty arrays and pass.
    /// </summary>
    static void ComesBackWhole<TEntity>(Context<TEntity> context, string[] names, Action<TEntity> fill, int components)
        where TEntity : Entity, new()
    {
        var entity = context.CreateEntity();
        fill(entity);
        // Taken as text while the entity lives, so that destroying it can't change what is
        // compared later.
        string[] before = Describe(entity, names);
        Assert.Equal(components, before.Length);

        var saved = Save(entity);
        // The first entity is gone before the second is made, so the record has to hold everything
        // that is needed to build it again.
        context.DestroyEntity(entity);
        var loaded = context.CreateEntity();
        foreach (var access in AccessesOf<TEntity>()) access.SetObjectValue(loaded, saved);
        Assert.Equal(before, Describe(loaded, names));

        // Reset works on the record and not on the entity. An access that forgets to reset its
        // property leaves a value behind, which then differs from a new Snapshot.
        foreach (var access in AccessesOf<TEntity>()) access.Reset(saved);
        Assert.Equal(new Snapshot(), saved);
    }

    [Fact]
    public void Everything_saved_comes_back_and_can_be_reset()
    {
        // The whole numbers differ within the unit, such as level 4 and health 5. If the access
        // for the level used the health of the record by mistake, the level would come back as 5
        // and the texts would differ.
        ComesBackWhole(new GameContext(), GameComponentsLookup.componentNames, unit =>
        {
            unit.AddUid((Uid)57);
            unit.AddOwner((Uid)2);
            unit.AddName("Ada");
            // The component takes three numbers, but the record has a single int for the age, so
            // the access must join them and split them again. Three different numbers show it if
            // two of them change places.
            unit.AddAge(new(3, 2, 1));
            unit.AddObjectType(EObjectType.Human);
            unit.AddPosition(new(1.5f, 2.5f));
            unit.AddSpriteIndex(3);
            unit.AddLevel(4);
            unit.AddHealth(5);
            unit.AddSettlement((Uid)6);
            unit.AddProgress(7);
            unit.AddHunger(8);
            unit.AddInside((Uid)9);
            // Set as a flag and not with an Add method, but it counts as a component: with the 19
            // calls of Add it makes the 20 that are expected.
            unit.isDead = true;
            unit.AddAccuracy(0.1f);
            unit.AddDefence(11);
            unit.AddDodge(0.2f);
            unit.AddExperience(13);
            unit.AddFriends(14);
            unit.AddKills(15);
        }, 20);
        ComesBackWhole(new EffectContext(), EffectComponentsLookup.componentNames, effect =>
        {
            effect.AddUid((Uid)58);
            effect.AddOwner((Uid)57);
            effect.AddEffectType(EEffectType.Plague);
            effect.AddNextTick(0.5f);
        }, 4);
        ComesBackWhole(new ItemContext(), ItemComponentsLookup.componentNames, item =>
        {
            item.AddUid((Uid)59);
            item.AddOwner((Uid)57);
            item.AddItemType(EItemType.Fish);
            item.AddAmount(12);
        }, 4);
        ComesBackWhole(new SettlementContext(), SettlementComponentsLookup.componentNames, settlement =>
        {
            settlement.AddUid((Uid)60);
            settlement.AddName("Oakford");
            settlement.AddLeader((Uid)57);
            settlement.AddCenterPosition(new(8, 9));
            settlement.AddBorn(1);
            settlement.AddDeaths(2);
            settlement.AddAge(new(10, 0, 0));
            // The component holds Walkway and the record WalkwayState, so the value is converted
            // on both ways. Show writes the cells and both end points, and a loss of any of them
            // is seen.
            settlement.AddWalkways([new([new(1, 1), new(1, 2)], (Uid)3, (Uid)4)]);
            settlement.AddGardenBed([new() { Zone = new(1, 2, 3, 4), IsCompleted = true, CurrentIndex = 12 }]);
            settlement.AddRace(ERaceType.Human);
            settlement.AddMaterialIndex(5);
        }, 11);
        ComesBackWhole(new WorldContext(), WorldComponentsLookup.componentNames, world =>
        {
            world.AddDeaths(2);
            world.AddAge(new(400, 0, 0));
        }, 2);
    }

    /// <summary>
    /// Gives a value that differs from the one a new record has. For a nullable type the default of
    /// the inner type is enough: 0 in an int? is not null. A plain struct without a case of its own
    /// would get its default, look empty in NeverSaved and be reported, so it needs a case here.
    /// Strings need theirs because they have no constructor without parameters.
    /// </summary>
    static object SampleOf(Type type) => type switch
    {
        _ when type == typeof(string) => "?",
        _ when type == typeof(bool) => true,
        _ when type == typeof(int) => 1,
        _ when type == typeof(Uid) => (Uid)1,
        { IsEnum: true } => Enum.ToObject(type, 1),
        _ => Activator.CreateInstance(Nullable.GetUnderlyingType(type) ?? type)!,
    };

    /// <summary>A record with a value in each of its fields.</summary>
    static T Sample<T>() where T : new()
    {
        var record = new T();
        // Needs a setter at each property of the record; SetValue throws for one that has none.
        foreach (var field in typeof(T).GetProperties()) field.SetValue(record, SampleOf(field.PropertyType));
        return record;
    }

    /// <returns>The fields that are still empty after an entity with all components was saved.</returns>
    static IEnumerable<string> NeverSaved<TEntity, TState>(Context<TEntity> context)
        where TEntity : Entity, new() where TState : class, new()
    {
        var accesses = SavedComponents.Of<TEntity, TState>();
        var entity = context.CreateEntity();
        // The values go from a full sample into the entity and from there into a new record. A
        // field that no access carries is lost on the way and keeps its first value.
        foreach (var access in accesses) access.SetObjectValue(entity, Sample<TState>());
        TState saved = new(), empty = new();
        foreach (var access in accesses) access.SetPropertyValue(entity, saved);
        // The query runs when the caller spreads it into an array, after both records are
        // complete.
        return from field in typeof(TState).GetProperties()
               where Equals(field.GetValue(saved), field.GetValue(empty))
               select $"{typeof(TState).Name}.{field.Name}";
    }

    /// <returns>Accesses whose changes to a component are missing in the next save.</returns>
    static IEnumerable<string> Unwatched<TEntity, TState>(AMultipleEntityAccess<TEntity, TState> kept,
        Func<AMultipleEntityAccess<TEntity, TState>> make, TEntity entity)
        where TEntity : Entity, new() where TState : class, IByteConvertable, new()
    {
        static byte[] write(IAccess<List<TState>> access)
        {
            var writer = new ByteWriter();
            access.WriteState(writer);
            return writer.ToArray();
        }
        for (int i = 0; i < kept.Accesses.Count; i++)
        {
            // This save lets the kept access take in the present state of the entity, so that the
            // change made next is the one thing it could miss.
            write(kept);
            // The cast to object compares references, as the two accesses have different static
            // types. The identity stays as it is, since records are kept for an entity that
            // doesn't change its identity; the bytes are compared in that round too.
            if (kept.Accesses[i] != (object)SavedComponents.UidPropertyAccess) kept.Accesses[i].SetObjectValue(entity, Sample<TState>());
            using var fresh = make();
            // A fresh access has nothing from earlier saves and reads the entity as it is now, so
            // its bytes are the measure. Numbers in the message start at 1: index 2 is reported as
            // number 3.
            if (!write(kept).SequenceEqual(write(fresh))) yield return $"number {i + 1} of {kept.GetType().Name}";
        }
    }

    [Fact]
    public void No_field_stays_empty()
    {
        // Plants, units and buildings are all GameEntity but have records of their own, so each
        // record is checked with its own context and its own set of accesses.
        string[] forgotten = [.. NeverSaved<WorldEntity, WorldState>(new WorldContext()),
            .. NeverSaved<SettlementEntity, SettlementState>(new SettlementContext()),
            .. NeverSaved<EffectEntity, EffectState>(new EffectContext()), .. NeverSaved<ItemEntity, ItemState>(new ItemContext()),
            .. NeverSaved<GameEntity, PlantState>(new GameContext()), .. NeverSaved<GameEntity, UnitState>(new GameContext()),
            .. NeverSaved<GameEntity, BuildingState>(new GameContext())];
        // Fields that the game no longer uses
        forgotten = [.. forgotten.Except(["PlantState.PlacedOnTile", "UnitState.Inside", "BuildingState.SpriteIndex"])];
        Assert.True(forgotten.Length == 0, $"{string.Join(", ", forgotten)} will always be empty. It needs an interface and an access in "
            + "Persistence/States/SavedComponents.cs, and its record in EntityStates.cs must name the interface");
    }

    [Fact]
    public void Every_access_has_a_record()
    {
        var types = typeof(IProperty).Assembly.GetTypes();
        var records = types.Where(type => type.IsClass && type.IsAssignableTo(typeof(IByteConvertable))).ToArray();
        // Files have a place for who is inside a house, but it stays empty
        Type[] known = [typeof(IProperty), typeof(IInsideProperty)];
        // Looks from the other side than No_field_stays_empty: it starts with the interfaces and
        // asks for a record that names them. IProperty must be excepted because a type is
        // assignable to itself.
        string[] unused = [.. types.Where(type => type.IsInterface && type.IsAssignableTo(typeof(IProperty))).Except(known)
            .Where(property => !Array.Exists(records, record => record.IsAssignableTo(property))).Select(property => property.Name)];
        Assert.True(unused.Length == 0, $"{string.Join(", ", unused)} will never be saved: name it at a record in "
            + "Persistence/States/EntityStates.cs, and give the record its field");
    }

    [Fact]
    public void Changes_reach_the_records_that_are_kept_from_save_to_save()
    {
        // The accesses under test come from the running game and have watched the entities since
        // they were created, as in play. Those they are compared with are made by hand.
        using var fixture = new GameFixture().Enter();
        T the<T>() where T : notnull => fixture.Get<T>();
        var game = the<GameContext>();
        var items = the<ItemContext>();
        var plant = game.CreatePlant(EObjectType.Tree, new(1, 1));
        var item = items.CreateEntity();
        SavedComponents.UidPropertyAccess.SetObjectValue(item, new Snapshot { Uid = UidGenerator.Next() });
        // Skips the first access, which has to be the one of the identity: the record made here
        // has no Uid and would overwrite the one just issued. The amount is 3 because SampleOf
        // gives 1 for an int, so that Unwatched really changes it.
        foreach (var access in the<ItemStateEntityAccess>().Accesses.Skip(1)) access.SetObjectValue(item, new() { Amount = 3 });
        string[] late =
        [
            .. Unwatched(the<PlantStateEntityAccess>(), () => new PlantStateEntityAccess(game, the<IPlantsParametersDatabase>()), plant),
            .. Unwatched(the<ItemStateEntityAccess>(), () => new ItemStateEntityAccess(items), item),
        ];
        Assert.True(late.Length == 0, $"A change of {string.Join(", ", late)} is not saved: KeepRecords there must name its component");
    }

    /// <summary>One unit has all components, the other only those that every unit has.</summary>
    [Fact]
    public void Units_are_saved_as_their_accesses_would()
    {
        var game = new GameContext();
        GameEntity[] units = [game.CreateEntity(), game.CreateEntity()];
        foreach (var unit in units)
        {
            unit.AddUid(UidGenerator.Next());
            unit.AddObjectType(EObjectType.Sheep);
            unit.isUnit = true;
        }
        // The second argument is null, so neither the constructor nor the calls made here may need
        // it for these units.
        var saved = new UnitStateEntityAccess(game, null!);
        foreach (var access in saved.Accesses) access.SetObjectValue(units[0], Sample<UnitState>());
        var writer = new ByteWriter();
        saved.WriteState(writer);
        var reader = new ByteReader(writer.ToArray());
        // The bytes begin with the number of records, and the records follow in the order in which
        // the units were created. The loop below reads them in that order.
        Assert.Equal(units.Length, reader.ReadInt32());
        foreach (var unit in units)
        {
            var expected = new UnitState();
            foreach (var access in saved.Accesses) access.SetPropertyValue(unit, expected);
            var written = reader.Read<UnitState>();
            // Compares property by property instead of the whole records, so that the message can
            // name the fields.
            string[] forgotten = [.. typeof(UnitState).GetProperties()
                .Where(field => !Equals(field.GetValue(expected), field.GetValue(written))).Select(field => field.Name)];
            Assert.True(forgotten.Length == 0, $"Save in UnitStateEntityAccess forgets {string.Join(", ", forgotten)}");
        }
    }

    [Fact]
    public void Missing_components_are_still_missing_after_loading()
    {
        var context = new GameContext();
        var plant = context.CreateEntity();
        plant.AddUid((Uid)1);
        plant.AddObjectType(EObjectType.Tree);
        var saved = Save(plant);
        Assert.Equal(new Snapshot { Uid = (Uid)1, ObjectType = EObjectType.Tree }, saved);

        context.DestroyEntity(plant);
        var loaded = context.CreateEntity();
        foreach (var access in AccessesOf<GameEntity>()) access.SetObjectValue(loaded, saved);
        // Loading must not turn an empty value into a component: the Name of the record is "" and
        // Dead is false, yet neither shows up here. A component added with 0 or "" would be a
        // third entry.
        Assert.Equal(["Uid: Uid #1", "ObjectType: Tree"], Describe(loaded, GameComponentsLookup.componentNames));
    }

    [Fact]
    public void A_loaded_identity_is_never_issued_again()
    {
        // The generator is static, so numbers issued by other tests have to be forgotten first.
        // After 2 was loaded it gives 1 and then 3, leaving out the number in use.
        UidGenerator.Clear();
        SavedComponents.UidPropertyAccess.SetObjectValue(new GameContext().CreateEntity(), new Snapshot { Uid = (Uid)2 });
        Assert.Equal([(Uid)1, (Uid)3], [UidGenerator.Next(), UidGenerator.Next()]);
    }

    [Fact]
    public void Garden_beds_of_a_record_stay_as_they_were_saved()
    {
        var settlement = new SettlementContext().CreateEntity();
        var bed = new GardenBedArea { Zone = new(0, 0, 2, 2) };
        settlement.AddUid((Uid)1);
        settlement.AddGardenBed([bed]);
        var saved = Save(settlement);
        // Changes the bed that the settlement was given, after the save. The record must still say
        // 0, so copying the list is not enough: the beds in it have to be copied as well.
        bed.CurrentIndex = 3;
        Assert.Equal(0, Assert.Single(saved.GardenBed!).CurrentIndex);
    }
}
