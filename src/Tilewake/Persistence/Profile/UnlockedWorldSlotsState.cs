/*
 * Counts watched videos per world slot in a dictionary that is loaded once and written back whole
 * after IncrementWatched. A slot without an entry counts as 0, so its first increment returns 1.
 */
using Loom.Frames;

namespace Tilewake.Persistence;

public interface IUnlockedWorldSlotsState
{
    int GetWatched(int slotId);

    /// <returns>The new count.</returns>
    int IncrementWatched(int slotId);
}

/// <summary>How many videos were watched for each world slot.</summary>
public sealed class UnlockedWorldSlotsState : APersistentData<UnlockedWorldSlotsVo>, IUnlockedWorldSlotsState
{
    readonly Dictionary<int, int> watched = [];

    public UnlockedWorldSlotsState(IDao<UnlockedWorldSlotsVo> dao, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop)
    {
        // TryAdd keeps the first of two entries for one slot, where Add would throw; a negative
        // count becomes 0.
        foreach (var slot in dao.Load(new([])).Slots ?? []) watched.TryAdd(slot.SlotId, Math.Max(0, slot.Watched));
    }

    public int GetWatched(int slotId) => watched.GetValueOrDefault(slotId);

    public int IncrementWatched(int slotId)
    {
        SetDirty();
        return watched[slotId] = GetWatched(slotId) + 1;
    }

    protected override UnlockedWorldSlotsVo ConvertToVo() => new([.. watched.Select(w => new UnlockedWorldSlot(w.Key, w.Value))]);
}
