namespace Tilewake.Persistence;

/// <summary>Makes a world out of the bytes of its file.</summary>
public static class GameStateByteConverter
{
    // For some days in December 2026, builds of version 1.5.0 wrote this number at the start of a world, and behind each village the time
    // of its last raid, or none
    const int Mark = -2;

    /// <summary>Reads a world and checks it, so that it is safe to load.</summary>
    public static GameState FromBytes(byte[] bytes)
    {
        var reader = new ByteReader(bytes);
        GameState state;
        try { state = reader.Read<GameState>(); }
        catch (IndexOutOfRangeException e) { throw new InvalidDataException("[GameState] The file ends too early", e); }
        if (reader.Left > 0) throw new InvalidDataException($"[GameState] {reader.Left} bytes are left over");
        new GameStateCheck(state).Run();
        return state;
    }

    /// <summary>
    /// Removes what only marked worlds have. All others stay as they are. A world loses its mark when it is saved again, so this can go when
    /// nobody has a world any more that was last saved by one of those builds.
    /// </summary>
    public static byte[] WithoutMark(byte[] bytes)
    {
        var reader = new ByteReader(bytes);
        if (bytes.Length < sizeof(int) || reader.ReadInt32() != Mark) return bytes;
        var writer = new ByteWriter(new byte[bytes.Length]);
        GameStateLayouts.MapStateByteData_v_1_3_0.Transfer(writer, reader);
        GameStateLayouts.WorldStateByteData_v_1_3_0.Transfer(writer, reader);
        int villages = reader.ReadCount(1);
        writer.Write(villages);
        for (int i = 0; i < villages; i++)
        {
            GameStateLayouts.SettlementStateByteData_v_1_5_0.Transfer(writer, reader);
            reader.SkipNullable<int>();
        }
        writer.WriteBytes(bytes.AsSpan(reader.Position));
        return writer.ToArray();
    }
}
