namespace Tilewake.Scenarios;

/// <summary>What falls from the sky, and what the world makes of it.</summary>
public sealed class NatureToolsTest : AGameTest
{
    void Use(EToolType tool, string brush = "circle", int size = 3, int times = 1)
    {
        Take(tool);
        if (Get<IToolService>().IsToolUseBrush(tool)) SelectBrush(brush, size);
        UseTool(MapCenter, times);
    }

    [Theory]
    [InlineData(EToolType.Rain, ETileType.GroundForest, ETileType.Forest)]
    [InlineData(EToolType.Rain, ETileType.GroundPlain, ETileType.Plain)]
    [InlineData(EToolType.Rain, ETileType.GroundShallowWater, ETileType.ShallowWater)]
    [InlineData(EToolType.Freezing, ETileType.Sand, ETileType.SnowSand)]
    [InlineData(EToolType.Freezing, ETileType.ShallowWater, ETileType.Ice)]
    [InlineData(EToolType.Heat, ETileType.ShallowWater, ETileType.GroundShallowWater)]
    [InlineData(EToolType.Heat, ETileType.GroundPlain, ETileType.Sand)]
    [InlineData(EToolType.AcidRain, ETileType.Hill, ETileType.Acid)]
    [InlineData(EToolType.LavaRain, ETileType.Sand, ETileType.YellowLava)]
    public void Weather_changes_the_ground(EToolType tool, ETileType before, ETileType after)
    {
        RunGame(32, before);
        Use(tool);
        WaitFor($"{tool} makes {after}", () => HasTile(after), 3);
    }

    [Fact]
    public void Acid_eats_a_rock_and_rain_thins_the_acid()
    {
        RunGame(16, ETileType.Sand);
        Use(EToolType.Rock, size: 0);
        Use(EToolType.AcidRain);
        WaitFor("The rock is gone", () => !HasTile(ETileType.Rock), 50);
        Use(EToolType.Rain);
        WaitFor("Water", () => HasTile(ETileType.ShallowWater), 50);
    }

    [Fact]
    public void Who_stands_in_acid_is_hurt_and_dies()
    {
        RunGame(16, ETileType.Sand);
        Use(EToolType.AcidRain, times: 5);
        Take(EToolType.Pig);
        UseTool(MapCenter);
        var pig = Only(EObjectType.Pig);
        WaitFor("The pig is hurt", () => pig.health.Value < pig.maxHealth.Value && !pig.isDead, 50);
        WaitFor("The pig dies", () => pig.isDead, 50);
    }

    [Fact]
    public void Lava_burns_whoever_it_falls_on_and_hardens_to_a_hill()
    {
        RunGame(16, ETileType.Plain);
        Use(EToolType.Sand);
        Use(EToolType.Human);
        Use(EToolType.LavaRain, times: 11);
        Assert.True(HasTile(ETileType.YellowLava));
        Wait(20);
        Assert.True(HasTile(ETileType.RedLava));
        Wait(20);
        Assert.True(HasTile(ETileType.Hill));
        WaitFor("Nothing is left of him", () => World.GetEntities().All(e => !e.isUnit || e.objectType.Value != EObjectType.Human), 10);
    }

    [Fact]
    public void Rain_puts_out_what_a_bomb_has_set_on_fire()
    {
        RunGame(16, ETileType.Plain);
        var tile = Get<IMapEntityHolder>().GetEntity(MapCenter);
        Use(EToolType.NapalmBomb, size: 0);
        WaitFor("It burns", () => tile.hasFire, 3);
        Use(EToolType.Rain, size: 0, times: 5);
        WaitFor("It is out", () => !tile.hasFire, 5);
    }

    [Fact]
    public void Rain_in_the_deepest_place_fills_all_basins_around()
    {
        RunGame(16, ETileType.Plain);
        Use(EToolType.ShallowWater, "rect", 3);
        Use(EToolType.Ocean, "rect", 2);
        Use(EToolType.DeepOcean, "rect", 1);
        Use(EToolType.Rain, "rect", 0);
        WaitFor("Deep ocean", () => HasTile(ETileType.DeepOcean), 50);
        WaitFor("Ocean", () => HasTile(ETileType.Ocean), 75);
        WaitFor("Shallow water", () => HasTile(ETileType.ShallowWater), 100);
    }

    [Fact]
    public void A_volcano_spits_lava_and_goes_on_at_the_next_start()
    {
        RunGame(16, ETileType.Plain);
        Use(EToolType.Volcano);
        int lava() => Get<IMap>().TileTypes.ValueArray.Count(type => type == ETileType.YellowLava);
        WaitFor("Lava", () => lava() > 0, 60);
        RunGame();
        Only(EObjectType.Volcano);
        int before = lava();
        WaitFor("More lava", () => lava() > before, 60);
    }
}
