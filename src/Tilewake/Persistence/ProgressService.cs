using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>Keeps the world that is played.</summary>
public interface IProgressService
{
    bool IsSaveInProgress { get; }

    /// <summary>
    /// Whether the game saves the running world by itself: false after an error or a save that failed, and while its file cannot be opened.
    /// </summary>
    bool IsKept { get; }

    bool HasProgress();

    /// <summary>Saves the world as it is now, unless a save is on its way or something went wrong in it.</summary>
    void SaveProgress();

    /// <summary>Saves it once more, and comes back when it is on the disk.</summary>
    void SaveLast();

    /// <summary>Makes the saved world the running one; only before there is one.</summary>
    /// <returns>False when no whole world is in the files.</returns>
    bool LoadProgress();

    /// <summary>
    /// Forgets the running world and makes a new one. When that does not start, the player is told and the running one comes back.
    /// </summary>
    void CreateNewWorld(Action beforeStart);

    void RemoveProgress();
}

public sealed class ProgressService(IAccess<GameState> access, AutoSaveGameStateDaoFactory files, FileWriter writer,
    WorldExchange worlds, SignalBus signalBus, ICrashChecker crashes)
    : IProgressService
{
    readonly ByteWriter bytes = new(new byte[1 << 18]);
    bool isTold;

    public bool IsSaveInProgress { get; private set; }
    public bool IsKept => !crashes.HasExceptions && !isTold && !files.Create().IsClosed;

    public bool HasProgress() => !worlds.IsNewWanted && files.Create().Exists();

    public void SaveProgress()
    {
        writer.Retry();
        var file = files.Create();
        if (IsSaveInProgress || crashes.HasExceptions || !worlds.IsRunning || file.IsClosed) return;
        try
        {
            bytes.SeekZero();
            access.WriteState(bytes);
        }
        catch (Exception e)
        {
            Log.Warning(e, "[ProgressService] The world could not be copied");
            Tell(isSaved: false);
            return;
        }
        IsSaveInProgress = true;
        file.Save(bytes.Written, isSaved =>
        {
            IsSaveInProgress = false;
            Tell(isSaved);
        });
    }

    // Once is enough: the next interval tries again
    void Tell(bool isSaved)
    {
        if (!isSaved && !isTold) signalBus.Fire(ErrorTexts.SaveFailed);
        isTold = !isSaved;
    }

    public void SaveLast()
    {
        writer.Flush();
        // The player gave up the old world, and the new one does not stand yet
        if (worlds.IsNewWanted) RemoveProgress();
        SaveProgress();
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
