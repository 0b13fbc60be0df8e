using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>Keeps worlds in numbered slots.</summary>
[Proxy]
public interface ISaveOrLoadWorldService
{
    bool HasProgress(int slotId);

    /// <summary>Saves the running world, one at a time: while one is on its way another is refused.</summary>
    /// <param name="completed">Hears whether the world is on the disk now.</param>
    void SaveProgress(int slotId, Action<bool> completed);

    /// <summary>
    /// Puts the world of a slot in the place of the running one, which goes on when the slot's file holds no whole world.
    /// </summary>
    bool LoadProgress(int slotId);

    void RemoveProgress(int slotId);
}

public sealed class SaveOrLoadWorldService(IAccess<GameState> access, GameStateDaoFactory files, IWorldPreviewService previews,
    WorldExchange worlds, SignalBus signalBus) : ISaveOrLoadWorldService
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
        try
        {
            access.WriteState(bytes);
            keepPicture = previews.SaveCurrentPreview(slotId);
        }
        catch (Exception e)
        {
            Log.Warning(e, "[SaveOrLoadWorldService] The world could not be copied");
            End(false);
            return;
        }
        isSaving = true;
        var file = files.Create(slotId);
        file.Release();
        file.Save(bytes.Written, End);

        void End(bool isSaved)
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
            // The picture was one of the damaged world
            if (found == EFound.BackupOfDamaged) previews.SaveCurrentPreview(slotId)();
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
        file.Remove();
        Analytics.Event("game.progress", ("delete", slotId));
    }
}
