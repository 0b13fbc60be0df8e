using Loom.Signals;
using Tilewake.Frame;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>Saves and loads the world that is being played.</summary>
public interface IProgressService
{
    bool IsSaveInProgress { get; }

    /// <summary>
    /// Whether the game saves the running world by itself: false after an error or a save that failed, and while its file cannot be opened.
    /// </summary>
    bool IsKept { get; }

    bool HasProgress();

    /// <summary>Gets memory for the saves of the world that starts. Otherwise the first save would hold up the game.</summary>
    void Prepare();

    /// <summary>Saves the world as it is now, unless a save is on its way or an error was logged in this world.</summary>
    void SaveProgress();

    /// <summary>Saves the world a last time, and returns when it is on the disk.</summary>
    void SaveLast();

    /// <summary>Loads the saved world. Only allowed while no world is running.</summary>
    /// <returns>False if the files hold no undamaged world.</returns>
    bool LoadProgress();

    /// <summary>
    /// Replaces the running world by a new one. If the new one doesn't start, the player is told and the old one returns.
    /// </summary>
    void CreateNewWorld(Action beforeStart);

    void RemoveProgress();
}

public sealed class ProgressService(AutoSaveGameStateDaoFactory files, FileWriter writer, WorldExchange worlds, SignalBus signalBus,
    ICrashChecker crashes, ITimeProvider time) : IProgressService
{
    // How many seconds old the last save must be to become the backup. A younger one is nearly the same world as the new one, so the older
    // backup stays. If there is no backup yet, the age doesn't matter
    const float LeastAge = 2;

    // Room for a full world of the default size
    readonly ByteWriter bytes = new(new byte[1 << 21]);
    bool isTold;
    float saved = float.NegativeInfinity;

    public bool IsSaveInProgress { get; private set; }
    public bool IsKept => !crashes.HasExceptions && !isTold && !files.Create().IsClosed;

    public bool HasProgress() => !worlds.IsNewWanted && files.Create().Exists();

    public void Prepare()
    {
        // The world grows, so there is more room than it needs now. bytes.Skip fills that with zeros, since the first write to new memory
        // is slow
        if (!IsSaveInProgress && Copy()) bytes.Skip(Math.Max(1 << 20, bytes.Position / 2));
    }

    public void SaveProgress()
    {
        writer.Retry();
        var file = files.Create();
        if (IsSaveInProgress || crashes.HasExceptions || !worlds.IsRunning || file.IsClosed) return;
        if (!Copy()) return;
        IsSaveInProgress = true;
        // Two saves are so close together when the game ends soon after it has saved
        float now = time.UnscaledTime;
        bool keepsBackup = now - saved < LeastAge;
        file.Save(bytes.Written, isSaved =>
        {
            IsSaveInProgress = false;
            if (isSaved) saved = now;
            Tell(isSaved);
        }, keepsBackup);
    }

    bool Copy()
    {
        bytes.SeekZero();
        bool isCopied = worlds.TryWrite(bytes);
        if (!isCopied) Tell(isSaved: false);
        return isCopied;
    }

    // Shows only the first of several failures in a row, since the game tries again every five seconds
    void Tell(bool isSaved)
    {
        if (!isSaved && !isTold) signalBus.Fire(ErrorTexts.SaveFailed);
        isTold = !isSaved;
    }

    public void SaveLast()
    {
        writer.Flush();
        // The player has asked for a new world, and it isn't running yet: without this, the old one would return at the next start
        if (worlds.IsNewWanted) RemoveProgress();
        // When the player leaves, ExitHandler calls this before the game ends, and then it is called again in the same frame
        if (saved != time.UnscaledTime) SaveProgress();
        writer.Flush();
    }

    public bool LoadProgress() => worlds.Begin(files.Create());

    public void CreateNewWorld(Action beforeStart)
    {
        worlds.MakeNew(started: () =>
        {
            RemoveProgress();
            if (files.Create().IsClosed) signalBus.Fire(ErrorTexts.WorldClosed);
        });
        beforeStart();
        Analytics.Event("game.progress", ("create_world", ""));
    }

    public void RemoveProgress() => files.Create().Remove();
}
