namespace Tilewake.Persistence;

/// <summary>Makes a world out of the bytes of its file.</summary>
public static class GameStateByteConverter
{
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
}
