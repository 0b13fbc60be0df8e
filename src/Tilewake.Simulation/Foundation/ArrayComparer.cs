namespace Tilewake.Foundation;

/// <summary>Arrays are equal when their items are, in order.</summary>
public sealed class ArrayComparer<T> : IEqualityComparer<T[]>
{
    public static readonly ArrayComparer<T> Instance = new();

    public bool Equals(T[]? x, T[]? y) => ReferenceEquals(x, y) || x is not null && y is not null && x.AsSpan().SequenceEqual(y);
    public int GetHashCode(T[] array) => array.Length;
}
