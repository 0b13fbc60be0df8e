/*
 * Wraps an int so that a technology can't be passed as another number by accident; both
 * conversions need a cast.
 */
namespace Tilewake.Persistence;

/// <summary>Names a technology; 0 stands for none.</summary>
public readonly record struct TechnologyId(int value)
{
    public static readonly TechnologyId Empty = default;

    public static explicit operator TechnologyId(int value) => new(value);
    public static explicit operator int(TechnologyId id) => id.value;

    public override string ToString() => $"TechnologyId #{value}";
}
