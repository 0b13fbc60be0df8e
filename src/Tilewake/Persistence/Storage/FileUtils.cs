using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Tilewake.Persistence;

/// <summary>
/// Replaces files in one step. The new bytes are written beside the old file and reach the disk before they take its name, and the old
/// file stays as the backup; whenever the process ends, a whole file lies under the name.
/// </summary>
public static class FileUtils
{
    public const string Backup = ".bak", Temporary = ".tmp", Damaged = ".damaged";

    public static void WriteAllBytes(string path, ReadOnlySpan<byte> bytes, bool keepsBackup = true)
    {
        string folder = Path.GetDirectoryName(path)!, next = path + Temporary;
        Directory.CreateDirectory(folder);
        try
        {
            using (var stream = new FileStream(next, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
            }
            if (keepsBackup && File.Exists(path)) File.Replace(next, path, path + Backup);
            else File.Move(next, path, overwrite: true);
        }
        catch
        {
            // A full disk gets its space back
            if (File.Exists(next)) File.Delete(next);
            throw;
        }
        FlushFolder(folder);
    }

    /// <summary>
    /// Puts a file aside that cannot be used. Its backup, if there is one, takes its place in one step; neither needs space on the disk.
    /// </summary>
    public static void StepBack(string path)
    {
        string aside = FreeName(path + Damaged);
        if (File.Exists(path + Backup)) File.Replace(path + Backup, path, aside);
        else File.Move(path, aside);
    }

    /// <summary>The name, or the first one behind it with a number that no file has.</summary>
    public static string FreeName(string path)
    {
        string name = path;
        for (int i = 2; File.Exists(name); i++) name = $"{path}.{i}";
        return name;
    }

    // A new name is safe from a power cut only when the folder has reached the disk too, which Windows does by itself
    static void FlushFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) return;
        using var handle = new SafeFileHandle(Open(folder, 0), ownsHandle: true);
        if (!handle.IsInvalid) RandomAccess.FlushToDisk(handle);
    }

    [DllImport("libc", EntryPoint = "open")]
    static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);
}
