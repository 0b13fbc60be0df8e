using System.Runtime.CompilerServices;

namespace Tilewake.World;

/// <summary>Identities: every tile has one, no two share it.</summary>
public sealed class MapMandatoryComponents<T> where T : unmanaged, IEquatable<T>
{
    readonly int width;
    readonly T[] values;

    // Identities usually count up from tile to tile, so the first one is enough to find a tile. Only the exceptions are kept here
    readonly Dictionary<T, int> others = [];
    int? first;

    public MapMandatoryComponents(int width, int height)
    {
        this.width = width;
        values = new T[width * height];
    }

    public MapMandatoryComponents(int width, int height, T[] values)
    {
        this.width = width;
        this.values = values;
        for (int i = 0; i < values.Length; i++) Register(i, values[i]);
    }

    static int NumberOf(T value) => Unsafe.BitCast<T, int>(value);

    void Register(int tile, T value)
    {
        first ??= NumberOf(value) - tile;
        if (NumberOf(value) != first + tile) others.Add(value, tile);
    }

    public void Set(Vector2Short vector, T value)
    {
        int tile = vector.x + vector.y * width;
        Register(tile, value);
        values[tile] = value;
    }

    public T Get(Vector2Short vector) => values[vector.x + vector.y * width];

    public Vector2Short? GetByValue(T value)
    {
        int tile = NumberOf(value) - first ?? -1;
        bool isInRow = (uint)tile < (uint)values.Length && values[tile].Equals(value);
        return isInRow || others.TryGetValue(value, out tile) ? new Vector2Short(tile % width, tile / width) : null;
    }

    public ReadOnlySpan<T> Values => values;
    public T[] GetState() => [.. values];
}
