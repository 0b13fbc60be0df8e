/*
 * Moves views in straight lines at constant speed. Add only queues a move, and each Execute brings
 * the queued views nearer by speed times frame time. Reset forgets moves without calling their
 * callbacks.
 */
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Something that is drawn at its <see cref="Position"/>.</summary>
public interface IParticleView
{
    Vector2 Position { get; set; }
}

public interface ISimpleMoveParticleSystem
{
    /// <summary>Moves a view straight to a point at a speed in tiles per second, then calls <paramref name="onComplete"/>.</summary>
    void Add(IParticleView view, Vector2 endPoint, float speed, Action onComplete);
}

public sealed class SimpleMoveParticleSystem(ITimeProvider timeProvider) : ISimpleMoveParticleSystem, IExecuteSystem, IResetable
{
    readonly record struct ParticleProcess(IParticleView View, Vector2 EndPoint, float Speed, Action OnComplete);

    readonly List<ParticleProcess> processes = [];

    public void Add(IParticleView view, Vector2 endPoint, float speed, Action onComplete) =>
        processes.Add(new(view, endPoint, speed, onComplete));

    public void Execute()
    {
        for (int i = 0; i < processes.Count;)
        {
            var (view, end, speed, onComplete) = processes[i];
            var way = end - view.Position;
            float left = way.Length(), step = speed * timeProvider.DeltaTime;
            // The lower bound keeps zero out of the division below. With speed 2 and 0.1 s per
            // frame, a view 0.15 tiles away arrives now.
            if (left > Math.Max(step, 0.0001f))
            {
                view.Position += way / left * step;
                i++;
                continue;
            }
            view.Position = end;
            // Removed before the callback, so that it may add moves or reset the list. The next
            // move slides into this slot, so i stays.
            processes.RemoveAt(i);
            onComplete();
        }
    }

    public void Reset() => processes.Clear();
}
