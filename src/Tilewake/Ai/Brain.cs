/*
 * Runs an entity's heaviest work step by step and falls back to the next one when it fails.
 * BrainSystem.Execute gives a share of the entities their turn, and Brain.Execute then weighs the
 * works that are due, sorts them, and begins, steps or ends the chosen one. Work wraps one action
 * with its weight, timing and events. The current work, the failed actions and the entity's memory
 * list live on between calls; the memory holds a place in the current work's tree, so it has to be
 * cleared whenever that work is given up.
 */
using R3;
using Serilog;

namespace Tilewake.Ai;

public sealed class Work(IAction action) : IWork
{
    readonly Subject<Unit> begin = new();
    readonly Subject<ETaskStatus> execute = new(), end = new();
    ETaskStatus lastStatus;

    public EActionType ActionType => action.Type;
    public bool InProcess { get; private set; }
    public Observable<Unit> BeginWork => begin;
    public Observable<ETaskStatus> ExecuteWork => execute;
    public Observable<ETaskStatus> EndWork => end;

    public float NextUpdateTime { get; private set; }
    /// <summary>
    /// Below 0 until the first Update, so a work that was not weighed yet cannot be chosen.
    /// </summary>
    public float Weight { get; private set; } = -1;

    public void Update(GameEntity entity, float currentTime)
    {
        NextUpdateTime = currentTime + action.Cooldown;
        Weight = action.GetWeight(entity);
    }

    public void Begin(GameEntity entity)
    {
        InProcess = true;
        action.Begin(entity);
        begin.OnNext(Unit.Default);
    }

    public ETaskStatus Execute(GameEntity entity)
    {
        lastStatus = action.Execute(entity);
        execute.OnNext(lastStatus);
        return lastStatus;
    }

    public void End(GameEntity entity)
    {
        // Observers hear of one end for each begin, whichever caller comes first. They get the
        // status of the last step, which is still Continue if the work was cut off.
        if (!InProcess) return;
        InProcess = false;
        action.End(entity);
        end.OnNext(lastStatus);
    }

    public override string ToString() => $"Action {ActionType}, next update will be {NextUpdateTime}, current weight {Weight}";
}

/// <summary>Does what seems most worthwhile, and the next best thing when that fails.</summary>
public sealed class Brain(GameEntity entity, ITimeProvider timeProvider) : IBrain
{
    static readonly IComparer<Work> byWeight = Comparer<Work>.Create((a, b) => a.Weight.CompareTo(b.Weight));

    readonly List<Work> works = [];
    readonly HashSet<EActionType> failedActions = [];
    /// <summary>
    /// A count and not a flag, so stops may overlap: after two calls with true it takes two with
    /// false to go on.
    /// </summary>
    int stopCounter;
    Work? current;

    public string WorkName => current?.ActionType.ToString() ?? "None";
    public bool IsStopped => stopCounter > 0;
    public bool IsCurrentAction(EActionType type) => current?.ActionType == type;

    public void SetStop(bool isStopped)
    {
        stopCounter += isStopped ? 1 : -1;
        if (IsStopped) EndCurrent();
    }

    public IWork AddWork(IAction action)
    {
        var work = new Work(action);
        works.Add(work);
        return work;
    }

    public void RemoveWork(EActionType type)
    {
        if (works.Find(w => w.ActionType == type) is not { } work) return;
        works.Remove(work);
        if (current?.ActionType == type) EndCurrent();
    }

    public void RemoveAllWorks()
    {
        while (works.Count > 0) RemoveWork(works[0].ActionType);
    }

    // Cleared first: whoever hears of the end may change this brain
    void EndCurrent()
    {
        if (current is not { } work) return;
        current = null;
        work.End(entity);
        entity.memory.Value.Clear();
    }

    void Weigh()
    {
        float now = timeProvider.Time;
        bool isChanged = false;
        foreach (var work in works)
        {
            // Weights between two updates are stale on purpose of the cooldown: an action with
            // cooldown 5 keeps its weight for 5 units of time, whatever the entity sees meanwhile.
            if (work.NextUpdateTime > now) continue;
            work.Update(entity, now);
            isChanged = true;
        }
        // Execute breaks at the first weight below 0, so it relies on the heaviest work coming
        // first.
        if (isChanged) works.MaxHeapSort(byWeight);
    }

    public void Execute()
    {
        Weigh();
        for (int i = 0; i < works.Count; i++)
        {
            var work = works[i];
            if (work.Weight < 0 || failedActions.Count >= works.Count) break;
            if (failedActions.Contains(work.ActionType)) continue;
            if (current != work)
            {
                EndCurrent();
                current = work;
                work.Begin(entity);
            }
            var status = work.Execute(entity);
            // Ended meanwhile, by itself or from outside
            if (status == ETaskStatus.Continue || current is null) return;
            // Kept beyond this call if a later work goes on: with A at 500 failed and B at 10
            // continuing, A is passed over until B succeeds and the set is cleared.
            if (status == ETaskStatus.Failure) failedActions.Add(work.ActionType);
            EndCurrent();
            if (status == ETaskStatus.Success) break;
            // Everything has failed. The next call finds the set full, only clears it, and the
            // call after that tries the works again.
            if (i == works.Count - 1) return;
        }
        failedActions.Clear();
    }

    /// <summary>Gives up what it is at.</summary>
    public void Interrupt()
    {
        // Counts as failed, so that the next turn takes another work instead of running into the
        // same exception.
        if (current is { } work) failedActions.Add(work.ActionType);
        current = null;
        entity.memory.Value.Clear();
    }
}

/// <summary>Lets every brain think once in four frames, a quarter of them in each.</summary>
public sealed class BrainSystem(GameContext game) : IExecuteSystem
{
    const int STEP = 4;

    readonly Group<GameEntity> thinking = game.GetGroup(GameMatcher.Brain);
    readonly List<GameEntity> turn = [];
    int seed = -1;

    public void Execute()
    {
        seed = (seed + 1) % STEP;
        turn.Clear();
        int i = seed;
        // With seed 1 the count starts at 1, so the entities at positions 3, 7, 11 have their
        // turn; seed 2 takes 2, 6, 10.
        foreach (var entity in thinking)
            if (i++ % STEP == 0) turn.Add(entity);
        foreach (var entity in turn)
        {
            // Asked here and not while collecting, since a brain earlier in the same turn may have
            // destroyed or stopped this entity.
            if (!entity.hasBrain || entity.isDestroyed || entity.brain.Value.IsStopped) continue;
            try { entity.brain.Value.Execute(); }
            catch (Exception e)
            {
                Log.Error(e, "[BrainSystem] {Entity} failed at {Work}", entity, entity.brain.Value.WorkName);
                (entity.brain.Value as Brain)?.Interrupt();
            }
        }
    }
}
