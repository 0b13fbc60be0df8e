namespace Loom.Motion;

/// <summary>A value on its way. It ends by itself, or is killed, with or without taking its last value.</summary>
public sealed class Tween
{
    readonly Action<float> set;
    readonly float duration;
    float elapsed;
    float delay;
    int loops = 1;
    bool swings;
    Ease ease = Ease.OutQuad;
    Action? completed;

    internal Tween(float duration, bool unscaled, Action<float> set) => (this.duration, IsUnscaled, this.set) = (duration, unscaled, set);

    internal bool IsUnscaled { get; }
    public bool IsAlive { get; private set; } = true;

    public Tween SetEase(Ease ease)
    {
        this.ease = ease;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        delay = seconds;
        return this;
    }

    /// <param name="count">-1 goes on for ever.</param>
    /// <param name="swings">Whether every other time runs backwards.</param>
    public Tween SetLoops(int count, bool swings = false)
    {
        (loops, this.swings) = (count, swings);
        return this;
    }

    public Tween OnComplete(Action action)
    {
        completed += action;
        return this;
    }

    public void Kill(bool complete = false)
    {
        if (!IsAlive) return;
        IsAlive = false;
        if (!complete) return;
        set(ease.Apply(swings && loops % 2 == 0 ? 0 : 1));
        completed?.Invoke();
    }

    internal void Run(float delta)
    {
        if (delay > 0)
        {
            delay -= delta;
            if (delay > 0) return;
            delta = -delay;
        }
        elapsed += delta;
        int turn = duration <= 0 ? loops : (int)(elapsed / duration);
        if (loops >= 0 && turn >= loops)
        {
            Kill(complete: true);
            return;
        }
        float t = elapsed / duration - turn;
        set(ease.Apply(swings && turn % 2 == 1 ? 1 - t : t));
    }
}
