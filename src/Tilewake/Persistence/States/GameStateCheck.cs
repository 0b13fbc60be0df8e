using System.Runtime.InteropServices;
using Tilewake.World;

namespace Tilewake.Persistence;

/// <summary>
/// Checks a world that was read from a file, since a file can hold anything. Small faults are corrected; for others the whole world is
/// refused.
/// </summary>
public sealed class GameStateCheck(GameState state)
{
    const int LargestSide = 8192;

    // The game makes no larger garden beds, and one as large as the map would take far too long
    const int LargestBed = 32;

    // Leaves room for additions, so that a number can't overflow and become negative
    const int LargestNumber = 1_000_000_000;

    // A newer game has its new kinds at the end of an enum. A number much higher than the last kind can only come from a damaged file
    const int MostNewKinds = 1000;

    static readonly byte lastType = (byte)Enum.GetValues<ETileType>()[^1];

    // All ids except those of tiles. In older worlds an object may have the id of a tile: no harm, since no search covers both
    readonly HashSet<Uid> things = [];

    string? unknown;

    static void That(bool isTrue, string message)
    {
        if (!isTrue) throw new InvalidDataException("[GameState] " + message);
    }

    /// <summary>
    /// Refuses a kind that this game doesn't have. If everything else is whole, the world isn't damaged, but was written by a newer game.
    /// </summary>
    void Know<T>(T kind, string message) where T : struct, Enum
    {
        if (Enum.IsDefined(kind)) return;
        That(Convert.ToInt32(kind) is > 0 and var number && number <= Convert.ToInt32(Enum.GetValues<T>()[^1]) + MostNewKinds, message);
        unknown ??= message;
    }

    /// <exception cref="NewerFileException">The world is whole, but has kinds that only a newer game knows.</exception>
    public void Run()
    {
        CheckMap(state.MapState);
        state.WorldState.Deaths = Fit(state.WorldState.Deaths ?? 0);
        state.WorldState.Age = Fit(state.WorldState.Age ?? 0);
        foreach (var settlement in state.Settlements)
        {
            Identify(settlement.Uid, things);
            Know(settlement.Race, "A settlement has an unknown race");
            FitSettlement(settlement);
        }
        foreach (var effect in state.Effects)
        {
            Identify(effect.Uid, things);
            That(effect.EffectType != EEffectType.None, "An effect has no type");
            Know(effect.EffectType, "An effect has an unknown type");
            effect.NextTick = Fit(effect.NextTick);
        }
        foreach (var item in state.Items)
        {
            Identify(item.Uid, things);
            Know(item.ItemType, "An item has an unknown type");
            That(item.Amount >= 0, "An item has a negative amount");
        }
        CheckObjects(state.Plants, ObjectParametersDatabase.IsPlant);
        CheckObjects(state.Units, ObjectParametersDatabase.IsUnit);
        CheckObjects(state.Buildings, type => type.IsBuilding() || type.IsEnvironment());
        foreach (var unit in state.Units)
        {
            unit.Accuracy = Fit(unit.Accuracy);
            unit.Dodge = Fit(unit.Dodge);
            unit.Age = Fit(unit.Age);
            unit.Kills = Fit(unit.Kills);
            unit.Experience = Fit(unit.Experience);
            unit.Friends = Fit(unit.Friends);
        }
        LetGoOfTheLost();
        JoinStocks();
        if (unknown is not null) throw new NewerFileException("[GameState] " + unknown);
    }

    static int? Fit(int? count) => count is { } value ? Math.Clamp(value, 0, LargestNumber) : null;

    // NaN becomes null, since the game gives a new value to a thing that has none
    static float? Fit(float? value) => value is { } number && float.IsNaN(number) ? null : value;

    /// <summary>Removes references to things that aren't in the file because they were about to disappear during the save.</summary>
    void LetGoOfTheLost()
    {
        HashSet<Uid> settlements = [.. state.Settlements.Select(s => s.Uid)];
        HashSet<Uid> objects =
            [.. state.Plants.Select(p => p.Uid), .. state.Units.Select(u => u.Uid), .. state.Buildings.Select(b => b.Uid)];
        foreach (var thing in state.Units.Concat<ISettlementProperty>(state.Buildings))
            if (thing.Settlement is { } home && !settlements.Contains(home)) thing.Settlement = null;
        foreach (var settlement in state.Settlements)
            if (!objects.Contains(settlement.Leader)) settlement.Leader = Uid.Empty;
        state.Effects.RemoveAll(effect => effect.Owner is not { } owner || !objects.Contains(owner));
        state.Items.RemoveAll(item => item.Owner is not { } owner || !objects.Contains(owner) && !settlements.Contains(owner));
    }

    /// <summary>
    /// Joins all records of the same owner and type of item into one. Older versions saved carried goods as a second record of the
    /// settlement.
    /// </summary>
    void JoinStocks()
    {
        var stocks = new Dictionary<(Uid?, EItemType), ItemState>();
        state.Items.RemoveAll(item =>
        {
            if (stocks.TryAdd((item.Owner, item.ItemType), item)) return false;
            var stock = stocks[(item.Owner, item.ItemType)];
            stock.Amount = Math.Min(stock.Amount, LargestNumber) + Math.Min(item.Amount, LargestNumber);
            return true;
        });
        foreach (var stock in state.Items) stock.Amount = Math.Min(stock.Amount, LargestNumber);
    }

    /// <summary>Whether this game has all these types of tiles.</summary>
    public static bool AreKnown(ETileType[] types) =>
        !MemoryMarshal.AsBytes<ETileType>(types).ContainsAnyExceptInRange((byte)0, lastType);

    static void Identify(Uid uid, HashSet<Uid> others) =>
        That((int)uid > 0 && others.Add(uid), "An id is used twice, or is not above 0");

    void CheckObjects<T>(List<T> objects, Func<EObjectType, bool> isOfThisKind)
        where T : IUidProperty, IObjectTypeProperty, IPositionProperty, ILevelProperty
    {
        var map = state.MapState;
        // A unit just outside the map is moved back onto it
        var corner = new Vector2(map.Width - 1, map.Height - 1);
        foreach (var unit in objects.OfType<UnitState>())
            if (unit.Position is { } place && IsOnRim(place)) unit.Position = Vector2.Clamp(place, Vector2.Zero, corner);
        // All others without a place on the map are removed
        objects.RemoveAll(thing => thing.Position is not { } place || !IsNear(place) || IsOnRim(place));
        foreach (var thing in objects)
        {
            Identify(thing.Uid, things);
            That(isOfThisKind(thing.ObjectType), "An object has a wrong type for its list");
            Know(thing.ObjectType, "An object has an unknown type");
            if (thing.Level < 0) thing.Level = 0;
            if (thing is ISpriteIndexProperty { SpriteIndex: < 0 } picture) picture.SpriteIndex = null;
        }
    }

    void FitSettlement(SettlementState settlement)
    {
        settlement.Age = Fit(settlement.Age);
        settlement.Born = Fit(settlement.Born);
        settlement.Deaths = Fit(settlement.Deaths);
        if (settlement.CenterPosition is { } center && !IsOnMap(center)) settlement.CenterPosition = null;
        foreach (var way in settlement.Walkways ?? [])
            if (!Array.TrueForAll(way.PlannedWalkwayCells, IsOnMap))
                way.PlannedWalkwayCells = Array.FindAll(way.PlannedWalkwayCells, IsOnMap);
        settlement.GardenBed?.RemoveAll(bed => bed.Zone.width is <= 0 or > LargestBed || bed.Zone.height is <= 0 or > LargestBed
            || !IsOnMap(bed.Zone.min) || !IsOnMap(bed.Zone[bed.Zone.Points - 1]));
        foreach (var bed in settlement.GardenBed ?? []) bed.CurrentIndex = Math.Clamp(bed.CurrentIndex, 0, bed.Zone.Points);
    }

    void CheckMap(MapState map)
    {
        That(map.Width is > 0 and <= LargestSide && map.Height is > 0 and <= LargestSide && ((map.Width | map.Height) & 1) == 0,
            $"A map cannot be {map.Width} x {map.Height}");
        int tiles = map.Width * map.Height;
        That(map.Uids.Length == tiles && map.TileTypes.Length == tiles && map.SpriteIndexes.Length == tiles,
            "The map has more or fewer tiles than its size");
        That(map.NotSleeps.Length == Bits.GetArrayLength(tiles), "The list of awake tiles does not fit the map");
        That(map.PlacedOnTile.Values.Length == map.PlacedOnTile.Vectors.Length, "Occupants and their tiles do not match");
        CheckSparse(map.Burnts);
        CheckSparse(map.Fires);
        CheckSparse(map.Timeouts);
        foreach (ref int burnt in map.Burnts.Values.AsSpan()) burnt = Math.Clamp(burnt, 0, 100);
        That(!Array.Exists(map.Timeouts.Values, float.IsNaN), "The waiting time of a tile is not a number");
        foreach (var occupied in map.PlacedOnTile.Vectors) CheckPositions(occupied);
        if (!AreKnown(map.TileTypes)) unknown ??= "The map has an unknown type of tile";
        var uids = new HashSet<Uid>(tiles);
        foreach (var uid in map.Uids) Identify(uid, uids);
    }

    void CheckSparse<T>(MapComponents<T>.State values) where T : unmanaged, IEquatable<T>
    {
        That(values.Values.Length == values.Vectors.Length, "Values and their tiles do not match");
        CheckPositions(values.Vectors);
        That(values.Vectors.Distinct().Count() == values.Vectors.Length, "A tile has two values of a kind");
    }

    void CheckPositions(Vector2Short[] positions)
    {
        foreach (var p in positions) That(IsOnMap(p), "A tile lies outside the map");
    }

    // Whether the place is on the map, or at most one tile outside
    bool IsNear(Vector2 place) =>
        place.X >= -1 && place.Y >= -1 && place.X <= state.MapState.Width && place.Y <= state.MapState.Height;

    bool IsOnRim(Vector2 place) => IsNear(place) && !IsOnMap(place.RoundVector2Short());

    bool IsOnMap(Vector2Short p) => p.x >= 0 && p.y >= 0 && p.x < state.MapState.Width && p.y < state.MapState.Height;
}
