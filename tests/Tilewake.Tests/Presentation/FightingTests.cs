/*
 * Checks where units are drawn when they fight and die, which may differ from where the simulation
 * has them. Spawn puts a unit on the map and stops its brain, so that the tests alone decide what
 * it does. Strike then plays one attack and measures the gap between the two views at the blow,
 * while the tests for crowds compare the places of soldiers, corpses and bones.
 */
using Loom.Drawing;
using Tilewake.Presentation;
using Tilewake.Tests.Persistence;

namespace Tilewake.Tests.Presentation;

/// <summary>
/// A unit's position belongs to the simulation, and UnitView gives the place of its picture.
/// Distances are in tiles unless they are multiplied by IGround.ArtPixels.
/// </summary>
public sealed class FightingTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    /// <summary>
    /// The unit arrives through the callback, at the latest in the frame that is run here. Its
    /// brain is stopped so that it neither walks off nor picks a target.
    /// </summary>
    static GameEntity Spawn(GameFixture fixture, EObjectType type, Vector2 place)
    {
        GameEntity? unit = null;
        fixture.Get<IUnitService>().Spawn(type, place, 0, spawned => unit = spawned);
        fixture.Run(1);
        unit!.brain.Value.SetStop(true);
        return unit;
    }

    // How far the pictures of the two are apart at the moment of the blow, in tiles
    static float Strike(GameFixture fixture, GameEntity attacker, GameEntity victim)
    {
        var own = (UnitView)attacker.link.Value;
        var other = (UnitView)victim.link.Value;
        // With the brain stopped, target, look and animation have to be set by hand. The blow is
        // measured 8 frames later.
        attacker.ReplaceTarget(victim.uid.Value, ETaskType.Attacking, ETargetType.GameEntity);
        attacker.ReplaceLook(MoveUtils.GetLookDirection(victim.position.Value - attacker.position.Value));
        attacker.ReplaceCurrentAnimation(AnimationKeys.ATTACK);
        fixture.Run(8);
        float distance = Vector2.Distance(own.Place, other.Place);
        attacker.ReplaceCurrentAnimation(AnimationKeys.IDLE);
        fixture.Run(20);
        // Compared without tolerance: 20 frames after the attack ends, the picture must be back
        // exactly on the unit's position.
        Assert.Equal(attacker.position.Value, own.Place);
        return distance;
    }

    [Theory]
    [InlineData(EObjectType.Wolf, 1.9f, 0), InlineData(EObjectType.Bear, -1.9f, 0), InlineData(EObjectType.AcidSlime, 0, 1.9f)]
    [InlineData(EObjectType.Zombie, 0, -1.9f), InlineData(EObjectType.AncientCockroach, 1.5f, 1.5f)]
    public void A_beast_touches_whom_it_hurts_and_returns_to_its_place(EObjectType type, float x, float y)
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        var attacker = Spawn(fixture, type, new(16, 16));
        var victim = Spawn(fixture, EObjectType.Sheep, new Vector2(16, 16) + new Vector2(x, y));
        fixture.Run(30);
        // The two stand 1.9 tiles apart, or about 2.1 on the diagonal, so only a leap of the
        // picture can bring them within 1.
        Assert.InRange(Strike(fixture, attacker, victim), 0.3f, 1);
    }

    [Fact]
    public void Nobody_leaps_through_a_palisade()
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        var placement = fixture.Get<IBuildingPlacementService>();
        Assert.NotNull(placement.TryCreateBuilding(EObjectType.WoodenWall, new(17, 16), isCompleted: true, level: 0));
        var wolf = Spawn(fixture, EObjectType.Wolf, new(16, 16));
        var sheep = Spawn(fixture, EObjectType.Sheep, new(17.9f, 16));
        fixture.Run(30);
        // The wall at 17 lies between 16 and 17.9. Of the gap of 1.9 at least 1.4 must remain, so
        // the wolf may lunge by half a tile at most.
        Assert.InRange(Strike(fixture, wolf, sheep), 1.4f, 1.9f);
    }

    [Fact]
    public void Soldiers_on_one_tile_are_seen_side_by_side_on_their_side_of_a_wall_and_so_are_the_fallen()
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        var placement = fixture.Get<IBuildingPlacementService>();
        for (int y = 10; y <= 22; y++)
            Assert.NotNull(placement.TryCreateBuilding(EObjectType.WoodenWall, new(17, y), isCompleted: true, level: 0));
        fixture.Run(1);
        var wall = fixture.Get<GameContext>().GetEntities()
            .Single(thing => thing.isBuilding && thing.position.Value == new Vector2(17, 16));
        // ToArray is needed, since a lazy query would spawn 15 new soldiers each time it is read.
        var soldiers = Enumerable.Range(0, 15).Select(_ => Spawn(fixture, EObjectType.HumanWarrior, new(16, 16))).ToArray();
        fixture.Run(30);
        foreach (var soldier in soldiers)
        {
            soldier.ReplaceTarget(wall.uid.Value, ETaskType.Attacking, ETargetType.GameEntity);
            soldier.ReplaceLook(ELookDirection.Right);
            soldier.ReplaceCurrentAnimation(AnimationKeys.ATTACK);
            soldier.ReplaceCurrentAnimation(AnimationKeys.IDLE);
        }
        // In art pixels
        float closest() => soldiers.Min(one => soldiers.Where(other => other != one)
            .Min(other => Vector2.Distance(UnitView.PlaceOf(one), UnitView.PlaceOf(other)))) * IGround.ArtPixels;
        fixture.Run(60);
        Assert.InRange(closest(), 6, 16);
        // The wall's middle is at x 17, so 16.5 keeps every soldier at least half a tile west of
        // it.
        Assert.All(soldiers, soldier => Assert.InRange(UnitView.PlaceOf(soldier).X, 13, 16.5f));

        foreach (var soldier in soldiers) soldier.ReplaceHealth(0);
        fixture.Run(45);
        Assert.InRange(closest(), 7, 16);
    }

    [Fact]
    public void The_fallen_lie_apart_from_each_other_and_from_older_bones_also_after_a_load()
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        GameEntity[] fallen() => [.. fixture.Get<GameContext>().GetEntities().Where(unit => unit is { isUnit: true, isDead: true })];
        void fall()
        {
            var people = Enumerable.Range(0, 8)
                .Select(i => Spawn(fixture, i % 2 == 0 ? EObjectType.Zombie : EObjectType.Human, new(16, 16))).ToArray();
            // All eight stand on one spot when they die, so only the choice of places for the dead
            // can part them.
            fixture.Run(30);
            foreach (var unit in people) unit.ReplaceHealth(0);
            fixture.Run(45);
        }
        // Whether none of the dead lies on another one. Distances are in art pixels, and bones are 13 wide and 8 high
        void areApart(int count)
        {
            var sprites = fixture.Get<SpriteField>();
            var places = Enumerable.Range(0, 256).Select(i => sprites[i]).Where(sprite => sprite.Look(0) is { Name: var name }
                && (name.StartsWith("bones/", StringComparison.Ordinal) || name.Contains("/dead/")))
                .Select(sprite => FightPlaces.Middle(sprite.Look(0)!, sprite.Position, sprite.IsFlipped) * IGround.ArtPixels).ToArray();
            // The count also fails when a corpse or a pile of bones isn't shown.
            Assert.Equal(count, places.Length);
            // Dividing by the size of bones turns the distance into one where 1 means just
            // touching. Bones 13 pixels apart sideways pass with exactly 1, while 6 sideways and 4
            // up give about 0.68 and fail.
            for (int i = 0; i < count; i++)
                for (int j = 0; j < i; j++) Assert.InRange(((places[i] - places[j]) / new Vector2(13, 8)).Length(), 1, 10);
        }
        fall();
        areApart(8);
        // Destroyed corpses leave bones behind, so the second fall has to find room beside them
        // and 16 remains are expected.
        foreach (var corpse in fallen()) corpse.isDestroyed = true;
        fixture.Run(2);
        fall();
        areApart(16);

        WorldFileTests.Load(fixture, WorldFileTests.Save(fixture));
        // Views come back some steps after the load, so the test waits until each corpse has its
        // link. Only the 8 corpses are expected then, without the older bones.
        Assert.True(fixture.Game.StepUntil(() => fallen().Length == 8 && fallen().All(corpse => corpse.hasLink)));
        areApart(8);
    }
}
