/*
 * Checks what hurts units and buildings: arrows, lava, fire, plague, water and obstacles. The
 * constructor starts a game on a map of 16 by 16 tiles, Spawn puts units with a stopped brain on
 * it, and Turn changes the ground under them. Tests then apply damage or run frames and compare
 * health, effects and kills. Damage that has to fly first is tied to a Completable, which the test
 * invokes to let it land. Run counts frames, about 30 to a second of the game, whereas StepUntil
 * takes seconds.
 */
namespace Tilewake.Tests.World;

public sealed class DamageTests : IDisposable
{
    /// <summary>
    /// Most tests put their units on this one tile, so that they share its ground and whatever hits
    /// it.
    /// </summary>
    static readonly Vector2 place = new(4, 4);

    readonly GameFixture game;

    public DamageTests()
    {
        // The map has to be set before the fixture is made, because the game starts on it.
        Mock.MapWithSize(16, ETileType.GroundPlain);
        game = new GameFixture().Enter();
    }

    /// <summary>
    /// The service hands the unit over through a callback, so two frames run before it is used; if
    /// none came, the next access throws. Stopping the brain keeps the unit from walking off or
    /// acting by itself. Without a settlement argument the unit keeps the one it was spawned with.
    /// </summary>
    GameEntity Spawn(EObjectType type, Vector2 position, Uid settlement = default)
    {
        GameEntity? unit = null;
        game.Get<IUnitService>().Spawn(type, position, 0, entity => unit = entity);
        game.Run(2);
        if (settlement != Uid.Empty) unit!.ReplaceSettlement(settlement);
        unit!.brain.Value.SetStop(true);
        return unit;
    }

    public void Dispose()
    {
        game.Dispose();
        // The substitutes are static and would otherwise reach into the next test.
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void An_arrow_hits_the_first_living_stranger_as_hard_as_it_was_shot()
    {
        var archer = Spawn(EObjectType.HumanArcher, new(10, 4));
        var home = game.Get<ISettlementService>().Create(archer.uid.Value).uid.Value;
        archer.ReplaceSettlement(home);
        // All four stand on the target tile. The corpse is dead and the friend shares the archer's
        // settlement, so enemy is the first that may be hit, and other shows that the arrow stops
        // there.
        GameEntity corpse = Spawn(EObjectType.Sheep, place), friend = Spawn(EObjectType.Human, place, home),
            enemy = Spawn(EObjectType.Zombie, place), other = Spawn(EObjectType.Zombie, place);
        corpse.isDead = true;
        Assert.True(game.Get<IPlantService>().PlacePlant(EObjectType.Bush, place.ToVector2Short(), out _));
        GameEntity[] all = [corpse, friend, enemy, other];
        int[] before = [.. all.Select(e => e.health.Value)];
        int strength = archer.damage.Value;
        var flight = new Completable();
        game.Get<IDamageApplyService>().Apply(new ArrowDamage(archer, flight, place.ToVector2Short()));
        // Doubled while the arrow is in flight. The hit must still cost the strength read before
        // the shot.
        archer.ReplaceDamage(strength * 2);
        // Nothing may be hurt before the flight is completed.
        Assert.Equal(before, all.Select(e => e.health.Value));
        flight.Invoke();
        Assert.Equal([0, 0, strength, 0], before.Zip(all, (health, entity) => health - entity.health.Value));
    }

    /// <summary>A volcano near the edge of the world also throws its lava there.</summary>
    [Theory]
    [InlineData(4, 4, 5)]
    [InlineData(0, 0, 3)]
    public void A_ball_of_lava_leaves_a_cross_of_lava_where_it_lands(int x, int y, int size)
    {
        var flight = new Completable();
        game.Get<IDamageApplyService>().Apply(new LavaDamage(flight, new(x, y)));
        var map = game.Get<IMap>();
        // Gives the distance in steps of each lava tile from the landing point. A tile number
        // splits into column and row: 20 is (4, 1), which lies 3 steps from (4, 4).
        int[] lava() => [.. from point in Enumerable.Range(0, 16 * 16)
                            where map.TileTypes.Get(new(point % 16, point / 16)) == ETileType.YellowLava
                            select Math.Abs(point % 16 - x) + Math.Abs(point / 16 - y)];
        Assert.Empty(lava());
        flight.Invoke();
        // The centre has distance 0 and its direct neighbours 1, so size 5 expects 0, 1, 1, 1, 1.
        // In the corner (0, 0) two neighbours are off the map, which leaves 0, 1, 1. A diagonal
        // tile would show up as a 2.
        Assert.Equal([0, .. Enumerable.Repeat(1, size - 1)], lava().Order());
    }

    [Fact]
    public void A_fallen_building_is_the_kill_of_one()
    {
        GameEntity first = Spawn(EObjectType.HumanWarrior, new(10, 4)), second = Spawn(EObjectType.HumanWarrior, new(11, 4));
        var hut = game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(8, 8), isCompleted: true, 0)!;
        // With one point of health left the first blow fells the hut. The second warrior strikes a
        // hut that has already fallen and must get no kill for it.
        game.Get<IHealthService>().Set(hut, 1);
        foreach (var warrior in (GameEntity[])[first, second]) game.Get<IDamageService>().Damage(warrior, hut);
        Assert.Equal((1, 0), (first.kills.Value, second.kills.Value));
    }

    [Fact]
    public void A_house_does_not_fall_ill_when_the_sick_attack_it()
    {
        var sick = Spawn(EObjectType.HumanWarrior, new(10, 4));
        var home = game.Get<ISettlementService>().Create(Spawn(EObjectType.Human, new(12, 12)).uid.Value);
        var hut = game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(8, 8), isCompleted: true, 0)!;
        hut.ReplaceSettlement(home.uid.Value);
        game.Get<IEffectService>().AddEffect(sick.uid.Value, EEffectType.Plague);
        game.Run(3);
        game.Get<IDamageService>().Damage(sick, hut);
        // Read after the blow, so that its own damage does not count. Only an illness could lower
        // the health in the ten seconds that follow.
        int left = hut.health.Value;
        game.Run(30 * 10);
        Assert.Equal((left, 0), (hut.health.Value, home.infected.Value));
    }

    /// <summary>
    /// Two frames run after the change, so that units on the tile can react before the caller
    /// checks them.
    /// </summary>
    void Turn(Vector2 tile, ETileType type)
    {
        game.Get<IMapService>().UpdateTileType(tile.ToVector2Short(), type);
        game.Run(2);
    }

    bool HasEffect(GameEntity unit, EEffectType effect) => game.Get<IEffectService>().HasEffect(unit.uid.Value, effect);

    [Fact]
    public void Lava_burns_step_by_step_and_whoever_gets_out_goes_on_burning()
    {
        GameEntity bear = Spawn(EObjectType.Bear, place), immune = Spawn(EObjectType.Pig, place);
        var slime = Spawn(EObjectType.AcidSlime, place);
        // Must be in place before the ground turns to lava, or the pig would be burnt too.
        game.Get<IEffectService>().AddEffect(immune.uid.Value, EEffectType.LavaImmune);
        game.Run(2);
        Turn(place, ETileType.RedLava);
        Assert.False(game.Get<IAllowForMovingService>().CanMove(EObjectType.Bear, place.ToVector2Short()));
        // The slime may already have been removed or may still be there as dead; both count.
        Assert.True(!slime.isEnabled || slime.isDead, "Slimes cannot bear it");
        int first = bear.health.Value;
        game.Run(30);
        Assert.InRange(bear.health.Value, 1, first - 1);
        // Moved by hand, as its brain is stopped. Away from the lava the bear loses LavaBurning
        // but keeps Burning.
        bear.ReplacePosition(new(10, 10));
        game.Run(30);
        Assert.Equal((false, true), (HasEffect(bear, EEffectType.LavaBurning), HasEffect(bear, EEffectType.Burning)));
        Assert.Equal(immune.maxHealth.Value, immune.health.Value);
    }

    [Fact]
    public void A_unit_that_stands_still_notices_changes_of_its_ground()
    {
        Turn(place, ETileType.Plain);
        var pig = Spawn(EObjectType.Pig, place);
        game.Get<IFireService>().Burn(game.Get<IMapEntityHolder>().GetEntity(place.ToVector2Short()));
        game.Run(2);
        Assert.True(HasEffect(pig, EEffectType.Burning));
        Turn(place, ETileType.ShallowWater);
        Assert.Equal((true, false), (pig.isSwimming, HasEffect(pig, EEffectType.Burning)));

        var buildings = game.Get<IBuildingPlacementService>();
        // The pier stands between the pig and the water: when the tile turns to ocean, the pig
        // neither swims nor dies until the pier is destroyed.
        var pier = buildings.TryCreateBuilding(EObjectType.WoodenPier, place.ToVector2Short(), isCompleted: true, 0)!;
        game.Run(2);
        Turn(place, ETileType.Ocean);
        Assert.Equal((false, false), (pig.isSwimming, pig.isDead));
        pier.isDestroyed = true;
        game.Run(3);
        Assert.True(pig.isDead, "He stands on the open sea");

        var sheep = Spawn(EObjectType.Sheep, new(10, 10));
        buildings.TryCreateBuilding(EObjectType.WoodenWall, new(10, 10), isCompleted: true, 0);
        game.Run(2);
        Turn(new(10, 10), ETileType.Sand);
        Assert.Equal((sheep.maxHealth.Value, false), (sheep.health.Value, sheep.isSwimming));
    }

    [Fact]
    public void A_boat_that_lava_has_set_on_fire_stops_burning_on_the_water()
    {
        Vector2 beside = place + Vector2.UnitX;
        // Both tiles must be water before the boat is moved, since it is the water beside the lava
        // that puts the fire out.
        Turn(place, ETileType.Ocean);
        Turn(beside, ETileType.Ocean);
        var boat = Spawn(EObjectType.FishingBoat, place);
        Turn(place, ETileType.RedLava);
        game.Run(2);
        Assert.True(HasEffect(boat, EEffectType.Burning));
        boat.ReplacePosition(beside);
        game.Run(30);
        Assert.False(HasEffect(boat, EEffectType.Burning));
    }

    [Fact]
    public void Rain_that_fills_a_basin_hurts_a_slime_in_the_same_frame()
    {
        Turn(place, ETileType.GroundShallowWater);
        var slime = Spawn(EObjectType.AcidSlime, place);
        Turn(place, ETileType.GroundShallowWater);
        // A slime that has been removed counts as having no health left, and its components are
        // not read.
        int left() => slime.isEnabled ? slime.health.Value : 0;
        var rain = game.Get<IEnumerable<IUseToolStrategy>>().Single(tool => tool.Type == EToolType.Rain);
        // Asking also rains: each call uses the tool once before it looks at the tile, so
        // StepUntil keeps the rain going until the basin is full.
        bool isWet()
        {
            rain.Use(place);
            return game.Get<IMap>().TileTypes.Get(place.ToVector2Short()) == ETileType.ShallowWater;
        }
        // The slime is checked first, so that it cannot have died before the rain. No frame runs
        // between this line and the next, so the harm must come in the same frame as the water.
        Assert.True(left() > 0 && game.Game.StepUntil(isWet, 30), "It does not rain");
        Assert.Equal(0, left());
    }

    [Theory]
    [InlineData(ETileType.Ocean)]
    [InlineData(ETileType.RedLava)]
    [InlineData(null)]
    public void A_unit_walks_around_an_obstacle_that_appears_on_its_path(ETileType? danger)
    {
        var human = Spawn(EObjectType.Human, new(2, 8));
        // The brain is stopped, so it is this end point that makes him walk.
        human.ReplaceEndPoint(new(13, 8));
        // Waits until he is just short of tile 8, so that the obstacle appears on a path he is
        // already following.
        Assert.True(game.Game.StepUntil(() => human.position.Value.X > 6.7f, 30), "He does not walk");
        // Without a kind of ground the obstacle is a wall.
        if (danger is { } ground) Turn(new(8, 8), ground);
        else game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.WoodenWall, new(8, 8), isCompleted: true, 0);
        Assert.True(game.Game.StepUntil(() => human.position.Value.X > 12.9f, 30),
            $"He stays at {human.position.Value}, dead: {human.isDead}");
        // Full health shows that he went around the danger and not through it.
        Assert.Equal(human.maxHealth.Value, human.health.Value);
    }
}
