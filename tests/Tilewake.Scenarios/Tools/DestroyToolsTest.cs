namespace Tilewake.Scenarios;

/// <summary>The player's bad temper.</summary>
public sealed class DestroyToolsTest : AGameTest
{
    [Theory]
    [InlineData(EToolType.Death)]
    [InlineData(EToolType.Meteorite)]
    [InlineData(EToolType.Lightning)]
    [InlineData(EToolType.MegaBomb)]
    public void Who_is_hit_dies(EToolType tool)
    {
        RunGame(32, ETileType.Plain);
        Take(EToolType.Human);
        UseTool(MapCenter, 5);
        Take(tool);
        UseTool(MapCenter);
        WaitFor("They die", () => All(EObjectType.Human).Length == 0, 4);
    }

    [Theory]
    [InlineData(EToolType.Meteorite, ETileType.Plain, ETileType.GroundShallowWater)]
    [InlineData(EToolType.Earthquake, ETileType.GroundPlain, ETileType.GroundShallowWater)]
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
    public void Lightning_tears_the_meadow_open_where_it_strikes()
    {
        RunGame(16, ETileType.Plain);
        Take(EToolType.Lightning);
        UseTool(MapCenter);
        Assert.Equal(5, Get<IMap>().TileTypes.ValueArray.Count(type => type == ETileType.GroundPlain));
    }

    [Fact]
    public void The_ray_melts_grass_to_sand_and_hills_to_lava_and_sets_fire_to_animals()
    {
        RunGame(4, ETileType.Plain);
        Take(EToolType.Pig);
        UseTool(new(0, 0));
        Take(EToolType.LaserRay);
        HoldTool(new(1, 1), 3);
        Assert.True(HasTile(ETileType.Sand));
        Assert.True(HasEffect(Only(EObjectType.Pig), EEffectType.Burning));
        Take(EToolType.Hill);
        UseTool(new(0, 0));
        Take(EToolType.LaserRay);
        HoldTool(new(0, 0), 5);
        Assert.True(HasTile(ETileType.YellowLava));
    }
}
