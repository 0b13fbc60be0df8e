using Loom.Frames;
using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// The result of loading a file. Closed means that the file exists but can't be opened, since another program is using it or the player has
/// no right to read it. It may be undamaged.
/// </summary>
public enum EFound { Whole, Nothing, BackupOfDamaged, BackupOfClosed, Damaged, Closed }

/// <summary>
/// A file of the player. Most of them have a backup: the version before. Reading changes neither. The next write moves a damaged file aside
/// instead of making it the backup, so that a good backup stays. A file that couldn't be opened isn't overwritten, unless its backup was
/// loaded: then the next write makes it the backup. <see cref="Protect"/> prevents that.
/// </summary>
public sealed class DataFile(string path, FileWriter writer, Patience patience, bool hasBackup)
{
    sealed class Copy(string path)
    {
        public string Path => path;

        /// <summary>The file was read, but the game couldn't use its content.</summary>
        public bool IsRejected;

        public bool IsDamaged;
    }

    readonly Copy main = new(path);
    readonly Copy? backup = hasBackup ? new(path + FileUtils.Backup) : null;
    Copy? used;

    // The new name for a damaged file, until the next write has finished
    string? aside;

    bool isKept;
    volatile bool isRemoved;

    /// <summary>The file couldn't be opened and must not be overwritten, since its content is unknown.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>True even if the file is still waiting to be written.</summary>
    public bool Exists() => !isRemoved && (isKept || File.Exists(path));

    /// <param name="convert">Throws when the bytes are damaged.</param>
    public (T? Value, EFound Found) Load<T>(Func<byte[], T> convert) where T : class
    {
        writer.Flush();
        IsClosed = false;
        if (isRemoved) return (null, EFound.Nothing);
        var (value, found) = Read(main, convert);
        // If only the backup exists, the file was removed on purpose
        if (found is EFound.Whole or EFound.Nothing || backup is null) return (value, found);
        (value, var foundBackup) = Read(backup, convert);
        if (value is not null) return (value, found == EFound.Damaged ? EFound.BackupOfDamaged : EFound.BackupOfClosed);
        IsClosed = found == EFound.Closed || foundBackup == EFound.Closed;
        return (null, IsClosed ? EFound.Closed : EFound.Damaged);
    }

    (T?, EFound) Read<T>(Copy copy, Func<byte[], T> convert) where T : class
    {
        copy.IsDamaged = copy.IsRejected;
        if (copy.IsRejected) return (null, EFound.Damaged);
        byte[] bytes;
        try { bytes = Open(copy.Path); }
        catch (Exception e) when (!IsThere(e)) { return (null, EFound.Nothing); }
        catch (Exception e) when (Patience.MayPass(e))
        {
            Log.Warning("[DataFile] {File} cannot be opened: {Fault}", Path.GetFileName(copy.Path), e.Message);
            return (null, EFound.Closed);
        }
        try
        {
            var value = convert(bytes);
            used = copy;
            return (value, EFound.Whole);
        }
        catch (Exception e)
        {
            Log.Warning("[DataFile] {File} is damaged: {Fault}", Path.GetFileName(copy.Path), e.Message);
            copy.IsDamaged = true;
            return (null, EFound.Damaged);
        }
    }

    static bool IsThere(Exception fault) => fault is not (FileNotFoundException or DirectoryNotFoundException);

    // Waiting isn't worth it for files that can be made again
    bool Waits() => backup is not null && patience.Wait();

    byte[] Open(string path)
    {
        while (true)
        {
            try { return File.ReadAllBytes(path); }
            catch (Exception e) when (Patience.MayPass(e) && IsThere(e) && Waits()) { }
        }
    }

    /// <summary>The content that was loaded last can't be used: the next load returns the backup.</summary>
    public void Reject()
    {
        if (used is not null) used.IsRejected = used.IsDamaged = true;
    }

    /// <summary>The file couldn't be opened, and may be newer than the backup that was loaded: it must not be overwritten.</summary>
    public void Protect() => IsClosed = true;

    /// <summary>The player has decided to replace or remove the file, so it may be overwritten.</summary>
    public void Release() => IsClosed = false;

    /// <summary>Tries once to write the file.</summary>
    /// <param name="bytes">Must not change until the file is written.</param>
    /// <param name="completed">Runs on the main thread, with the exception or, after success, null.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<Exception?> completed)
    {
        if (IsClosed) completed(new IOException("It could not be opened, so it must not be overwritten"));
        else writer.Run(path, () => Replace(bytes.Span), completed, bytes.Length);
    }

    /// <summary>Writes the file. If that fails, it is tried again later.</summary>
    public void Keep(ReadOnlyMemory<byte> bytes)
    {
        if (IsClosed) return;
        isKept = true;
        writer.RunUntilDone(path, () => Replace(bytes.Span));
    }

    void Replace(ReadOnlySpan<byte> bytes)
    {
        FileUtils.WriteAllBytes(path, bytes, MakeRoom);
        main.IsRejected = main.IsDamaged = isRemoved = false;
        aside = null;
    }

    string? MakeRoom()
    {
        if (backup is null) return null;
        bool isGone = isRemoved || !File.Exists(path);
        if (backup.IsDamaged && File.Exists(backup.Path)) File.Move(backup.Path, FileUtils.FreeName(path + FileUtils.Damaged));
        // The backup of a removed file must not return instead of the new file
        else if (isGone) File.Delete(backup.Path);
        backup.IsRejected = backup.IsDamaged = false;
        return isGone ? null : main.IsDamaged ? aside ??= FileUtils.FreeName(path + FileUtils.Damaged) : backup.Path;
    }

    /// <summary>
    /// Deletes the file after all waiting writes, so that none of them makes it again. Its backup stays until the next write. A damaged
    /// file is renamed instead, since somebody may be able to repair it.
    /// </summary>
    public void Remove()
    {
        if (IsClosed) return;
        (isKept, isRemoved) = (false, true);
        writer.RunUntilDone(path, () =>
        {
            if (main.IsDamaged && File.Exists(path)) File.Move(path, FileUtils.FreeName(path + FileUtils.Damaged));
            else File.Delete(path);
            main.IsRejected = main.IsDamaged = isRemoved = false;
        });
        writer.Flush();
    }
}

/// <summary>The files in the player's data folder, with one object for each.</summary>
public sealed class DataFiles : IDisposable
{
    readonly GameOptions options;
    readonly FileWriter writer;
    readonly SignalBus signalBus;
    readonly IDisposable hook;
    readonly Dictionary<string, DataFile> files = [];
    readonly Patience patience = new(2000);
    bool isAnyClosed, isTold;

    public DataFiles(GameOptions options, FileWriter writer, SignalBus signalBus, FrameLoop loop)
    {
        this.options = options;
        this.writer = writer;
        this.signalBus = signalBus;
        hook = loop.Add(FramePhase.EndOfFrame, Tell);
    }

    /// <param name="hasBackup">False for files that can be made again.</param>
    public DataFile Get(string name, bool hasBackup = true)
    {
        if (!files.TryGetValue(name, out var file))
            files.Add(name, file = new(Path.Combine(options.DataFolder, name), writer, patience, hasBackup));
        return file;
    }

    /// <summary>Must be called when a file couldn't be opened. The player gets one message for all of them.</summary>
    public void AddClosed() => isAnyClosed = true;

    void Tell()
    {
        if (!isAnyClosed || isTold) return;
        isTold = true;
        signalBus.Fire(ErrorTexts.FilesClosed);
    }

    public void Dispose() => hook.Dispose();
}
