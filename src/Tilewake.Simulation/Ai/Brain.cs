using Loom.Trees;
using Tilewake.Frame;

namespace Tilewake.Ai;

/// <summary>Executes the action with the highest weight, and the next one when that fails (utility AI).</summary>
public sealed class Brain(GameEntity entity, ITimeProvider timeProvider) : IBrain
{
    sealed class WorkComparer : IComparer<Work>
    {
        public int Compare(Work? x, Work? y) => x!.Weight.CompareTo(y!.Weight);
    }

    const float Moment = 0.5f;

    static readonly WorkComparer byWeight = new();

    readonly List<Work> works = [];

    /// <summary>The actions that have failed since the last success: FindNext skips them.</summary>
    readonly HashSet<EActionType> failedActions = [];

    int stopCounter;
    float nextWeighing, beginTime;
    Work? currentExecuted;

    public string WorkName => currentExecuted?.ActionType.ToString() ?? "None";
    public bool IsStopped => stopCounter > 0;
    public bool IsCurrentAction(EActionType type) => currentExecuted?.ActionType == type;
    public bool IsUnderWay(EActionType type) => IsCurrentAction(type) && timeProvider.Time - beginTime > Moment;

    public void SetStop(bool isStopped)
    {
        stopCounter += isStopped ? 1 : -1;
        if (IsStopped) EndCurrent();
        // UnitChangeTaskSystem passes over units whose brain is stopped. The same task is set again, so that it shows the animation now
        else if (entity.hasTask) entity.ReplaceTask(entity.task.Value);
    }

    public IWork AddWork(IAction action)
    {
        var work = new Work(action);
        works.Add(work);
        nextWeighing = 0;
        return work;
    }

    public void RemoveWork(EActionType type)
    {
        int index = works.FindIndex(work => work.ActionType == type);
        if (index < 0) return;
        works.RemoveAt(index);
        // If the action is added again, it must not count as failed
        failedActions.Remove(type);
        if (IsCurrentAction(type)) EndCurrent();
    }

    public void RemoveAllWorks()
    {
        while (works.Count > 0) RemoveWork(works[0].ActionType);
    }

    void EndCurrent()
    {
        if (currentExecuted is not { } work) return;
        // Cleared first, because a subscriber of EndWork may change this brain
        currentExecuted = null;
        work.End(entity);
        entity.memory.Value.Clear();
    }

    /// <param name="isAll">Whether to weigh all works, or only those whose time has come, and with them the current one.</param>
    void Weigh(bool isAll)
    {
        float now = timeProvider.Time;
        if (!isAll && nextWeighing > now) return;
        nextWeighing = float.MaxValue;
        foreach (var work in works)
        {
            // The current work is weighed whenever another one is. Otherwise its old weight could keep it going although it has become less
            // urgent
            if ((isAll || work.NextUpdateTime <= now || work == currentExecuted) && work.UpdateTime < now)
            {
                work.Update(entity, now);
                // At a weight below 0 the action no longer counts as failed. Otherwise it would be skipped when its weight rises again, for
                // example at a new enemy
                if (work.Weight < 0) failedActions.Remove(work.ActionType);
            }
            nextWeighing = Math.Min(nextWeighing, work.NextUpdateTime);
        }
        works.MaxHeapSort(byWeight);
    }

    // A prefetch: the values aren't used, but to read them the processor has to fetch the objects that hold them into its cache
    public void ReadAhead()
    {
        if (works is [var best, ..]) _ = best.Weight;
        if (entity.hasMemory && entity.memory.Value is [var place, ..]) _ = place;
        if (entity.hasPosition) _ = entity.position.Value;
        if (entity.hasMoveEndPoint) _ = entity.moveEndPoint.Value;
        if (entity.hasPath) _ = entity.path.Path.Count;
    }

    public void Execute()
    {
        Weigh(isAll: false);
        int next = 0;
        bool isFresh = false;
        while (FindNext(ref next) is { } work)
        {
            if (!IsCurrentAction(work.ActionType))
            {
                // The stored weights may be old. So before the brain begins another action, all are weighed again. Otherwise people would
                // go for berries right after a meal
                if (!isFresh)
                {
                    isFresh = true;
                    Weigh(isAll: true);
                    next = 0;
                    continue;
                }
                Begin(work);
            }
            // Subscribers and the action itself may remove this work or stop the brain: then currentExecuted is null
            var status = currentExecuted?.Execute(entity);
            if (status == ETaskStatus.Continue || currentExecuted is null) return;
            if (status == ETaskStatus.Failure) failedActions.Add(work.ActionType);
            else failedActions.Clear();
            EndCurrent();
            if (status == ETaskStatus.Success) return;
            // When a subscriber has removed the failed work, the next one has taken its place in the list
            if (works.Contains(work)) next++;
        }
    }

    // Finds the first work from this place in the list on whose weight isn't below 0 and that hasn't failed. When none is left,
    // failedActions is cleared, so that later all are tried again
    Work? FindNext(ref int place)
    {
        for (; place < works.Count; place++)
        {
            var work = works[place];
            if (work.Weight < 0 || failedActions.Count >= works.Count)
            {
                failedActions.Clear();
                return null;
            }
            if (!failedActions.Contains(work.ActionType)) return work;
        }
        return null;
    }

    void Begin(Work work)
    {
        EndCurrent();
        currentExecuted = work;
        beginTime = timeProvider.Time;
        work.Begin(entity);
    }
}
