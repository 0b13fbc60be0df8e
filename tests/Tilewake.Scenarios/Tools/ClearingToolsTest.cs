namespace Tilewake.Scenarios;

/// <summary>One tap with a tool that takes something away.</summary>
public sealed class ClearingToolsTest : AGameTest
{
    [Theory]
    [InlineData(EToolType.Sickle, ETileType.Plain, ETileType.GroundPlain)]
    [InlineData(EToolType.Sickle, ETileType.Forest, ETileType.GroundForest)]
    [InlineData(EToolType.Bucket, ETileType.ShallowWater, ETileType.GroundShallowWater)]
    [InlineData(EToolType.Bucket, ETileType.DeepOcean, ETileType.GroundDeepOcean)]
    public void Grass_is_mown_and_water_scooped_down_to_the_ground(EToolType tool, ETileType before, ETileType after)
    {
        RunGame(32, before);
        Assert.False(HasTile(after));
        Take(tool);
        UseTool(MapCenter);
        Assert.Equal(after, TypeOf(MapCenter));
    }

    [Fact]
    public void The_bucket_takes_lava_too()
    {
        RunGame(32, ETileType.Sand);
        Take(EToolType.LavaRain);
        UseTool(MapCenter, 10);
        // What still flies has to land
        Wait(1);
        Assert.True(HasTile(ETileType.YellowLava));
        Take(EToolType.Bucket);
        SelectBrush("rect", 3);
        UseTool(MapCenter);
        Assert.False(HasTile(ETileType.YellowLava));
    }

    [Fact]
    public void The_axe_fells_trees_and_leaves_the_others()
    {
        RunGame(32, ETileType.Forest);
        int before = All(EObjectType.Tree).Length;
        Take(EToolType.Axe);
        SelectBrush("rect", 2);
        UseTool(MapCenter);
        Assert.InRange(All(EObjectType.Tree).Length, 1, before - 1);
    }

    [Fact]
    public void A_village_is_torn_down_with_one_tap()
    {
        Mock.TechnologyState.Apply();
        RunGame(32, ETileType.Forest);
        Take(EToolType.Human);
        UseTool(MapCenter, 5);
        int buildings() => World.GetEntities().Count(e => e is { isBuilding: true, isDestroyed: false });
        WaitFor("They build something", () => buildings() > 0, 100);
        Take(EToolType.Demolition);
        SelectBrush("rect", 3);
        UseTool(MapCenter);
        WaitFor("Nothing stands", () => buildings() == 0, 5);
    }
}
