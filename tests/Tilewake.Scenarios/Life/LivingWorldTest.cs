/*
 * Lets animals live on their own and checks hunting, eating and growing grass, also across a
 * restart. Spawn places a unit and sets its hunger, and the tests then wait for what the brain or
 * the map does by itself. A restart is a second RunGame in the same test, which has to bring back
 * what the first run has stored.
 */
namespace Tilewake.Scenarios;

/// <summary>Animals and people live by themselves, also after the world was saved and loaded.</summary>
public sealed class LivingWorldTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(16, ETileType.Plain);

    /// <summary>
    /// Low hunger means a hungry unit: the wolf starts at 10 and counts as fed above 20.
    /// </summary>
    GameEntity Spawn(EObjectType type, int x, int y, int hunger)
    {
        var unit = SpawnUnit(type, new(x, y));
        unit.ReplaceHunger(hunger);
        return unit;
    }

    [Fact]
    public void A_hungry_wolf_hunts_a_pig_and_eats_it()
    {
        RunGame();
        var wolf = Spawn(EObjectType.Wolf, 3, 8, hunger: 10);
        var pig = SpawnUnit(EObjectType.Pig, new(10, 8));
        // The pig's entity may be gone when the condition is polled, so isEnabled is asked before
        // isDead.
        WaitFor("The pig is caught", () => !pig.isEnabled || pig.isDead, 40);
        WaitFor("The wolf is fed", () => wolf.hunger.Value > 20, 20);
    }

    [Fact]
    public void A_wolf_does_not_starve_for_a_sheep_beyond_the_river()
    {
        RunGame(32, ETileType.Sand);
        // Fills columns 18 to 20 over the full height of 32, for example i = 4 gives (19, 1), so
        // there is no way around the river.
        for (int i = 0; i < 3 * 32; i++)
            Get<IMapService>().UpdateTileType(new Vector2Short(18 + i % 3, i / 3), ETileType.DeepOcean);
        var beyond = SpawnUnit(EObjectType.Sheep, new(21, 16));
        var here = SpawnUnit(EObjectType.Sheep, new(10, 16));
        SetBrainStopped(EObjectType.Sheep);
        // The wolf has to start hunting at once, before it walks away from the river
        Order(Spawn(EObjectType.Wolf, 17, 16, hunger: 15), EActionType.PredatorHuntingNormal);
        WaitFor("The sheep on this side is caught", () => here.isDead, 60);
        Assert.False(beyond.isDead);
    }

    [Fact]
    public void Units_live_on_after_a_restart()
    {
        RunGame();
        var pig = Spawn(EObjectType.Pig, 8, 8, hunger: 77);
        string name = pig.name.Value;
        var uid = pig.uid.Value;
        Get<IEffectService>().AddEffect(uid, EEffectType.Blessing);
        SkipFrames(5);
        int strength = pig.damage.Value, meat = Get<IItemService>().GetItemAmount(uid, EItemType.Meat);
        RunGame();
        SkipFrames(5);
        // The pig is looked up again by its uid, which has to survive the restart.
        var again = Get<GameContext>().GetEntityWithUid(uid);
        Assert.NotNull(again);
        Assert.Equal((name, strength, meat),
            (again.name.Value, again.damage.Value, Get<IItemService>().GetItemAmount(uid, EItemType.Meat)));
        Assert.InRange(again.hunger.Value, 70, 77);
        Assert.True(again is { hasBrain: true, hasLink: true } && Get<IEffectService>().HasEffect(uid, EEffectType.Blessing));
    }

    [Fact]
    public void What_was_about_to_spread_goes_on_after_the_next_start()
    {
        RunGame();
        // Bares a square of 12 by 12 from (2, 2) to (13, 13), for example i = 13 gives (3, 3). A
        // rim of grass two tiles wide is left around it.
        for (int i = 0; i < 144; i++)
            Get<IMapService>().UpdateTileType(new Vector2Short(2 + i % 12, 2 + i / 12), ETileType.GroundPlain);
        SkipFrames(1);
        RunGame();
        WaitFor("The grass is back", () => Get<IMap>().TileTypes.ValueArray.All(type => type == ETileType.Plain), 120);
    }
}
