/*
 * Checks that one fish place is on deep ocean, that it doesn't count as a building, and that one
 * is there after Finger was used.
 */
namespace Tilewake.Scenarios;

/// <summary>Fish places appear on open water.</summary>
public sealed class FishPlaceTest : AGameTest
{
    [Fact]
    public void FishPlaceGenerationTest()
    {
        RunGame(32, ETileType.DeepOcean);
        HasGameEntityType(EObjectType.FishPlace, 1, 1);
        Assert.Equal(0, Get<WorldContext>().infoEntity!.buildings.Value);
        Take(EToolType.Finger);
        SelectBrush("rect", 3);
        UseTool(MapCenter);
        Wait(5);
        HasGameEntityType(EObjectType.FishPlace, 1, 10);
    }
}
