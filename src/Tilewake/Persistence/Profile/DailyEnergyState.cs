/*
 * Keeps a collection date and an amount of energy, and saves both as one record. The constructor
 * loads and repairs them; after that, the date's setter and the subscription to Collected call
 * SetDirty. Nothing here compares the date with today, so starting a new day is up to the caller.
 */
using Loom.Frames;
using R3;
using Tilewake.Frame;

namespace Tilewake.Persistence;

public interface IDailyEnergyState
{
    DateTime CollectionDateTime { get; set; }
    ReactiveProperty<int> Collected { get; }
}

/// <summary>How much of the day's energy the player has collected.</summary>
public sealed class DailyEnergyState : APersistentData<DailyEnergyStateVo>, IDailyEnergyState
{
    readonly IDisposable subscription;
    DateTime collectionDateTime;

    public DailyEnergyState(IDao<DailyEnergyStateVo> dao, IDateTimeProvider dates, ICrashChecker crashes, FrameLoop loop)
        : base(dao, crashes, loop)
    {
        var saved = dao.Load(new(dates.Today.Ticks, 0));
        // The DateTime constructor throws on ticks outside this range, so a bad number such as -1
        // falls back to today.
        bool isDate = saved.DateTimeTicks >= DateTime.MinValue.Ticks && saved.DateTimeTicks <= DateTime.MaxValue.Ticks;
        collectionDateTime = isDate ? new(saved.DateTimeTicks) : dates.Today;
        Collected = new(Math.Max(0, saved.Collected));
        subscription = Collected.Subscribe(_ => SetDirty());
    }

    public ReactiveProperty<int> Collected { get; }

    public DateTime CollectionDateTime
    {
        get => collectionDateTime;
        set
        {
            collectionDateTime = value;
            SetDirty();
        }
    }

    protected override DailyEnergyStateVo ConvertToVo() => new(collectionDateTime.Ticks, Collected.Value);

    public override void Dispose()
    {
        subscription.Dispose();
        base.Dispose();
    }
}
