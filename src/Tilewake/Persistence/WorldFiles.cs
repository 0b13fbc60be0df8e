using Serilog;

namespace Tilewake.Persistence;

/// <summary>How a world came out of its file.</summary>
public enum EWorldSource { Main, Backup, None }

/// <summary>The files of worlds: "auto_wdf" for the one that is played, "wdf0", "wdf1" and so on for the slots.</summary>
public sealed class WorldFiles(GameOptions options)
{
    public const string AutoSave = "auto_wdf";

    public static string OfSlot(int slotId) => "wdf" + slotId;

    public string PathOf(string name) => Path.Combine(options.DataFolder, name);

    /// <summary>A lost main file does not lose the world: its backup counts too.</summary>
    public bool Exists(string name) => File.Exists(PathOf(name)) || name == AutoSave && File.Exists(PathOf(name) + SafeFile.Backup);

    /// <summary>Reads and checks a world. A damaged file is put aside, and the copy before it serves.</summary>
    public (GameState? State, EWorldSource Source) Load(string name)
    {
        string path = PathOf(name);
        foreach (var (file, source) in new[] { (path, EWorldSource.Main), (path + SafeFile.Backup, EWorldSource.Backup) })
        {
            if (!File.Exists(file)) continue;
            try { return (GameState.Read(File.ReadAllBytes(file)), source); }
            catch (Exception e) when (e is InvalidDataException or IOException or OverflowException or OutOfMemoryException)
            {
                Log.Warning(e, "[WorldFiles] {File} cannot be read and is put aside", Path.GetFileName(file));
                SafeFile.PutAside(file);
            }
        }
        return (null, EWorldSource.None);
    }
}
