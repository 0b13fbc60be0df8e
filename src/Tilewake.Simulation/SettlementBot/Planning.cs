using Serilog;
using Tilewake.Frame;

namespace Tilewake.SettlementBot;

/// <summary>Something that a settlement would like to do. Two plans for the same thing are equal, whatever their weight.</summary>
public interface IPlannedAction
{
    /// <summary>
    /// The plan with the lowest weight gets goods and workers first. For a new building the weight has another use before: the more a
    /// building suits the settlement, the higher it is, and only those with the highest weights become plans.
    /// </summary>
    float Weight { get; }

    /// <summary>Makes the plan into work.</summary>
    IWorkAction CreateWork(SettlementBotContext context, WorkServices services);
}

/// <summary>Leaves the weight out of the comparison; what else a plan holds is compared.</summary>
public abstract record APlannedAction : IPlannedAction
{
    public required float Weight { get; init; }
    public abstract IWorkAction CreateWork(SettlementBotContext context, WorkServices services);
    public virtual bool Equals(APlannedAction? other) => other is not null && EqualityContract == other.EqualityContract;
    public override int GetHashCode() => EqualityContract.GetHashCode();
}

/// <summary>A plan that is about one entity: a building or a unit.</summary>
public abstract record ATargetPlannedAction(Uid TargetUid) : APlannedAction;

public interface IPlanningSettlementBotProcessor
{
    /// <summary>Counts the frames; true when its turn has come.</summary>
    bool IsEvaluateTime();

    void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions);
}

public abstract class APlanningSettlementBotProcessor(int frequency = 10) : IPlanningSettlementBotProcessor, IStartable
{
    int ticks;

    public bool IsEvaluateTime()
    {
        ticks = (ticks + 1) % frequency;
        return ticks == 0;
    }

    public void Start() => ticks = 0;

    public abstract void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions);
}

public interface IPlanningSettlementBotManager
{
    void GetForEvaluate(List<IPlanningSettlementBotProcessor> due);
}

public sealed class PlanningSettlementBotManager(IEnumerable<IPlanningSettlementBotProcessor> processors) : IPlanningSettlementBotManager
{
    readonly IPlanningSettlementBotProcessor[] processors = [.. processors];

    public void GetForEvaluate(List<IPlanningSettlementBotProcessor> due)
    {
        foreach (var processor in processors)
            if (processor.IsEvaluateTime()) due.Add(processor);
    }
}

/// <summary>Turns plans into work, starts the work that can start, and removes completed work.</summary>
public sealed class ProductionSettlementBotProcessor(IPlanningSettlementBotManager planning, IWorkManager works) : ASettlementBotProcessor
{
    static readonly IComparer<IPlannedAction> ProductionActionsComparer =
        Comparer<IPlannedAction>.Create((a, b) => a.Weight.CompareTo(b.Weight));

    readonly List<IPlannedAction> plans = [];
    List<IPlanningSettlementBotProcessor> due = [], next = [];

    protected override bool IsTime()
    {
        next.Clear();
        planning.GetForEvaluate(next);
        if (next.Count == 0) return false;
        (due, next) = (next, due);
        return true;
    }

    protected override void InternalExecute(SettlementBotContext context)
    {
        plans.Clear();
        foreach (var processor in due) processor.EvaluatePlans(context, plans);
        plans.MinHeapSort(ProductionActionsComparer);
        foreach (var plan in plans) works.CreateWork(context, plan);

        context.WorkActions.RemoveAll(static work =>
        {
            if (!work.IsComplete) return false;
            work.Dispose();
            return true;
        });
        foreach (var work in context.WorkActions) Begin(context, work);
    }

    static void Begin(SettlementBotContext context, IWorkAction work)
    {
        if (work.InProgress || work.IsComplete) return;
        try
        {
            work.Reconsider();
            if (!work.IsComplete && work.CanExecute()) work.Execute();
        }
        catch (Exception e)
        {
            // An exception in one work must not stop the others
            Log.Error(e, "[SettlementBot] Work {Id} of {Settlement} failed: {Plan}", work.Id, context.SettlementEntity.name.Value,
                work.PlannedAction);
        }
    }
}
