namespace Tilewake.Progression;

public interface IReelsChangingService
{
    /// <summary>Comes before every spin.</summary>
    void SpinCounterUpdate();

    /// <summary>Keeps the plan for the next start.</summary>
    void SaveState();
}

/// <summary>
/// Decides what the reels hold. Most spins run on the plain ones; after some of them come a few with better luck, and now and then a single
/// one with very good luck.
/// </summary>
public sealed class ReelsChangingService(ISlotMachineService machine, ISlotReelChangeDatabase changes, ISlotMachineState state, Luck luck)
    : IReelsChangingService, IInitializable
{
    readonly Queue<(int Spin, EReelGroupType Reels)> megaWins = new();
    EReelGroupType previous, current, nextWin;
    int spins, megaSpins, spinsTarget;

    public void Initialize()
    {
        (previous, current) = (state.PreviousReelsType.Value, state.CurrentReelsType.Value);
        (spins, megaSpins) = (state.SpinsWin.Value, state.SpinsMegaWin.Value);
        DrawMegaWins();
        DrawNextWin();
        machine.SetReelsType(current, true);
    }

    bool IsIn(EReelGroupView view) => changes.Get(current).ReelGroupView == view;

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
            DrawNextWin();
        }
        else
        {
            Leave(nextWin);
            spinsTarget = DrawSpins(current);
        }
    }

    void UpdateMegaWin()
    {
        if (++megaSpins < megaWins.Peek().Spin) return;
        Leave(megaWins.Dequeue().Reels);
        if (megaWins.Count > 0) return;
        DrawMegaWins();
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

    int DrawSpins(EReelGroupType reels)
    {
        var row = changes.Get(reels);
        return luck.Random.Range(row.MinSpins, row.MaxSpins + 1);
    }

    void DrawNextWin()
    {
        int drawn = luck.Random.Range(1, 101), sum = 0;
        nextWin = changes.GetReels(EReelGroupView.RegularWins).First(r => (sum += r.Chance) >= drawn).ReelType;
        spinsTarget = DrawSpins(current);
    }

    void DrawMegaWins()
    {
        var wins = changes.GetReels(EReelGroupView.RegularMegaWins).Select(r => (Spin: DrawSpins(r.ReelType), r.ReelType));
        foreach (var win in wins.OrderBy(w => w.Spin)) megaWins.Enqueue(win);
    }

    public void SaveState()
    {
        (state.PreviousReelsType.Value, state.CurrentReelsType.Value) = (previous, current);
        (state.SpinsWin.Value, state.SpinsMegaWin.Value) = (spins, megaSpins);
    }
}
