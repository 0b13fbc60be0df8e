using System.Reflection;
using Autofac;

namespace Tilewake.Wiring;

public static class ScopeStarter
{
    /// <summary>Initialises what a scope holds, in the order that the classes ask for.</summary>
    /// <param name="begun">What its parent holds and has initialised.</param>
    /// <returns>All that is initialised now.</returns>
    public static IReadOnlyCollection<IInitializable> Start(this ILifetimeScope scope, IReadOnlyCollection<IInitializable> begun)
    {
        var all = scope.Resolve<IEnumerable<IInitializable>>().Distinct().ToArray();
        foreach (var item in all.Except(begun).OrderBy(OrderOf).ToArray()) item.Initialize();
        return all;
    }

    static int OrderOf(IInitializable item) => item.GetType().GetCustomAttribute<ExecutionOrderAttribute>()?.Order ?? 0;
}
