/*
 * Goes through the tools of one tab after another in the same world, by clicking them in the
 * panel, and gives each two seconds to work. Nothing is asserted about what they leave behind.
 */
namespace Tilewake.Scenarios;

/// <summary>Uses every tool of the panel in the middle of a generated world.</summary>
public sealed class EveryToolTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(64);

    [Theory]
    [InlineData(EToolCategory.Unit, TestDisplayName = "UnitToolsTest.UnitTools_Test")]
    [InlineData(EToolCategory.Landscape, TestDisplayName = "LandscapeToolsTest.LandscapeTools_Test")]
    [InlineData(EToolCategory.NaturePhenomena, TestDisplayName = "NaturalPhenomenaToolsTest.NaturalPhenomenaTools_Test")]
    [InlineData(EToolCategory.Destroy, TestDisplayName = "DestroyToolsTest.DestroyTools_Test")]
    public void Each_can_be_used_on_what_the_others_have_left(EToolCategory category)
    {
        RunGame();
        ClickOnToolCategoryTab(category);
        var tools = GetCurrentVisibleTools();
        // Compares the order too, so the panel must show the tools just as the database lists
        // them.
        Assert.Equal(Get<IToolsDatabase>().GetCategory(category).Tools.Select(tool => tool.Type), tools);
        foreach (var tool in tools.Except([EToolType.SelectHuman, EToolType.SelectSettlement]))
        {
            ClickOnToolView(tool);
            UseTool(MapCenter);
            Wait(2);
        }
    }
}
