/*
 * Starts a map of one known tile type, uses a removing tool at the centre and compares the ground,
 * the trees or the buildings before and after. Clear holds the common path for sickle and bucket,
 * while lava, trees and villages need their own preparation. Most results are read right after the
 * tap; only the demolition is waited for.
 */
namespace Tilewake.Scenarios;

/// <summary>Tools that remove something, with one tap each.</summary>
public abstract class AClearingToolTest : AGameTest
{
    protected void Clear(EToolType tool, ETileType before, ETileType after)
    {
        RunGame(32, before);
        // Shows that the new type comes from the tool. The check after the tap follows without
        // waiting, so the tool has to act at once.
        Assert.False(HasTile(after));
        Take(tool);
        UseTool(MapCenter);
        Assert.Equal(after, TypeOf(MapCenter));
    }
}

public sealed class SickleToolTest : AClearingToolTest
{
    [Theory]
    [InlineData(ETileType.Plain, ETileType.GroundPlain)]
    [InlineData(ETileType.Forest, ETileType.GroundForest)]
    public void Sickle_Test(ETileType before, ETileType after) => Clear(EToolType.Sickle, before, after);
}

public sealed class BucketToolTest : AClearingToolTest
{
    [Theory]
    [InlineData(ETileType.ShallowWater, ETileType.GroundShallowWater)]
    [InlineData(ETileType.DeepOcean, ETileType.GroundDeepOcean)]
    public void BucketWater_Test(ETileType before, ETileType after) => Clear(EToolType.Bucket, before, after);

    [Fact]
    public void BucketLava_Test()
    {
        RunGame(32, ETileType.ShallowWater);
        Take(EToolType.LavaRain);
        UseTool(MapCenter, 10);
        // Waits until everything that still falls has landed
        Wait(1);
        // If this type were there already, the last check would pass without the bucket.
        Assert.False(HasTile(ETileType.GroundForest));
        Take(EToolType.Bucket);
        UseTool(MapCenter);
        Assert.True(HasTile(ETileType.GroundForest));
    }
}

public sealed class AxeToolTest : AGameTest
{
    /// <summary>The axe fells the trees under it, but no others.</summary>
    [Fact]
    public void Axe_Test()
    {
        RunGame(32, ETileType.Forest);
        int before = All(EObjectType.Tree).Length;
        Take(EToolType.Axe);
        SelectBrush("rect", 2);
        UseTool(MapCenter);
        // At least one tree must fall and one must stay, so the forest needs two or more trees at
        // the start.
        Assert.InRange(All(EObjectType.Tree).Length, 1, before - 1);
    }
}

public sealed class DemolitionToolTest : AGameTest
{
    /// <summary>One tap demolishes a whole village.</summary>
    [Fact]
    public void Demolition_Test()
    {
        Mock.TechnologyState.Apply();
        RunGame(32, ETileType.Forest);
        Take(EToolType.Human);
        UseTool(MapCenter, 5);
        // Counts the whole world anew at each poll, so buildings outside the brush have to go too.
        // Those already marked as destroyed no longer count, even if their entities are still
        // there.
        int getBuildingCount() => World.GetEntities().Count(e => e is { isBuilding: true, isDestroyed: false });
        WaitFor("They build something", () => getBuildingCount() > 0, 100);
        Take(EToolType.Demolition);
        SelectBrush("rect", 3);
        UseTool(MapCenter);
        WaitFor("Building destroyed", () => getBuildingCount() == 0, 5);
    }
}
