/*
 * Holds two spin counts and two reel types as reactive properties, and saves the four as one
 * record. Loaded values pass through Sound and Known before the properties are built; values
 * assigned later are not checked until the next load.
 */
using Loom.Frames;
using R3;

namespace Tilewake.Persistence;

public interface ISlotMachineState
{
    ReactiveProperty<int> SpinsWin { get; }
    ReactiveProperty<int> SpinsMegaWin { get; }
    ReactiveProperty<EReelGroupType> PreviousReelsType { get; }
    ReactiveProperty<EReelGroupType> CurrentReelsType { get; }
}

/// <summary>Which reels the slot machine uses, and the counted spins that decide when it changes to luckier ones.</summary>
public sealed class SlotMachineState : APersistentData<SlotMachineStateVo>, ISlotMachineState
{
    readonly IDisposable subscriptions;

    public SlotMachineState(IDao<SlotMachineStateVo> dao, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop)
    {
        var saved = dao.Load(new(0, 0, EReelGroupType.Default, EReelGroupType.Default));
        SpinsWin = new(Sound(saved.SpinsWin));
        SpinsMegaWin = new(Sound(saved.SpinsMegaWin));
        PreviousReelsType = new(Known(saved.PreviousReelsType));
        CurrentReelsType = new(Known(saved.CurrentReelsType));
        // There are two merges because Merge needs one element type. Each property emits its value
        // on subscription, so SetDirty already runs here, but the pending save is shared and the
        // file is written once.
        subscriptions = Disposable.Combine(
            SpinsWin.Merge(SpinsMegaWin).Subscribe(_ => SetDirty()),
            PreviousReelsType.Merge(CurrentReelsType).Subscribe(_ => SetDirty()));
    }

    public ReactiveProperty<int> SpinsWin { get; }
    public ReactiveProperty<int> SpinsMegaWin { get; }
    public ReactiveProperty<EReelGroupType> PreviousReelsType { get; }
    public ReactiveProperty<EReelGroupType> CurrentReelsType { get; }

    // A huge count would overflow and become negative, and then no win would ever come
    static int Sound(int spins) => Math.Clamp(spins, 0, 10_000);

    /// <summary>
    /// An EReelGroupType can hold any byte, but its names cover only 0 to 14, so 15 becomes
    /// Default.
    /// </summary>
    static EReelGroupType Known(EReelGroupType type) => Enum.IsDefined(type) ? type : EReelGroupType.Default;

    protected override SlotMachineStateVo ConvertToVo() =>
        new(SpinsWin.Value, SpinsMegaWin.Value, PreviousReelsType.Value, CurrentReelsType.Value);

    public override void Dispose()
    {
        subscriptions.Dispose();
        base.Dispose();
    }
}
