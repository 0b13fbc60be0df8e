using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.World;

public interface ITileDatabaseProvider
{
    TileLook GetTile(ETileType type, int index);

    /// <summary>One of the type's variants, the heavier ones more often.</summary>
    int GetRandomTileIndex(ETileType type);
}

public sealed class TileDatabaseProvider(ITileDatabase tiles, IRandomProvider random) : ITileDatabaseProvider
{
    public TileLook GetTile(ETileType type, int index) => new(tiles.GetLook(type), (byte)tiles.Get(type)[index].Mark);

    // Most types have only one variant and need no random number
    public int GetRandomTileIndex(ETileType type) =>
        tiles.Get(type) is { Count: > 1 } variants ? random.GetWeightedRandomIndex(variants) : 0;
}
