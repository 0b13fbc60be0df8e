/*
 * Compares EcsGameSystems.Order with the concrete systems that reflection finds in two assemblies,
 * so that a system missing from the list fails the test by name instead of silently never running.
 */
namespace Tilewake.Tests.Frame;

public sealed class EcsGameSystemsTests
{
    [Fact]
    public void Every_system_has_its_one_place_in_the_order()
    {
        Assert.Equal(EcsGameSystems.Order.Distinct(), EcsGameSystems.Order);
        // The two types only serve to reach their assemblies.
        var written = new[] { typeof(EcsGameSystems), typeof(SimulationInstaller) }
            .SelectMany(floor => floor.Assembly.GetTypes()).Where(IsWrittenSystem).ToArray();
        string forgotten = string.Join(", ", written.Except(EcsGameSystems.Order).Select(type => type.Name));
        Assert.True(forgotten == "",
            $"{forgotten} would never run. Add it to src/Tilewake/Wiring/EcsGameSystems.cs, at the place in the frame where it should"
                + " run.");
        // With no duplicates and nothing forgotten, equal counts also rule out a listed type that
        // IsWrittenSystem would reject.
        Assert.Equal(written.Length, EcsGameSystems.Order.Count);
    }

    // Generated systems are left out: they run in groups of their own
    static bool IsWrittenSystem(Type type) =>
        type is { IsAbstract: false, IsGenericTypeDefinition: false }
        && type.IsAssignableTo(typeof(ISystem)) && !type.IsAssignableTo(typeof(Feature))
        && !(type.BaseType is { IsGenericType: true } parent && parent.GetGenericTypeDefinition() == typeof(EventSystem<>));
}
