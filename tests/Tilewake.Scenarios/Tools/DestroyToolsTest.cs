/*
 * Uses the destructive tools and checks their effect on units, ground and fire. The theories run
 * the same steps for several tools and wait a few seconds, because the blow may land some time
 * after the tap. The ray is tested in two ways: held for seconds it melts and burns, after a short
 * tap it only shows itself. LaserRayView gives the height and opacity for the second case.
 */
using Tilewake.Presentation;

namespace Tilewake.Scenarios;

/// <summary>Tools that destroy things and kill units.</summary>
public sealed class DestructiveToolsTest : AGameTest
{
    [Theory]
    [InlineData(EToolType.Death, TestDisplayName = "DeathToolTest.Death_Test")]
    [InlineData(EToolType.Meteorite, TestDisplayName = "MeteoriteToolTest.MeteoriteTool_Test")]
    [InlineData(EToolType.Lightning)]
    [InlineData(EToolType.MegaBomb)]
    public void Destructive_tools_kill_humans(EToolType tool)
    {
        RunGame(32, ETileType.Plain);
        Take(EToolType.Human);
        UseTool(MapCenter, 5);
        // Without this check, the wait for zero humans could pass because none were placed.
        Assert.Equal(5, All(EObjectType.Human).Length);
        Take(tool);
        UseTool(MapCenter);
        WaitFor("They die", () => All(EObjectType.Human).Length == 0, 4);
    }

    [Theory]
    [InlineData(EToolType.Meteorite, ETileType.Plain, ETileType.GroundShallowWater)]
    [InlineData(EToolType.Earthquake, ETileType.GroundPlain, ETileType.GroundShallowWater,
        TestDisplayName = "EarthquakeToolTest.Earthquake_Test")]
    [InlineData(EToolType.MegaBomb, ETileType.Rock, ETileType.Hill)]
    [InlineData(EToolType.Grenade, ETileType.Plain, ETileType.GroundPlain)]
    public void The_ground_sinks_under_heavy_blows(EToolType tool, ETileType before, ETileType after)
    {
        RunGame(32, before);
        Take(tool);
        UseTool(MapCenter);
        WaitFor($"{tool} makes {after}", () => HasTile(after), 5);
    }

    [Fact]
    public void Lightning_sets_the_meadow_on_fire_but_does_not_dig()
    {
        RunGame(16, ETileType.Plain);
        Take(EToolType.Lightning);
        UseTool(MapCenter);
        Assert.All(Get<IMap>().TileTypes.ValueArray, type => Assert.Equal(ETileType.Plain, type));
        // The count is exact, so any change to the area that Lightning sets on fire also changes
        // this number.
        Assert.Equal(49, Get<IMap>().Fires.GetGroupCollection().Count);
    }
}

public sealed class LaserRayToolTest : AGameTest
{
    /// <summary>The ray melts grass to sand and hills to lava, and sets animals on fire.</summary>
    [Fact]
    public void LaserRayTool_Test()
    {
        RunGame(4, ETileType.Plain);
        Take(EToolType.Pig);
        UseTool(new(0, 0));
        Take(EToolType.LaserRay);
        // The pig was put at (0, 0) and the ray is held at (1, 1), so the fire has to reach the
        // neighbouring tile.
        HoldTool(new(1, 1), 3);
        Assert.True(HasTile(ETileType.Sand));
        Assert.True(HasEffect(Only(EObjectType.Pig), EEffectType.Burning));
        // The hill is put down after the first burning, so that the ray meets it fresh and the
        // lava can be told from melted grass.
        Take(EToolType.Hill);
        UseTool(new(0, 0));
        Take(EToolType.LaserRay);
        HoldTool(new(0, 0), 5);
        Assert.True(HasTile(ETileType.YellowLava));
    }

    [Fact]
    public void After_a_short_tap_the_ray_comes_down_bright_but_burns_nothing()
    {
        RunGame(8, ETileType.Plain);
        Take(EToolType.LaserRay);
        UseTool(MapCenter);
        var ray = Get<LaserRayView>();
        Assert.True(ray.IsShown);
        float lowest = ray.Height;
        WaitFor("It is gone", () =>
        {
            // The condition also records: it keeps the height from the last poll at full opacity,
            // and leaves out the frames in which the ray fades. If the ray were never fully
            // opaque, the starting height would remain.
            if (ray.Opacity == 1) lowest = ray.Height;
            return !ray.IsShown;
        }, 1);
        // The ray ends above the ground: light and sparks are drawn only if it comes down to it
        Assert.InRange(lowest, 1, 3);
        Assert.All(Get<IMap>().TileTypes.ValueArray, type => Assert.Equal(ETileType.Plain, type));
    }
}
