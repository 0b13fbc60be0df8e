using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>Saves and loads worlds in numbered slots.</summary>
[Proxy]
public interface ISaveOrLoadWorldService
{
    bool HasProgress(int slotId);

    /// <summary>Saves the running world. While a save is in progress, another one is refused.</summary>
    /// <param name="completed">Called with whether the world is on the disk.</param>
    void SaveProgress(int slotId, Action<bool> completed);

    /// <summary>
    /// Replaces the running world by that of a slot. If the slot holds no undamaged world, the running one continues.
    /// </summary>
    bool LoadProgress(int slotId);

    void RemoveProgress(int slotId);
}

public sealed class SaveOrLoadWorldService(GameStateDaoFactory files, IWorldPreviewService previews, WorldExchange worlds,
    SignalBus signalBus) : ISaveOrLoadWorldService
{
    bool isSaving;

    public bool HasProgress(int slotId) => files.Create(slotId).Exists();

    public void SaveProgress(int slotId, Action<bool> completed)
    {
        if (isSaving)
        {
            completed(false);
            return;
        }
        var bytes = new ByteWriter(new byte[1 << 18]);
        Action? keepPicture = null;
        try { if (worlds.TryWrite(bytes)) keepPicture = previews.SaveCurrentPreview(slotId); }
        catch (Exception e) { Log.Warning(e, "[SaveOrLoadWorldService] The world could not be drawn for its slot"); }
        if (keepPicture is null)
        {
            end(false);
            return;
        }
        isSaving = true;
        files.Create(slotId).SaveOver(bytes.Written, (isSaved, wasNewer) =>
        {
            end(isSaved);
            if (isSaved && wasNewer) signalBus.Fire(ErrorTexts.SlotNewer);
        });

        void end(bool isSaved)
        {
            isSaving = false;
            if (isSaved)
            {
                keepPicture?.Invoke();
                Analytics.Event("game.progress", ("save", slotId));
            }
            else signalBus.Fire(ErrorTexts.SlotFailed);
            completed(isSaved);
        }
    }

    public bool LoadProgress(int slotId)
    {
        bool isLoaded = worlds.Replace(files.Create(slotId), found =>
        {
            // The slot's picture still shows the world that could not be loaded
            if (found is EFound.BackupOfDamaged or EFound.BackupOfNewer) previews.SaveCurrentPreview(slotId)();
        });
        if (!isLoaded) return false;
        Analytics.Event("game.progress", ("load", slotId));
        return true;
    }

    public void RemoveProgress(int slotId)
    {
        previews.RemovePreview(slotId);
        var file = files.Create(slotId);
        file.Release();
        file.Remove(isUnwanted: true);
        Analytics.Event("game.progress", ("delete", slotId));
    }
}
