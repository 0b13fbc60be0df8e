using Serilog;

namespace Tilewake.Persistence;

/// <summary>How a world came out of its file.</summary>
public enum EWorldSource { Main, Backup, None }

/// <summary>Finds the file of each slot. The preferences know the version that wrote it.</summary>
public sealed class GameStateDaoFactory(GameOptions options, FileWriter writer, IGameStateDaoMigration migration,
    IPlayerPrefsManager playerPrefs, IAppVersionService versions)
{
    public const string WORLD_FILE_NAME = "wdf", SAVE_KEY = "GameState.Slot.";

    public GameStateDao Create(int slotId) => Create(WORLD_FILE_NAME + slotId, SAVE_KEY + slotId);

    public GameStateDao Create(string filename, string versionKey) =>
        new(new(options, filename, writer), versionKey, migration, playerPrefs, versions);
}

/// <summary>The file of the world that is played.</summary>
public sealed class AutoSaveGameStateDaoFactory(GameStateDaoFactory worlds)
{
    public const string WORLD_FILE_NAME = "auto_wdf", SAVE_KEY = "GameState.Slot.Auto";

    public GameStateDao Create() => worlds.Create(WORLD_FILE_NAME, SAVE_KEY);
}

/// <summary>Keeps a world.</summary>
public sealed class GameStateDao(BytesStorageAsyncDao file, string versionKey, IGameStateDaoMigration migration,
    IPlayerPrefsManager playerPrefs, IAppVersionService versions)
{
    public bool Exists() => file.Exists();
    public void Remove() => file.Remove();

    /// <param name="bytes">Must stay as they are until then.</param>
    /// <param name="completed">Hears on the main thread whether the world is on the disk now.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<bool> completed) => file.Save(bytes, fault =>
    {
        if (fault is null) Stamp();
        completed(fault is null);
    });

    /// <summary>Reads and checks a world. A damaged file is put aside, and the copy before it serves from then on.</summary>
    public (GameState? State, EWorldSource Source) Load()
    {
        file.Flush();
        for (var source = EWorldSource.Main; file.Exists(); source = EWorldSource.Backup)
        {
            try { return (Read(), source); }
            catch (Exception e)
            {
                Log.Warning(e, "[GameStateDao] {File} cannot be read", file);
                if (!StepBack()) break;
            }
        }
        return (null, EWorldSource.None);
    }

    /// <summary>Puts a world aside that the game cannot live in; the next one to load is the copy before it.</summary>
    /// <returns>Whether the file could be moved.</returns>
    public bool StepBack()
    {
        try
        {
            file.StepBack();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning(e, "[GameStateDao] {File} cannot be put aside", file);
            return false;
        }
    }

    GameState Read()
    {
        byte[] bytes = file.Load();
        bool isMigrated = migration.Migrate(Version.Stored(playerPrefs.GetString(versionKey)), ref bytes);
        var state = GameStateByteConverter.FromBytes(bytes);
        // Twice, or the backup would be an old world under the new version
        for (int i = 0; isMigrated && i < 2; i++) Save(bytes, _ => { });
        return state;
    }

    void Stamp()
    {
        string running = versions.GetVersion().ToString();
        if (playerPrefs.GetString(versionKey) == running) return;
        playerPrefs.SetString(versionKey, running);
        playerPrefs.Save();
    }
}
