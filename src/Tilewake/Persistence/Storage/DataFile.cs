using Loom.Frames;
using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// The result of loading a file. Closed means that the file exists but can't be opened, since another program is using it or the player has
/// no right to read it. It may be undamaged. Newer means that only a newer version of the game can read it.
/// </summary>
public enum EFound { Whole, Nothing, BackupOfMissing, BackupOfDamaged, BackupOfClosed, BackupOfNewer, Damaged, Closed, Newer }

/// <summary>When the backup of a file is loaded in its place. The backup is what the file held before it was last written.</summary>
public enum EBackup
{
    /// <summary>Never: there is none, since the file can be made again, or since only its existence matters.</summary>
    None,

    /// <summary>When the file is there but can't be used. A missing file was removed on purpose.</summary>
    ForDamaged,

    /// <summary>Also when the file is missing, unless <see cref="DataFile.Remove"/> has removed both.</summary>
    ForMissing,
}

/// <summary>
/// A file of the player. Most of them have a backup: what the file held before it was last written. Loading changes neither. The next write
/// makes the old file the backup. But if the old file is damaged or of a newer game, it is moved aside, so that a good backup stays. If
/// neither of the two could be loaded, and one of them couldn't even be opened, the file isn't overwritten. If the file couldn't be opened
/// but its backup was loaded, the next write makes the unopened file the backup, unless <see cref="Protect"/> was called.
/// </summary>
public sealed class DataFile(string path, FileWriter writer, Patience patience, EBackup kind)
{
    sealed class Copy(string path)
    {
        public string Path => path;

        /// <summary>The file was read, but the game couldn't use its content.</summary>
        public bool IsRejected;

        public bool IsDamaged;

        /// <summary>It counts as damaged only because a newer version of the game wrote it.</summary>
        public bool IsNewer;

        public void Forget() => IsRejected = IsDamaged = IsNewer = false;
    }

    readonly Copy main = new(path);
    readonly Copy? backup = kind == EBackup.None ? null : new(path + FileUtils.Backup);
    readonly bool replacesMissing = kind == EBackup.ForMissing;
    Copy? used;

    // The new name for a damaged or newer file, until the next write has finished
    string? aside;

    bool isKept;
    volatile bool isRemoved;

    /// <summary>What a file of a newer game gets behind its name when it is moved aside.</summary>
    public string NewerEnding { get; set; } = FileUtils.Newer;

    /// <summary>The file couldn't be opened and must not be overwritten, since its content is unknown.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>After <see cref="Keep"/> this is true even if the file is still waiting to be written.</summary>
    public bool Exists() => !isRemoved && (isKept || File.Exists(path) || replacesMissing && File.Exists(backup!.Path));

    /// <param name="convert">Throws when the bytes are damaged.</param>
    public (T? Value, EFound Found) Load<T>(Func<byte[], T> convert) where T : class
    {
        writer.Flush();
        var result = Find(convert);
        IsClosed = result.Found == EFound.Closed && backup is not null;
        return result;
    }

    (T? Value, EFound Found) Find<T>(Func<byte[], T> convert) where T : class
    {
        if (isRemoved) return (null, EFound.Nothing);
        var (value, found) = Read(main, convert);
        if (found == EFound.Whole || found == EFound.Nothing && !replacesMissing || backup is null) return (value, found);
        var (older, foundBackup) = Read(backup, convert);
        if (older is not null)
        {
            Log.Warning("[DataFile] The backup of {File} is used", Path.GetFileName(path));
            return (older, found switch
            {
                EFound.Nothing => EFound.BackupOfMissing,
                EFound.Damaged => EFound.BackupOfDamaged,
                EFound.Newer => EFound.BackupOfNewer,
                _ => EFound.BackupOfClosed,
            });
        }
        if (found == EFound.Closed || foundBackup == EFound.Closed) return (null, EFound.Closed);
        if (found == EFound.Newer || foundBackup == EFound.Newer) return (null, EFound.Newer);
        return (null, foundBackup == EFound.Nothing ? found : EFound.Damaged);
    }

    (T?, EFound) Read<T>(Copy copy, Func<byte[], T> convert) where T : class
    {
        if (copy.IsRejected) return (null, copy.IsNewer ? EFound.Newer : EFound.Damaged);
        copy.Forget();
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
            copy.IsDamaged = true;
            copy.IsNewer = e is NewerFileException;
            string state = copy.IsNewer ? "of a newer game" : "damaged";
            Log.Warning("[DataFile] {File} is {State:l}: {Fault}", Path.GetFileName(copy.Path), state, e.Message);
            return (null, copy.IsNewer ? EFound.Newer : EFound.Damaged);
        }
    }

    static bool IsThere(Exception fault) => fault is not (FileNotFoundException or DirectoryNotFoundException);

    // A file without a backup can be made again, so it isn't worth waiting for another program to release it
    bool Waits(long begun) => backup is not null && patience.Wait(begun);

    byte[] Open(string path)
    {
        while (true)
        {
            long begun = Environment.TickCount64;
            try { return File.ReadAllBytes(path); }
            catch (Exception e) when (Patience.MayPass(e) && IsThere(e) && Waits(begun)) { }
        }
    }

    /// <summary>The content that was loaded last can't be used: the next load returns the backup.</summary>
    /// <param name="isNewer">Whether it was written by a newer version of the game, which can probably use it.</param>
    public void Reject(bool isNewer = false)
    {
        if (used is null) return;
        used.IsRejected = used.IsDamaged = true;
        used.IsNewer = isNewer;
    }

    /// <summary>The file couldn't be opened, and may be newer than the backup that was loaded: it must not be overwritten.</summary>
    public void Protect() => IsClosed = true;

    /// <summary>The player has decided to replace or remove the file, so it may be overwritten.</summary>
    public void Release() => IsClosed = false;

    /// <summary>Writes the file. If that fails, it is not tried again later; use <see cref="Keep"/> for that.</summary>
    /// <param name="bytes">Must not change until the file is written.</param>
    /// <param name="completed">Runs on the main thread, with the exception or, after success, null.</param>
    /// <param name="keepsBackup">If there is a backup, it stays, and the old file is deleted instead of taking its place.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<Exception?> completed, bool keepsBackup = false)
    {
        if (IsClosed) completed(new IOException("It could not be opened, so it must not be overwritten"));
        else writer.Run(path, isLastTry => Replace(bytes.Span, isLastTry, keepsBackup), completed, bytes.Length);
    }

    /// <summary>
    /// Replaces the file, whatever it holds. If that fails, it is not tried again later. On the writer's thread the file is read before, so
    /// that a damaged or newer one is moved aside.
    /// </summary>
    /// <param name="bytes">Must not change until the file is written.</param>
    /// <param name="convert">Throws when the old bytes are damaged. It doesn't run on the main thread.</param>
    /// <param name="completed">Runs on the main thread, with the exception or null, and with what was there.</param>
    public void SaveOver<T>(ReadOnlyMemory<byte> bytes, Func<byte[], T> convert, Action<Exception?, EFound> completed) where T : class
    {
        Release();
        EFound? found = null;
        writer.Run(path, isLastTry =>
        {
            found ??= Find(convert).Found;
            Replace(bytes.Span, isLastTry);
        }, fault => completed(fault, found ?? EFound.Nothing), bytes.Length);
    }

    /// <summary>Writes the file. If that fails, it is tried again later.</summary>
    public void Keep(ReadOnlyMemory<byte> bytes)
    {
        if (IsClosed) return;
        isKept = true;
        writer.RunUntilDone(path, isLastTry => Replace(bytes.Span, isLastTry));
    }

    void Replace(ReadOnlySpan<byte> bytes, bool isLastTry, bool keepsBackup = false)
    {
        FileUtils.WriteAllBytes(path, bytes, () => MakeRoom(isLastTry, keepsBackup));
        main.Forget();
        isRemoved = false;
        aside = null;
    }

    /// <returns>The new name for the old file; null if it isn't kept.</returns>
    string? MakeRoom(bool isLastTry, bool keepsBackup)
    {
        if (backup is null) return null;
        bool isGone = isRemoved || !File.Exists(path);
        // The backup of a removed file must never be loaded in place of the new one. If another program is using it, the last try leaves it
        // as it is, since the new file matters more
        if (!isLastTry && (backup.IsDamaged || isRemoved || isGone && !replacesMissing)) Discard(backup);
        // Asked before isGone: if Remove has failed because another program holds the backup, the file is still there
        if (main.IsDamaged && File.Exists(path)) return aside ??= NewNameOf(main);
        if (isGone) return null;
        return isLastTry || keepsBackup && File.Exists(backup.Path) ? null : backup.Path;
    }

    // A damaged file is renamed, since somebody may be able to repair it, and a newer one, since the newer game can read it
    void Discard(Copy copy)
    {
        if (copy.IsDamaged && File.Exists(copy.Path)) File.Move(copy.Path, NewNameOf(copy));
        else File.Delete(copy.Path);
        copy.Forget();
    }

    // A newer file and its backup stay together, so that the newer game finds both. The backup is moved first
    string NewNameOf(Copy copy)
    {
        if (!copy.IsNewer) return FileUtils.FreeName(path + FileUtils.Damaged);
        string name = FileUtils.FreeName(path + NewerEnding);
        return copy == backup && main.IsNewer ? FileUtils.FreeName(name + FileUtils.Backup) : name;
    }

    /// <summary>
    /// Deletes the file after all waiting writes, so that none of them makes it again. Its backup stays until the next write, unless it
    /// would return in place of the missing file.
    /// </summary>
    /// <param name="isUnwanted">The player wants to be rid of the content. Otherwise a file of a newer game is moved aside.</param>
    public void Remove(bool isUnwanted = false)
    {
        if (IsClosed) return;
        isKept = false;
        isRemoved = true;
        writer.RunUntilDone(path, _ =>
        {
            if (isUnwanted && main.IsNewer) main.Forget();
            if (isUnwanted && backup is { IsNewer: true }) backup.Forget();
            // The backup first: if the game is killed in between, the whole file is still there, and not an older one
            if (replacesMissing || backup is { IsNewer: true }) Discard(backup!);
            Discard(main);
            isRemoved = false;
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
    readonly List<SignalOpenErrorWindow> messages = [];
    int told;

    public DataFiles(GameOptions options, FileWriter writer, SignalBus signalBus, FrameLoop loop)
    {
        this.options = options;
        this.writer = writer;
        this.signalBus = signalBus;
        hook = loop.Add(FramePhase.EndOfFrame, FireMessages);
    }

    public DataFile Get(string name, EBackup backup = EBackup.ForDamaged)
    {
        if (!files.TryGetValue(name, out var file))
            files.Add(name, file = new(Path.Combine(options.DataFolder, name), writer, patience, backup));
        return file;
    }

    /// <summary>Shows the player a message at the end of the frame. The same message for several files is shown only once.</summary>
    public void Tell(SignalOpenErrorWindow message)
    {
        if (!messages.Contains(message)) messages.Add(message);
    }

    void FireMessages()
    {
        while (told < messages.Count) signalBus.Fire(messages[told++]);
    }

    public void Dispose() => hook.Dispose();
}
