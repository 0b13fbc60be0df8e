using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <param name="IsLocked">Whether the slot is locked until the player has watched <paramref name="Video"/> videos.</param>
public sealed record SlotVo(bool IsLocked, int Video);

public interface ISaveSlotsDatabase
{
    int Count { get; }
    SlotVo GetSlot(int index);
}

public interface IWorldSlotsService
{
    int SlotsCount { get; }
    bool IsSlotLocked(int slotId);

    /// <summary>The number of videos that unlock the slot.</summary>
    int NeedWatchedFor(int slotId);
    int WatchedFor(int slotId);
    void AddWatchedFor(int slotId);
}

public sealed class WorldSlotsService(ISaveSlotsDatabase slots, IUnlockedWorldSlotsState unlocked, GameStateDaoFactory files)
    : IWorldSlotsService, IInitializable
{
    /// <summary>A locked slot that holds a world is unlocked for good, even if the world is deleted later.</summary>
    public void Initialize()
    {
        for (int i = 0; i < SlotsCount; i++)
            while (IsSlotLocked(i) && files.Create(i).Exists()) unlocked.IncrementWatched(i);
    }

    public int SlotsCount => slots.Count;
    public bool IsSlotLocked(int slotId) => slots.GetSlot(slotId) is { IsLocked: true } slot && WatchedFor(slotId) < slot.Video;
    public int NeedWatchedFor(int slotId) => slots.GetSlot(slotId).Video;
    public int WatchedFor(int slotId) => unlocked.GetWatched(slotId);

    public void AddWatchedFor(int slotId) => AnalyticsEvents.WatchAdForUnlockSlot(slotId, unlocked.IncrementWatched(slotId));
}
