using Loom.Frames;
using Serilog;

namespace Loom.Motion;

/// <summary>
/// Moves all values of one game, in the update phase of each frame. A value with a given start is set to it at once; one with a
/// getter starts from its current value when the movement begins, which is what sequences need.
/// </summary>
public sealed class Tweens
{
    readonly List<Movement?> movements = [];
    readonly Dictionary<Type, Stack<Movement>> pool = [];
    readonly Clock clock;

    public Tweens(FrameLoop loop)
    {
        clock = loop.Clock;
        loop.Add(FramePhase.Update, Run, -50);
    }

    /// <summary>How many movements run.</summary>
    public int Count => movements.Count(static m => m is { IsDead: false });

    public Tween To<TTarget, T>(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T end, float duration)
        where TTarget : class =>
        Move(target, get, set, default!, end, duration);

    public Tween To(float from, float to, float duration, Action<float> set) => Move(from, to, duration, set);
    public Tween To(Vector2 from, Vector2 to, float duration, Action<Vector2> set) => Move(from, to, duration, set);
    public Tween To(Color from, Color to, float duration, Action<Color> set) => Move(from, to, duration, set);

    /// <param name="set">Gets 0 at the start and 1 at the end, eased.</param>
    public Tween Start(float duration, Action<float> set) => To(0, 1, duration, set);

    /// <summary>Swings round a point with less and less strength, and ends on it.</summary>
    public Tween Shake(Vector2 around, float strength, float duration, Action<Vector2> set, int swings = 8) => Start(duration, t =>
    {
        float way = strength * (1 - t), phase = t * swings * MathF.Tau;
        set(t >= 1 ? around : around + new Vector2(MathF.Sin(phase), MathF.Sin(phase * 0.77f)) * way);
    }).SetEase(Ease.Linear);

    /// <summary>Jolts to one side, and back and forth with less and less strength.</summary>
    /// <param name="set">Gets the distance from where it stands, which is 0 in the end.</param>
    /// <param name="vibrato">Jolts per second.</param>
    /// <param name="elasticity">How far it goes to the other side: not at all with 0, as far with 1.</param>
    public Tween Punch(Vector2 way, float duration, Action<Vector2> set, int vibrato = 10, float elasticity = 1)
    {
        int jolts = Math.Max(2, (int)(vibrato * duration));
        return Start(duration, t =>
        {
            float swing = t >= 1 ? 0 : MathF.Sin(t * jolts * MathF.PI) * (1 - t);
            set(way * (swing < 0 ? swing * elasticity : swing));
        }).SetEase(Ease.Linear);
    }

    public Tween Wait(float seconds) => Add(Spare<Pause>() ?? new(), seconds);
    public Tween Wait(float seconds, Action action) => Wait(seconds).OnComplete(action);

    /// <summary>A step of a sequence that takes no time.</summary>
    public Tween Call(Action action) => Wait(0, action);

    /// <summary>One after the other.</summary>
    public Tween Sequence(params ReadOnlySpan<Tween> steps) => Compose(steps, isTogether: false);

    /// <summary>All at once; it is over when the last one is.</summary>
    public Tween Together(params ReadOnlySpan<Tween> parts) => Compose(parts, isTogether: true);

    Tween Compose(ReadOnlySpan<Tween> parts, bool isTogether)
    {
        var score = Spare<Score>() ?? new();
        foreach (var tween in parts)
        {
            if (tween.Movement is not { } part) continue;
            movements[movements.LastIndexOf(part)] = null;
            score.Add(part, isTogether ? 0 : score.Duration);
        }
        score.ShowStart();
        return Add(score, score.Duration);
    }

    Tween Move<T>(T from, T to, float duration, Action<T> set) => Move(set, null, static (set, value) => set(value), from, to, duration);

    Tween Move<TTarget, T>(TTarget target, Func<TTarget, T>? get, Action<TTarget, T> set, T from, T to, float duration)
        where TTarget : class
    {
        var movement = Spare<ValueMovement<TTarget, T>>() ?? new();
        movement.Prepare(target, get, set, from, to);
        movement.ShowStart();
        return Add(movement, duration);
    }

    Tween Add(Movement movement, float duration)
    {
        movement.Duration = duration;
        movements.Add(movement);
        return new(movement);
    }

    // Takes a movement from the pool. If there is none, the callers write "new()": the build doesn't compile a generic class that only "new
    // T()" creates, and then the JIT would compile it in the middle of a frame
    T? Spare<T>() where T : Movement
    {
        if (!pool.TryGetValue(typeof(T), out var free) || !free.TryPop(out var movement)) return null;
        movement.Reset();
        return (T)movement;
    }

    void GiveBack(Movement movement)
    {
        if (movement is Score score)
            foreach (var (part, _) in score.Parts)
            {
                part.End();
                GiveBack(part);
            }
        movement.Reset();
        movement.IsDead = true;
        if (!pool.TryGetValue(movement.GetType(), out var free)) pool.Add(movement.GetType(), free = new());
        free.Push(movement);
    }

    void Run()
    {
        // Movements that callbacks start in this loop begin with the next frame
        int count = movements.Count;
        for (int i = 0; i < count; i++)
        {
            if (movements[i] is not { IsDead: false } movement) continue;
            try
            {
                movement.Elapsed += movement.IsUnscaled ? clock.UnscaledDeltaTime : clock.DeltaTime;
                if (movement.IsLost) movement.End();
                else if (movement.RunTo(movement.Elapsed) && !movement.IsDead)
                {
                    movement.End();
                    movement.Completed?.Invoke();
                }
            }
            catch (Exception e)
            {
                movement.End();
                Log.Error(e, "[Tweens] A movement failed");
            }
        }

        int kept = 0;
        for (int i = 0; i < movements.Count; i++)
        {
            if (movements[i] is { IsDead: false } alive) movements[kept++] = alive;
            else if (movements[i] is { } dead) GiveBack(dead);
        }
        movements.RemoveRange(kept, movements.Count - kept);
    }
}
