using Serilog;

namespace Tilewake.Persistence;

/// <summary>How a world came out of its file.</summary>
public enum EWorldSource { Main, Backup, None }

/// <summary>The files of worlds: "auto_wdf" for the one that is played, "wdf0", "wdf1" and so on for the slots. Beside each stands the version that wrote it.</summary>
public sealed class WorldFiles(GameOptions options, FileWriter writer, IGameStateDaoMigration migration, IPlayerPrefsManager playerPrefs, IAppVersionService versions)
{
    public const string AutoSave = "auto_wdf";
    const string Slot = "wdf";

    public static string OfSlot(int slotId) => Slot + slotId;
    public static string VersionKeyOf(string name) => "GameState.Slot." + (name == AutoSave ? "Auto" : name[Slot.Length..]);

    string PathOf(string name) => Path.Combine(options.DataFolder, name);

    /// <summary>A lost main file does not lose the world that is played: its backup counts too.</summary>
    public bool Exists(string name) => File.Exists(PathOf(name)) || name == AutoSave && File.Exists(PathOf(name) + SafeFile.Backup);

    /// <param name="bytes">Must stay as they are until then.</param>
    /// <param name="completed">Hears on the main thread whether the world is on the disk now.</param>
    public void Save(string name, ReadOnlyMemory<byte> bytes, Action<bool> completed) => writer.Write(PathOf(name), bytes, fault =>
    {
        if (fault is null) Stamp(name);
        completed(fault is null);
    });

    /// <summary>Deletes a world behind all writes that are on their way, so that none of them brings it back.</summary>
    public void Remove(string name)
    {
        writer.Delete(PathOf(name));
        if (name == AutoSave) writer.Delete(PathOf(name) + SafeFile.Backup);
        writer.Flush();
    }

    /// <summary>Reads and checks a world. A damaged file is put aside, and the copy before it serves.</summary>
    public (GameState? State, EWorldSource Source) Load(string name)
    {
        writer.Flush();
        string path = PathOf(name);
        foreach (var (file, source) in new[] { (path, EWorldSource.Main), (path + SafeFile.Backup, EWorldSource.Backup) })
        {
            if (!File.Exists(file)) continue;
            try { return (Read(name, file), source); }
            catch (Exception e) when (e is InvalidDataException or IOException or OverflowException or OutOfMemoryException)
            {
                Log.Warning(e, "[WorldFiles] {File} cannot be read and is put aside", Path.GetFileName(file));
                SafeFile.PutAside(file);
            }
        }
        return (null, EWorldSource.None);
    }

    GameState Read(string name, string file)
    {
        byte[] bytes = File.ReadAllBytes(file);
        bool isMigrated = migration.Migrate(Version.Stored(playerPrefs.GetString(VersionKeyOf(name))), ref bytes);
        var state = GameState.Read(bytes);
        if (isMigrated) Save(name, bytes, _ => { });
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
