namespace Tilewake.Persistence;

/// <summary>Saves a part of the running world as bytes, and restores it from a record.</summary>
public interface IAccess<in T>
{
    /// <summary>
    /// Writes the present state. Only this part of a save makes the game wait. It must change nothing in the world, since other parts are
    /// read at the same time.
    /// </summary>
    void WriteState(ByteWriter writer);

    /// <summary>Restores the part in a world that doesn't have it yet.</summary>
    void ReadState(T state);
}

/// <summary>The whole world. It is written in the order of the fields of <see cref="GameState"/>.</summary>
public sealed class GameStateAccess(MapStateAccess map, WorldStateEntityAccess info, SettlementStateEntityAccess settlements,
    EffectStateEntityAccess effects, ItemStateEntityAccess items, PlantStateEntityAccess plants, UnitStateEntityAccess units,
    BuildingStateEntityAccess buildings)
    : IAccess<GameState>
{
    readonly ByteWriter unitBytes = new(new byte[1 << 17]);

    public void WriteState(ByteWriter writer)
    {
        unitBytes.SeekZero();
        // The units take as long as all the rest, so a second core writes them meanwhile
        Parallel.Invoke(() => WriteUntilUnits(writer), () => units.WriteState(unitBytes));
        writer.WriteBytes(unitBytes.Written.Span);
        buildings.WriteState(writer);
    }

    void WriteUntilUnits(ByteWriter writer)
    {
        map.WriteState(writer);
        info.WriteState(writer);
        settlements.WriteState(writer);
        effects.WriteState(writer);
        items.WriteState(writer);
        plants.WriteState(writer);
    }

    public void ReadState(GameState state)
    {
        FreeTiles(state);
        map.ReadState(state.MapState);
        info.ReadState(state.WorldState);
        settlements.ReadState(state.Settlements);
        units.ReadState(state.Units);
        plants.ReadState(state.Plants);
        buildings.ReadState(state.Buildings);
        items.ReadState(state.Items);
        effects.ReadState(state.Effects);

        IEnumerable<IUidProperty> things =
            [.. state.Settlements, .. state.Effects, .. state.Items, .. state.Plants, .. state.Units, .. state.Buildings];
        UidGenerator.Continue([.. things.Select(t => (int)t.Uid), .. state.MapState.Uids.Select(uid => (int)uid)]);
    }

    // If the plant or building on a tile isn't in the file, the tile is free
    static void FreeTiles(GameState state)
    {
        var land = state.MapState;
        var standing = new HashSet<Uid>([.. state.Plants.Select(p => p.Uid), .. state.Buildings.Select(b => b.Uid)]);
        int[] kept = [.. Enumerable.Range(0, land.PlacedOnTile.Values.Length).Where(i => standing.Contains(land.PlacedOnTile.Values[i]))];
        land.PlacedOnTile = new([.. kept.Select(i => land.PlacedOnTile.Values[i])], [.. kept.Select(i => land.PlacedOnTile.Vectors[i])]);
    }
}
