using Autofac;

namespace Tilewake.Frame;

/// <summary>
/// Replaces services and tables of the game. It is empty in the running game; tests and scenarios fill it before they start a game, and
/// clear it afterwards.
/// </summary>
public static class ResourceSubstitute
{
    static readonly Dictionary<Type, Type> types = [];
    static readonly Dictionary<Type, object> instances = [];

    public static void AddSubstitute<TContract, TClass>() where TClass : class, TContract => types.Add(typeof(TContract), typeof(TClass));
    public static void AddSubstitute<TContract>(TContract instance) where TContract : class => instances.Add(typeof(TContract), instance);
    public static void ReplaceSubstitute<TContract, TClass>() where TClass : class, TContract => types[typeof(TContract)] = typeof(TClass);
    public static void ReplaceSubstitute<TContract>(TContract instance) where TContract : class => instances[typeof(TContract)] = instance;
    public static bool RemoveSubstitute<TContract>() => types.Remove(typeof(TContract)) | instances.Remove(typeof(TContract));

    public static void Clear()
    {
        instances.Clear();
        types.Clear();
    }

    public static Type? GetSubstituteType(Type contract) => types.GetValueOrDefault(contract);
    public static object? GetSubstituteData(Type contract) => instances.GetValueOrDefault(contract);

    /// <summary>Binds a service to every interface it has. A substitute class comes before a substitute instance.</summary>
    public static void BindSubstituteInterfacesTo<TContract, TClass>(this ContainerBuilder builder)
        where TContract : class where TClass : class, TContract
    {
        if (GetSubstituteType(typeof(TContract)) is { } type)
            builder.RegisterType(type).AsSelf().AsImplementedInterfaces().SingleInstance();
        else if (GetSubstituteData(typeof(TContract)) is { } data)
            builder.RegisterInstance(data).As(data.GetType()).As(data.GetType().GetInterfaces()).ExternallyOwned();
        else
            builder.Single<TClass>();
    }

    /// <summary>Binds a table or setting to this one contract. Only an instance can replace it.</summary>
    public static void BindFromSubstitute<TContract>(this ContainerBuilder builder, TContract instance) where TContract : class =>
        builder.RegisterInstance((TContract?)GetSubstituteData(typeof(TContract)) ?? instance).As<TContract>().ExternallyOwned();

    /// <summary>Binds each object to its own class.</summary>
    public static void BindFromSubstitutions(this ContainerBuilder builder, params ReadOnlySpan<object> instances)
    {
        foreach (object instance in instances)
            builder.RegisterInstance(GetSubstituteData(instance.GetType()) ?? instance).As(instance.GetType());
    }
}
