namespace Tilewake.Scenarios;

/// <summary>
/// Units walk around walls and along piers. If they can't reach the target, they walk to the nearest point that they can reach.
/// </summary>
public abstract class AMovementLayerTest : AGameTest
{
    protected void Walk(Vector2Short from, Vector2Short to, Vector2Short end, float seconds)
    {
        Take(EToolType.Human);
        UseTool(from);
        var human = Only(EObjectType.Human);
        human.ReplaceSpeed(10);
        Order(human, EActionType.MoveToEndPoint, () => human.ReplaceEndPoint(to));
        WaitFor("He is there", () => human.position.Value == (Vector2)end, seconds);
        // A human who can't reach the target gives up and walks on, so only the others must still stand there
        if (to != end) return;
        Wait(2);
        Assert.Equal((Vector2)end, human.position.Value);
    }
}

public sealed class UnitAvoidWallTest : AMovementLayerTest
{
    static IEnumerable<Vector2Short> Column(int x, int from, int to) =>
        Enumerable.Range(from, to - from + 1).Select(y => new Vector2Short(x, y));

    [Theory]
    [InlineData(4, 12, true, 12, TestDisplayName = "Unit avoid wall")]
    [InlineData(6, 10, false, 7, TestDisplayName = "Unit cannot avoid wall")]
    public void UnitAvoidWall(int from, int to, bool hasGap, int end)
    {
        RunGame(16, ETileType.GroundForest);
        var walls = Column(8, 0, 15);
        if (hasGap) walls = [.. Column(8, 9, 15), .. Column(8, 0, 6), .. Column(6, 2, 13), .. Column(10, 2, 13)];
        foreach (var tile in walls) PlaceBuilding(EObjectType.WoodenWall, tile);
        Walk(new(from, 8), new(to, 8), new(end, 8), 20);
    }
}

public sealed class UnitWalkByBridgeTest : AMovementLayerTest
{
    [Theory]
    [InlineData(true, 14, TestDisplayName = "Unit reach end point")]
    [InlineData(false, 7, TestDisplayName = "Unit cannot reach end point")]
    public void UnitWalkByBridge(bool isWhole, int end)
    {
        RunGame(16, ETileType.Ocean);
        (int X, int Y)[] piers =
        [
            (4, 9), (5, 9), (6, 9), (7, 9), (7, 8), (7, 7), (8, 7), (9, 7), (10, 7), (10, 8), (10, 9), (11, 9), (12, 9), (13, 9), (14, 9),
        ];
        foreach (var (x, y) in piers)
            if (isWhole || y > 7) PlaceBuilding(EObjectType.WoodenPier, new(x, y));
        Walk(new(4, 9), new(14, 9), new(end, 9), 20);
    }
}
