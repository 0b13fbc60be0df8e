using System.Numerics;
using Loom.Entities;
using Loom.Frames;
using Tilewake.Entities;
using Tilewake.Foundation;
using Tilewake.Living;
using Tilewake.Progression;
using Tilewake.SettlementBot;
using Tilewake.Settlements;
using Tilewake.Wiring;
using Tilewake.World;

namespace Life;

/// <summary>One world that runs without a player, and statistics about it.</summary>
sealed class World : IDisposable
{
    sealed class Raid
    {
        public required Uid Enemy;
        public readonly HashSet<Uid> Raiders = [];
        public bool HasArrived, IsOver;
    }

    /// <summary>How many people a village had, to tell who has lost a war and who recovers.</summary>
    sealed class History
    {
        public int Founded, People, Most;
        public int? FellAt;
        public bool IsSmall, WasSmall;
    }

    sealed class Friendship : ADiplomaticEvent
    {
        public override float GetEventWeight() => 2;
    }

    const int ScaffoldTime = 15 * 60;

    // A village is small if it once had this many people and now has fewer: it has lost them in a war or to hunger
    const int Few = 20;

    // The view that a new world begins with, in tiles
    const int ViewWidth = 80, ViewHeight = 45;

    readonly LoneWorld world;
    readonly GameContext game;
    readonly Group<GameEntity> dead, units, buildings;
    readonly Dictionary<Uid, Raid> underWay = [];
    readonly List<Vector2Short> places = [];
    readonly List<Uid> homes = [];
    readonly Dictionary<Uid, History> histories = [];
    readonly int people, newcomer, near;
    readonly bool isPeaceful;
    int seconds, scaffoldSeconds;
    long workerSeconds, strollSeconds;

    /// <param name="people">The number of settlers at each place.</param>
    /// <param name="learned">Names of technologies, or null for all of them.</param>
    /// <param name="newcomer">The minute in which one more village is founded.</param>
    /// <param name="near">
    /// The distance of neighbours on the same land, so that they can fight. With 0 all are as far from each other as possible.
    /// </param>
    public World(uint seed, int villages, int people, string[]? learned, int newcomer, int near, bool isPeaceful)
    {
        (this.people, this.newcomer, this.near, this.isPeaceful) = (people, newcomer, near, isPeaceful);
        world = new(seed);
        game = world.Get<GameContext>();
        dead = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Dead));
        units = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.ObjectType).NoneOf(GameMatcher.Dead, GameMatcher.Destroyed));
        buildings = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.ObjectType).NoneOf(GameMatcher.Destroyed));
        dead.OnEntityAdded += Bury;
        Learn(learned);
        world.Run(30);
        for (int i = 0; i < villages; i++) Found();
    }

    void Found()
    {
        if (FindPlace() is not { } place) return;
        places.Add(place);
        var home = Uid.Empty;
        for (int i = 0; i < people; i++)
            world.Get<IUnitService>().Spawn(EObjectType.Human, place + new Vector2(i % 3 - 1, i / 3 % 3 - 1), 0, settler =>
            {
                if (home == Uid.Empty)
                {
                    home = world.Get<ISettlementService>().Create(settler.uid.Value).uid.Value;
                    homes.Add(home);
                    histories.Add(home, new() { Founded = seconds });
                }
                settler.ReplaceSettlement(home);
            });
    }

    /// <summary>The number of villages that were founded; 0 if the world has no green place for any.</summary>
    public int Villages => places.Count;

    public SortedDictionary<string, int> Deaths { get; } = new(StringComparer.Ordinal);
    public int RaidsBegun { get; private set; }
    public int RaidsArrived { get; private set; }
    public int BoatsLost { get; private set; }
    public int StarvedBesideFood { get; private set; }

    /// <summary>Villages that have people but no field, although all of them were founded on green land.</summary>
    public int WithoutField => homes.Count(home => world.Get<SettlementContext>().GetEntityWithUid(home)
        is { population.Value: > 0, gardenBed.Value.Count: 0 });

    /// <summary>Villages without people.</summary>
    public int Fallen => histories.Values.Count(village => village.FellAt is not null);

    /// <summary>Villages that lost their last people within ten minutes of their founding.</summary>
    public int FallenEarly => histories.Values.Count(village => village.FellAt - village.Founded <= 600);

    public int Recovered => histories.Values.Count(village => village is { WasSmall: true, IsSmall: false, FellAt: null });
    public int StillSmall => histories.Values.Count(village => village is { IsSmall: true, FellAt: null });

    /// <summary>The share of their time in which workers had nothing to do.</summary>
    public double Strolling => strollSeconds / (double)Math.Max(1, workerSeconds);

    public int Starved => Deaths.Where(death => death.Key.EndsWith("of hunger", StringComparison.Ordinal)
        && death.Key.StartsWith("Human", StringComparison.Ordinal)).Sum(death => death.Value);

    public int People => Count(units, unit => unit.unitType.Value == EUnitType.Humanoid);

    /// <summary>The minute in which the first building of each level was finished; the first level has index 0.</summary>
    public List<int> LevelMinutes { get; } = [];

    /// <summary>The share of the first minutes during which a village had a building under construction, on average.</summary>
    public double ScaffoldShare => scaffoldSeconds / (double)Math.Max(1, Math.Min(seconds, ScaffoldTime) * Villages);

    /// <summary>
    /// The share of all units that were near the first village during the last run. Only units in view give the player energy.
    /// </summary>
    public double ShareInView { get; private set; }

    public void Run(int frames)
    {
        ShareInView = 0;
        for (int i = 0; i < frames; i += Clock.FramesPerSecond)
        {
            world.Run(Clock.FramesPerSecond);
            if (isPeaceful) Befriend();
            WatchRaids();
            WatchGrowth();
            WatchVillages();
            if (seconds == newcomer * 60L) Found();
            ShareInView += CountInView() * Clock.FramesPerSecond / frames;
        }
    }

    void WatchGrowth()
    {
        if (seconds++ < ScaffoldTime)
            scaffoldSeconds += homes.Count(home => game.GetEntitiesWithSettlement(home).Any(member =>
                member.isBuilding && !member.IsProgressComplete()));
        foreach (var building in buildings)
            while (building.IsProgressComplete() && LevelOf(building) > LevelMinutes.Count) LevelMinutes.Add(seconds / 60);
    }

    void Befriend()
    {
        var diplomacy = world.Get<ISettlementDiplomaticService>();
        var villages = world.Get<ISettlementBotContextsHolder>().Contexts.Select(village => village.SettlementEntity.uid.Value).ToList();
        foreach (var village in villages)
            foreach (var other in villages)
                if (village != other) diplomacy.ApplyEvent(other, village, new Friendship());
    }

    void WatchVillages()
    {
        foreach (var village in histories.Values) village.People = 0;
        foreach (var unit in units)
        {
            if (unit.unitType.Value != EUnitType.Humanoid || !unit.hasSettlement) continue;
            if (histories.TryGetValue(unit.settlement.Uid, out var home)) home.People++;
            if (unit.objectType.Value != EObjectType.Human) continue;
            workerSeconds++;
            if (!unit.hasAction && unit.brain.Value.IsCurrentAction(EActionType.SettlementWandering)) strollSeconds++;
        }
        foreach (var village in histories.Values)
        {
            village.Most = Math.Max(village.Most, village.People);
            village.FellAt = village.People > 0 ? null : village.FellAt ?? seconds;
            village.IsSmall = village.Most >= Few && village.People < Few;
            village.WasSmall |= village.IsSmall;
        }
    }

    double CountInView()
    {
        // Units inside a house give no energy
        var outside = units.Where(unit => unit.hasMapPosition).Select(unit => unit.mapPosition.Value - places[0]).ToList();
        return outside.Count(IsInView) / (double)Math.Max(1, outside.Count);
    }

    static bool IsInView(Vector2Short way) => Math.Abs(way.x) <= ViewWidth / 2 && Math.Abs(way.y) <= ViewHeight / 2;

    void Learn(string[]? names)
    {
        var technologies = world.Get<ITechnologyDatabase>().Settings;
        if (names?.Except(technologies.Select(technology => technology.Name)).FirstOrDefault() is { } unknown)
            throw new ArgumentException($"There is no technology {unknown}.");
        var buildings = new UnlockBuildingTechnologyStrategy(world.Get<IAvailableBuildingManager>());
        var units = new UnlockUnitTechnologyStrategy(world.Get<IAvailableUnitManager>());
        foreach (var technology in technologies)
            if (names is null || names.Contains(technology.Name))
                foreach (var strategy in technology.Strategies)
                    foreach (var known in (ITechnologyStrategy[])[buildings, units])
                        if (known.StrategyType == strategy.StrategyType) known.Apply(strategy.Parameters);
    }

    /// <returns>Green land with green land around it.</returns>
    Vector2Short? FindPlace()
    {
        const int Around = 6;
        var map = world.Get<IMap>();
        var layers = world.Get<ITileLayersService>();
        var free = new List<Vector2Short>();
        for (int y = Around; y < map.RectPoints.height - Around; y += 4)
            for (int x = Around; x < map.RectPoints.width - Around; x += 4)
                if (isGreen(new(x - Around, y - Around, 2 * Around, 2 * Around))) free.Add(new(x, y));
        if (free.Count == 0) return null;
        if (places.Count == 0)
        {
            var most = free.CountBy(landOf).MaxBy(land => land.Value).Key;
            return free.Where(place => near == 0 || landOf(place) == most)
                .MinBy(place => (place - map.Rect.center.ToVector2Short()).sqrMagnitude);
        }
        if (near == 0) return free.MaxBy(wayToOthers);
        free.RemoveAll(place => landOf(place) != landOf(places[0]) || wayToOthers(place) < near * near);
        return free.Count == 0 ? null : free.MinBy(wayToOthers);

        int landOf(Vector2Short place) => world.Get<ILandFinder>().GetLand(EMoveType.Land, place);
        int wayToOthers(Vector2Short place) => places.Min(other => (place - other).sqrMagnitude);

        bool isGreen(RectPoints area)
        {
            for (int i = 0; i < area.Points; i++)
                if (!layers.IsGrassLayer(map.TileTypes.Get(area[i]))) return false;
            return true;
        }
    }

    void Bury(Group<GameEntity> group, GameEntity unit, int index, IComponent component)
    {
        if (unit.isBoat) BoatsLost++;
        string cause = CauseOf(unit);
        if (cause == "hunger" && unit.hasSettlement && world.Get<ISettlementBotContextsHolder>().Find(unit.settlement.Uid) is not null
            && HasFood(unit.settlement.Uid)) StarvedBesideFood++;
        string kind = $"{unit.objectType.Value} of {cause}";
        Deaths[kind] = Deaths.GetValueOrDefault(kind) + 1;
    }

    bool HasFood(Uid settlement) => world.Get<IItemService>().GetItems(settlement)
        .Any(item => item is { amount: > 0, type: EItemType.Wheat or EItemType.Fish or EItemType.Berry or EItemType.Meat });

    string CauseOf(GameEntity unit)
    {
        var effects = world.Get<IEffectService>();
        bool has(EEffectType type) => effects.HasEffect(unit.uid.Value, type);
        return has(EEffectType.LavaBurning) ? "lava" : has(EEffectType.Burning) ? "fire" : has(EEffectType.Plague) ? "plague"
            : unit is { hasHunger: true, hunger.Value: < 1 } ? "hunger" : HasDrowned(unit) ? "water" : "blows";
    }

    // A unit that can stand in the water does not drown there
    bool HasDrowned(GameEntity unit) =>
        unit.isSwimming && !world.Get<IAllowForMovingService>().CanMove(unit.objectType.Value, unit.mapPosition.Value);

    // A raid lasts from the moment a village attacks another one until the last of its warriors has come home or died
    void WatchRaids()
    {
        foreach (var unit in units)
        {
            // Until the unit sets out, its target is still the previous one
            if (unit is not
                {
                    hasAction: true, action.Value: EActionType.AttackEnemySettlement, hasSettlement: true, hasTarget: true,
                    target.TargetType: ETargetType.SettlementUid
                }) continue;
            var home = unit.settlement.Uid;
            if (!underWay.TryGetValue(home, out var raid) || raid.IsOver)
            {
                underWay[home] = raid = new() { Enemy = unit.target.Uid };
                RaidsBegun++;
            }
            raid.Raiders.Add(unit.uid.Value);
        }
        foreach (var raid in underWay.Values)
        {
            if (raid.IsOver) continue;
            bool isMarching = false;
            foreach (var uid in raid.Raiders)
            {
                if (game.GetEntityWithUid(uid) is not { isDead: false, hasMapPosition: true } raider) continue;
                isMarching |= raider is { hasAction: true, action.Value: EActionType.AttackEnemySettlement };
                if (raid.HasArrived || !HasArrived(raider, raid.Enemy)) continue;
                raid.HasArrived = true;
                RaidsArrived++;
            }
            raid.IsOver = !isMarching;
        }
    }

    // A way to the enemy is needed, too: its ground may reach over narrow water to the shore where the raiders stand
    bool HasArrived(GameEntity raider, Uid settlement) =>
        world.Get<SettlementContext>().GetEntityWithUid(settlement) is { hasGrid: true } enemy
        && world.Get<ISettlementGridService>().IsInside(enemy.grid, raider.mapPosition.Value)
        && world.Get<ISettlementService>().HasWayTo(raider, enemy);

    static int LevelOf(GameEntity building) => building.hasLevel ? building.level.Index + 1 : 1;

    static int Count(Group<GameEntity> group, Func<GameEntity, bool> filter) => group.Count(filter);

    static string List(IEnumerable<string> parts) => string.Join(", ", parts) is { Length: > 0 } text ? text : "none";

    public string Tell() =>
        $"people {People}; animals {Count(units, unit => unit.unitType.Value != EUnitType.Humanoid)}; built: "
        + List(buildings.GroupBy(building => building.objectType.Value).OrderBy(kind => kind.Key).Select(kind =>
            $"{kind.Count()} {kind.Key} {string.Join('/', kind.GroupBy(LevelOf).OrderBy(level => level.Key)
                .Select(level => $"{level.Count()}xL{level.Key}"))}"))
        + $"; died: {List(Deaths.Select(death => $"{death.Value} {death.Key}"))}"
        + $"; villages {List(histories.Values.Select(village => $"{village.People}"))}"
        + $"; raids {RaidsBegun} begun, {RaidsArrived} arrived; boats lost {BoatsLost}; starved beside food {StarvedBesideFood}";

    public void Dispose()
    {
        dead.OnEntityAdded -= Bury;
        world.Dispose();
    }
}
