using Loom.Frames;
using Serilog;

namespace Loom.Motion;

/// <summary>Moves all values of one game, in the update phase of each frame.</summary>
public sealed class Tweens
{
    readonly List<Tween> tweens = [];
    readonly Clock clock;

    public Tweens(FrameLoop loop)
    {
        clock = loop.Clock;
        loop.Add(FramePhase.Update, Run, -50);
    }

    public int Count => tweens.Count;

    /// <param name="set">Gets 0 at the start and 1 at the end, eased.</param>
    public Tween Start(float duration, Action<float> set, bool unscaled = true)
    {
        var tween = new Tween(duration, unscaled, set);
        tweens.Add(tween);
        return tween;
    }

    public Tween To(float from, float to, float duration, Action<float> set, bool unscaled = true) => Start(duration, t => set(from + (to - from) * t), unscaled);
    public Tween To(Vector2 from, Vector2 to, float duration, Action<Vector2> set, bool unscaled = true) => Start(duration, t => set(from + (to - from) * t), unscaled);
    public Tween To(Color from, Color to, float duration, Action<Color> set, bool unscaled = true) => Start(duration, t => set(Color.Lerp(from, to, t)), unscaled);

    /// <summary>Swings round a point with less and less strength, and ends on it.</summary>
    public Tween Shake(Vector2 around, float strength, float duration, Action<Vector2> set, int swings = 8, bool unscaled = true) => Start(duration, t =>
    {
        float way = strength * (1 - t);
        set(around + new Vector2(MathF.Sin(t * swings * MathF.Tau), MathF.Cos(t * swings * 4.7f)) * way * (t >= 1 ? 0 : 1));
    }, unscaled).SetEase(Ease.Linear);

    public Tween Wait(float seconds, Action action, bool unscaled = true) => Start(seconds, static _ => { }, unscaled).OnComplete(action);

    void Run()
    {
        for (int i = 0; i < tweens.Count; i++)
        {
            if (!tweens[i].IsAlive) continue;
            try { tweens[i].Run(tweens[i].IsUnscaled ? clock.UnscaledDeltaTime : clock.DeltaTime); }
            catch (Exception e)
            {
                tweens[i].Kill();
                Log.Error(e, "[Tweens] A movement failed");
            }
        }
        tweens.RemoveAll(static tween => !tween.IsAlive);
    }
}
