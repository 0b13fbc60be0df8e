using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// How far blows move the picture of a unit from its place: it leaps at its enemy when it strikes, and is pushed back when it is hit.
/// </summary>
sealed class BlowMoves(Tweens tweens)
{
    const float PushTime = 0.25f;

    Tween push;
    Vector2 pushed;

    /// <summary>How far the unit has leapt at its enemy, in art pixels.</summary>
    public Vector2 Leap { get; set; }

    /// <summary>All together, in tiles.</summary>
    public Vector2 Way => (Leap + pushed) / IGround.ArtPixels;

    /// <summary>Pushes the unit so many art pixels away, from where it returns.</summary>
    /// <param name="moved">Called whenever the unit has moved.</param>
    public void Push(Vector2 way, Action moved)
    {
        push.Kill();
        push = tweens.To(way, Vector2.Zero, PushTime, now =>
        {
            pushed = now;
            moved();
        }).SetEase(Ease.InQuad);
    }

    /// <summary>Ends the last push at once, with the unit back in its place.</summary>
    public void EndPush() => push.Kill(complete: true);

    public void Clear()
    {
        push.Kill();
        Leap = pushed = default;
    }
}
