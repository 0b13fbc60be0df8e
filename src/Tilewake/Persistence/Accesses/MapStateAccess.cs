using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Persistence;

/// <summary>
/// Saves and restores the land. It is copied directly from the arrays of the map, in the order of <see cref="MapState"/>.
/// </summary>
public sealed class MapStateAccess(IMap map, ITimeProvider timeProvider, ITileDatabase tiles) : IAccess<MapState>
{
    int[] awake = [];

    public void WriteState(ByteWriter writer)
    {
        writer.Write((int)map.RectPoints.width);
        writer.Write((int)map.RectPoints.height);
        writer.Write(map.Uids.Values);
        writer.Write<ETileType>(map.TileTypes.ValueArray);
        map.PlacedOnTile.Write(writer);
        map.Burnts.Write(writer);
        map.Fires.Write(writer);
        WriteTimeouts(writer);
        int words = Bits.GetArrayLength(map.RectPoints.Points);
        if (awake.Length != words) awake = new int[words];
        map.NotSleeps.CopyTo(awake);
        writer.Write<int>(awake);
        writer.Write(map.SpriteIndexes.Values);
    }

    void WriteTimeouts(ByteWriter writer)
    {
        var waiting = map.Timeouts.GetGroupCollection().Span;
        writer.Write(waiting.Length);
        foreach (var tile in waiting) writer.Write(Math.Max(0, map.Timeouts.Get(tile) - timeProvider.Time));
        writer.Write(waiting);
    }

    public void ReadState(MapState state)
    {
        // An older game version may have had more sprites for a tile
        for (int i = 0; i < state.TileTypes.Length; i++)
            if ((uint)state.SpriteIndexes[i] >= tiles.Get(state.TileTypes[i]).Count) state.SpriteIndexes[i] = 0;
        map.Initialize(state);
    }
}
