/*
 * Holds the state of the tile map, with a component object for each kind of value, addressed by
 * tile position. One of the two Initialize methods must run before a component is used, as they
 * are null until then and again after Reset. MapEntity looks the components up here at each call,
 * so a handle follows the set that is present. ClearEventGroups empties the records of changes and
 * leaves the values alone.
 */
using Tilewake.Frame;

namespace Tilewake.World;

public sealed class Map(ITimeProvider timeProvider) : IMap, IResetable
{
    /// <summary>
    /// True only after a start from a saved state; a new empty map and a reset leave it false.
    /// </summary>
    public bool IsLoaded { get; private set; }
    public RectPoints RectPoints { get; private set; }
    public Rect Rect { get; private set; }

    public MapMandatoryComponents<Uid> Uids { get; private set; } = null!;
    public MapTileTypeComponents TileTypes { get; private set; } = null!;
    public MapIndexedComponents<Uid> PlacedOnTile { get; private set; } = null!;
    public MapComponents<int> Burnts { get; private set; } = null!;
    public MapComponents<int> Fires { get; private set; } = null!;
    public MapComponents<float> Timeouts { get; private set; } = null!;
    public MapFlagComponents NotSleeps { get; private set; } = null!;
    public IntComponents SpriteIndexes { get; private set; } = null!;

    public void Initialize(int width, int height)
    {
        CheckSize(width, height, nameof(Map));
        Uids = new(width, height);
        TileTypes = new(width, height);
        PlacedOnTile = new(width, height);
        Burnts = new(width, height);
        Fires = new(width, height);
        Timeouts = new(width, height);
        NotSleeps = new(width, height);
        SpriteIndexes = new(width, height);
        SetSize(width, height);
        IsLoaded = false;
    }

    public void Initialize(MapState state)
    {
        int width = state.Width, height = state.Height;
        CheckSize(width, height, nameof(Map));
        Uids = new(width, height, state.Uids);
        // The map keeps this very array, as it does that of the identities, so later changes of
        // tile types also show in the given state.
        TileTypes = new(width, state.TileTypes);
        PlacedOnTile = new(width, height, state.PlacedOnTile);
        Burnts = new(width, height, state.Burnts);
        Fires = new(width, height, state.Fires);
        // Seconds left become points in time: with the clock at 2, a saved 3 becomes 5, if the
        // upper limit is at least 3.
        Timeouts = new(width, height, FromRemaining(state.Timeouts));
        NotSleeps = new(width, height, state.NotSleeps);
        SpriteIndexes = new(width, state.SpriteIndexes);
        SetSize(width, height);
        IsLoaded = true;
    }

    // A save holds the seconds that are left: the clock of the next run starts at 0
    MapComponents<float>.State FromRemaining(MapComponents<float>.State saved) =>
        saved with
        {
            Values = Array.ConvertAll(saved.Values, left => timeProvider.Time + Math.Clamp(left, 0, ConstantValues.Tiles.LAVA_COOLING_TIME))
        };

    void SetSize(int width, int height)
    {
        RectPoints = new(0, 0, width, height);
        Rect = new(0, 0, width, height);
    }

    public static void CheckSize(int width, int height, string who)
    {
        // The lowest bit of the OR is set when either size is odd: 4 | 7 is 7 and throws, 4 | 6 is
        // 6 and passes.
        if (((width | height) & 1) != 0)
            throw new InvalidOperationException($"[{who}] Map width:{width} and height:{height} must be divisible by two");
    }

    public void ClearEventGroups()
    {
        // PlacedOnTile and NotSleeps keep no record of changes, so they have nothing to clear.
        TileTypes.ClearEvents();
        Burnts.ClearEvents();
        Fires.ClearEvents();
        Timeouts.ClearEvents();
    }

    public MapEntity GetEntityWithUid(Uid uid) => Uids.GetByValue(uid) is { } tile ? new(tile, this) : MapEntity.Empty;

    public void Reset()
    {
        IsLoaded = false;
        Uids = null!;
        TileTypes = null!;
        PlacedOnTile = null!;
        Burnts = null!;
        Fires = null!;
        Timeouts = null!;
        NotSleeps = null!;
        SpriteIndexes = null!;
        // Until the next world is there, every position is off the map
        SetSize(0, 0);
    }
}
