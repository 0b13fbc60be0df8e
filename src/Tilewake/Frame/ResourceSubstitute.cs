namespace Tilewake.Frame;

/// <summary>
/// What a contract gives instead of the game's own service or table. It is empty in the running game; tests and scenarios fill it before
/// they start one, and clear it afterwards.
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
}
