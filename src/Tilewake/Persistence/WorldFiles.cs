using Serilog;

namespace Tilewake.Persistence;

/// <summary>How a world came out of its file.</summary>
public enum EWorldSource { Main, Backup, None }

/// <summary>
/// The files of worlds: "auto_wdf" for the one that is played, "wdf0", "wdf1" and so on for the slots. The preferences know the version
/// that wrote each.
/// </summary>
public sealed class WorldFiles(GameOptions options, FileWriter writer, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs,
    IAppVersionService versions)
{
    public const string AutoSave = "auto_wdf";
    const string Slot = "wdf";

    public static string OfSlot(int slotId) => Slot + slotId;
    public static string VersionKeyOf(string name) => "GameState.Slot." + (name == AutoSave ? "Auto" : name[Slot.Length..]);

    string PathOf(string name) => Path.Combine(options.DataFolder, name);

    public bool Exists(string name) => File.Exists(PathOf(name));

    /// <param name="bytes">Must stay as they are until then.</param>
    /// <param name="completed">Hears on the main thread whether the world is on the disk now.</param>
    public void Save(string name, ReadOnlyMemory<byte> bytes, Action<bool> completed) => writer.Write(PathOf(name), bytes, fault =>
    {
        if (fault is null) Stamp(name);
        completed(fault is null);
    });

    /// <summary>Deletes a world behind all writes that are on their way, so that none of them brings it back. Its backup stays.</summary>
    public void Remove(string name)
    {
        writer.Delete(PathOf(name));
        writer.Flush();
    }

    /// <summary>Reads and checks a world. A damaged file is put aside, and the copy before it serves from then on.</summary>
    public (GameState? State, EWorldSource Source) Load(string name)
    {
        writer.Flush();
        for (var source = EWorldSource.Main; Exists(name); source = EWorldSource.Backup)
        {
            try { return (Read(name), source); }
            catch (Exception e)
            {
                Log.Warning(e, "[WorldFiles] {File} cannot be read", name);
                if (!StepBack(name)) break;
            }
        }
        return (null, EWorldSource.None);
    }

    /// <summary>Puts a world aside that the game cannot live in; the next one to load is the copy before it.</summary>
    /// <returns>Whether the file could be moved.</returns>
    public bool StepBack(string name)
    {
        try
        {
            SafeFile.StepBack(PathOf(name));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning(e, "[WorldFiles] {File} cannot be put aside", name);
            return false;
        }
    }

    GameState Read(string name)
    {
        byte[] bytes = File.ReadAllBytes(PathOf(name));
        bool isMigrated = migration.Migrate(Version.Stored(playerPrefs.GetString(VersionKeyOf(name))), ref bytes);
        var state = GameState.Read(bytes);
        // Twice, or the backup would be an old world under the new version
        for (int i = 0; isMigrated && i < 2; i++) Save(name, bytes, _ => { });
        return state;
    }

    void Stamp(string name)
    {
        string running = versions.GetVersion().ToString();
        if (playerPrefs.GetString(VersionKeyOf(name)) == running) return;
        playerPrefs.SetString(VersionKeyOf(name), running);
        playerPrefs.Save();
    }
}
