/*
 * Tracks the era and the learned technologies, and shares the set with IBalanceState, which writes
 * it beside the coins. The constructor reads both stores, so the balance must be loaded first;
 * SetLearned then updates both and tells the subscribers.
 */
using Loom.Frames;
using R3;

namespace Tilewake.Persistence;

public interface ITechnologiesState
{
    ReactiveProperty<EEraType> Era { get; }
    IEnumerable<TechnologyId> Learned { get; }

    /// <summary>Fires when a technology is learned.</summary>
    Observable<TechnologyId> LearnedObservable { get; }

    bool IsLearned(TechnologyId id);
    void SetLearned(TechnologyId id);
}

/// <summary>
/// The technologies that the player has learned. A new era is saved together with the technology that completed the last one.
/// </summary>
public sealed class TechnologiesState : APersistentData<TechnologiesVo>, ITechnologiesState
{
    readonly HashSet<TechnologyId> technologies;
    readonly Subject<TechnologyId> learned = new();
    readonly IBalanceState balance;

    public TechnologiesState(IDao<TechnologiesVo> dao, IBalanceState balance, ICrashChecker crashes, FrameLoop loop)
        : base(dao, crashes, loop)
    {
        this.balance = balance;
        var saved = dao.Load(new(EEraType.Prehistoric, []));
        Era = new(Enum.IsDefined(saved.Era) ? saved.Era : EEraType.Prehistoric);
        // The balance's list wins even when it is empty; only null falls back to this class's own
        // file.
        technologies = [.. (balance.Technologies ?? saved.Technologies ?? []).Where(id => id != TechnologyId.Empty)];
        balance.Technologies = technologies;
    }

    public ReactiveProperty<EEraType> Era { get; }
    public IEnumerable<TechnologyId> Learned => technologies;
    public Observable<TechnologyId> LearnedObservable => learned;

    public bool IsLearned(TechnologyId id) => technologies.Contains(id);

    public void SetLearned(TechnologyId id)
    {
        technologies.Add(id);
        balance.Technologies = technologies;
        // Subscribers run inside this call. If one of them sets Era, which schedules no save
        // itself, the save requested below includes it.
        learned.OnNext(id);
        SetDirty();
    }

    protected override TechnologiesVo ConvertToVo() => new(Era.Value, [.. technologies]);
}
