using System.Reflection;
using Autofac;

namespace Tilewake.Frame;

/// <summary>Initialises what a scope holds, once each, in the order that the classes ask for.</summary>
public sealed class ScopeStarter
{
    readonly HashSet<object> started = new(ReferenceEqualityComparer.Instance);

    public void Start(ILifetimeScope scope)
    {
        var waiting = scope.Resolve<IEnumerable<IInitializable>>().Where(started.Add);
        foreach (var item in waiting.OrderBy(i => i.GetType().GetCustomAttribute<ExecutionOrderAttribute>()?.Order ?? 0).ToArray()) item.Initialize();
    }

    /// <summary>Forgets what belonged to a scope that has ended.</summary>
    public void Forget(ILifetimeScope scope)
    {
        foreach (var item in scope.Resolve<IEnumerable<IInitializable>>().ToArray()) started.Remove(item);
    }
}
