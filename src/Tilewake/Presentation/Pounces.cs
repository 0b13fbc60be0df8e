using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how animals, zombies and people without a weapon attack: they leap until their bodies touch, and back to their place. By the rules
/// they can hurt from two tiles away.
/// </summary>
public sealed class Pounces(Tweens tweens, UnitSprites looks, FightPlaces places)
{
    // The leap ends a quarter of a second after the start, when the rules do the damage
    const float Seconds = 0.6f, Crouched = 0.18f, Landed = 0.42f;

    // In art pixels. Longest is more than any of them needs, unless the enemy flees meanwhile
    const float BackStep = 3, Shortest = 3, Longest = 30, Overlap = 4, Height = 4;

    /// <param name="from">Where it is shown when it doesn't leap.</param>
    /// <param name="shift">Gets how many art pixels it is away from there, and how high above the ground.</param>
    public Tween Begin(GameEntity unit, Vector2 from, GameEntity enemy, ref FieldSprite shown, Action<Vector2, float> shift)
    {
        var way = WayTo(unit, from, enemy);
        var uid = enemy.uid.Value;
        if (Math.Abs(way.X) > 1) shown.IsFlipped = way.X < 0;
        // Zombies and people stay on the ground
        bool isSpringy = unit.unitType.Value is EUnitType.Animal or EUnitType.MagicBeast or EUnitType.Insect;
        return tweens.Start(Seconds, t =>
        {
            // The enemy may walk on until he is hit. A destroyed entity becomes another one
            bool isThere = enemy is { hasUid: true, hasPosition: true } && enemy.uid.Value == uid;
            if (t < Landed && isThere) way = WayTo(unit, from, enemy);
            float height = isSpringy ? Height * Math.Min(1, way.Length() / IGround.ArtPixels) : 0;
            if (t < Crouched) shift(Vector2.Normalize(way) * -BackStep * Ease.OutQuad.Apply(t / Crouched), 0);
            else if (t < Landed) shift(way * Part(t, Crouched, Landed), height * Arc(Part(t, Crouched, Landed)));
            else shift(way * (1 - Ease.InOutQuad.Apply(Part(t, Landed, 1))), height * Arc(Part(t, Landed, 1)));
        }).SetEase(Ease.Linear);
    }

    static float Part(float t, float from, float to) => (t - from) / (to - from);
    static float Arc(float part) => 4 * part * (1 - part);

    // In art pixels, until the bodies touch
    Vector2 WayTo(GameEntity unit, Vector2 from, GameEntity enemy)
    {
        var way = (UnitView.PlaceOf(enemy) - from) * IGround.ArtPixels;
        float distance = way.Length();
        if (distance < 1) return new(Shortest, 0);
        way /= distance;
        return way * places.OpenWay(unit, from, way, Math.Clamp(distance - Touching(unit, enemy, way), Shortest, Longest));
    }

    // How far their feet are apart when their pictures touch. Bodies are wide, and they hide what is behind them
    float Touching(GameEntity unit, GameEntity enemy, Vector2 way)
    {
        var own = SizeOf(unit);
        var other = SizeOf(enemy);
        float beside = (own.x + other.x) / 2f - Overlap, behind = (way.Y > 0 ? own.y : other.y) - Overlap;
        return 1 / new Vector2(way.X / beside, way.Y / behind).Length();
    }

    // Buildings are attacked, too, and walls have no sprite of their own
    Vector2Int SizeOf(GameEntity thing) => thing.isUnit ? looks.Walk(thing, ELookDirection.Right)[0].Size
        : thing.hasSprite ? thing.sprite.Value!.Size : new((int)IGround.ArtPixels, (int)IGround.ArtPixels);
}
