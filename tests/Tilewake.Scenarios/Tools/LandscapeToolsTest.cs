/*
 * Picks landscape tools in the panel, uses them at the centre and compares the tile there.
 * InitActions starts the game and opens the tab, so a test that needs a certain map sets it before
 * that call. The brush stays selected from one tool to the next, which several steps rely on.
 */
namespace Tilewake.Scenarios;

/// <summary>The tools of the landscape tab in a generated world.</summary>
public sealed class LandscapeToolsTest : AGameTest
{
    void InitActions()
    {
        RunGame();
        ClickOnToolCategoryTab(EToolCategory.Landscape);
    }

    [Fact]
    public void SimpleTileTools_Test()
    {
        InitActions();
        // All tools work on the same spot, each on what the one before has left. The water tools
        // are expected to give dry ground of their depth, not water.
        foreach (var (tool, expected) in new[]
        {
            (EToolType.DeepOcean, ETileType.GroundDeepOcean), (EToolType.Ocean, ETileType.GroundOcean),
            (EToolType.ShallowWater, ETileType.GroundShallowWater), (EToolType.Sand, ETileType.Sand),
            (EToolType.GroundPlain, ETileType.GroundPlain), (EToolType.GroundForest, ETileType.GroundForest),
            (EToolType.Hill, ETileType.Hill), (EToolType.Rock, ETileType.Rock),
        })
        {
            ClickOnToolView(tool);
            // The brush is chosen once and kept for the rest, so DeepOcean has to stay first in
            // the list.
            if (tool == EToolType.DeepOcean) SelectBrush("circle", 2);
            UseTool(MapCenter);
            Assert.True(TypeOf(MapCenter) == expected, $"Tool {tool} tile type expected {expected} but was {TypeOf(MapCenter)}");
        }
    }

    [Fact]
    public void UpDownTools_Test()
    {
        // Hills have a layer below them and one above
        Mock.MapWithSize(32, ETileType.Hill);
        InitActions();
        var layers = Get<ITileLayersService>();
        var expected = TypeOf(MapCenter);
        layers.TryGetBottomLayer(ref expected, 1);
        ClickOnToolView(EToolType.Down);
        SelectBrush("circle", 2);
        UseTool(MapCenter);
        Assert.Equal(expected, TypeOf(MapCenter));

        // Starts from the lowered type in expected, so Up is measured from where Down has left the
        // tile.
        layers.TryGetUpperLayer(ref expected, 1);
        ClickOnToolView(EToolType.Up);
        UseTool(MapCenter);
        Assert.Equal(expected, TypeOf(MapCenter));
    }
}

public sealed class FingerToolTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(32, ETileType.GroundDeepOcean);

    [Fact]
    public void FingerTool_Test()
    {
        RunGame();
        ClickOnToolCategoryTab(EToolCategory.Landscape);
        // Rock is laid with size 3, a spot of sand with size 0 goes into its middle, and Finger
        // then covers size 3 again. No rock may be left after that.
        foreach (var (tool, size) in new[] { (EToolType.Rock, 3), (EToolType.Sand, 0), (EToolType.Finger, 3) })
        {
            ClickOnToolView(tool);
            SelectBrush("circle", size);
            UseTool(MapCenter);
            if (tool == EToolType.Rock) Assert.True(HasTile(ETileType.Rock));
        }
        WaitFor("Tile replacement condition", () => !HasTile(ETileType.Rock), 3);
    }
}
