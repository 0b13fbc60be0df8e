using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Tilewake.Persistence;

/// <summary>
/// Replaces files in one step (atomic writes). The new bytes are written beside the old file and reach the disk before they take its name;
/// whenever the process ends, a whole file lies under the name.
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
            using (var stream = new FileStream(next, FileMode.Create, FileAccess.ReadWrite, FileShare.None, bufferSize: 0))
            {
                stream.Write(bytes);
                FlushToDisk(stream);
                if (!Holds(stream, bytes)) throw new IOException("Only a part could be written. The disk may be full");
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

    /// <summary>
    /// Returns when the bytes are on the disk. Some disks report only now that they are full, such as a disk image whose host has no space.
    /// </summary>
    static unsafe void FlushToDisk(FileStream stream)
    {
        if (!OperatingSystem.IsWindows())
        {
            // FileStream.Flush ignores errors, so fsync is called directly. It is looked up in the running program instead of imported from
            // libc, so that a test can replace it by one that fails (LD_PRELOAD)
            var fsync = (delegate* unmanaged<int, int>)NativeLibrary.GetExport(NativeLibrary.GetMainProgramHandle(), "fsync");
            while (fsync((int)stream.SafeFileHandle.DangerousGetHandle()) != 0)
            {
                int error = Marshal.GetLastSystemError();
                // EINVAL, EROFS, and ENOTSUP, which is 45 on macOS and 95 on Linux: there is nothing to flush
                if (error is 22 or 30 or 45 or 95) break;
                const int interrupted = 4;
                if (error != interrupted) throw new IOException(Marshal.GetPInvokeErrorMessage(error));
            }
        }
        // On Windows, this call is all that is needed. On macOS it also empties the disk's own cache, which fsync doesn't
        if (!OperatingSystem.IsLinux()) stream.Flush(flushToDisk: true);
    }

    /// <summary>
    /// Whether all bytes can be read again. When there is no space left, some may be missing without any error: under Wine, and on Linux if
    /// the disk is an image.
    /// </summary>
    static bool Holds(FileStream stream, ReadOnlySpan<byte> bytes)
    {
        // Drops the file from the page cache (POSIX_FADV_DONTNEED). Otherwise Linux would read the bytes from its memory, not from the disk
        const int notNeeded = 4;
        if (OperatingSystem.IsLinux()) Advise(stream.SafeFileHandle, 0, 0, notNeeded);
        stream.Position = 0;
        Span<byte> part = stackalloc byte[1 << 14];
        while (!bytes.IsEmpty)
        {
            int count = stream.Read(part);
            if (count == 0 || !bytes.StartsWith(part[..count])) return false;
            bytes = bytes[count..];
        }
        return true;
    }

    // After a power cut a new name may be lost, unless the folder is written to the disk too. Windows does that by itself
    static void FlushFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) return;
        using var handle = new SafeFileHandle(Open(folder, 0), ownsHandle: true);
        if (handle.IsInvalid) return;
        try { RandomAccess.FlushToDisk(handle); }
        // This error does no harm: the new file has its name already, and if the old one returns after a power cut, it is whole as well
        catch (Exception e) when (Patience.MayPass(e)) { }
    }

    [DllImport("libc", EntryPoint = "open")]
    static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);

    [DllImport("libc", EntryPoint = "posix_fadvise")]
    static extern int Advise(SafeFileHandle file, nint offset, nint length, int advice);
}
