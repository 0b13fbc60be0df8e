namespace Tilewake.Persistence;

/// <summary>Another copy of the game works on the same data folder; two would overwrite each other's worlds.</summary>
public sealed class DataFolderInUseException(string folder) : Exception($"[DataFolderLock] {folder} is in use");

/// <summary>Holds the data folder for one running game. When the process ends, however it ends, the folder is free.</summary>
public sealed class DataFolderLock : IDisposable
{
    readonly FileStream file;

    public DataFolderLock(string folder)
    {
        Directory.CreateDirectory(folder);
        try { file = new FileStream(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
        catch (IOException) { throw new DataFolderInUseException(folder); }
    }

    public void Dispose() => file.Dispose();
}
