/*
 * Completes notices once their span of game time has passed. Create stores a notice with its due
 * time, Execute removes and invokes those that are due, and Reset drops the rest without invoking
 * them. Notices are pooled, so a caller must not keep one after it has completed.
 */
using Tilewake.Frame;

namespace Tilewake.Living;

public interface ILifeTimeService
{
    /// <summary>Completes once when that many seconds of game time have passed, unless the world is closed before.</summary>
    ICompletable Create(float lifeTime);
}

public sealed class LifeTimeSystem(ITimeProvider timeProvider) : ILifeTimeService, IExecuteSystem, IResetable
{
    readonly record struct LifeTime(Completable OnComplete, float CompleteTime);

    readonly Stack<Completable> spare = new();
    readonly List<LifeTime> running = new(512);

    public ICompletable Create(float lifeTime)
    {
        var notice = spare.TryPop(out var used) ? used : new();
        running.Add(new(notice, timeProvider.Time + lifeTime));
        return notice;
    }

    public void Execute()
    {
        float now = timeProvider.Time;
        for (int i = 0; i < running.Count;)
        {
            var life = running[i];
            if (life.CompleteTime > now)
            {
                i++;
                continue;
            }
            // The last entry fills the gap, so i stays to check it next: removing entry 0 of 3
            // moves entry 2 to 0.
            running[i] = running[^1];
            running.RemoveAt(running.Count - 1);
            life.OnComplete.Invoke();
            // Pushed only after Invoke, or a handler that calls Create could be given this same
            // notice.
            spare.Push(life.OnComplete);
        }
    }

    public void Reset()
    {
        foreach (var life in running)
        {
            life.OnComplete.Clear();
            spare.Push(life.OnComplete);
        }
        running.Clear();
    }
}
