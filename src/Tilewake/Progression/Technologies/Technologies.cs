using Loom.Signals;
using R3;
using Serilog;
using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Progression;

public interface ITechnologyService
{
    TechnologySettings GetTechnologySettings(TechnologyId id);

    /// <summary>What to learn next in the present era, if there is anything left.</summary>
    TechnologyId? GetTechnologyToLearn();
    List<TechnologyId> GetLearnedTechnologies();
    bool CanBeLearned(EEraType era, TechnologyId id);
    ETechnologyState GetTechnologyState(EEraType era, TechnologyId id);
}

/// <summary>Applies what technologies unlock: when they are learned, and again at every start.</summary>
public sealed class TechnologyService(ITechnologyDatabase database, ITechnologyTreeDatabase trees, ITechnologiesState state,
    IEnumerable<ITechnologyStrategy> strategies) : ITechnologyService, IInitializable, IDisposable
{
    readonly Dictionary<ETechnologyStrategyType, ITechnologyStrategy> strategies = strategies.ToDictionary(s => s.StrategyType);
    IDisposable subscription = Disposable.Empty;

    public void Initialize()
    {
        foreach (var id in state.Learned)
        {
            // A profile from a newer version may hold technologies that this one doesn't have
            if (database.Has(id)) Apply(id);
            else Log.Information("[TechnologyService] {Id} was learned, but is unknown", id);
        }
        subscription = state.LearnedObservable.Subscribe(Apply);
    }

    void Apply(TechnologyId id)
    {
        foreach (var strategy in database.Get(id).Strategies) strategies[strategy.StrategyType].Apply(strategy.Parameters);
    }

    public TechnologySettings GetTechnologySettings(TechnologyId id) => database.Get(id);

    public TechnologyId? GetTechnologyToLearn()
    {
        foreach (var node in trees.Get(ERaceType.Human, state.Era.Value))
            if (!state.IsLearned(node.Type) && CanLearn(state.Era.Value, node)) return node.Type;
        return null;
    }

    public List<TechnologyId> GetLearnedTechnologies() => [.. state.Learned];

    bool CanLearn(EEraType era, TechnologyNode node) => state.Era.Value >= era
        && node.ParentNodes.All(parent => state.IsLearned(parent.Type));

    public bool CanBeLearned(EEraType era, TechnologyId id) => CanLearn(era, trees.Get(ERaceType.Human, era).GetNode(id));

    public ETechnologyState GetTechnologyState(EEraType era, TechnologyId id) =>
        state.IsLearned(id) ? ETechnologyState.Learned : CanBeLearned(era, id) ? ETechnologyState.Opened : ETechnologyState.Closed;

    public void Dispose() => subscription.Dispose();
}

public interface IEraService
{
    /// <summary>The tree of an era, as a screen draws it.</summary>
    PreviewData[] GetData(EEraType era);
    ETechnologyState GetEraState(EEraType era);
}

/// <summary>Starts the next era when all technologies of the present one are learned.</summary>
public sealed class EraService(ITechnologyDatabase database, ITechnologyTreeDatabase trees, ITechnologyIconDatabase icons,
    ITechnologyService technologies, ITechnologiesState state, SignalBus signalBus) : IEraService, IInitializable, IDisposable
{
    IDisposable subscription = Disposable.Empty;

    public void Initialize()
    {
        subscription = state.LearnedObservable.Subscribe(_ =>
        {
            var era = state.Era.Value;
            if (Advance()) signalBus.Fire(new SignalEraCompleted(era));
        });
        // If the file with the era was lost, several eras may be complete already
        while (state.Era.Value < EEraType.Medieval && Advance()) { }
    }

    /// <returns>Whether the era is completed. Nothing comes after the last one.</returns>
    bool Advance()
    {
        var era = state.Era.Value;
        if (!trees.Get(ERaceType.Human, era).All(node => state.IsLearned(node.Type))) return false;
        if (era < EEraType.Medieval) state.Era.Value = era + 1;
        return true;
    }

    public PreviewData[] GetData(EEraType era) => [.. trees.GetTreeDataArray(ERaceType.Human, era).Select(node =>
        new PreviewData(icons.GetIcon(node.Type), node.Position, technologies.GetTechnologyState(era, node.Type), node.Type, node.Children,
        database.Get(node.Type).Points))];

    public ETechnologyState GetEraState(EEraType era)
    {
        if (era != state.Era.Value) return era < state.Era.Value ? ETechnologyState.Learned : ETechnologyState.Closed;
        return technologies.GetTechnologyToLearn() is null ? ETechnologyState.Learned : ETechnologyState.Opened;
    }

    public void Dispose() => subscription.Dispose();
}
