/*
 * Stores, per entity, an array of absolute end times with one slot per cooldown type, where -1
 * means none. ReplaceCooldown writes an end, and the queries compare it with the current time, so
 * an expired entry can stay until it is overwritten. ClearEntityCooldowns hands the array to a
 * spare stack for the next entity.
 */
namespace Tilewake.Living;

/// <summary>Keeps the end of every cooldown. Nothing ticks: one that lies in the past is over.</summary>
public sealed class CooldownService(ITimeProvider timeProvider) : ICooldownService, IResetable
{
    /// <summary>
    /// The type itself is the index: if the enum had 5 values, only 0 to 3 would fit and others
    /// would throw.
    /// </summary>
    static readonly int types = Enum.GetValues<ECooldownType>().Length - 1;

    readonly Dictionary<Uid, float[]> byUid = [];
    readonly Stack<float[]> spare = new();

    float[] GetCooldownsOrCreate(Uid uid)
    {
        if (byUid.TryGetValue(uid, out var ends)) return ends;
        if (!spare.TryPop(out ends)) ends = new float[types];
        // A spare array still holds its last owner's ends, and a new one holds zeros, which would
        // count as running at time 0.
        Array.Fill(ends, -1);
        byUid.Add(uid, ends);
        return ends;
    }

    public void ReplaceCooldown(Uid uid, ECooldownType type, float duration) =>
        GetCooldownsOrCreate(uid)[(int)type] = timeProvider.Time + duration;

    public bool AddCooldown(Uid uid, ECooldownType type, float duration)
    {
        if (HasCooldown(uid, type)) return false;
        ReplaceCooldown(uid, type, duration);
        return true;
    }

    public bool TryGetExceedTime(Uid uid, ECooldownType type, out float exceedTime)
    {
        // Gives the end, not the time left. Set at 10 for 2.5 seconds, it yields 12.5 and still
        // runs at exactly 12.5.
        exceedTime = byUid.TryGetValue(uid, out var ends) && ends[(int)type] >= timeProvider.Time ? ends[(int)type] : -1;
        return exceedTime >= 0;
    }

    public bool HasCooldown(Uid uid, ECooldownType type) => TryGetExceedTime(uid, type, out _);

    public bool TryRemoveCooldown(Uid uid, ECooldownType type)
    {
        if (!HasCooldown(uid, type)) return false;
        byUid[uid][(int)type] = -1;
        return true;
    }

    public bool ClearEntityCooldowns(Uid uid)
    {
        if (!byUid.Remove(uid, out var ends)) return false;
        spare.Push(ends);
        return true;
    }

    public void Reset() => byUid.Clear();
}
