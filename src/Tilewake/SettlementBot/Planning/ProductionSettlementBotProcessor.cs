/*
 * Runs the planning turn of the settlements. Planners count frames, and on a frame when at least
 * one is due, Execute lets the due ones write weighted plans for each settlement. Serve then turns
 * the plans into works from the lowest weight up, starts what can start and drops what is
 * disposed. Starting and clearing works also waits for such a frame.
 */
namespace Tilewake.SettlementBot;

public interface IPlanningSettlementBotProcessor
{
    /// <summary>Counts the frames; true when its turn has come.</summary>
    bool IsEvaluateTime();

    void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions);
}

public abstract class APlanningSettlementBotProcessor(int frequency = 10) : IPlanningSettlementBotProcessor
{
    int ticks;

    public bool IsEvaluateTime()
    {
        // Asking is also counting, so ask once a frame: with 10 the first nine calls give false
        // and the tenth gives true.
        ticks = (ticks + 1) % frequency;
        return ticks == 0;
    }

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

/// <summary>Turns wishes into work, begins what can begin, and forgets what is done.</summary>
public sealed class ProductionSettlementBotProcessor(IPlanningSettlementBotManager planning, IWorkManager works) : ISettlementBotProcessor
{
    readonly List<IPlanningSettlementBotProcessor> due = [];
    readonly List<IPlannedAction> plans = [];

    public void Execute(IReadOnlyList<SettlementBotContext> contexts)
    {
        due.Clear();
        planning.GetForEvaluate(due);
        if (due.Count > 0) ASettlementBotProcessor.ForEach(contexts, Serve);
    }

    void Serve(SettlementBotContext context)
    {
        plans.Clear();
        foreach (var processor in due) processor.EvaluatePlans(context, plans);
        // The sort is stable, so plans of equal weight keep the order in which the processors
        // wrote them.
        foreach (var plan in plans.OrderBy(plan => plan.Weight)) works.CreateWork(context, plan);

        foreach (var work in context.WorkActions)
        {
            if (work.IsComplete) work.Dispose();
            else if (!work.InProgress && work.CanExecute()) work.Execute();
        }
        // Removed only after the loop, because changing the list inside the foreach would throw.
        context.WorkActions.RemoveAll(static work => work.IsDisposed);
    }
}
