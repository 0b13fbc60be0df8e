/*
 * Saves the running world as a stream of bytes and builds the entities again from a read
 * GameState. Each saved kind of entity has a KindAccess, which picks the entities by a matcher and
 * moves their components to and from records through adapters; the map is written straight from
 * its stores. WriteState has to keep to the field order of the newest world layout, since the
 * bytes carry no names. ReadState first fits the records to the present tables, then sets up the
 * map, creates the entities and at last moves the Uid generator past the ids in use.
 */
using static Tilewake.Persistence.SavedComponents;

namespace Tilewake.Persistence;

/// <summary>Copies the running world into bytes, and a read world into entities.</summary>
public interface IGameStateAccess
{
    /// <summary>Writes the world as it is now. This is all that holds up the game when it saves.</summary>
    void WriteState(ByteWriter writer);

    /// <summary>Fills a world that holds nothing yet.</summary>
    void ReadState(GameState state);
}

public sealed class GameStateAccess : IGameStateAccess
{
    readonly GameContext game;
    readonly IMap map;
    readonly ITimeProvider timeProvider;
    readonly IPlantsParametersDatabase plantTable;
    readonly IUnitSettingsDatabase unitTable;
    readonly IBuildingParametersDatabase buildingTable;
    readonly ITileDatabase tileTable;
    readonly KindAccess<SettlementEntity, SettlementState> settlements;
    readonly KindAccess<EffectEntity, EffectState> effects;
    readonly KindAccess<ItemEntity, ItemState> items;
    readonly KindAccess<GameEntity, PlantState> plants;
    readonly KindAccess<GameEntity, UnitState> units;
    readonly KindAccess<GameEntity, BuildingState> buildings;
    readonly KindAccess<WorldEntity, WorldState> info;
    int[] awake = [];

    public GameStateAccess(GameContext game, SettlementContext settlement, WorldContext world, ItemContext item, EffectContext effect,
        IMap map, ITimeProvider timeProvider, IPlantsParametersDatabase plantTable, IUnitSettingsDatabase unitTable,
        IBuildingParametersDatabase buildingTable, ITileDatabase tileTable)
    {
        (this.game, this.map, this.timeProvider) = (game, map, timeProvider);
        (this.plantTable, this.unitTable, this.buildingTable, this.tileTable) = (plantTable, unitTable, buildingTable, tileTable);

        // What goes down at the moment is gone when the world comes back
        static Matcher<GameEntity> standing(int kind) => GameMatcher.AllOf(kind, GameComponentsLookup.Uid, GameComponentsLookup.ObjectType)
            .NoneOf(GameComponentsLookup.Destroyed, GameComponentsLookup.DestroyAfterTime);

        // The adapters only fill and read the record; the record itself fixes the order in the
        // file. That is why MaterialIndex may come last here though it stands before Walkways in
        // the layout.
        settlements = new(settlement, SettlementMatcher.AllOf(SettlementMatcher.Uid).NoneOf(SettlementMatcher.Destroyed),
            entity => entity.isLoaded = true,
            UidPropertyAccess, NamePropertyAccess, LeaderPropertyAccess, CenterPositionPropertyAccess, BornPropertyAccess,
            DeathsPropertyAccess, AgePropertyAccess, WalkwaysPropertyAccess, GardenBedPropertyAccess, RacePropertyAccess,
            MaterialIndexPropertyAccess);
        effects = new(effect, EffectMatcher.AllOf(EffectMatcher.EffectType, EffectMatcher.Uid).NoneOf(EffectMatcher.Destroyed),
            entity => entity.isApply = true,
            UidPropertyAccess, OwnerPropertyAccess, EffectTypePropertyAccess, NextTickPropertyAccess);
        items = new(item, ItemMatcher.AllOf(ItemMatcher.ItemType, ItemMatcher.Amount, ItemMatcher.Uid).NoneOf(ItemMatcher.Destroyed),
            _ => { },
            UidPropertyAccess, OwnerPropertyAccess, ItemTypePropertyAccess, AmountPropertyAccess);
        plants = new(game, standing(GameComponentsLookup.Plant),
            entity => (entity.isPlant, entity.isInstantiated, entity.isLoaded) = (true, true, true),
            UidPropertyAccess, ObjectTypePropertyAccess, PositionPropertyAccess, SpriteIndexPropertyAccess, LevelPropertyAccess);
        units = new(game, standing(GameComponentsLookup.Unit),
            entity => (entity.isUnit, entity.isInstantiated, entity.isLoaded) = (true, true, true),
            UidPropertyAccess, ObjectTypePropertyAccess, PositionPropertyAccess, HealthPropertyAccess, HungerPropertyAccess,
            SettlementPropertyAccess, LevelPropertyAccess, NamePropertyAccess, FriendsPropertyAccess, DefencePropertyAccess,
            AccuracyPropertyAccess, ExperiencePropertyAccess, KillsPropertyAccess, AgePropertyAccess, DodgePropertyAccess,
            SpriteIndexPropertyAccess, DeadPropertyAccess, OwnerPropertyAccess) { Adjust = PlaceBesideHisBuilding };
        buildings = new(game, standing(GameComponentsLookup.Building),
            entity => (entity.isBuilding, entity.isInstantiated, entity.isLoaded) = (true, true, true),
            UidPropertyAccess, SettlementPropertyAccess, ObjectTypePropertyAccess, LevelPropertyAccess, HealthPropertyAccess,
            PositionPropertyAccess, ProgressPropertyAccess);
        info = new(world, WorldMatcher.Info, entity => (entity.isInfo, entity.isLoaded) = (true, true),
            DeathsPropertyAccess, AgePropertyAccess);
    }

    // A worker in a mine is on no tile; he comes back in front of it
    void PlaceBesideHisBuilding(GameEntity unit, UnitState state)
    {
        // Changes the record alone, after the adapters have filled it, and leaves the unit as it
        // is. If the building is gone or has no position itself, the pattern fails and Position
        // stays null.
        if (state.Position is null && unit.hasInside && game.GetEntityWithUid(unit.inside.Uid) is { hasPosition: true } building)
            state.Position = building.position.Value;
    }

    public void WriteState(ByteWriter writer)
    {
        WriteMap(writer);
        info.WriteSingle(writer);
        settlements.Write(writer);
        effects.Write(writer);
        items.Write(writer);
        plants.Write(writer);
        units.Write(writer);
        buildings.Write(writer);
    }

    // In the order of MapState, but straight from the stores
    void WriteMap(ByteWriter writer)
    {
        // The layout has Width and Height as Int32, so the casts make sure of four bytes each; a
        // narrower type would pick a shorter overload and shift all that follows.
        writer.Write((int)map.RectPoints.width);
        writer.Write((int)map.RectPoints.height);
        writer.Write(map.Uids.Values);
        writer.Write<ETileType>(map.TileTypes.ValueArray);
        map.PlacedOnTile.Write(writer);
        map.Burnts.Write(writer);
        map.Fires.Write(writer);
        WriteTimeouts(writer);
        int words = Bits.GetArrayLength(map.RectPoints.Points);
        // The length must fit exactly, not just suffice, because the whole array is written with
        // its length as the count.
        if (awake.Length != words) awake = new int[words];
        map.NotSleeps.CopyTo(awake);
        writer.Write<int>(awake);
        writer.Write(map.SpriteIndexes.Values);
    }

    void WriteTimeouts(ByteWriter writer)
    {
        // The layout wants the values with their count and then the tiles with theirs. One span
        // serves for both, so value i belongs to tile i.
        var waiting = map.Timeouts.GetGroupCollection().Span;
        writer.Write(waiting.Length);
        // Stored as the time left, not as a moment on the clock: due at 130 with the clock at
        // 118.5 gives 11.5, and an overdue tile gives 0.
        foreach (var tile in waiting) writer.Write(Math.Max(0, map.Timeouts.Get(tile) - timeProvider.Time));
        writer.Write(waiting);
    }

    public void ReadState(GameState state)
    {
        // Must come first: it changes the records and the map state in place, and the calls below
        // build from them.
        Fit(state);
        map.Initialize(state.MapState);
        // One entity is created even from an empty record, so a loaded world has an info entity in
        // any case.
        info.Read([state.WorldState]);
        settlements.Read(state.Settlements);
        units.Read(state.Units);
        plants.Read(state.Plants);
        buildings.Read(state.Buildings);
        items.Read(state.Items);
        effects.Read(state.Effects);

        IEnumerable<IUidProperty> things =
            [.. state.Settlements, .. state.Effects, .. state.Items, .. state.Plants, .. state.Units, .. state.Buildings];
        // Tiles have Uids too: with things up to 812 and tiles up to 1024 the generator is given
        // 1024. Max throws on an empty sequence, so a world with neither tiles nor things cannot
        // be read.
        UidGenerator.ContinueAbove(things.Select(t => (int)t.Uid).Concat(state.MapState.Uids.Select(uid => (int)uid)).Max());
    }

    /// <summary>Levels and variants come from the tables of the game that saved, which may have been longer.</summary>
    void Fit(GameState state)
    {
        var land = state.MapState;
        // The cast to uint turns a negative index into a huge one, so one comparison catches both
        // ends: with 4 variants, 3 stays, while 4 and -1 become 0.
        for (int i = 0; i < land.TileTypes.Length; i++)
            if ((uint)land.SpriteIndexes[i] >= tileTable.Get(land.TileTypes[i]).Count) land.SpriteIndexes[i] = 0;
        // MaxLevel is itself a valid level: with a MaxLevel of 4, a 7 becomes 4 and a missing
        // level 0.
        foreach (var plant in state.Plants) plant.Level = Math.Clamp(plant.Level ?? 0, 0, plantTable.Get(plant.ObjectType).MaxLevel);
        // Here the limit is the last index of Levels, one less than its length. An empty Levels
        // would make the upper bound -1, and Clamp throws when that lies below the lower one.
        foreach (var unit in state.Units) unit.Level = Math.Clamp(unit.Level ?? 0, 0, unitTable.Get(unit.ObjectType).Levels.Length - 1);

        // No village has pigs for citizens, nor a volcano of its own
        foreach (var unit in state.Units)
            if (unitTable.Get(unit.ObjectType).Race == ERaceType.None) unit.Settlement = null;
        foreach (var building in state.Buildings)
            if (buildingTable.Get(building.ObjectType).SettlementArea is null) building.Settlement = null;

        // A tile whose occupant is gone is free
        var standing = new HashSet<Uid>([.. state.Plants.Select(p => p.Uid), .. state.Buildings.Select(b => b.Uid)]);
        // Values and Vectors run in parallel, so indexes are gathered and not Uids: for Values 7,
        // 9, 12 with 9 gone, kept is 0, 2 and both arrays are picked by it.
        int[] kept = [.. Enumerable.Range(0, land.PlacedOnTile.Values.Length).Where(i => standing.Contains(land.PlacedOnTile.Values[i]))];
        land.PlacedOnTile = new([.. kept.Select(i => land.PlacedOnTile.Values[i])], [.. kept.Select(i => land.PlacedOnTile.Vectors[i])]);
    }
}

/// <summary>Saves and restores all entities of one kind through the adapters of their components.</summary>
sealed class KindAccess<TEntity, TState>(Context<TEntity> context, Matcher<TEntity> matcher, Action<TEntity> mark,
    params IPropertyAccess<TEntity, TState>[] accesses)
    where TEntity : Entity, new() where TState : class, IByteConvertable, new()
{
    readonly Group<TEntity> group = context.GetGroup(matcher);

    // One record serves for all: it is written before the next one is filled
    readonly TState record = new();

    public Action<TEntity, TState>? Adjust { get; init; }

    public void Write(ByteWriter writer)
    {
        writer.Write(group.count);
        foreach (var entity in group) WriteOne(writer, entity);
    }

    /// <summary>For a kind of which there is one or none: no count, and an empty record for none.</summary>
    public void WriteSingle(ByteWriter writer) => WriteOne(writer, group.GetSingleEntity());

    void WriteOne(ByteWriter writer, TEntity? entity)
    {
        // Without the reset, a component that this entity lacks could keep the value of the entity
        // before it.
        foreach (var access in accesses) access.Reset(record);
        if (entity is not null)
        {
            foreach (var access in accesses) access.SetPropertyValue(entity, record);
            Adjust?.Invoke(entity, record);
        }
        writer.Write(record);
    }

    public void Read(List<TState> states)
    {
        foreach (var state in states)
        {
            var entity = context.CreateEntity();
            foreach (var access in accesses) access.SetObjectValue(entity, state);
            // Comes last, so the flags go up on an entity whose components are already in place.
            mark(entity);
        }
    }
}
