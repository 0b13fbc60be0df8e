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
    void SetLearned(TechnologyId id);
}

/// <summary>What the player has learned. A new era is saved with the technology that brought it.</summary>
public sealed class TechnologiesState : APersistentData<TechnologiesVo>, ITechnologiesState
{
    readonly HashSet<TechnologyId> technologies;
    readonly Subject<TechnologyId> learned = new();

    public TechnologiesState(IDao<TechnologiesVo> dao, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop)
    {
        var saved = dao.Load(new(EEraType.Prehistoric, []));
        Era = new(Enum.IsDefined(saved.Era) ? saved.Era : EEraType.Prehistoric);
        technologies = [.. (saved.Technologies ?? []).Where(id => id != TechnologyId.Empty)];
    }

    public ReactiveProperty<EEraType> Era { get; }
    public IEnumerable<TechnologyId> Learned => technologies;
    public Observable<TechnologyId> LearnedObservable => learned;

    public bool IsLearned(TechnologyId id) => technologies.Contains(id);

    public void SetLearned(TechnologyId id)
    {
        technologies.Add(id);
        learned.OnNext(id);
        SetDirty();
    }

    protected override TechnologiesVo ConvertToVo() => new(Era.Value, [.. technologies]);
}
