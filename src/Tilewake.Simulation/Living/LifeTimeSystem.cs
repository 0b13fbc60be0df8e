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
    readonly List<LifeTime> processed = new(512);

    public ICompletable Create(float lifeTime)
    {
        var notice = spare.TryPop(out var used) ? used : new();
        processed.Add(new(notice, timeProvider.Time + lifeTime));
        return notice;
    }

    public void Execute()
    {
        float now = timeProvider.Time;
        for (int i = 0; i < processed.Count;)
        {
            var life = processed[i];
            if (life.CompleteTime > now)
            {
                i++;
                continue;
            }
            processed[i] = processed[^1];
            processed.RemoveAt(processed.Count - 1);
            life.OnComplete.Invoke();
            spare.Push(life.OnComplete);
        }
    }

    public void Reset()
    {
        foreach (var life in processed)
        {
            life.OnComplete.Clear();
            spare.Push(life.OnComplete);
        }
        processed.Clear();
    }
}
