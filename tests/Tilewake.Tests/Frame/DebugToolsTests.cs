/*
 * Plays debug builds of the whole game through a GameFixture and checks their tools: the starting
 * values from the debug table, the panel, the button that hides the interface, and the drawing and
 * key for settlements. The constructor prepares a plain map and a debug build setting, so both are
 * in place before a test creates its fixture. Dispose clears the substitutes again, so they don't
 * reach other tests.
 */
using Loom.Drawing;
using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using Tilewake.Debugging;
using Tilewake.Presentation;

namespace Tilewake.Tests.Frame;

public sealed class DebugToolsTests : IDisposable
{
    public DebugToolsTests()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        ResourceSubstitute.AddSubstitute<IBuildSetting>(new BuildSetting(EBuildType.Debug));
    }

    public void Dispose() => ResourceSubstitute.Clear();

    [Fact]
    public void A_debug_build_starts_as_its_table_says()
    {
        ResourceSubstitute.AddSubstitute<IDebugSettingsDatabase>(
            new DebugSettingsDatabase(false, false, false, new(true, 77), new(true, 1234), false));
        using var fixture = new GameFixture(enableTutorial: true).Enter();
        Assert.Equal((77, 1234), (fixture.Get<IBalanceState>().Energy.Value, fixture.Get<IBalanceState>().Coins.Value));
        // The fixture asks for the tutorial, so it is the debug table that switches it off.
        Assert.False(fixture.Get<TutorialContext>().isFirstStart);
    }

    [Fact]
    public void The_panel_makes_time_run_faster_and_teaches_everything()
    {
        using var fixture = new GameFixture().Enter();
        var view = fixture.Get<DebugView>();
        var clock = fixture.Game.Loop.Clock;
        view.OpenDebugButton.Press();
        view.TimeScaleSlider.Value = 1;
        // A slider value of 1 gives a factor of 10, so the slider doesn't hold the factor itself.
        Assert.Equal(10, clock.TimeScale);
        // The pictures per second are counted in real time. With so many small pictures the rate is above 0 on a busy machine, too
        var picture = new PixelCanvas(1, 1);
        for (int i = 0; i < 300; i++) fixture.Game.Loop.Draw(picture, 1);
        fixture.Run(Clock.FramesPerSecond / 2);
        Assert.Matches("^FPS: [1-9]", view.FpsText.Text);
        view.OpenAllTechnologiesButton.Press();
        Assert.All(fixture.Get<ITechnologyDatabase>().Settings, t => Assert.True(fixture.Get<ITechnologiesState>().IsLearned(t.Type)));
        fixture.Get<IBootstrap>().Reset();
        fixture.Run(3);
        // The clock outlives the world, so the reset has to bring its scale back to 1.
        Assert.Equal(1, clock.TimeScale);
    }

    [Fact]
    public void The_button_hides_the_tools_then_the_game_and_then_nothing()
    {
        using var fixture = new GameFixture().Enter();
        var view = fixture.Get<DebugView>();
        var game = fixture.Get<UiRoot>();
        var seen = new List<(float, bool)>();
        for (int i = 0; i < 3; i++)
        {
            view.HideUiButton.Press();
            seen.Add((view.DebugViewGroup.Opacity, game.IsActive));
        }
        // The second press hides the game as well, and the third brings both back.
        Assert.Equal([(0, true), (0, false), (1, true)], seen);
    }

    [Fact]
    public void The_ground_of_a_village_is_drawn_and_J_gives_it_wood()
    {
        using var fixture = new GameFixture().Enter();
        var camera = fixture.Get<ISceneCamera>();
        camera.Position = new(16);
        camera.Size = 10;
        fixture.Get<IEnumerable<IUseToolStrategy>>().First(tool => tool.Type == EToolType.Human).Use(new(16, 16));
        // Using the tool only begins the settlement. Its grid appears some frames later, and 120
        // is the limit for that.
        Assert.True(fixture.Game.StepUntil(() => fixture.Get<SettlementContext>().GetEntities() is [{ hasGrid: true }], 120));
        var settlement = fixture.Get<SettlementContext>().GetEntities()[0].uid.Value;
        int before = fixture.Get<IItemService>().GetItemAmount(settlement, EItemType.Wood);
        fixture.Host.Input.Pressed.Add(Key.J);
        fixture.Game.Step();
        Assert.Equal(before + 5, fixture.Get<IItemService>().GetItemAmount(settlement, EItemType.Wood));

        int green()
        {
            var picture = fixture.Host.Look(fixture.Game.Loop);
            // The index walks the picture row by row: 1283 is column 3 of row 1. Only pure green
            // counts, not a blended shade.
            return Enumerable.Range(0, 1280 * 720).Count(i => picture[i % 1280, i / 1280] == new Color(0, 1, 0));
        }
        Assert.NotEqual(0, green());
        fixture.Get<DebugDraw>().IsHidden = true;
        // No green may be left, which also shows that the green counted before came from
        // DebugDraw.
        Assert.Equal(0, green());
    }
}
