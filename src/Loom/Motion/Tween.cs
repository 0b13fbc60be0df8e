namespace Loom.Motion;

/// <summary>
/// A handle on something that moves by itself. It may be kept as long as one likes: when the movement is over it does nothing any more.
/// </summary>
public readonly struct Tween
{
    readonly Movement? movement;
    readonly int version;

    internal Tween(Movement movement)
    {
        this.movement = movement;
        version = movement.Version;
    }

    internal Movement? Movement => IsAlive ? movement : null;

    public bool IsAlive => movement is not null && movement.Version == version;

    public Tween SetEase(Ease ease)
    {
        if (Movement is { } alive) alive.Ease = ease;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        if (Movement is { } alive) alive.Delay = seconds;
        return this;
    }

    /// <summary>Goes on at its usual pace when the game is slowed, sped up or paused. A sequence decides for all in it.</summary>
    public Tween SetUnscaled()
    {
        if (Movement is { } alive) alive.IsUnscaled = true;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        if (Movement is { } alive) alive.Completed += action;
        return this;
    }

    /// <param name="complete">Goes to the end at once, with everything that would have happened on the way.</param>
    public void Kill(bool complete = false)
    {
        if (Movement is not { } alive) return;
        // Callbacks from here on see a tween that has ended
        alive.Version++;
        try
        {
            if (complete) alive.RunTo(float.PositiveInfinity);
        }
        finally { alive.IsDead = true; }
        if (complete) alive.Completed?.Invoke();
    }
}
