namespace Tilewake.Scenarios;

/// <summary>Walls are walked around and piers walked along, wherever there is a way.</summary>
public sealed class MovementLayersTest : AGameTest
{
    static IEnumerable<Vector2Short> Column(int x, int from, int to) =>
        Enumerable.Range(from, to - from + 1).Select(y => new Vector2Short(x, y));

    void Walk(Vector2Short from, Vector2Short to, float speed, float seconds, bool isReached)
    {
        Take(EToolType.Human);
        UseTool(from);
        var human = Only(EObjectType.Human);
        human.ReplaceSpeed(speed);
        Order(human, EActionType.MoveToEndPoint, () => human.ReplaceEndPoint(to));
        bool isThere() => !human.isSwimming && human.mapPosition.Value == to;
        if (isReached) WaitFor("He is there", isThere, seconds);
        else Assert.False(Game.StepUntil(isThere, seconds), "He found a way");
    }

    [Theory]
    [InlineData(4, 12, true)]
    [InlineData(6, 10, false)]
    public void A_human_finds_his_way_around_walls(int start, int end, bool hasGap)
    {
        RunGame(16, ETileType.GroundForest);
        var walls = Column(8, 0, 15);
        if (hasGap) walls = [.. Column(8, 9, 15), .. Column(8, 0, 6), .. Column(6, 2, 13), .. Column(10, 2, 13)];
        foreach (var tile in walls) PlaceBuilding(EObjectType.WoodenWall, tile);
        Walk(new(start, 8), new(end, 8), speed: 2, seconds: hasGap ? 100 : 20, isReached: hasGap);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_human_walks_over_water_as_far_as_the_piers_go(bool isWhole)
    {
        RunGame(16, ETileType.Ocean);
        (int X, int Y)[] piers =
            [(4, 9), (5, 9), (6, 9), (7, 9), (7, 8), (7, 7), (8, 7), (9, 7), (10, 7), (10, 8), (10, 9), (11, 9), (12, 9), (13, 9), (14, 9)];
        foreach (var (x, y) in piers)
            if (isWhole || y > 7) PlaceBuilding(EObjectType.WoodenPier, new(x, y));
        Walk(new(4, 9), new(14, 9), speed: 10, seconds: 20, isReached: isWhole);
    }
}
