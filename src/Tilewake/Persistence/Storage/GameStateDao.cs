namespace Tilewake.Persistence;

/// <summary>
/// Gives access to the file of each slot. The preferences hold the version of the game that wrote it. If the game ended when it had written
/// the file but not yet the preferences, they still hold the version before.
/// </summary>
public sealed class GameStateDaoFactory(DataFiles files, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs,
    IAppVersionService versions)
{
    public const string WORLD_FILE_NAME = "wdf", SAVE_KEY = "GameState.Slot.";

    public GameStateDao Create(int slotId) => Create(WORLD_FILE_NAME + slotId, SAVE_KEY + slotId, EBackup.ForDamaged);

    public GameStateDao Create(string filename, string versionKey, EBackup backup) =>
        new(files.Get(filename, backup), versionKey, null, migration, playerPrefs, versions);

    /// <summary>
    /// A world that was moved aside. Its name may tell the version that wrote it: in auto_wdf.newer-1.6.0.2 it is 1.6.0, and the 2 only
    /// makes the name unique.
    /// </summary>
    public GameStateDao CreateAside(string filename) =>
        new(files.Get(filename, EBackup.ForMissing), "", Version.Stored(filename.Split('-')[^1]), migration, playerPrefs, versions);
}

/// <summary>
/// The file of the world that is played. If it is missing, the game goes on from its backup. To be rid of a world, players ask for a new
/// one, which removes both.
/// </summary>
public sealed class AutoSaveGameStateDaoFactory(GameStateDaoFactory worlds)
{
    public const string WORLD_FILE_NAME = "auto_wdf", SAVE_KEY = "GameState.Slot.Auto";

    public GameStateDao Create() => worlds.Create(WORLD_FILE_NAME, SAVE_KEY, EBackup.ForMissing);
}

/// <summary>Saves and loads one world.</summary>
/// <param name="writtenBy">The version that wrote it, if the preferences don't hold it.</param>
public sealed class GameStateDao(DataFile file, string versionKey, Version? writtenBy, IGameStateDaoMigration migration,
    IPlayerPrefsManager playerPrefs, IAppVersionService versions)
{
    byte[]? migrated;

    Version Stored => writtenBy ?? Version.Stored(playerPrefs.GetString(versionKey));

    /// <summary>Whether a newer version of the game has saved the world. This one may still be able to read it.</summary>
    public bool IsNewer => Stored > versions.GetVersion();

    public bool IsClosed => file.IsClosed;

    public bool Exists() => file.Exists();

    /// <param name="isUnwanted">The player wants to be rid of this very world. Otherwise one of a newer game is moved aside.</param>
    public void Remove(bool isUnwanted = false) => file.Remove(isUnwanted);

    public void Release() => file.Release();

    /// <param name="bytes">Must not change until the file is written.</param>
    /// <param name="completed">Called on the main thread with whether the world is on the disk.</param>
    /// <param name="keepsBackup">If there is a backup, it stays, and the old world is deleted instead of taking its place.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<bool> completed, bool keepsBackup = false) => file.Save(bytes, fault =>
    {
        if (fault is null) Stamp();
        completed(fault is null);
    }, keepsBackup);

    /// <summary>
    /// Saves over a world that may never have been loaded. It is read and checked first, beside the running game, since only that tells
    /// whether it must be moved aside.
    /// </summary>
    /// <param name="bytes">Must not change until the file is written.</param>
    /// <param name="completed">
    /// Called on the main thread with whether the world is on the disk, and whether the old one needs a newer game.
    /// </param>
    public void SaveOver(ReadOnlyMemory<byte> bytes, Action<bool, bool> completed)
    {
        file.NewerEnding = NewerEnding;
        // The preferences are only for the main thread
        var stored = Stored;
        file.SaveOver(bytes, old => Read(old, stored).State, (fault, found) =>
        {
            if (fault is null) Stamp();
            completed(fault is null, found is EFound.Newer or EFound.BackupOfNewer);
        });
    }

    /// <summary>Reads and checks the world, or its backup if the world can't be used.</summary>
    public (GameState? State, EFound Found) Load()
    {
        migrated = null;
        file.NewerEnding = NewerEnding;
        var result = file.Load(bytes =>
        {
            (var state, migrated) = Read(bytes, Stored);
            return state;
        });
        // The file itself may hold a newer world than the backup that was read, so Accept must not replace it
        if (result.Found == EFound.BackupOfClosed) migrated = null;
        return result;
    }

    // The name keeps the version, since the next save stores another one
    string NewerEnding => FileUtils.Newer + (IsNewer ? $"-{Stored}" : "");

    /// <returns>The world, and if it had to be migrated, its bytes in the new layout.</returns>
    (GameState State, byte[]? Migrated) Read(byte[] bytes, Version stored)
    {
        Exception? fault = null;
        // The backup may be older than the stored version, and the preferences may be lost. So if the bytes don't fit, the other layouts
        // are tried
        foreach (var version in migration.Layouts.Prepend(stored))
        {
            try
            {
                byte[] newest = GameStateByteConverter.WithoutMark(bytes);
                bool isMigrated = migration.Migrate(version, ref newest);
                return (GameStateByteConverter.FromBytes(newest), isMigrated ? newest : null);
            }
            // NewerFileException means that the bytes name a kind of thing that only a newer game knows. In a wrong layout any number may
            // look like that, so the search goes on
            catch (Exception e) { fault = fault is null || e is NewerFileException ? e : fault; }
        }
        throw stored > versions.GetVersion() ? new NewerFileException(fault!.Message, fault) : fault!;
    }

    /// <summary>Must be called when the loaded world runs. If it was migrated, it is saved in the new layout.</summary>
    public void Accept()
    {
        if (migrated is not null) Save(migrated, _ => { });
        migrated = null;
    }

    /// <summary>The loaded world can't be used: the next load returns its backup.</summary>
    public void Reject() => file.Reject(IsNewer);

    void Stamp()
    {
        string running = versions.GetVersion().ToString();
        if (playerPrefs.GetString(versionKey) == running) return;
        playerPrefs.SetString(versionKey, running);
        playerPrefs.Save();
    }
}
