/*
 * Stores for an entity and a cooldown type the time at which the cooldown ends, with -1 for none.
 * Nothing is removed when time runs out: reads compare the stored time with the clock. Holders of
 * cleared entities wait in a pool for the next uid.
 */
using Tilewake.Frame;

namespace Tilewake.Living;

/// <summary>Keeps the time at which each cooldown ends. A cooldown is over when that time lies in the past.</summary>
public sealed class CooldownService(ITimeProvider timeProvider) : ICooldownService, IResetable
{
    sealed class CooldownsHolder
    {
        /// <summary>
        /// An index must lie between 0 and Length - 2, so one enum value has no slot.
        /// </summary>
        static readonly int CooldownsCount = Enum.GetValues<ECooldownType>().Length - 1;

        readonly float[] exceedTimes = new float[CooldownsCount];

        public ref float this[ECooldownType type] => ref exceedTimes[(int)type];
        public void Clear() => Array.Fill(exceedTimes, -1);
    }

    readonly Dictionary<Uid, CooldownsHolder> cooldownsByUid = [];
    readonly Stack<CooldownsHolder> cooldownsHoldersPool = new();

    CooldownsHolder GetCooldownsOrCreate(Uid uid)
    {
        if (cooldownsByUid.TryGetValue(uid, out var holder)) return holder;
        if (!cooldownsHoldersPool.TryPop(out holder)) holder = new();
        // A pooled holder still has the times of its former uid, and the zeros of a new array
        // would count as running at time 0.
        holder.Clear();
        cooldownsByUid.Add(uid, holder);
        return holder;
    }

    public void ReplaceCooldown(Uid uid, ECooldownType type, float duration) =>
        GetCooldownsOrCreate(uid)[type] = timeProvider.Time + duration;

    public bool AddCooldown(Uid uid, ECooldownType type, float duration)
    {
        if (HasCooldown(uid, type)) return false;
        ReplaceCooldown(uid, type, duration);
        return true;
    }

    public bool TryGetExceedTime(Uid uid, ECooldownType type, out float exceedTime)
    {
        // At time 10 a duration of 2 stores 12, and at exactly 12 the cooldown still runs.
        exceedTime = cooldownsByUid.TryGetValue(uid, out var holder) && holder[type] >= timeProvider.Time ? holder[type] : -1;
        return exceedTime >= 0;
    }

    public bool HasCooldown(Uid uid, ECooldownType type) => TryGetExceedTime(uid, type, out _);

    public bool TryRemoveCooldown(Uid uid, ECooldownType type)
    {
        if (!HasCooldown(uid, type)) return false;
        cooldownsByUid[uid][type] = -1;
        return true;
    }

    public bool ClearEntityCooldowns(Uid uid)
    {
        if (!cooldownsByUid.Remove(uid, out var holder)) return false;
        cooldownsHoldersPool.Push(holder);
        return true;
    }

    public void Reset() => cooldownsByUid.Clear();
}
