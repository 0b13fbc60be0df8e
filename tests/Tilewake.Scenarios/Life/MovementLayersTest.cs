namespace Tilewake.Scenarios;

/// <summary>Walls are walked around and piers walked along. Who cannot get there stands as near as there is a way.</summary>
public sealed class MovementLayersTest : AGameTest
{
    static IEnumerable<Vector2Short> Column(int x, int from, int to) =>
        Enumerable.Range(from, to - from + 1).Select(y => new Vector2Short(x, y));

    void Walk(Vector2Short from, Vector2Short to, Vector2Short end, float seconds)
    {
        Take(EToolType.Human);
        UseTool(from);
        var human = Only(EObjectType.Human);
        human.ReplaceSpeed(10);
        Order(human, EActionType.MoveToEndPoint, () => human.ReplaceEndPoint(to));
        WaitFor("He is there", () => human.position.Value == (Vector2)end, seconds);
        // Who has not got there gives up, and goes about his day
        if (to != end) return;
        Wait(2);
        Assert.Equal((Vector2)end, human.position.Value);
    }

    [Theory]
    [InlineData(4, 12, true, 12)]
    [InlineData(6, 10, false, 7)]
    public void A_human_finds_his_way_around_walls(int from, int to, bool hasGap, int end)
    {
        RunGame(16, ETileType.GroundForest);
        var walls = Column(8, 0, 15);
        if (hasGap) walls = [.. Column(8, 9, 15), .. Column(8, 0, 6), .. Column(6, 2, 13), .. Column(10, 2, 13)];
        foreach (var tile in walls) PlaceBuilding(EObjectType.WoodenWall, tile);
        Walk(new(from, 8), new(to, 8), new(end, 8), 20);
    }

    [Theory]
    [InlineData(true, 14)]
    [InlineData(false, 7)]
    public void A_human_walks_over_water_as_far_as_the_piers_go(bool isWhole, int end)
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
