namespace Loom.Motion;

/// <summary>A target that may be disposed while a tween moves it: the tween then ends by itself.</summary>
public interface IMortal
{
    bool IsDisposed { get; }
}

/// <summary>
/// The work behind a <see cref="Tween"/>. Objects are used again (an object pool); the version tells whether a handle is still valid.
/// </summary>
abstract class Movement
{
    // Adding up frame times gives rounding errors, so a little early counts as on time
    protected const float Tolerance = 1e-4f;

    public int Version;
    public float Duration, Delay, Elapsed;
    public bool IsUnscaled, IsDead;
    public Ease Ease = Ease.OutQuad;
    public Action? Completed;

    bool hasBegun;

    public float Length => Delay + Duration;

    /// <summary>Whether its target was disposed.</summary>
    public virtual bool IsLost => false;

    /// <summary>Sets a value to its start at once, if one was given, before the first frame moves it.</summary>
    public virtual void ShowStart() { }

    protected virtual void Begin() { }
    protected abstract void Step(float time);

    public virtual void Reset()
    {
        Duration = 0;
        Delay = 0;
        Elapsed = 0;
        Ease = Ease.OutQuad;
        IsUnscaled = IsDead = hasBegun = false;
        Completed = null;
    }

    /// <returns>Whether it is over.</returns>
    public bool RunTo(float time)
    {
        time -= Delay;
        if (time < -Tolerance) return false;
        if (!hasBegun)
        {
            hasBegun = true;
            Begin();
        }
        bool isOver = time >= Duration - Tolerance;
        Step(isOver ? Duration : Math.Max(0, time));
        return isOver;
    }

    public void End()
    {
        IsDead = true;
        Version++;
    }
}

/// <summary>Moves nothing, and only takes time.</summary>
sealed class Pause : Movement
{
    protected override void Step(float time) { }
}

/// <summary>
/// Moves a value of a target to its end: from a given start, or with a getter from the value that it has when the movement begins.
/// </summary>
sealed class ValueMovement<TTarget, T> : Movement where TTarget : class
{
    TTarget? target;
    Func<TTarget, T>? get;
    Action<TTarget, T>? set;
    T from = default!, to = default!;

    public void Prepare(TTarget target, Func<TTarget, T>? get, Action<TTarget, T> set, T from, T to)
    {
        this.target = target;
        this.get = get;
        this.set = set;
        this.from = from;
        this.to = to;
    }

    public override bool IsLost => target is IMortal { IsDisposed: true };

    public override void ShowStart()
    {
        if (get is null) set!(target!, from);
    }

    protected override void Begin()
    {
        if (get is not null) from = get(target!);
    }

    protected override void Step(float time)
    {
        float t = Duration <= Tolerance ? 1 : Math.Min(1, time / Duration);
        set!(target!, Between<T>.Mix(from, to, Ease.Apply(t)));
    }

    public override void Reset()
    {
        base.Reset();
        target = null;
        get = null;
        set = null;
    }
}

/// <summary>A sequence or group of tweens: several movements, each with the time at which it starts.</summary>
sealed class Score : Movement
{
    readonly List<(Movement Part, float Start)> parts = [];
    readonly List<bool> over = [];

    public List<(Movement Part, float Start)> Parts => parts;

    public void Add(Movement part, float start)
    {
        parts.Add((part, start));
        over.Add(false);
        Duration = Math.Max(Duration, start + part.Length);
    }

    public override bool IsLost => parts.Count > 0 && parts.TrueForAll(static p => p.Part.IsLost || p.Part.IsDead);

    public override void ShowStart()
    {
        foreach (var (part, start) in parts)
            if (start <= 0) part.ShowStart();
    }

    protected override void Step(float time)
    {
        for (int i = 0; i < parts.Count && !IsDead; i++)
        {
            var (part, start) = parts[i];
            if (over[i] || part.IsDead || part.IsLost || time < start - Tolerance || !part.RunTo(time - start)) continue;
            over[i] = true;
            part.Completed?.Invoke();
        }
    }

    public override void Reset()
    {
        base.Reset();
        parts.Clear();
        over.Clear();
    }
}

/// <summary>Finds the values between two others, for each kind of value that can be tweened (linear interpolation).</summary>
static class Between<T>
{
    public static readonly Func<T, T, float, T> Mix = Find() as Func<T, T, float, T>
        ?? throw new NotSupportedException($"[Tweens] {typeof(T).Name} has nothing between two values");

    static Delegate? Find() => default(T) switch
    {
        float => (float a, float b, float t) => a + (b - a) * t,
        Vector2 => (Vector2 a, Vector2 b, float t) => a + (b - a) * t,
        Color => (Color a, Color b, float t) => Color.Lerp(a, b, t),
        _ => null,
    };
}
