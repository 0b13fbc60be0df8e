namespace Tilewake.World;

/// <summary>A flag for each tile, and the list of those that have it.</summary>
public sealed class MapFlagComponents
{
    readonly int width, height;
    readonly TileSet group;

    public MapFlagComponents(int width, int height)
    {
        this.width = width;
        this.height = height;
        group = new(width);
    }

    /// <param name="words">Flag i is bit i mod 32 of word i / 32.</param>
    public MapFlagComponents(int width, int height, int[] words) : this(width, height)
    {
        var bits = new Bits(words);
        for (int i = 0; i < width * height; i++)
            if (bits.Get(i)) group.Add(new Vector2Short(i % width, i / width));
    }

    public TileSet Group => group;
    public bool Has(Vector2Short vector) => group.Contains(vector);
    public void Set(Vector2Short vector) => group.Add(vector);
    public void Remove(Vector2Short vector) => group.Remove(vector);

    public int[] GetState()
    {
        var words = new int[Bits.GetArrayLength(width * height)];
        CopyTo(words);
        return words;
    }

    public void CopyTo(int[] words)
    {
        Array.Clear(words);
        foreach (var tile in group.Span)
        {
            int i = tile.x + tile.y * width;
            words[i >> 5] |= 1 << i;
        }
    }
}
