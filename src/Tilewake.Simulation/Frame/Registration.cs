using System.Collections.Concurrent;
using System.Reflection;
using Autofac;
using Autofac.Builder;
using Plain = Autofac.Builder.ConcreteReflectionActivatorData;

namespace Tilewake.Frame;

/// <summary>Short forms for binding the services of the game (dependency injection).</summary>
public static class Registration
{
    /// <summary>One instance, found by its class and by every interface it has.</summary>
    public static IRegistrationBuilder<T, Plain, SingleRegistrationStyle> Single<T>(this ContainerBuilder builder) where T : notnull =>
        builder.RegisterType<T>().AsSelf().AsImplementedInterfaces().SingleInstance();

    // Cached, since a process may start many games, as the tests do
    static readonly ConcurrentDictionary<Assembly, Type[]> classes = new();

    static Type[] ClassesOf(Assembly assembly) => classes.GetOrAdd(assembly, static assembly => [.. assembly.GetTypes().Where(type =>
        type is { IsClass: true, IsAbstract: false, IsGenericType: false })]);

    public static IEnumerable<Type> ClassesOf<TContract>() =>
        ClassesOf(typeof(TContract).Assembly).Where(type => type.IsAssignableTo(typeof(TContract)));

    /// <summary>Binds every class that implements a contract in the same project, so that a new one needs no line of its own.</summary>
    public static void AllOf<TContract>(this ContainerBuilder builder) where TContract : notnull
    {
        foreach (var type in ClassesOf<TContract>()) builder.RegisterType(type).As<TContract>().SingleInstance();
    }

    /// <summary>A new instance each time that one is resolved.</summary>
    public static void Transient<T>(this ContainerBuilder builder) where T : notnull =>
        builder.RegisterType<T>().AsSelf().AsImplementedInterfaces();

    /// <summary>
    /// Returns a function that creates instances. What their constructor needs is resolved only once, so thousands of them cost little.
    /// </summary>
    public static Func<T> Maker<T>(this ILifetimeScope scope)
    {
        var constructor = typeof(T).GetConstructors().Single();
        var create = ConstructorInvoker.Create(constructor);
        object?[]? parts = null;
        return () => (T)create.Invoke((parts ??= [.. constructor.GetParameters().Select(p => scope.Resolve(p.ParameterType))]).AsSpan());
    }
}
