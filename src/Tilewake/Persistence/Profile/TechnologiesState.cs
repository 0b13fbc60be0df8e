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

    /// <param name="price">The coins that were paid for it.</param>
    void SetLearned(TechnologyId id, int price = 0);
}

/// <summary>
/// The technologies that the player has learned. A new era is saved together with the technology that completed the last one.
/// </summary>
public sealed class TechnologiesState : APersistentData<TechnologiesVo>, ITechnologiesState
{
    readonly HashSet<TechnologyId> technologies;
    readonly Subject<TechnologyId> learned = new();
    readonly IBalanceState balance;

    // The coins paid for technologies since the start, and the part of them whose technologies are on the disk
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
