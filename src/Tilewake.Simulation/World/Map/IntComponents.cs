/*
 * Keeps one int per tile in a flat array, row by row: on a map 10 wide, tile (3, 2) is at 3 + 2 *
 * 10 = 23.
 */
namespace Tilewake.World;

/// <summary>A plain number for each tile.</summary>
public sealed class IntComponents(int width, int[] values)
{
    public IntComponents(int width, int height) : this(width, new int[width * height]) { }

    public int Get(Vector2Short vector) => values[vector.x + vector.y * width];
    public void Replace(Vector2Short vector, int value) => values[vector.x + vector.y * width] = value;
    public ReadOnlySpan<int> Values => values;
    /// <summary>
    /// Returns a copy, so later changes to the tiles do not reach it, whereas Values shows the live
    /// array.
    /// </summary>
    public int[] GetState() => [.. values];
}
