namespace Tilewake.Persistence;

/// <summary>Another copy of the game works on the same data folder; two would overwrite each other's worlds.</summary>
public sealed class DataFolderInUseException(string folder) : Exception($"[DataFolderLock] {folder} is in use");

/// <summary>Nothing could be kept in the data folder: it belongs to somebody else, or its disk is read-only.</summary>
public sealed class DataFolderClosedException(string folder, Exception cause)
    : Exception($"[DataFolderLock] {folder} cannot be written: {cause.Message}", cause);

/// <summary>Holds the data folder for one running game. When the process ends, however it ends, the folder is free.</summary>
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

    // How Windows, Linux and macOS number it when another process has locked a file
    static bool IsHeld(IOException fault) =>
        (fault.HResult & 0xFFFF) == (OperatingSystem.IsWindows() ? 32 : OperatingSystem.IsMacOS() ? 35 : 11);

    public void Dispose() => file.Dispose();
}
