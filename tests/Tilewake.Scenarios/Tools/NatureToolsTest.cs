using Tilewake.Living;
using Tilewake.Tests;

namespace Tilewake.Scenarios;

/// <summary>Weather, fire and bombs from the player's hand, on a small map of one kind of ground.</summary>
public sealed class NatureToolsTest : AGameTest
{
    void Play(ETileType ground, EToolCategory category, EToolType tool, float seconds = 2)
    {
        Mock.MapWithSize(32, ground);
        RunGame();
        ClickOnToolCategoryTab(category);
        ClickOnToolView(tool);
        if (Get<IToolService>().IsToolUseBrush(tool)) UseTool(MapCenter, seconds);
        else UseTool(MapCenter);
        // What still flies has to land
        Wait(2);
    }

    int Count(ETileType type) => Get<IMap>().TileTypes.ValueArray.Count(t => t == type);

    [Theory]
    [InlineData(EToolType.Rain, ETileType.GroundForest, ETileType.Forest)]
    [InlineData(EToolType.Rain, ETileType.GroundShallowWater, ETileType.ShallowWater)]
    [InlineData(EToolType.Freezing, ETileType.Sand, ETileType.SnowSand)]
    [InlineData(EToolType.Heat, ETileType.ShallowWater, ETileType.GroundShallowWater)]
    [InlineData(EToolType.AcidRain, ETileType.Hill, ETileType.Acid)]
    public void Weather_changes_the_ground(EToolType tool, ETileType before, ETileType after)
    {
        Play(before, EToolCategory.NaturePhenomena, tool);
        Assert.True(Count(after) > 0, $"{tool} made no {after}");
    }

    [Fact]
    public void Fire_spreads_and_rain_puts_it_out()
    {
        Play(ETileType.Forest, EToolCategory.NaturePhenomena, EToolType.Fire);
        // The lower half lies behind the tool panel
        int fires() =>
            Enumerable.Range(MapCenter.y, 16).Sum(y => Enumerable.Range(0, 32).Count(x => Get<IMapEntityHolder>().GetEntity(x, y).hasFire));
        Wait(5);
        int before = fires();
        ClickOnToolView(EToolType.Rain);
        for (int y = -3; y <= 12; y += 5)
            for (int x = -12; x <= 12; x += 6) UseTool(MapCenter + new Foundation.Vector2Short(x, y), 1);
        Wait(3);
        Assert.True(fires() < before / 4, $"{before} tiles burnt, and {fires()} after the rain");
    }

    [Theory]
    [InlineData(EToolType.Meteorite)]
    [InlineData(EToolType.MegaBomb)]
    [InlineData(EToolType.Earthquake)]
    public void The_ground_sinks_under_heavy_blows(EToolType tool)
    {
        Play(ETileType.Rock, EToolCategory.Destroy, tool, 0.5f);
        Assert.True(Count(ETileType.Rock) < 32 * 32 - 10, $"{tool} left the rock whole");
    }

    [Theory]
    [InlineData(EToolCategory.NaturePhenomena, EToolType.Lightning)]
    [InlineData(EToolCategory.Destroy, EToolType.Meteorite)]
    [InlineData(EToolCategory.Destroy, EToolType.Death)]
    public void Who_is_hit_dies(EToolCategory category, EToolType tool)
    {
        Mock.MapWithSize(32, ETileType.Plain);
        RunGame();
        ClickOnToolCategoryTab(EToolCategory.Unit);
        ClickOnToolView(EToolType.Pig);
        UseTool(MapCenter);
        var pig = Assert.Single(Get<GameContext>().GetEntities(), e => e.isUnit);
        Wait(0.3f);
        ClickOnToolCategoryTab(category);
        ClickOnToolView(tool);
        if (Get<IToolService>().IsToolUseBrush(tool)) UseTool(MapCenter, 1);
        else UseTool(MapCenter);
        WaitFor("The pig dies", () => !pig.isEnabled || pig.isDead, 4);
    }
}
