namespace Tilewake.Persistence;

/// <summary>
/// Replaces files in one step. The new bytes are written beside the old file and reach the disk before they take its name, and the old
/// file stays as the backup; whenever the process ends, a whole file lies under the name.
/// </summary>
public static class SafeFile
{
    public const string Backup = ".bak", Temporary = ".tmp", Damaged = ".damaged";

    public static void Write(string path, ReadOnlySpan<byte> bytes, bool keepsBackup = true)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var stream = new FileStream(path + Temporary, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        if (keepsBackup && File.Exists(path)) KeepAsBackup(path);
        File.Move(path + Temporary, path, overwrite: true);
    }

    // A second name for the same bytes, so that the first one is never missing
    static void KeepAsBackup(string path)
    {
        string next = path + Backup + Temporary;
        File.Delete(next);
        File.Copy(path, next);
        File.Move(next, path + Backup, overwrite: true);
    }

    /// <summary>Puts a file aside that cannot be read, where nothing overwrites it until the next one.</summary>
    public static void PutAside(string path)
    {
        if (File.Exists(path)) File.Move(path, path + Damaged, overwrite: true);
    }
}
