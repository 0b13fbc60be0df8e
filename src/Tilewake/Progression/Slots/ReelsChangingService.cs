using Tilewake.Persistence;

namespace Tilewake.Progression;

public interface IReelsChangingService
{
    /// <summary>Must be called before every spin.</summary>
    void SpinCounterUpdate();

    /// <summary>Saves the present reels and the counted spins for the next start.</summary>
    void SaveState();
}

/// <summary>A planned mega win, and the number of the spin at which it comes.</summary>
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
        previous = state.PreviousReelsType.Value;
        current = state.CurrentReelsType.Value;
        // previous must hold base reels: returning to winning reels would make the luck last for ever
        if (!IsIn(previous, EReelGroupView.Base)) previous = EReelGroupType.Default;
        if (IsIn(EReelGroupView.Tutorial)) current = previous;
        spins = state.SpinsWin.Value;
        megaSpins = state.SpinsMegaWin.Value;
        megaWins = new(GetMegaWinCounterSpins());
        // Removes the mega wins that have come already. One must stay, since the last one sets megaSpins back to 0
        while (megaWins.Count > 1 && megaWins.Peek().CurrentSpin <= megaSpins) megaWins.Dequeue();
        UpdateTargetReelsType();
        machine.SetReelsType(current, true);
    }

    bool IsIn(EReelGroupView view) => IsIn(current, view);
    bool IsIn(EReelGroupType type, EReelGroupView view) => changes.Get(type).ReelGroupView == view;

    /// <summary>Changes the base reels, for example for a holiday. If winning reels are in use, they finish first.</summary>
    public void EventSwitchReel(EReelGroupType type)
    {
        if (IsIn(EReelGroupView.Base)) Switch(type);
        else previous = type;
    }

    /// <summary>Returns from winning reels to the base reels at once.</summary>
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

    // previous only holds base reels. If a second win started during the first, the reels of the two would otherwise alternate for ever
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
        state.PreviousReelsType.Value = previous;
        state.CurrentReelsType.Value = current;
        state.SpinsWin.Value = spins;
        state.SpinsMegaWin.Value = megaSpins;
    }
}
