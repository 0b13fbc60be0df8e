/*
 * Checks that SystemOrder.All has no duplicates and holds exactly the keys of
 * EcsInstaller.Systems.
 */
namespace Tilewake.Tests.Frame;

public sealed class SystemOrderTests
{
    [Fact]
    public void Every_system_has_its_one_place_in_the_order()
    {
        Assert.Equal(SystemOrder.All.Distinct(), SystemOrder.All);
        Assert.Equal(EcsInstaller.Systems.Keys.Order(), SystemOrder.All.Order());
    }
}
