using R3;

namespace Tilewake.Scenarios;

/// <summary>Access to the world: what scenarios check in it and create without the player's tools.</summary>
partial class AGameTest
{
    protected GameContext World => Get<GameContext>();
    protected SettlementEntity[] Settlements => Get<SettlementContext>().GetEntities();

    /// <summary>The world as it would be saved now.</summary>
    protected GameState GetGameState()
    {
        var writer = new ByteWriter();
        Get<IAccess<GameState>>().WriteState(writer);
        return GameStateByteConverter.FromBytes(writer.ToArray());
    }

    /// <summary>All things of a type that are not dead or destroyed.</summary>
    protected GameEntity[] All(EObjectType type, int? level = null) =>
        [.. World.GetEntities().Where(entity => Is(entity, type, level))];

    static bool Is(GameEntity entity, EObjectType type, int? level) =>
        entity is { hasObjectType: true, isDestroyed: false, isDead: false, hasDestroyAfterTime: false } && entity.objectType.Value == type
        && (level is null || entity.hasLevel && entity.level.Index == level);

    /// <summary>Waits until this many things of a type are there, not counting dead or destroyed ones.</summary>
    protected void HasGameEntityType(EObjectType type, int count, float seconds, int? level = null) =>
        HasGameEntityType(type, count.Equals, seconds, level);
    protected void HasGameEntityType(EObjectType type, Func<int, bool> count, float seconds, int? level = null) =>
        WaitFor(new EntityMatch<GameEntity>(World, $"Has {type} condition", entity => Is(entity, type, level), count), seconds);

    /// <summary>Waits for a settlement that matches the filter and returns it.</summary>
    protected SettlementEntity FindSettlementEntity(Func<SettlementEntity, bool> filter, float seconds)
    {
        WaitFor(new EntityMatch<SettlementEntity>(Get<SettlementContext>(), "Find settlement", filter, count => count > 0), seconds);
        return Settlements.First(filter);
    }

    /// <summary>Waits until the settlement has some of this item, in a single stack.</summary>
    protected void HasSettlementResourcesByItemType(SettlementEntity settlement, EItemType item, float seconds)
    {
        bool isStored(ItemEntity entity) => entity is { hasOwner: true, hasItemType: true, amount.Value: > 0 }
            && entity.owner.Uid == settlement.uid.Value && entity.itemType.Value == item;
        WaitFor(new EntityMatch<ItemEntity>(Get<ItemContext>(), $"Has Settlement '{item}'", isStored, 1.Equals), seconds);
    }

    protected void AssertTileType(string name, Vector2Short tile, ETileType type, float seconds) =>
        WaitFor(name, () => TypeOf(tile) == type, seconds);

    protected GameEntity Only(EObjectType type)
    {
        var all = All(type);
        IsTrue(all.Length == 1, $"Expected one {type}, found {all.Length}");
        return all[0];
    }

    /// <summary>Stops the brains of all units of a type, so that they stay where they are. Waits for one if there is none.</summary>
    protected void SetBrainStopped(EObjectType type)
    {
        bool hasBrain(GameEntity unit) => unit.hasBrain && Is(unit, type, null);
        WaitFor(new EntityMatch<GameEntity>(World, $"Brain stop 'True' for '{type}'", hasBrain, count => count > 0), 10);
        foreach (var unit in All(type)) unit.brain.Value.SetStop(true);
    }

    /// <summary>From now on, slimes that come out of acid vanish at once. Otherwise chance decides how many there are.</summary>
    protected void KeepSlimesInAcid() =>
        World.Watch(GameComponentsLookup.Unit, (unit, _, _) =>
            unit.isDestroyed |= unit is { isUnit: true, objectType.Value: EObjectType.AcidSlime, level.Index: 2 });

    protected GameEntity SpawnUnit(EObjectType type, Vector2Short tile, int level = 0)
    {
        GameEntity? unit = null;
        Get<IUnitService>().Spawn(type, tile, level, spawned => unit = spawned);
        SkipFrames(2);
        return unit!;
    }

    /// <summary>Creates a settlement for this unit, however near other settlements are.</summary>
    protected SettlementEntity CreateSettlement(GameEntity leader)
    {
        var settlement = Get<ISettlementService>().Create(leader.uid.Value);
        leader.ReplaceSettlement(settlement.uid.Value);
        return settlement;
    }

    /// <summary>Places a finished building. To belong to a settlement it must get one in the same frame.</summary>
    protected GameEntity PlaceBuilding(EObjectType type, Vector2Short tile, int level = 0, SettlementEntity? settlement = null)
    {
        var building = Get<IBuildingPlacementService>().TryCreateBuilding(type, tile, isCompleted: true, level);
        Assert.True(building is not null, $"There is no place for {type} at {tile}");
        if (settlement is not null) building.ReplaceSettlement(settlement.uid.Value);
        return building;
    }

    protected int Stock(SettlementEntity settlement, EItemType item) => Get<IItemService>().GetItemAmount(settlement.uid.Value, item);
    protected bool HasEffect(GameEntity entity, EEffectType effect) => Get<IEffectService>().HasEffect(entity.uid.Value, effect);

    /// <summary>Makes a unit do one action, whatever its brain would choose.</summary>
    /// <param name="begin">Is called whenever the unit begins the action, to set its target.</param>
    protected void Order(GameEntity unit, EActionType action, Action? begin = null) =>
        unit.brain.Value.AddWork(new ActionDecorator(Get<IActionLibrary>().Get(action))).BeginWork.Subscribe(_ => begin?.Invoke());

    sealed class ActionDecorator(IAction action) : IAction
    {
        public EActionType Type => action.Type;
        public float Cooldown => action.Cooldown;
        public float GetWeight(GameEntity entity) => float.MaxValue;
        public bool Begin(GameEntity entity) => action.Begin(entity);
        public ETaskStatus Execute(GameEntity entity) => action.Execute(entity);
        public bool End(GameEntity entity) => action.End(entity);
    }
}
