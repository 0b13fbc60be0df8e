/*
 * Gathers the map, the world's own numbers and one list for each kind of thing into the record
 * that GameStateByteConverter reads. The private setters keep the lists from being exchanged, but
 * GameStateCheck still removes entries within them.
 */
using Tilewake.World;

namespace Tilewake.Persistence;

/// <summary>A whole world as it lies in a file. Two are equal when they hold the same things, in whatever order.</summary>
[ByteDataContext("GameState")]
public sealed partial record GameState : IByteConvertable
{
    [ByteDataIndex(0)] public MapState MapState { get; private set; } = new();
    [ByteDataIndex(1)] public WorldState WorldState { get; private set; } = new();
    [ByteDataIndex(2)] public List<SettlementState> Settlements { get; private set; } = [];
    [ByteDataIndex(3)] public List<EffectState> Effects { get; private set; } = [];
    [ByteDataIndex(4)] public List<ItemState> Items { get; private set; } = [];
    [ByteDataIndex(5)] public List<PlantState> Plants { get; private set; } = [];
    [ByteDataIndex(6)] public List<UnitState> Units { get; private set; } = [];
    [ByteDataIndex(7)] public List<BuildingState> Buildings { get; private set; } = [];

    public bool Equals(GameState? other) => other is not null && MapState == other.MapState && WorldState == other.WorldState
        && AreSame(Settlements, other.Settlements) && AreSame(Effects, other.Effects) && AreSame(Items, other.Items)
        && AreSame(Plants, other.Plants) && AreSame(Units, other.Units) && AreSame(Buildings, other.Buildings);

    /// <summary>
    /// Sorts copies by id, so lists with the ids 7, 3 and 3, 7 match. Each pair is then compared by
    /// the Equals of its own record, with the deviations it allows; lists of different lengths
    /// never match.
    /// </summary>
    static bool AreSame<T>(List<T> a, List<T> b) where T : IUidProperty =>
        a.OrderBy(thing => (int)thing.Uid).SequenceEqual(b.OrderBy(thing => (int)thing.Uid));

    public override int GetHashCode() => MapState.GetHashCode();
}
