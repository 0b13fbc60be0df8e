using Loom.Signals;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>Keeps worlds in numbered slots.</summary>
public interface ISaveOrLoadWorldService
{
    bool HasProgress(int slotId);

    /// <param name="completed">Hears whether the world is on the disk now.</param>
    void SaveProgress(int slotId, Action<bool> completed);

    /// <summary>Puts the world of a slot in the place of the running one, which goes on when the slot's file holds no whole world.</summary>
    bool LoadProgress(int slotId);

    void RemoveProgress(int slotId);
}

public sealed class SaveOrLoadWorldService(IGameStateAccess access, WorldFiles files, IWorldPreviewService previews, Lazy<IBootstrap> bootstrap, SignalBus signalBus)
    : ISaveOrLoadWorldService
{
    public bool HasProgress(int slotId) => files.Exists(WorldFiles.OfSlot(slotId));

    public void SaveProgress(int slotId, Action<bool> completed)
    {
        var bytes = new ByteWriter(new byte[1 << 18]);
        access.WriteState(bytes);
        var picture = previews.TakeCurrentPreview();
        files.Save(WorldFiles.OfSlot(slotId), bytes.Written, isSaved =>
        {
            // The picture shows what is in the file, so it comes after it
            if (isSaved)
            {
                previews.SavePreview(slotId, picture);
                Analytics.Event("game.progress", ("save", slotId));
            }
            else signalBus.Fire(ErrorTexts.SaveFailed);
            completed(isSaved);
        });
    }

    public bool LoadProgress(int slotId)
    {
        var (state, source) = files.Load(WorldFiles.OfSlot(slotId));
        if (source != EWorldSource.Main) signalBus.Fire(source == EWorldSource.Backup ? ErrorTexts.Damaged : ErrorTexts.Unreadable);
        if (state is null) return false;

        var running = new ByteWriter(new byte[1 << 18]);
        access.WriteState(running);
        try { Replace(state); }
        catch (Exception e)
        {
            Log.Warning(e, "[SaveOrLoadWorldService] The world of slot {Slot} could not be built; the one before it goes on", slotId);
            Replace(GameState.Read(running.ToArray()));
            signalBus.Fire(ErrorTexts.Unreadable);
            return false;
        }
        Analytics.Event("game.progress", ("load", slotId));
        return true;
    }

    void Replace(GameState state)
    {
        bootstrap.Value.Reset();
        UidGenerator.Clear();
        access.ReadState(state);
    }

    public void RemoveProgress(int slotId)
    {
        previews.RemovePreview(slotId);
        files.Remove(WorldFiles.OfSlot(slotId));
        Analytics.Event("game.progress", ("delete", slotId));
    }
}
