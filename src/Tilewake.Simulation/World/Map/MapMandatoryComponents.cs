namespace Tilewake.World;

/// <summary>Identities: every tile has one, no two share it.</summary>
public sealed class MapMandatoryComponents<T> where T : unmanaged, IEquatable<T>
{
    readonly int width;
    readonly T[] values;
    readonly Dictionary<T, Vector2Short> tileOf;

    public MapMandatoryComponents(int width, int height) =>
        (this.width, values, tileOf) = (width, new T[width * height], new(width * height));

    public MapMandatoryComponents(int width, int height, T[] values)
    {
        (this.width, this.values, tileOf) = (width, values, new(width * height));
        for (int i = 0; i < values.Length; i++) tileOf.Add(values[i], new Vector2Short(i % width, i / width));
    }

    public void Set(Vector2Short vector, T value)
    {
        tileOf.Add(value, vector);
        values[vector.x + vector.y * width] = value;
    }

    public T Get(Vector2Short vector) => values[vector.x + vector.y * width];
    public Vector2Short? GetByValue(T value) => tileOf.TryGetValue(value, out var tile) ? tile : null;
    public ReadOnlySpan<T> Values => values;
    public T[] GetState() => [.. values];
}
