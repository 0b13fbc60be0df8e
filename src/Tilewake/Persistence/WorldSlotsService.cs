namespace Tilewake.Persistence;

/// <param name="IsLocked">The slot opens when the player has watched so many videos.</param>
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
    int NeedWatchedFor(int slotId);
}

public sealed class WorldSlotsService(ISaveSlotsDatabase slots) : IWorldSlotsService
{
    public int SlotsCount => slots.Count;
    public bool IsSlotLocked(int slotId) => slots.GetSlot(slotId) is { IsLocked: true, Video: > 0 };
    public int NeedWatchedFor(int slotId) => slots.GetSlot(slotId).Video;
}
