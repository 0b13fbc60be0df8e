namespace Tilewake.World;

/// <summary>Holds the state of every tile.</summary>
public interface IMap
{
    /// <summary>True when the world was read from a save.</summary>
    bool IsLoaded { get; }

    RectPoints RectPoints { get; }
    Rect Rect { get; }

    MapMandatoryComponents<Uid> Uids { get; }
    MapTileTypeComponents TileTypes { get; }

    /// <summary>The building or plant on a tile.</summary>
    MapIndexedComponents<Uid> PlacedOnTile { get; }

    MapComponents<int> Burnts { get; }
    MapComponents<int> Fires { get; }

    /// <summary>For tiles that wait, such as cooling lava: the game time at which the wait is over.</summary>
    MapComponents<float> Timeouts { get; }

    /// <summary>The awake tiles: spreading systems visit no others.</summary>
    MapFlagComponents NotSleeps { get; }

    IntComponents SpriteIndexes { get; }

    void Initialize(int width, int height);
    void Initialize(MapState state);

    /// <summary>Forgets the changes of the frame.</summary>
    void ClearEventGroups();

    MapEntity GetEntityWithUid(Uid uid);
}
