/*
 * Checks how SettlementGridService turns a building's table entry into a zone and answers
 * questions of area, distance and building room from it; the constructor adds the one house afresh
 * for each test case.
 */
namespace Tilewake.Tests.Settlements;

/// <summary>
/// A house of 3 x 3 tiles at (10, 20). It reserves one tile around it, and adds 3 tiles left and right and 2 above and below to the
/// settlement.
/// </summary>
public sealed class SettlementGridTests
{
    const EObjectType House = EObjectType.HumanHut;

    static readonly BuildingTable table = new([new(House, "", [-1, -1, 3, 3], [new(0, [])], OccupiedArea: [1, 1], SettlementArea: [3, 2])]);

    readonly SettlementGridService grids = new(table, table, new LoomRandomProvider(1));
    readonly GridComponent grid = new() { Value = [] };

    public SettlementGridTests() => grids.AddBuildingToGrid(grid, House, new(10, 20));

    [Fact]
    public void A_building_keeps_its_zone_until_it_goes()
    {
        // The house covers x 9 to 11 and y 19 to 21. One tile more on each side gives (8, 18, 5,
        // 5); 3 and 2 more give (6, 17, 9, 7), so the area is 9 * 7 = 63.
        Assert.Equal(new BuildingZone(new(8, 18, 5, 5), new(6, 17, 9, 7), new(10, 20)), Assert.Single(grid.Value));
        Assert.Equal(63, grids.GetArea(grid));
        grids.RemoveBuildingFromGrid(grid, new(10, 20));
        Assert.Null(grids.GetRandomPoint(grid));
        Assert.False(grids.TryGetRandomPointForBuilding(grid, House, out var nowhere));
        Assert.Equal(Vector2Short.zero, nowhere);
        Assert.Equal(float.MaxValue, grids.GetClosestSqrDistance(grid, new(10, 20)));
    }

    /// <summary>
    /// The ground spans x 6 to 14 and y 17 to 23, so (15, 24) is one tile off on both axes: 1 + 1 =
    /// 2.
    /// </summary>
    [Theory]
    [InlineData(14, 23, 0)]
    [InlineData(16, 20, 4)]
    [InlineData(15, 24, 2)]
    public void Its_ground_ends_with_its_last_tile(int x, int y, float distance)
    {
        Assert.Equal(distance, grids.GetClosestSqrDistance(grid, new(x, y)));
        Assert.Equal(distance == 0, grids.IsInside(grid, new(x, y)));
    }

    [Fact]
    public void Neighbours_may_share_their_outermost_tiles_only()
    {
        // At x 13 the new house covers 12 to 14, beside the old one's 9 to 11. At x 12 both would
        // cover 11.
        Assert.True(grids.CanBuildInSettlement(grid, House, new(13, 20)));
        Assert.False(grids.CanBuildInSettlement(grid, House, new(12, 20)));
        Assert.True(grids.CanBuildInSettlement(grid, EObjectType.WoodenWall, new(10, 20)));
    }
}
