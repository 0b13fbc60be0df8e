namespace Tilewake.Persistence;

/// <summary>Finds the file of each slot. The preferences know the version that wrote it.</summary>
public sealed class GameStateDaoFactory(DataFiles files, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs,
    IAppVersionService versions)
{
    public const string WORLD_FILE_NAME = "wdf", SAVE_KEY = "GameState.Slot.";

    public GameStateDao Create(int slotId) => Create(WORLD_FILE_NAME + slotId, SAVE_KEY + slotId);

    public GameStateDao Create(string filename, string versionKey) =>
        new(files.Get(filename), versionKey, migration, playerPrefs, versions);
}

/// <summary>The file of the world that is played.</summary>
public sealed class AutoSaveGameStateDaoFactory(GameStateDaoFactory worlds)
{
    public const string WORLD_FILE_NAME = "auto_wdf", SAVE_KEY = "GameState.Slot.Auto";

    public GameStateDao Create() => worlds.Create(WORLD_FILE_NAME, SAVE_KEY);
}

/// <summary>Keeps a world.</summary>
public sealed class GameStateDao(DataFile file, string versionKey, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs,
    IAppVersionService versions)
{
    byte[]? migrated;

    public bool IsClosed => file.IsClosed;

    public bool Exists() => file.Exists();
    public void Remove() => file.Remove();
    public void Release() => file.Release();

    /// <param name="bytes">Must stay as they are until then.</param>
    /// <param name="completed">Hears on the main thread whether the world is on the disk now.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<bool> completed) => file.Save(bytes, fault =>
    {
        if (fault is null) Stamp();
        completed(fault is null);
    });

    /// <summary>Reads and checks a world, if need be the copy before it.</summary>
    public (GameState? State, EFound Found) Load()
    {
        migrated = null;
        return file.Load(Read);
    }

    GameState Read(byte[] bytes)
    {
        bool isMigrated = migration.Migrate(Version.Stored(playerPrefs.GetString(versionKey)), ref bytes);
        var state = GameStateByteConverter.FromBytes(bytes);
        if (isMigrated) migrated = bytes;
        return state;
    }

    /// <summary>The world that was loaded runs.</summary>
    public void Accept()
    {
        // Twice, or the backup would be an old world under the new version
        for (int i = 0; migrated is not null && i < 2; i++) Save(migrated, _ => { });
        migrated = null;
    }

    /// <summary>The game cannot live in the world that was loaded; the next one to load is the copy before it.</summary>
    public void Reject() => file.Reject();

    void Stamp()
    {
        string running = versions.GetVersion().ToString();
        if (playerPrefs.GetString(versionKey) == running) return;
        playerPrefs.SetString(versionKey, running);
        playerPrefs.Save();
    }
}
