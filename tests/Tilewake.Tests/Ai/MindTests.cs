/*
 * Plays short scenes in a running game and checks what units decide. A test calls Start to make
 * the map and the game, places units with Spawn and groups them with Settle, then lets time pass
 * through Within or Game.Run and looks at health, position, action or target. Units whose brain is
 * stopped serve as passive partners or are steered by hand. Some tests skip the brain and run a
 * single task from the task library on a unit. Calls to Mock come before the game is made, and
 * Dispose clears the resource substitutes again.
 */
using R3;

namespace Tilewake.Tests.Ai;

/// <summary>Units on a small plain decide by themselves.</summary>
public sealed class MindTests : IDisposable
{
    /// <summary>
    /// Null until Start has run, so Game and the helpers built on it can't be used before that.
    /// </summary>
    GameFixture? fixture;

    GameFixture Game => fixture!;
    MapEntity TileAt(int x, int y) => Game.Get<IMapEntityHolder>().GetEntity(new Vector2Short(x, y));

    /// <summary>
    /// The map size and the barren setting are put in place before the fixture, because the game is
    /// created and entered in the last line.
    /// </summary>
    void Start(int size, ETileType ground)
    {
        Mock.MapWithSize(size, ground);
        Mock.Barren.Apply();
        fixture = new GameFixture().Enter();
    }

    /// <summary>
    /// The new entity arrives through the callback, and the game runs on before it is used. So each
    /// further Spawn also gives the units already there time to act. The value of fed is a share of
    /// the largest hunger value, where a high value means a full stomach: 0.3 of 100 would give 30,
    /// with fractions cut off.
    /// </summary>
    GameEntity Spawn(EObjectType type, float x, float y, float fed = 1)
    {
        GameEntity? unit = null;
        Game.Get<IUnitService>().Spawn(type, new(x, y), 0, entity => unit = entity);
        Game.Run(1);
        unit!.ReplaceHunger((int)(unit.maxHunger.Value * fed));
        // Lets the unit see the others at once. Otherwise it may first stroll away, out of sight of them
        Game.Get<IVisionService>().RequestUpdate(unit);
        return unit;
    }

    /// <summary>Gives the unit a settlement of its own.</summary>
    Uid Settle(GameEntity unit)
    {
        // The settlement is created for this unit and then entered on it as well. The returned id
        // lets a test add more members with ReplaceSettlement.
        var home = Game.Get<ISettlementService>().Create(unit.uid.Value).uid.Value;
        unit.ReplaceSettlement(home);
        return home;
    }

    /// <summary>
    /// Returns true as soon as the condition holds and false when the time is up. Assert.False on
    /// it therefore demands that something does not happen during the whole time.
    /// </summary>
    bool Within(float seconds, Func<bool> condition) => Game.Game.StepUntil(condition, seconds);

    /// <summary>
    /// As an argument after Within it is evaluated when the wait is over, so the text shows the
    /// units as they are at the end.
    /// </summary>
    string Tell(string message) => $"{message}: {Game.TellUnits()}";

    /// <summary>
    /// The fixture is still null if Start failed or was not reached. The substitutes are static and
    /// would otherwise reach into the next test.
    /// </summary>
    public void Dispose()
    {
        fixture?.Dispose();
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void Every_tree_can_be_thought_and_every_task_is_known()
    {
        Start(8, ETileType.DeepOcean);
        foreach (string name in Game.Get<IBehaviourTreesDatabase>().Names) Assert.NotNull(Game.Get<IBehaviourTreeFactory>().Create(name));
        // The names are found by reflection, so a constant added to TreeNames or TaskNames without
        // an entry behind it fails here. The cast and the null instance require that their public
        // fields are static strings.
        foreach (var field in typeof(TreeNames).GetFields())
            Assert.NotNull(Game.Get<IBehaviourTreesDatabase>().Get((string)field.GetValue(null)!));
        foreach (var field in typeof(TaskNames).GetFields())
            Assert.NotNull(Game.Get<ITaskBuildersLibrary>().Get((string)field.GetValue(null)!));
    }

    /// <summary>
    /// The wolf starts with full hunger and the pig is about four tiles away, so what holds it back
    /// for 20 seconds is that it is fed, not that the pig is far.
    /// </summary>
    [Fact]
    public void A_fed_wolf_leaves_the_pig_alone()
    {
        Start(16, ETileType.GroundPlain);
        Spawn(EObjectType.Wolf, 3, 3);
        var pig = Spawn(EObjectType.Pig, 6, 6);
        Assert.False(Within(20, () => pig.health.Value < pig.maxHealth.Value), Tell("The pig was bitten"));
    }

    /// <summary>
    /// With a larger maxHunger a wolf would starve later when its prey escapes, but it would also hunt later, and seem tame for longer.
    /// </summary>
    [Fact]
    public void A_wolf_lives_for_five_minutes_without_prey_and_hunts_within_two()
    {
        Start(16, ETileType.GroundPlain);
        var wolf = Spawn(EObjectType.Wolf, 3, 3);
        Assert.False(Within(300, () => wolf.isDead), Tell("It starves"));
        // The first wolf has gone hungry for 300 seconds and must go, or it would be the one to
        // bite. The second starts fed, so its two minutes count from a full stomach.
        wolf.isDestroyed = true;
        Spawn(EObjectType.Wolf, 3, 3);
        var pig = Spawn(EObjectType.Pig, 6, 6);
        Assert.True(Within(120, () => pig.health.Value < pig.maxHealth.Value), Tell("The pig is left alone"));
    }

    [Fact]
    public void A_hungry_sheep_grazes_and_the_ground_shows_it()
    {
        Start(16, ETileType.Plain);
        var sheep = Spawn(EObjectType.Sheep, 8, 8, fed: 0.3f);
        // Fetched once and then asked again and again by the condition, so the test relies on the
        // array showing later changes of the map.
        var ground = Game.Get<IMap>().TileTypes.ValueArray;
        Assert.True(Within(30, () => ground.Contains(ETileType.GroundPlain)), Tell("The grass is untouched"));
        Assert.True(Within(60, () => sheep.hunger.Value >= 50), Tell("The sheep starves"));
    }

    [Fact]
    public void Grazing_animals_run_away_when_they_are_attacked()
    {
        Start(32, ETileType.GroundPlain);
        Spawn(EObjectType.Wolf, 12, 16, fed: 0.1f);
        var sheep = Spawn(EObjectType.Sheep, 16, 16);
        Assert.True(Within(10, () => sheep.brain.Value.IsCurrentAction(EActionType.EnemyAvoiding)), Tell("It does not run"));
        // Measured from the moment it begins to flee. A dead sheep counts too, since the test asks
        // whether it runs and not whether it survives.
        var start = sheep.position.Value;
        Game.Run(45);
        Assert.True(Vector2.Distance(start, sheep.position.Value) > 1 || sheep.isDead, Tell("It does not get away"));
    }

    /// <summary>
    /// They start 9 tiles apart. The wolf's brain is stopped and it gets a target but no order to
    /// move, so a distance above 11 must come from the sheep.
    /// </summary>
    [Fact]
    public void Grazing_animals_also_run_from_an_attacker_who_is_still_out_of_view()
    {
        Start(32, ETileType.GroundPlain);
        GameEntity wolf = Spawn(EObjectType.Wolf, 10, 16), sheep = Spawn(EObjectType.Sheep, 19, 16);
        wolf.brain.Value.SetStop(true);
        wolf.ReplaceTarget(sheep.uid.Value, ETaskType.Attacking, ETargetType.GameEntity);
        Assert.True(Within(10, () => Vector2.Distance(wolf.position.Value, sheep.position.Value) > 11), Tell("It does not run"));
    }

    /// <summary>
    /// The y values lie at or close to 10.5, halfway between two whole tile coordinates, on the
    /// same side or on different ones. They start about 2 apart, and a squared distance below 2
    /// means closer than about 1.41.
    /// </summary>
    [Theory]
    [InlineData(12, 10.49f, 10.51f)]
    [InlineData(12, 10.5f, 10.5f)]
    [InlineData(12.02f, 10.52f, 10.51f)]
    [InlineData(12, 10.51f, 10.5f)]
    public void Two_units_that_attack_each_other_meet(float x, float y, float otherY)
    {
        Start(32, ETileType.GroundPlain);
        GameEntity[] pair = [Spawn(EObjectType.Zombie, x, y), Spawn(EObjectType.Human, 10, otherY)];
        for (int i = 0; i < 2; i++)
        {
            pair[i].brain.Value.SetStop(true);
            // With two units, 1 - i is the index of the other one: 0 gives 1 and 1 gives 0.
            pair[i].ReplaceTarget(pair[1 - i].uid.Value, ETaskType.Attacking, ETargetType.GameEntity);
            pair[i].isMovingToGameEntity = true;
        }
        Assert.True(Within(2, () => Vector2.DistanceSquared(pair[0].position.Value, pair[1].position.Value) < 2), Tell("They dance"));
    }

    [Fact]
    public void A_slime_follows_its_prey_to_the_waterside()
    {
        Start(32, ETileType.GroundPlain);
        // Fills the columns 16 to 20 over the full height: i % 5 picks the column and i / 5 the
        // row, from 0 to 31. The chicken stands in the middle of the water.
        for (int i = 0; i < 5 * 32; i++) Game.Get<IMapService>().UpdateTileType(TileAt(16 + i % 5, i / 5), ETileType.ShallowWater);
        GameEntity slime = Spawn(EObjectType.AcidSlime, 12, 16), chicken = Spawn(EObjectType.Chicken, 18, 16);
        foreach (var unit in new[] { slime, chicken }) unit.brain.Value.SetStop(true);
        slime.ReplaceTarget(chicken.uid.Value, ETaskType.Attacking, ETargetType.GameEntity);
        slime.isMovingToGameEntity = true;
        // Column 15 is the last dry one before the water, and the slime must come to stand exactly
        // on that tile, not merely near it.
        Assert.True(Within(5, () => slime.position.Value == new Vector2(15, 16)), Tell("It does not come"));
    }

    [Fact]
    public void Enemies_with_the_sea_between_them_leave_each_other_alone()
    {
        Start(32, ETileType.GroundPlain);
        // The sea covers the columns 14 to 18 from edge to edge, so no way leads around it. The
        // warriors belong to different settlements, and neither may start to walk towards a target
        // he can't reach.
        for (int i = 0; i < 5 * 32; i++) Game.Get<IMapService>().UpdateTileType(TileAt(14 + i % 5, i / 5), ETileType.DeepOcean);
        GameEntity[] pair = [Spawn(EObjectType.HumanWarrior, 8, 16), Spawn(EObjectType.HumanWarrior, 24, 16)];
        foreach (var unit in pair) Settle(unit);
        Assert.False(Within(20, () => pair.Any(unit => unit is { isMovingToGameEntity: true, hasTarget: true })),
            Tell("They sway to and fro"));
    }

    [Fact]
    public void A_defender_strikes_the_enemy_and_not_the_sheep_beside_him()
    {
        Mock.Wars();
        Start(32, ETileType.GroundPlain);
        GameEntity warrior = Spawn(EObjectType.HumanWarrior, 8, 16), sheep = Spawn(EObjectType.Sheep, 9, 16),
            enemy = Spawn(EObjectType.Human, 13, 16);
        foreach (var unit in new[] { warrior, enemy }) Settle(unit);
        // Neither the sheep nor the enemy can act, so the warrior has to come to the enemy. The
        // sheep stands next to him, 1 tile away against 5, and would be hit if the nearest unit
        // were chosen.
        foreach (var unit in new[] { sheep, enemy }) unit.brain.Value.SetStop(true);
        Assert.True(Within(20, () => enemy.health.Value < enemy.maxHealth.Value), Tell("He does not defend his people"));
        Assert.Equal(sheep.maxHealth.Value, sheep.health.Value);
    }

    [Fact]
    public void An_ancient_cockroach_damages_a_house_before_soldiers_kill_it()
    {
        Start(32, ETileType.GroundPlain);
        GameEntity[] soldiers = [.. Enumerable.Range(0, 6).Select(i => Spawn(EObjectType.HumanWarrior, 8 + i, 18))];
        var home = Settle(soldiers[0]);
        // Makes the six one people that also owns the house, so that they have a reason to fight
        // together.
        foreach (var soldier in soldiers) soldier.ReplaceSettlement(home);
        var house = Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(20, 14), isCompleted: true, 0)!;
        house.ReplaceSettlement(home);
        var cockroach = Spawn(EObjectType.AncientCockroach, 14, 14);
        // A wait that ends in false has run its full 15 seconds, so the house is looked at after
        // that time, while the cockroach still lives.
        Assert.False(Within(15, () => cockroach.isDead), Tell("It hardly lives"));
        Assert.NotEqual(house.maxHealth.Value, house.health.Value);
        Assert.True(Within(120, () => cockroach.isDead), Tell("Six soldiers don't stop it"));
    }

    [Fact]
    public void In_peace_a_warrior_goes_for_the_crypt_and_not_for_the_house_beside_him()
    {
        Start(32, ETileType.GroundPlain);
        GameEntity warrior = Spawn(EObjectType.HumanWarrior, 8, 16), neighbour = Spawn(EObjectType.Human, 24, 16);
        foreach (var unit in new[] { warrior, neighbour }) Settle(unit);
        var buildings = Game.Get<IBuildingPlacementService>();
        // The hut is 3 tiles from the warrior and the crypt 6, so picking the nearest building
        // would give the wrong one. The hut belongs to the neighbour's settlement, with which
        // there is no war here.
        buildings.TryCreateBuilding(EObjectType.HumanHut, new(8, 19), true, 0)!.ReplaceSettlement(neighbour.settlement.Uid);
        var crypt = buildings.TryCreateBuilding(EObjectType.ZombieHouse, new(8, 10), true, 0)!;
        Game.Run(2);
        // The buildings came after the look around that Spawn asked for, so the warrior needs
        // another one, and time for it, before the task can find them.
        Game.Get<IVisionService>().RequestUpdate(warrior);
        Game.Run(1);
        // A sequence that holds just this task, updated once, shows the task's own choice of
        // target without the rest of a behaviour tree.
        var tree = new BehaviourTree<GameEntity>.Builder().Sequence();
        Game.Get<ITaskBuildersLibrary>().Get(TaskNames.ATTACK_ENEMY_BUILDING_IN_RANGE)!.Fill(tree).Build().Update([], warrior);
        Assert.Equal(crypt.uid.Value, warrior.target.Uid);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_warrior_gives_up_a_crypt_on_an_island(bool hasBeaches)
    {
        Start(32, ETileType.GroundPlain);
        Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.ZombieHouse, new(16, 16), true, 0);
        // Lays water over the square from 13 to 20 and leaves a dry patch in the rows 16 and 17.
        // Without beaches it spans the columns 16 and 17; with them also 15 and 18, which gives a
        // strip of free shore on both sides. As && binds tighter than ||, hasBeaches matters for
        // these two columns alone.
        for (int x = 13; x <= 20; x++)
            for (int y = 13; y <= 20; y++)
                if (y is not (16 or 17) || x < 15 || x > 18 || !hasBeaches && x is 15 or 18)
                    Game.Get<IMapService>().UpdateTileType(TileAt(x, y), ETileType.Ocean);
        var warrior = Spawn(EObjectType.HumanWarrior, 16, 8);
        Settle(warrior);
        // He must first be seen going for the crypt. Otherwise the next check would also pass for
        // a warrior who never noticed it and just wandered.
        Assert.True(Within(10, () => warrior.brain.Value.IsCurrentAction(EActionType.AttackEnemyBuilding)), Tell("He doesn't see it"));
        Assert.True(Within(30, () => warrior.brain.Value.IsCurrentAction(EActionType.SettlementWandering)), Tell("He waits for a way"));
    }

    [Fact]
    public void A_mad_warrior_who_is_healed_and_his_victim_make_peace()
    {
        Start(16, ETileType.GroundPlain);
        GameEntity mad = Spawn(EObjectType.HumanWarrior, 6, 8), victim = Spawn(EObjectType.HumanWarrior, 9, 8);
        // Both belong to the same settlement, so nothing but the madness can set them against each
        // other.
        victim.ReplaceSettlement(Settle(mad));
        Game.Get<IEffectService>().AddEffect(mad.uid.Value, EEffectType.Madness);
        Assert.True(Within(20, () => victim.brain.Value.IsCurrentAction(EActionType.SelfDefence)), Tell("Nobody fights back"));
        Game.Get<IEffectService>().RemoveEffect(mad.uid.Value, EEffectType.Madness);
        // Gives both time to calm down. The health is noted after this, so that blows from the
        // fight before don't count.
        Game.Run(60);
        int left = mad.health.Value + victim.health.Value;
        Assert.False(Within(5, () => mad.health.Value + victim.health.Value < left), Tell("They fight on"));
    }

    [Fact]
    public void At_the_border_warriors_fight_equals_and_leave_a_weak_village_alone()
    {
        Mock.Wars(match: 0.8f);
        Mock.IdleVillages();
        Start(16, ETileType.GroundPlain);
        GameEntity warrior = Spawn(EObjectType.HumanWarrior, 6, 8), neighbour = Spawn(EObjectType.HumanWarrior, 10, 8);
        // Makes it two against one. A second warrior joins the other village later, and with two
        // against two the same warriors must attack within the same 10 seconds.
        Spawn(EObjectType.HumanWarrior, 5, 8).ReplaceSettlement(Settle(warrior));
        neighbour.brain.Value.SetStop(true);
        var village = Settle(neighbour);
        Assert.False(Within(10, () => neighbour.health.Value < neighbour.maxHealth.Value), Tell("They fight one with two"));
        Spawn(EObjectType.HumanWarrior, 11, 8).ReplaceSettlement(village);
        Assert.True(Within(10, () => neighbour.health.Value < neighbour.maxHealth.Value), Tell("They leave equals alone"));
    }

    [Fact]
    public void In_peace_a_warrior_fights_a_neighbour_who_has_gone_mad()
    {
        Start(16, ETileType.GroundPlain);
        GameEntity warrior = Spawn(EObjectType.HumanWarrior, 6, 8), neighbour = Spawn(EObjectType.Human, 10, 8);
        foreach (var unit in new[] { warrior, neighbour }) Settle(unit);
        // The neighbour can't strike first, so when he is attacked later it is for his madness and
        // not in self-defence. The first wait proves that he was left in peace until then.
        neighbour.brain.Value.SetStop(true);
        Assert.False(Within(5, () => neighbour.health.Value < neighbour.maxHealth.Value), Tell("There is no peace"));
        Game.Get<IEffectService>().AddEffect(neighbour.uid.Value, EEffectType.Madness);
        Assert.True(Within(10, () => neighbour.health.Value < neighbour.maxHealth.Value), Tell("He only watches"));
    }

    [Fact]
    public void A_mad_archer_also_hits_his_own_people()
    {
        Start(16, ETileType.GroundPlain);
        GameEntity archer = Spawn(EObjectType.HumanArcher, 6, 8), neighbour = Spawn(EObjectType.Human, 10, 8);
        // They share a settlement, and the neighbour stands still. The wait lasts until he is
        // dead, so a single stray hit is not enough.
        neighbour.ReplaceSettlement(Settle(archer));
        neighbour.brain.Value.SetStop(true);
        Game.Get<IEffectService>().AddEffect(archer.uid.Value, EEffectType.Madness);
        Assert.True(Within(30, () => neighbour.isDead), Tell("His arrows do no harm"));
    }

    [Fact]
    public void An_animal_that_flees_to_the_shore_runs_along_it()
    {
        Start(32, ETileType.GroundPlain);
        for (int y = 0; y < 32; y++) Game.Get<IMapService>().UpdateTileType(TileAt(9, y), ETileType.Ocean);
        GameEntity wolf = Spawn(EObjectType.Wolf, 13, 16), sheep = Spawn(EObjectType.Sheep, 10, 16);
        // The task reads the one to flee from out of the target. The wolf is to the east and the
        // sea begins one column to the west, so the straight way out is closed.
        sheep.ReplaceTarget(wolf.uid.Value, ETaskType.Walking, ETargetType.GameEntity);
        var tree = new BehaviourTree<GameEntity>.Builder().Sequence();
        Game.Get<ITaskBuildersLibrary>().Get(TaskNames.GET_FLEE_END_POINT)!.Fill(tree).Build().Update([], sheep);
        // The goal keeps to the shore column 10 and lies ten rows up or down from row 16, so at 6
        // or 26. Both directions are right.
        Assert.Equal((10, 10), (sheep.endPoint.Value.X, Math.Abs(sheep.endPoint.Value.Y - 16)));
    }

    [Fact]
    public void Far_paths_lead_around_a_long_lake()
    {
        Start(64, ETileType.GroundPlain);
        // Leaves just the rows 62 and 63 open, so the way between two points 4 columns apart leads
        // over the far end of the map.
        for (int y = 0; y < 62; y++) Game.Get<IMapService>().UpdateTileType(TileAt(50, y), ETileType.Ocean);
        Vector2Short position = new(48, 2), goal = new(52, 2);
        int steps = 0;
        // The limit of 200 ends the loop if the searches make no progress, which then shows as a
        // wrong count instead of a hang.
        for (; position != goal && steps < 200; steps += 20)
        {
            var request = new PathRequest
            {
                Start = position, Target = goal, Capacity = 21, IsFar = true, Path = [],
                Way = Game.Get<IMovingLayersDatabase>().Get(EMoveType.Land),
            };
            Game.Get<IPathFinder>().Find([request], 1);
            Assert.Equal(new Int2(position.x, position.y), request.Path[^1]);
            // The path is stored backwards: the last entry is the start and the first is the
            // farthest point reached. A capacity of 21 holds the start and 20 steps, and the next
            // search goes on from there.
            position = new(request.Path[0].x, request.Path[0].y);
        }
        // The way has 60 steps up, 4 across and 60 down, so seven searches of 20 steps each are needed
        Assert.Equal(140, steps);
    }

    [Theory]
    [InlineData(TaskNames.CHOOSE_WANDER_POINT)]
    [InlineData(TaskNames.FIND_GROUND_FOOD)]
    public void Animals_go_as_often_to_one_side_as_to_the_other(string task)
    {
        const int Choices = 2000;
        Start(32, ETileType.Plain);
        var way = Vector2Short.zero;
        // One sheep stands on an even column and one on an odd one, so a leaning that depends on
        // the column is averaged over both.
        foreach (var sheep in (GameEntity[])[Spawn(EObjectType.Sheep, 16, 16), Spawn(EObjectType.Sheep, 17, 16)])
        {
            var tree = new BehaviourTree<GameEntity>.Builder().Sequence();
            var choose = Game.Get<ITaskBuildersLibrary>().Get(task)!.Fill(tree).Build();
            for (int i = 0; i < Choices; i++)
            {
                choose.Update([], sheep);
                // Adds up the offsets from sheep to chosen tile. Choices that favour no side
                // cancel out, while a steady leaning grows with their number. The game does not
                // step in this loop, so the sheep stays where it is.
                way += Game.Get<IMap>().GetEntityWithUid(sheep.target.Uid).tilePosition - sheep.mapPosition.Value;
            }
        }
        // The mean offset over 4000 choices may be at most 0.2 tiles long.
        Assert.InRange(way.magnitude / (2 * Choices), 0, 0.2);
    }

    [Fact]
    public void When_many_look_for_far_ways_at_once_all_soon_set_out_and_none_leaves_the_land()
    {
        Start(256, ETileType.GroundPlain);
        // The water in column 200 leaves the rows 254 and 255 open, so from row 2 the humans have
        // to walk far up before they can cross.
        for (int y = 0; y < 254; y++) Game.Get<IMapService>().UpdateTileType(TileAt(200, y), ETileType.Ocean);
        var people = Enumerable.Range(0, 8).Select(i => Spawn(EObjectType.Human, 190 - i, 2)).ToList();
        var home = Settle(people[0]);
        foreach (var human in people)
        {
            // With the brain stopped, the action and the goal are set by hand and stay as they are
            // set here.
            human.brain.Value.SetStop(true);
            human.ReplaceSettlement(home);
            human.ReplaceAction(EActionType.DeliverResource);
            // The path of an earlier errand, which begins beyond the water. The human must not follow it
            human.ReplacePath(new(210, 2), new(220, 2), [new(220, 2), new(210, 2)]);
            human.ReplaceEndPoint(new(210, 2));
        }
        Game.Run(1);
        // At least one human has dropped the old path and still waits for a new one. The others
        // may already have theirs, so it is not asked of everyone.
        Assert.Contains(people, human => human.path.Path.Count == 0);
        Game.Run(15);
        // The way around the water leads up from row 2, so a greater Y shows that a human has set
        // out on it.
        Assert.All(people, human => Assert.True(human.position.Value.Y > 2, Tell("He still stands there")));
        Game.Run(60);
        Assert.All(people, human => Assert.True(human.position.Value.X < 200 && !human.isSwimming, Tell("He crosses the water")));
    }

    /// <summary>The wolf once stopped at the start of each attack, so that the sheep was gone before the blow landed.</summary>
    [Fact]
    public void A_wolf_catches_what_runs_away_from_it()
    {
        Start(64, ETileType.GroundPlain);
        var wolf = Spawn(EObjectType.Wolf, 30, 30, fed: 0.3f);
        var sheep = Spawn(EObjectType.Sheep, 34, 32);
        Assert.True(Within(30, () => sheep.isDead), Tell("The sheep got away"));
        // It began with 0.3 of its hunger value, so more than half can only come from eating.
        Assert.True(Within(10, () => wolf.hunger.Value > wolf.maxHunger.Value / 2), Tell("The wolf does not eat"));
    }

    [Fact]
    public void Those_left_alone_walk_about_and_rest()
    {
        Start(16, ETileType.GroundPlain);
        var chicken = Spawn(EObjectType.Chicken, 8, 8);
        // Movement is checked first, because a chicken that had not yet done anything might
        // already count as idle.
        Assert.True(Within(20, () => chicken.position.Value != new Vector2(8, 8)), Tell("It stands"));
        Assert.True(Within(20, () => chicken.task.Value == ETaskType.Idle), Tell("It never rests"));
    }

    [Fact]
    public void A_mad_sheep_attacks_its_kind()
    {
        Start(8, ETileType.GroundPlain);
        var mad = Spawn(EObjectType.Sheep, 3, 3);
        var other = Spawn(EObjectType.Sheep, 5, 5);
        // The other sheep can't act, so it neither runs away nor starts the fight.
        other.brain.Value.SetStop(true);
        Game.Get<IEffectService>().AddEffect(mad.uid.Value, EEffectType.Madness);
        Assert.True(Within(30, () => other.health.Value < other.maxHealth.Value), Tell("Nobody is hurt"));
    }

    [Fact]
    public void A_builder_spares_the_house_that_another_has_put_on_his_site()
    {
        Mock.IdleVillages();
        Start(32, ETileType.GroundPlain);
        var builder = Spawn(EObjectType.Human, 5, 16);
        Settle(builder);
        builder.ReplacePlanedBuilding(EObjectType.HumanHut, new(16, 16), 0);
        // Hands him the job directly instead of waiting for his village to plan it.
        builder.ReplaceWork(Game.Get<IActionLibrary>().Get(EActionType.FoundationPlacement));
        Assert.True(Within(10, () => builder.position.Value.X > 8), Tell("He does not set out"));
        // Placed while he is on his way, one tile beside his own site, so the two houses would
        // overlap. It is unfinished, as a house that others are still building.
        var house = Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(17, 16), isCompleted: false, 0)!;
        // The second condition also catches a house that is still standing but already marked to
        // vanish.
        Assert.False(Within(30, () => house.isDestroyed || house.hasDestroyAfterTime), Tell("He pulls it down"));
    }

    [Theory]
    [InlineData(EObjectType.HumanArcherTower)]
    [InlineData(EObjectType.HumanWarrior)]
    public void Three_who_attack_one_enemy_go_on(EObjectType type)
    {
        Mock.IdleVillages();
        Start(32, ETileType.GroundPlain);
        var bear = Spawn(EObjectType.Bear, 16, 16);
        bear.brain.Value.SetStop(true);
        // Three warriors stand at x 14, 16 and 18, or three towers at 12, 16 and 20, around the
        // bear's column.
        for (int i = 0; i < 3; i++)
            if (type == EObjectType.HumanWarrior) Spawn(type, 14 + 2 * i, 13);
            else Game.Get<IBuildingPlacementService>().TryCreateBuilding(type, new(12 + 4 * i, 13), isCompleted: true, 0);
        for (int i = 0; i < 10; i++)
        {
            // Healing the bear before each round keeps it alive and makes the next loss of health
            // a new hit, so the attack must go on for ten rounds.
            bear.ReplaceHealth(bear.maxHealth.Value);
            Assert.True(Within(4, () => bear.health.Value < bear.maxHealth.Value), Tell($"They stop after {i} rounds"));
        }
    }

    [Fact]
    public void A_raider_turns_to_the_enemy_he_has_chosen()
    {
        Mock.Wars();
        Mock.IdleVillages();
        Start(64, ETileType.GroundPlain);
        GameEntity raider = Spawn(EObjectType.HumanWarrior, 4, 32), enemy = Spawn(EObjectType.Human, 60, 32);
        Settle(raider);
        var village = Settle(enemy);
        Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(58, 32), true, 0)!.ReplaceSettlement(village);
        // This enemy stands beside the raider's way, where he rests after the first ten seconds of his march
        var straggler = Spawn(EObjectType.Human, 4 + 10 * raider.speed.Value, 38);
        straggler.ReplaceSettlement(village);
        foreach (var unit in new[] { enemy, straggler }) unit.brain.Value.SetStop(true);
        // Removes what he would otherwise choose to do, so that the raid is his one work.
        raider.brain.Value.RemoveAllWorks();
        // Subscribed before the game steps on, so that the first beginning of the raid already
        // sets the village as his target.
        raider.AddWork(Game.Get<IActionLibrary>().Get(EActionType.AttackEnemySettlement))
            .BeginWork.Subscribe(_ => raider.ReplaceTarget(village, ETaskType.Attacking, ETargetType.SettlementUid));
        // The target must change from the village's id to the straggler, who stands six rows off
        // the raider's straight way.
        Assert.True(Within(15, () => raider.hasTarget && raider.target.Uid == straggler.uid.Value), Tell("He sees nobody"));
        Assert.True(Within(5, () => straggler.health.Value < straggler.maxHealth.Value), Tell("He walks past"));
    }

    [Fact]
    public void One_victim_of_two_zombies_becomes_one_zombie()
    {
        Start(16, ETileType.GroundPlain);
        GameEntity[] zombies = [Spawn(EObjectType.Zombie, 7, 8), Spawn(EObjectType.Zombie, 9, 8)];
        foreach (var zombie in zombies) zombie.brain.Value.SetStop(true);
        var victim = Spawn(EObjectType.Human, 8, 8);
        victim.ReplaceHealth(1);
        var bite = new BehaviourTree<GameEntity>.Builder().Sequence();
        // One tree serves both zombies. They bite one after the other without a game step between,
        // so the second bite comes before the game has dealt with the first.
        var tree = Game.Get<ITaskBuildersLibrary>().Get(TaskNames.ZOMBIE_KILL_TARGET)!.Fill(bite).Build();
        foreach (var zombie in zombies)
        {
            zombie.ReplaceTarget(victim.uid.Value, ETaskType.Attacking, ETargetType.GameEntity);
            tree.Update([], zombie);
        }
        Game.Run(5);
        // Two zombies and one risen victim make three; if each bite raised its own zombie there
        // would be four.
        Assert.Equal(3, Game.Get<GameContext>().GetEntities().Count(e => e is { isUnit: true, objectType.Value: EObjectType.Zombie }));
    }
}
