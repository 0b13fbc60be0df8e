using Tilewake.Persistence;

namespace Tilewake.Progression;

public interface IReelsChangingService
{
    /// <summary>Comes before every spin.</summary>
    void SpinCounterUpdate();

    /// <summary>Keeps the plan for the next start.</summary>
    void SaveState();
}

/// <summary>A stroke of very good luck that waits for its spin.</summary>
public readonly record struct MegaWinCounterSpin(int CurrentSpin, EReelGroupType ReelType);

/// <summary>
/// Decides what the reels hold. Most spins run on the plain ones; after some of them come a few with better luck, and now and then a single
/// one with very good luck.
/// </summary>
public sealed class ReelsChangingService(ISlotMachineService machine, ISlotReelChangeDatabase changes, ISlotMachineState state, Luck luck)
    : IReelsChangingService, IInitializable
{
    Queue<MegaWinCounterSpin> megaWins = new();
    EReelGroupType previous, current, nextWin;
    int spins, megaSpins, spinsTarget;

    public void Initialize()
    {
        (previous, current) = (state.PreviousReelsType.Value, state.CurrentReelsType.Value);
        // A way back to winning reels would never end
        if (!IsIn(previous, EReelGroupView.Base)) previous = EReelGroupType.Default;
        if (IsIn(EReelGroupView.Tutorial)) current = previous;
        (spins, megaSpins) = (state.SpinsWin.Value, state.SpinsMegaWin.Value);
        megaWins = new(GetMegaWinCounterSpins());
        UpdateTargetReelsType();
        machine.SetReelsType(current, true);
    }

    bool IsIn(EReelGroupView view) => IsIn(current, view);
    bool IsIn(EReelGroupType type, EReelGroupView view) => changes.Get(type).ReelGroupView == view;

    /// <summary>Takes other plain reels for the time of an event. A stroke of luck runs to its end first.</summary>
    public void EventSwitchReel(EReelGroupType type)
    {
        if (IsIn(EReelGroupView.Base)) Switch(type);
        else previous = type;
    }

    /// <summary>Ends a stroke of luck at once.</summary>
    public void ResetMegaWinReel() => Switch(previous);

    public void SpinCounterUpdate()
    {
        if (IsIn(EReelGroupView.RegularMegaWins)) Switch(previous);
        else if (!IsIn(EReelGroupView.Tutorial))
        {
            UpdateRegularWin();
            UpdateMegaWin();
        }
    }

    void UpdateRegularWin()
    {
        if (++spins < spinsTarget) return;
        spins = 0;
        if (IsIn(EReelGroupView.RegularWins))
        {
            Switch(previous);
            UpdateTargetReelsType();
        }
        else
        {
            Leave(nextWin);
            spinsTarget = GetRegularWinSpinsTarget(current);
        }
    }

    void UpdateMegaWin()
    {
        if (++megaSpins < megaWins.Peek().CurrentSpin) return;
        Leave(megaWins.Dequeue().ReelType);
        if (megaWins.Count > 0) return;
        megaWins = new(GetMegaWinCounterSpins());
        megaSpins = 0;
    }

    // Only plain reels are a place to come back to: two strokes of luck at once would otherwise never end
    void Leave(EReelGroupType next)
    {
        if (IsIn(EReelGroupView.Base)) previous = current;
        Switch(next);
    }

    void Switch(EReelGroupType next)
    {
        current = next;
        machine.SetReelsType(current, true);
    }

    int GetRegularWinSpinsTarget(EReelGroupType reels)
    {
        var row = changes.Get(reels);
        return luck.Random.Range(row.MinSpins, row.MaxSpins + 1);
    }

    void UpdateTargetReelsType()
    {
        int drawn = luck.Random.Range(1, 101), sum = 0;
        nextWin = changes.GetReels(EReelGroupView.RegularWins).First(r => (sum += r.Chance) >= drawn).ReelType;
        spinsTarget = GetRegularWinSpinsTarget(current);
    }

    IEnumerable<MegaWinCounterSpin> GetMegaWinCounterSpins() => changes.GetReels(EReelGroupView.RegularMegaWins)
        .Select(row => new MegaWinCounterSpin(GetRegularWinSpinsTarget(row.ReelType), row.ReelType)).OrderBy(win => win.CurrentSpin);

    public void SaveState()
    {
        (state.PreviousReelsType.Value, state.CurrentReelsType.Value) = (previous, current);
        (state.SpinsWin.Value, state.SpinsMegaWin.Value) = (spins, megaSpins);
    }
}
