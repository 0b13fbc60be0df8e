using Loom.Signals;
using Serilog;
using Tilewake.Messages;
using Tilewake.Services;

namespace Tilewake.Persistence;

/// <summary>Keeps the world that is played.</summary>
public interface IProgressService
{
    bool IsSaveInProgress { get; }

    /// <summary>Whether the game saves the running world by itself: false after an error, and after a save that failed.</summary>
    bool IsKept { get; }

    bool HasProgress();

    /// <summary>Saves the world as it is now, unless a save is on its way or something went wrong in this run.</summary>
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
    WorldExchange worlds, SignalBus signalBus, ICrashChecker crashes, WorldContext world)
    : IProgressService
{
    readonly ByteWriter bytes = new(new byte[1 << 18]);
    bool isTold;

    public bool IsSaveInProgress { get; private set; }
    public bool IsKept => !crashes.HasExceptions && !isTold;

    public bool HasProgress() => files.Create().Exists();

    public void SaveProgress()
    {
        // Between a reset and the next start there is no world
        if (IsSaveInProgress || crashes.HasExceptions || world.infoEntity is null) return;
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
        files.Create().Save(bytes.Written, isSaved =>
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
        SaveProgress();
        writer.Flush();
    }

    public bool LoadProgress()
    {
        var (state, source) = files.Create().Load();
        worlds.Tell(source);
        if (state is null) return false;
        try { access.ReadState(state); }
        catch (Exception e)
        {
            Log.Warning(e, "[ProgressService] The saved world could not be built");
            // The next start tries the copy before it, and without one it makes a new world
            files.Create().StepBack();
            worlds.Tell(HasProgress() ? EWorldSource.Backup : EWorldSource.None);
            worlds.Clear();
            return false;
        }
        return true;
    }

    public void CreateNewWorld(Action beforeStart)
    {
        worlds.Replace(null, RemoveProgress);
        beforeStart();
        Analytics.Event("game.progress", ("create_world", ""));
    }

    public void RemoveProgress() => files.Create().Remove();
}
