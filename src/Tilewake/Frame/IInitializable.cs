namespace Tilewake.Frame;

/// <summary>Is initialised once when its scope starts, in the order of <see cref="ExecutionOrderAttribute"/>, then of registration.</summary>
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
