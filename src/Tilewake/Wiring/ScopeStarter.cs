using System.Reflection;
using Autofac;

namespace Tilewake.Wiring;

public static class ScopeStarter
{
    /// <summary>Initialises the objects of a scope in the order of their ExecutionOrder attributes.</summary>
    /// <param name="begun">The objects that the parent scope has already initialised.</param>
    /// <returns>All objects that are initialised now.</returns>
    public static IReadOnlyCollection<IInitializable> Start(this ILifetimeScope scope, IReadOnlyCollection<IInitializable> begun)
    {
        var all = scope.Resolve<IEnumerable<IInitializable>>().Distinct().ToArray();
        foreach (var item in all.Except(begun).OrderBy(OrderOf).ToArray()) item.Initialize();
        return all;
    }

    static int OrderOf(IInitializable item) => item.GetType().GetCustomAttribute<ExecutionOrderAttribute>()?.Order ?? 0;
}
