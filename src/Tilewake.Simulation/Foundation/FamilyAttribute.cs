namespace Tilewake.Foundation;

/// <summary>
/// Each member of an enumeration has exactly one class that implements this interface. A missing or a second one is a compile error.
/// </summary>
[AttributeUsage(AttributeTargets.Interface)]
public sealed class FamilyAttribute(Type enumeration) : Attribute
{
    public Type Enumeration => enumeration;
}
