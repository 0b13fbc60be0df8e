namespace Tilewake.Persistence;

/// <summary>Another copy of the game works on the same data folder; two would overwrite each other's worlds.</summary>
public sealed class DataFolderInUseException(string folder) : Exception($"[DataFolderLock] {folder} is in use");

/// <summary>The data folder can't be written: it belongs to another user, or its disk is read-only.</summary>
public sealed class DataFolderClosedException(string folder, Exception cause)
    : Exception($"[DataFolderLock] {folder} cannot be written: {cause.Message}", cause);

/// <summary>
/// Reserves the data folder for one running game, by a lock file. When the process ends, for whatever reason, the folder is free again.
/// </summary>
public sealed class DataFolderLock : IDisposable
{
    readonly FileStream file;

    public DataFolderLock(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            file = new FileStream(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when (IsHeld(e)) { throw new DataFolderInUseException(folder); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { throw new DataFolderClosedException(folder, e); }
    }

    // The error codes of Windows, macOS and Linux for a file that another process has locked
    static bool IsHeld(IOException fault) =>
        (fault.HResult & 0xFFFF) == (OperatingSystem.IsWindows() ? 32 : OperatingSystem.IsMacOS() ? 35 : 11);

    public void Dispose() => file.Dispose();
}
