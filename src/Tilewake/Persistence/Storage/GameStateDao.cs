namespace Tilewake.Persistence;

/// <summary>Gives access to the file of each slot. The version that wrote it is stored in the preferences.</summary>
public sealed class GameStateDaoFactory(DataFiles files, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs,
    IAppVersionService versions)
{
    public const string WORLD_FILE_NAME = "wdf", SAVE_KEY = "GameState.Slot.";

    /// <summary>Holds the version of the last world that was moved aside because a newer game had written it.</summary>
    public const string NEWER_KEY = "GameState.Newer";

    public GameStateDao Create(int slotId) => Create(WORLD_FILE_NAME + slotId, SAVE_KEY + slotId);

    public GameStateDao Create(string filename, string versionKey, EBackup backup = EBackup.ForDamaged) =>
        new(files.Get(filename, backup), versionKey, migration, playerPrefs, versions);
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

    Version Stored => Version.Stored(playerPrefs.GetString(versionKey));

    /// <summary>Whether a newer version of the game has saved the world. This one may still be able to read it.</summary>
    public bool IsNewer => Stored > versions.GetVersion();

    public bool IsClosed => file.IsClosed;

    public bool Exists() => file.Exists();

    /// <param name="isUnwanted">The player wants to be rid of this very world. Otherwise one of a newer game is moved aside.</param>
    public void Remove(bool isUnwanted = false) => file.Remove(isUnwanted);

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
        bool isMigrated = migration.Migrate(Stored, ref bytes);
        GameState state;
        try { state = GameStateByteConverter.FromBytes(bytes); }
        catch (Exception e) when (IsNewer) { throw new NewerFileException(e.Message, e); }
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
    public void Reject() => file.Reject(IsNewer);

    void Stamp()
    {
        string running = versions.GetVersion().ToString();
        if (playerPrefs.GetString(versionKey) == running) return;
        if (IsNewer) playerPrefs.SetString(GameStateDaoFactory.NEWER_KEY, playerPrefs.GetString(versionKey));
        playerPrefs.SetString(versionKey, running);
        playerPrefs.Save();
    }
}
