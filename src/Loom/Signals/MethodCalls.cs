using System.Reflection;

namespace Loom.Signals;

/// <summary>
/// The build writes a class for this interface that hands on every call to the real thing and tells a notifier of it, before and after:
/// for an <c>IBank</c> that is <c>Proxies.BankProxy</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Interface, Inherited = false)]
public sealed class ProxyAttribute : Attribute;

public interface IMethodMessage
{
    MethodInfo MethodInfo { get; }
    object?[] Args { get; }
}

public interface IReturnMessage : IMethodMessage
{
    /// <summary>Null for a method that returns nothing.</summary>
    object? ReturnValue { get; }
}

public interface INotifier
{
    void Before(IMethodMessage message);
    void After(IReturnMessage message);
}

public sealed record MethodMessage(MethodInfo MethodInfo, object?[] Args) : IMethodMessage
{
    /// <param name="parameters">The types of the parameters; null fits every type.</param>
    public static MethodInfo Find(Type type, string name, int typeParameters, params Type?[] parameters) =>
        type.GetMethods().First(method => method.Name == name && method.GetGenericArguments().Length == typeParameters
            && Takes(method.GetParameters(), parameters));

    static bool Takes(ParameterInfo[] found, Type?[] wanted) => found.Length == wanted.Length
        && found.Zip(wanted).All(pair => pair.Second is null || pair.First.ParameterType == pair.Second);
}

public sealed record ReturnMessage(MethodInfo MethodInfo, object?[] Args, object? ReturnValue) : IReturnMessage;

/// <summary>Fired before each call, but only a test subscribes to it.</summary>
public sealed record SignalMethodBefore(IMethodMessage MethodMessage);

public sealed record SignalMethodAfter(IReturnMessage ReturnMessage);

/// <summary>Fires the calls as signals on the bus.</summary>
public sealed class ProxyNotifier(SignalBus signalBus) : INotifier
{
    public void Before(IMethodMessage message) => signalBus.Fire(new SignalMethodBefore(message));
    public void After(IReturnMessage message) => signalBus.Fire(new SignalMethodAfter(message));
}
