using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// How far blows move the picture of a unit from its place: it leaps at its enemy when it strikes, and is pushed back when it is hit.
/// </summary>
sealed class BlowMoves(FightingUnits fighting)
{
    Tween push;

    // In art pixels
    Vector2 leapt, pushed;

    /// <summary>In tiles.</summary>
    public Vector2 Way => (leapt + pushed) / IGround.ArtPixels;

    /// <param name="from">Where the unit is shown when it doesn't leap.</param>
    /// <param name="moved">Called whenever the unit has moved, with its height above the ground in art pixels.</param>
    public Tween Strike(GameEntity unit, Vector2 from, ref FieldSprite shown, Action<float> moved) =>
        fighting.Strike(unit, from, ref shown, (way, height) =>
        {
            leapt = way;
            moved(height);
        });

    /// <summary>Pushes the unit away from its attacker, if there is one.</summary>
    /// <param name="moved">Called whenever the unit has moved.</param>
    public void Recoil(GameEntity unit, Action moved)
    {
        var recoil = fighting.Recoil(unit, way =>
        {
            pushed = way;
            moved();
        });
        if (recoil is not { } next) return;
        push.Kill();
        push = next;
    }

    /// <summary>The unit is back from its last push at once.</summary>
    public void EndPush() => push.Kill(complete: true);

    public void Clear()
    {
        push.Kill();
        leapt = pushed = default;
    }
}
