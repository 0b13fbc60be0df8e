using Tilewake.Tests;

namespace Tilewake.Scenarios;

/// <summary>One tap with a tool that takes something away.</summary>
public abstract class AClearingToolTest(ETileType ground) : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(32, ground);

    protected void Choose(EToolType tool)
    {
        RunGame();
        ClickOnToolCategoryTab(EToolCategory.Landscape);
        ClickOnToolView(tool);
    }

    protected void Tap() => Click(CenterScreen, 0.1f);
}

public sealed class AxeToolTest() : AClearingToolTest(ETileType.Forest)
{
    [Fact]
    public void Axe_Test()
    {
        Choose(EToolType.Axe);
        SelectBrush("rect", 3);
        int trees() => Get<GameContext>().GetEntities().Count(e => e is { isTree: true, isDestroyed: false });
        int before = trees();
        Assert.True(before > 0);
        Tap();
        WaitFor("Tree destroyed", () => trees() < before, 10);
    }
}

public sealed class SickleToolTest() : AClearingToolTest(ETileType.Plain)
{
    [Fact]
    public void Sickle_Test()
    {
        Choose(EToolType.Sickle);
        Assert.False(HasTile(ETileType.GroundPlain));
        Tap();
        Assert.True(HasTile(ETileType.GroundPlain));
    }
}

public sealed class BucketToolTest() : AClearingToolTest(ETileType.ShallowWater)
{
    [Fact]
    public void BucketWater_Test()
    {
        Choose(EToolType.Bucket);
        Assert.False(HasTile(ETileType.GroundShallowWater));
        Tap();
        Assert.True(HasTile(ETileType.GroundShallowWater));
    }
}
