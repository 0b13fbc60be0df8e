using Loom.Ui;
using Tilewake.World;
using Tilewake.Tools;
using Tilewake.Foundation;
using Tilewake.Entities;
using Tilewake.Living;
using Tilewake.Persistence;
using Tilewake.Tests;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>A new player is shown around, and can press nothing but what he is shown.</summary>
public sealed class TutorialTest : AGameTest
{
    protected override bool EnableTutorial => true;
    protected override void SubstituteResources() => Mock.MapWithSize(64, ETileType.GroundPlain);

    string? StepName => Get<TutorialContext>().stepEntity?.stepName.Name;
    IEnumerable<string> OpenWindows => Get<IWindowsController>().Windows.Select(window => window.Name);
    FingersView Fingers => Get<FingersView>();

    void WaitForStep(string? name) => WaitFor("Step " + name, () => StepName == name, 5);

    void Skip(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Wait(0.5f);
            Press("[TutorialBackgroundView] Button - Background");
        }
    }

    /// <summary>With a real pointer, which the tutorial may not let through.</summary>
    void Touch(UiNode node)
    {
        SkipFrames(2);
        Click(Get<UiRoot>().ToScreen(node.Rect.center), 0.1f);
    }

    ToolItemView Tool(EToolType type) => Get<ToolPanelView>().ToolPooledCollection.First(item => item.ToolType == type);

    [Fact]
    public void Tutorial_Test()
    {
        RunGame();
        WaitFor("TutorialView", () => Get<TutorialView>().IsShow, 2);
        Skip(1);
        ClickOnToolView(EToolType.Human);
        UseTool(MapCenter);
        ClickOnToolCategoryTab(EToolCategory.NaturePhenomena);
        ClickOnToolView(EToolType.PlantSeeds);
        UseTool(MapCenter);
    }

    [Fact]
    public void The_tour_leads_from_an_empty_world_to_a_free_player()
    {
        RunGame();
        WaitForStep("hello");
        Touch(Tool(EToolType.Pig));
        WaitForStep("choose_human_tool");
        Touch(Tool(EToolType.Pig));
        Assert.False(Tool(EToolType.Pig).IsOn);
        Assert.True(Fingers.DownFinger.IsVisible);
        Touch(Tool(EToolType.Human));
        WaitForStep("draw_human_click");
        UseTool(MapCenter);
        WaitForStep("end");
        Assert.Single(Get<GameContext>().GetGroup(GameMatcher.ObjectType).GetEntities(), entity => entity.objectType.Value == EObjectType.Human);
        Skip(1);
        WaitForStep(null);

        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
        Assert.False(Fingers.DownFinger.IsVisible || Fingers.UpRightFinger.IsVisible);
        Touch(Tool(EToolType.Pig));
        Assert.True(Tool(EToolType.Pig).IsOn);
        RunGame();
        SkipFrames(30);
        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
    }

    [Fact]
    public void A_new_world_in_the_middle_of_the_tour_begins_it_again()
    {
        RunGame();
        Skip(1);
        WaitForStep("choose_human_tool");
        SkipFrames(10);
        Get<WorldExchange>().Replace(null);
        WaitForStep("hello");
        SkipFrames(10);
        Assert.False(Fingers.DownFinger.IsVisible);
        Assert.Equal([WindowNames.TUTORIAL, WindowNames.TUTORIAL_BACKGROUND, WindowNames.GAME_HUD], OpenWindows);
        Touch(Get<TutorialBackgroundView>());
        WaitForStep("choose_human_tool");
    }
}
