using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>Every tool that the panel shows is used in the middle of a world as the generator makes it.</summary>
public sealed class EveryToolTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(64);

    [Theory]
    [InlineData(EToolCategory.Unit)]
    [InlineData(EToolCategory.Landscape)]
    [InlineData(EToolCategory.NaturePhenomena)]
    [InlineData(EToolCategory.Destroy)]
    public void Each_can_be_used_on_what_the_others_have_left(EToolCategory category)
    {
        RunGame();
        ClickOnToolCategoryTab(category);
        var tools = Get<ToolPanelView>().ToolPooledCollection.Select(item => item.ToolType).OfType<EToolType>().ToArray();
        Assert.Equal(Get<IToolsDatabase>().GetCategory(category).Tools.Select(tool => tool.Type), tools);
        foreach (var tool in tools.Except([EToolType.SelectHuman, EToolType.SelectSettlement]))
        {
            ClickOnToolView(tool);
            UseTool(MapCenter);
            Wait(2);
        }
    }
}
