/*
 * Uses weather and related tools at the centre and waits until the ground or the units react. Use
 * takes the tool, sets the brush if the tool has one, and taps as often as asked. Many tests build
 * their scene with the same helper, so the order of the calls decides what lies under what. Most
 * reactions are polled with a time limit; the cooling of lava is read at fixed times.
 */
namespace Tilewake.Scenarios;

/// <summary>Rain, snow, acid and other weather tools, and their effects on the world.</summary>
public abstract class ANatureToolTest : AGameTest
{
    protected void Use(EToolType tool, string brush = "circle", int size = 3, int times = 1)
    {
        Take(tool);
        // Tools without a brush ignore the brush and size arguments, so Use also serves for
        // placing a human.
        if (Get<IToolService>().IsToolUseBrush(tool)) SelectBrush(brush, size);
        UseTool(MapCenter, times);
    }
}

public sealed class WeatherToolsTest : ANatureToolTest
{
    [Theory]
    [InlineData(EToolType.Rain, ETileType.GroundForest, ETileType.Forest)]
    [InlineData(EToolType.Rain, ETileType.GroundPlain, ETileType.Plain, TestDisplayName = "RainToolTest.GrassGrowing_Test")]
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
}

public sealed class AcidToolTest : ANatureToolTest
{
    /// <summary>Acid dissolves a rock, and rain dilutes acid.</summary>
    [Fact]
    public void AcidReaction_Test()
    {
        RunGame(16, ETileType.Sand);
        Use(EToolType.Rock, size: 0);
        Use(EToolType.AcidRain);
        WaitFor("Rock melting condition", () => !HasTile(ETileType.Rock), 50);
        var map = Get<IMap>().TileTypes;
        var layers = Get<ITileLayersService>();
        // Remembers where the acid lies before it rains, so that only water in those places
        // counts. If there were no acid, Any would stay false and the wait would fail.
        int[] acid = [.. Enumerable.Range(0, map.ValueArray.Length).Where(i => map.ValueArray[i] == ETileType.Acid)];
        Use(EToolType.Rain);
        WaitFor("Acid dissolved in water condition", () => acid.Any(i => layers.IsWaterLayer(map.ValueArray[i])), 50);
    }

    [Fact]
    public void AcidUnitReaction_Test()
    {
        RunGame(16, ETileType.Sand);
        // Slimes would kill the pig before the acid does
        KeepSlimesInAcid();
        Use(EToolType.AcidRain);
        Take(EToolType.Pig);
        UseTool(MapCenter);
        var pig = Only(EObjectType.Pig);
        // The pig has to be seen hurt but alive first, so acid that kills at once fails here.
        WaitFor("Pig damaging condition", () => pig.health.Value < pig.maxHealth.Value && !pig.isDead, 50);
        WaitFor("Pig is dead condition", () => pig.isDead, 50);
    }
}

public sealed class LavaToolTest : ANatureToolTest
{
    [Fact]
    public void LavaCooling_Test()
    {
        RunGame(16, ETileType.Plain);
        // The sand covers the same circle as the lava, so the lava falls on sand and not on grass.
        Use(EToolType.Sand);
        Use(EToolType.LavaRain, times: 10);
        Assert.True(HasTile(ETileType.YellowLava));
        // Fixed waits check both sides: after 20 seconds some lava must be red and after 40 some
        // must be a hill. Lava that cools too slowly fails, and so does lava that is past red by
        // the first check.
        Wait(20);
        Assert.True(HasTile(ETileType.RedLava));
        Wait(20);
        Assert.True(HasTile(ETileType.Hill));
    }

    [Fact]
    public void LavaBurning_Test()
    {
        RunGame(16, ETileType.Plain);
        Use(EToolType.Sand);
        Use(EToolType.Human);
        // With his brain stopped, the human can't walk out of the lava.
        SetBrainStopped(EObjectType.Human);
        Use(EToolType.LavaRain, times: 11);
        WaitFor("Unit death in lava", () => World.GetEntities().All(e => !e.isUnit || e.objectType.Value != EObjectType.Human), 50);
    }
}

public sealed class RainToolTest : ANatureToolTest
{
    /// <summary>Rain puts out a fire that a bomb has started.</summary>
    [Fact]
    public void FireExtinguishing_Test()
    {
        RunGame(16, ETileType.Plain);
        // The entity of the tile is fetched once, and its hasFire then shows the fire starting and
        // ending.
        var tile = Get<IMapEntityHolder>().GetEntity(MapCenter);
        Use(EToolType.NapalmBomb, size: 0);
        WaitFor("Fired condition", () => tile.hasFire, 3);
        Use(EToolType.Rain, size: 0, times: 5);
        WaitFor("Fire extinguishing condition", () => !tile.hasFire, 5);
    }

    /// <summary>Water from the deepest place fills all basins around it.</summary>
    [Fact]
    public void WaterSpilling_Test()
    {
        RunGame(16, ETileType.Plain);
        // The squares shrink from 3 to 1 and lie inside each other, which makes a basin with
        // steps. The larger ones must come first, or they would cover the deeper ones.
        Use(EToolType.ShallowWater, "rect", 3);
        Use(EToolType.Ocean, "rect", 2);
        Use(EToolType.DeepOcean, "rect", 1);
        // It rains with size 0 only, so the outer steps have to fill by water that spreads from
        // the middle. The waits follow from the deepest step outwards with growing limits.
        Use(EToolType.Rain, "rect", 0);
        WaitFor("Deep ocean spilled condition", () => HasTile(ETileType.DeepOcean), 50);
        WaitFor("Ocean spilled condition", () => HasTile(ETileType.Ocean), 75);
        WaitFor("Shallow water spilled condition", () => HasTile(ETileType.ShallowWater), 100);
    }
}

public sealed class VolcanoToolTest : ANatureToolTest
{
    /// <summary>A volcano spits lava, also after a restart.</summary>
    [Fact]
    public void VolcanoTool_Test()
    {
        RunGame(16, ETileType.Plain);
        Use(EToolType.Volcano);
        int lava() => Get<IMap>().TileTypes.ValueArray.Count(type => type == ETileType.YellowLava);
        WaitFor("Lava", () => lava() > 0, 60);
        SaveWorld();
        LoadWorld();
        Only(EObjectType.Volcano);
        // Counted after loading, so lava from the saved world doesn't pass for new lava.
        int before = lava();
        WaitFor("More lava", () => lava() > before, 60);
    }
}
