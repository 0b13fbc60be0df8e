namespace Tilewake.Tests.Frame;

public sealed class EcsGameSystemsTests
{
    [Fact]
    public void Every_system_has_its_one_place_in_the_order()
    {
        Assert.Equal(EcsGameSystems.All.Distinct(), EcsGameSystems.All);
        Assert.Equal(EcsGameSystems.Systems.Keys.Order(), EcsGameSystems.All.Order());
    }
}
