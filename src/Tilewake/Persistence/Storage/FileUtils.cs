using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Tilewake.Persistence;

/// <summary>
/// Replaces files in one step. The new bytes are written beside the old file and reach the disk before they take its name; whenever the
/// process ends, a whole file lies under the name.
/// </summary>
public static class FileUtils
{
    public const string Backup = ".bak", Temporary = ".tmp", Damaged = ".damaged", Newer = ".newer";

    /// <param name="makeRoom">
    /// Runs when the new bytes are on the disk, before they replace the old file. Returns a new name for the old file; null deletes it.
    /// </param>
    public static void WriteAllBytes(string path, ReadOnlySpan<byte> bytes, Func<string?> makeRoom)
    {
        string folder = Path.GetDirectoryName(path)!, next = path + Temporary;
        Directory.CreateDirectory(folder);
        try
        {
            using (var stream = new FileStream(next, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
                // Under Wine a nearly full disk takes some of the bytes, and no error is reported
                if (stream.Length != bytes.Length)
                    throw new IOException($"Only {stream.Length} of {bytes.Length} bytes could be written. The disk may be full");
            }
            TakePlace(next, path, makeRoom());
        }
        catch
        {
            // Frees the space, since the disk may be full
            try { File.Delete(next); }
            catch (Exception e) when (Patience.MayPass(e)) { }
            throw;
        }
        FlushFolder(folder);
    }

    static void TakePlace(string next, string path, string? aside)
    {
        if (aside is not null && File.Exists(path))
        {
            if (!OperatingSystem.IsWindows())
            {
                File.Replace(next, path, aside);
                return;
            }
            // On Windows, File.Replace renames twice: if the process ended in between, there would be no file under the name
            File.Copy(path, aside, overwrite: true);
        }
        File.Move(next, path, overwrite: true);
    }

    /// <summary>The path itself if no file has it, else the first free one with a number at its end.</summary>
    public static string FreeName(string path)
    {
        string name = path;
        for (int i = 2; File.Exists(name); i++) name = $"{path}.{i}";
        return name;
    }

    // After a power cut a new name may be lost, unless the folder is written to the disk too. Windows does that by itself
    static void FlushFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) return;
        using var handle = new SafeFileHandle(Open(folder, 0), ownsHandle: true);
        if (!handle.IsInvalid) RandomAccess.FlushToDisk(handle);
    }

    [DllImport("libc", EntryPoint = "open")]
    static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);
}
