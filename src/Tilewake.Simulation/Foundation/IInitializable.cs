namespace Tilewake.Foundation;

/// <summary>
/// For services that begin to work as soon as their scope of dependency injection starts. The lowest
/// <see cref="ExecutionOrderAttribute"/> comes first, and equal ones in the order in which they were registered.
/// </summary>
public interface IInitializable
{
    void Initialize();
}

/// <summary>Lower orders are initialised first; without the attribute it is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ExecutionOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
