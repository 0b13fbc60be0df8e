namespace Tilewake.Foundation;

/// <summary>Is initialised once when its scope starts, by <see cref="ExecutionOrderAttribute"/>, then in the order of binding.</summary>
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
