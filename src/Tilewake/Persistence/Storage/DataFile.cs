using Loom.Frames;
using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// How a record came out of its file. One that is closed exists and may be whole, but cannot be opened: another program holds it, or the
/// player may not read it.
/// </summary>
public enum EFound { Whole, Nothing, BackupOfDamaged, BackupOfClosed, Damaged, Closed }

/// <summary>
/// A file of the player, most of them with the one before it as their backup. Reading changes neither. The next write puts aside what could
/// not be used, so that a good backup outlives it, and nothing is written over files that could not be opened.
/// </summary>
public sealed class DataFile(string path, FileWriter writer, Patience patience, bool hasBackup)
{
    sealed class Copy(string path)
    {
        public string Path => path;

        /// <summary>The game read it, but could not live with it.</summary>
        public bool IsRejected;

        public bool IsDamaged;
    }

    readonly Copy main = new(path);
    readonly Copy? backup = hasBackup ? new(path + FileUtils.Backup) : null;
    Copy? used;

    // The name that a damaged file gets, until it has it
    string? aside;

    bool isKept;
    volatile bool isRemoved;

    /// <summary>What it holds is unknown, so what this run has instead must not take its place.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Also when the disk has not taken the last change yet.</summary>
    public bool Exists() => !isRemoved && (isKept || File.Exists(path));

    /// <param name="convert">Throws when the bytes are damaged.</param>
    public (T? Value, EFound Found) Load<T>(Func<byte[], T> convert) where T : class
    {
        writer.Flush();
        IsClosed = false;
        if (isRemoved) return (null, EFound.Nothing);
        var (value, found) = Read(main, convert);
        // A backup without its file is one of something that was removed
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

    // What can be made anew is not worth it
    bool Waits() => backup is not null && patience.Wait();

    byte[] Open(string path)
    {
        while (true)
        {
            try { return File.ReadAllBytes(path); }
            catch (Exception e) when (Patience.MayPass(e) && IsThere(e) && Waits()) { }
        }
    }

    /// <summary>What was loaded last turned out to be of no use: the next load gives the copy before it.</summary>
    public void Reject()
    {
        if (used is not null) used.IsRejected = used.IsDamaged = true;
    }

    /// <summary>The player himself decided to replace or to remove it.</summary>
    public void Release() => IsClosed = false;

    /// <summary>Writes it now or not at all.</summary>
    /// <param name="bytes">Must stay as they are until then.</param>
    /// <param name="completed">Runs on the main thread, with the fault or nothing.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<Exception?> completed)
    {
        if (IsClosed) completed(new IOException("What it holds is unknown"));
        else writer.Run(path, () => Replace(bytes.Span), completed, bytes.Length);
    }

    /// <summary>Writes it as soon as the disk takes it.</summary>
    /// <param name="completed">Runs on the main thread when it is there.</param>
    public void Keep(ReadOnlyMemory<byte> bytes, Action? completed = null)
    {
        if (IsClosed) return;
        isKept = true;
        writer.RunUntilDone(path, () => Replace(bytes.Span), completed);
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
        // What was removed must not come back in place of what is written now
        else if (isGone) File.Delete(backup.Path);
        backup.IsRejected = backup.IsDamaged = false;
        return isGone ? null : main.IsDamaged ? aside ??= FileUtils.FreeName(path + FileUtils.Damaged) : backup.Path;
    }

    /// <summary>
    /// Deletes it behind all writes that are on their way, so that none of them brings it back. Its backup stays until the next write. What was
    /// of no use to the game may still be of use to somebody, and is put aside.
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

/// <summary>The files in the player's data folder, each of them once.</summary>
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

    /// <param name="hasBackup">False for what can be made anew.</param>
    public DataFile Get(string name, bool hasBackup = true)
    {
        if (!files.TryGetValue(name, out var file))
            files.Add(name, file = new(Path.Combine(options.DataFolder, name), writer, patience, hasBackup));
        return file;
    }

    /// <summary>The player is told, once for all files, that he does not see all that he has.</summary>
    public void AddClosed() => isAnyClosed = true;

    void Tell()
    {
        if (!isAnyClosed || isTold) return;
        isTold = true;
        signalBus.Fire(ErrorTexts.FilesClosed);
    }

    public void Dispose() => hook.Dispose();
}
