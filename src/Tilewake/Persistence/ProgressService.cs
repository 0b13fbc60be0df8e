using Loom.Signals;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>Keeps the world that is played.</summary>
public interface IProgressService
{
    bool IsSaveInProgress { get; }
    bool HasProgress();

    /// <summary>Saves the world as it is now, unless a save is on its way or something went wrong in this run.</summary>
    void SaveProgress();

    /// <summary>Saves it once more, and comes back when it is on the disk.</summary>
    void SaveLast();

    /// <summary>Makes the saved world the running one; only before there is one.</summary>
    /// <returns>False when no whole world is in the files.</returns>
    bool LoadProgress();

    /// <summary>Forgets the running world and makes a new one.</summary>
    void CreateNewWorld(Action beforeStart);

    void RemoveProgress();
}

public sealed class ProgressService(IGameStateAccess access, WorldFiles files, FileWriter writer, Lazy<IBootstrap> bootstrap, SignalBus signalBus, ICrashChecker crashes, IMap map) : IProgressService
{
    readonly ByteWriter bytes = new(new byte[1 << 18]);
    bool isTold;

    public bool IsSaveInProgress { get; private set; }

    public bool HasProgress() => files.Exists(WorldFiles.AutoSave);

    public void SaveProgress()
    {
        if (IsSaveInProgress || crashes.HasExceptions || map.RectPoints.IsEmpty()) return;
        bytes.SeekZero();
        access.WriteState(bytes);
        IsSaveInProgress = true;
        files.Save(WorldFiles.AutoSave, bytes.Written, isSaved =>
        {
            IsSaveInProgress = false;
            // Once is enough: the next interval tries again
            if (!isSaved && !isTold) signalBus.Fire(ErrorTexts.SaveFailed);
            isTold = !isSaved;
        });
    }

    public void SaveLast()
    {
        writer.Flush();
        SaveProgress();
        writer.Flush();
    }

    public bool LoadProgress()
    {
        var (state, source) = files.Load(WorldFiles.AutoSave);
        if (source != EWorldSource.Main) signalBus.Fire(source == EWorldSource.Backup ? ErrorTexts.Damaged : ErrorTexts.Unreadable);
        if (state is null) return false;
        access.ReadState(state);
        return true;
    }

    public void CreateNewWorld(Action beforeStart)
    {
        RemoveProgress();
        bootstrap.Value.Reset();
        UidGenerator.Clear();
        beforeStart();
        Analytics.Event("game.progress", ("create_world", ""));
    }

    public void RemoveProgress() => files.Remove(WorldFiles.AutoSave);
}
