namespace Tilewake.Persistence;

/// <summary>Gives access to the file of each slot. The version that wrote it is stored in the preferences.</summary>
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

/// <summary>Saves and loads one world.</summary>
public sealed class GameStateDao(DataFile file, string versionKey, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs,
    IAppVersionService versions)
{
    byte[]? migrated;

    public bool IsClosed => file.IsClosed;

    public bool Exists() => file.Exists();
    public void Remove() => file.Remove();
    public void Release() => file.Release();

    /// <param name="bytes">Must not change until the file is written.</param>
    /// <param name="completed">Called on the main thread with whether the world is on the disk.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<bool> completed) => file.Save(bytes, fault =>
    {
        if (fault is null) Stamp();
        completed(fault is null);
    });

    /// <summary>Reads and checks the world, or its backup if the world can't be used.</summary>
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

    /// <summary>Must be called when the loaded world runs. If it was migrated, it is saved in the new layout.</summary>
    public void Accept()
    {
        // Saved twice, so that the backup has the new layout too: both share one stored version
        for (int i = 0; migrated is not null && i < 2; i++) Save(migrated, _ => { });
        migrated = null;
    }

    /// <summary>The loaded world can't be used: the next load returns its backup.</summary>
    public void Reject() => file.Reject();

    void Stamp()
    {
        string running = versions.GetVersion().ToString();
        if (playerPrefs.GetString(versionKey) == running) return;
        playerPrefs.SetString(versionKey, running);
        playerPrefs.Save();
    }
}
