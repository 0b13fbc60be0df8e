using Loom.Frames;
using R3;

namespace Tilewake.Persistence;

public interface ITechnologiesState
{
    ReactiveProperty<EEraType> Era { get; }
    IEnumerable<TechnologyId> Learned { get; }

    /// <summary>Each technology at the moment it is learned.</summary>
    Observable<TechnologyId> LearnedObservable { get; }

    bool IsLearned(TechnologyId id);

    /// <param name="price">The coins that were paid for it.</param>
    void SetLearned(TechnologyId id, int price = 0);
}

/// <summary>What the player has learned. A new era is saved with the technology that brought it.</summary>
public sealed class TechnologiesState : APersistentData<TechnologiesVo>, ITechnologiesState
{
    readonly HashSet<TechnologyId> technologies;
    readonly Subject<TechnologyId> learned = new();
    readonly IBalanceState balance;

    // What all that was bought here has cost, and what of it is on the disk
    int paid, kept;

    public TechnologiesState(IDao<TechnologiesVo> dao, IBalanceState balance, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop)
    {
        this.balance = balance;
        var saved = dao.Load(new(EEraType.Prehistoric, []));
        Era = new(Enum.IsDefined(saved.Era) ? saved.Era : EEraType.Prehistoric);
        technologies = [.. (saved.Technologies ?? []).Where(id => id != TechnologyId.Empty)];
    }

    public ReactiveProperty<EEraType> Era { get; }
    public IEnumerable<TechnologyId> Learned => technologies;
    public Observable<TechnologyId> LearnedObservable => learned;

    public bool IsLearned(TechnologyId id) => technologies.Contains(id);

    public void SetLearned(TechnologyId id, int price)
    {
        technologies.Add(id);
        learned.OnNext(id);
        SetDirty();
        if (price == 0) return;
        paid += price;
        balance.Reserved += price;
        PersistImmediate();
    }

    protected override Action? OnDisk()
    {
        int upTo = paid;
        return upTo == kept ? null : () =>
        {
            balance.Reserved -= upTo - kept;
            kept = upTo;
        };
    }

    protected override TechnologiesVo ConvertToVo() => new(Era.Value, [.. technologies]);
}
