using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Presentation;

/// <summary>Shows how units strike at their enemies, and how a blow pushes them back. Only their pictures move.</summary>
public sealed class FightingUnits(Tweens tweens, GameContext game, WorldParticles particles, ITimeProvider timeProvider, Pounces pounces,
    FightPlaces places, IWeaponDatabase weapons)
{
    // The blow lands a quarter of a second after its start. Distances are in art pixels
    const float BlowTime = 0.55f, DrawnBack = 0.3f, Landed = 0.45f, BackStep = 3, Leap = 5, FarLeap = 9, Weapon = 18;
    const float SweepTime = 0.28f, Push = 2;

    static readonly Vector2 sweepMiddle = new(0, 7);

    readonly Sprite[] sweep = particles.Sprites("sweep"), sweepUp = particles.Sprites("sweep-up"),
        sweepDown = particles.Sprites("sweep-down"), hit = particles.Sprites("sign-hit");

    /// <summary>The unit draws back, leaps at the enemy, and returns.</summary>
    /// <param name="from">Where the unit is shown when it doesn't leap.</param>
    /// <param name="shift">Gets how many art pixels the unit is away from there, and how high above the ground.</param>
    public Tween Strike(GameEntity unit, Vector2 from, ref FieldSprite shown, Action<Vector2, float> shift)
    {
        var weapon = weapons.GetWeapon(unit.objectType.Value);
        if (weapon == EWeapon.None && places.EnemyOf(unit) is { } prey) return pounces.Begin(unit, from, prey, ref shown, shift);
        var way = WayOf(unit.look.Value);
        // An archer draws back, but doesn't leap at his enemy
        float leap = weapon == EWeapon.Bow ? 0 : LeapOf(unit, from);
        if (weapon == EWeapon.Blade) Sweep(shown, way);
        return tweens.Start(BlowTime, t => shift(way * ReachAt(t, leap), 0)).SetEase(Ease.Linear);
    }

    void Sweep(in FieldSprite shown, Vector2 way)
    {
        var look = way.Y > 0 ? sweepUp : way.Y < 0 ? sweepDown : sweep;
        var place = shown.Position + (way + sweepMiddle) / IGround.ArtPixels;
        particles.Add(new(look, place, default, timeProvider.Time + DrawnBack * BlowTime, SweepTime, IsFlipped: shown.IsFlipped));
    }

    static Vector2 WayOf(ELookDirection look) => look switch
    {
        ELookDirection.Left => -Vector2.UnitX,
        ELookDirection.Right => Vector2.UnitX,
        ELookDirection.Up => Vector2.UnitY,
        _ => -Vector2.UnitY,
    };

    // How far towards the enemy the unit is, at a time from 0 to 1
    static float ReachAt(float t, float leap)
    {
        if (t < DrawnBack) return -BackStep * Ease.OutQuad.Apply(t / DrawnBack);
        if (t < Landed) return float.Lerp(-BackStep, leap, (t - DrawnBack) / (Landed - DrawnBack));
        return leap * (1 - Ease.InOutQuad.Apply((t - Landed) / (1 - Landed)));
    }

    // How far the unit leaps, in art pixels, so that its weapon touches the enemy, who may be two tiles away
    float LeapOf(GameEntity unit, Vector2 from)
    {
        if (places.EnemyOf(unit) is not { } enemy) return Leap;
        float distance = Vector2.Distance(UnitView.PlaceOf(enemy), from) * IGround.ArtPixels;
        return Math.Clamp(distance - Weapon, Leap, FarLeap);
    }

    /// <summary>Shows a sign over a unit that is hurt.</summary>
    public void ShowHit(Vector2 place) => particles.Add(hit, place + new Vector2(0, 0.2f), 0.15f);

    /// <summary>How far a blow pushes the unit away from its nearest attacker, in art pixels.</summary>
    /// <returns>Null for damage without an attacker, as from fire or illness.</returns>
    public Vector2? PushOf(GameEntity unit)
    {
        var way = FromAttacker(unit);
        return way == Vector2.Zero ? null : Vector2.Normalize(way) * Push;
    }

    // The way from the nearest attacker to the unit
    Vector2 FromAttacker(GameEntity unit)
    {
        var way = Vector2.Zero;
        float nearest = float.MaxValue;
        foreach (var other in game.PeekEntitiesWithTarget(unit.uid.Value))
        {
            if (other is not { hasPosition: true, isUnit: true }) continue;
            var from = unit.position.Value - other.position.Value;
            if (from.LengthSquared() >= nearest) continue;
            way = from;
            nearest = from.LengthSquared();
        }
        return way;
    }
}
