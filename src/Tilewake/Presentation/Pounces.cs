using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how animals, zombies and people without a weapon attack: they leap until their bodies touch, and back to their place. In the
/// simulation they can hurt from two tiles away.
/// </summary>
public sealed class Pounces(Tweens tweens, UnitSprites looks, FightPlaces places)
{
    // The leap ends a quarter of a second after the start, when the simulation does the damage
    const float Seconds = 0.6f, Crouched = 0.18f, Landed = 0.42f;

    // In art pixels. Longest is only reached when the enemy flees meanwhile
    const float BackStep = 3, Shortest = 3, Longest = 30, Overlap = 4, Height = 4;

    /// <param name="from">Where the unit is shown when it doesn't leap.</param>
    /// <param name="shift">Gets how many art pixels the unit is away from there, and how high above the ground.</param>
    public Tween Begin(GameEntity unit, Vector2 from, GameEntity enemy, ref FieldSprite shown, Action<Vector2, float> shift)
    {
        var way = WayTo(unit, from, enemy);
        var uid = enemy.uid.Value;
        if (Math.Abs(way.X) > 1) shown.IsFlipped = way.X < 0;
        // Zombies and people don't jump
        bool isSpringy = unit.unitType.Value is EUnitType.Animal or EUnitType.MagicBeast or EUnitType.Insect;
        return tweens.Start(Seconds, t =>
        {
            // The enemy may walk on until he is hit. If he was destroyed meanwhile, the same object may stand for another entity
            // (object pool), so the uid is compared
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

    // The way to the enemy until the bodies touch, in art pixels
    Vector2 WayTo(GameEntity unit, Vector2 from, GameEntity enemy)
    {
        var way = (UnitView.PlaceOf(enemy) - from) * IGround.ArtPixels;
        float distance = way.Length();
        if (distance < 1) return new(Shortest, 0);
        way /= distance;
        return way * places.OpenWay(unit, from, way, Math.Clamp(distance - Touching(unit, enemy, way), Shortest, Longest));
    }

    // How far their feet are apart when their pictures touch. Side by side this depends on their widths, one behind the other on the height
    // of the one in front
    float Touching(GameEntity unit, GameEntity enemy, Vector2 way)
    {
        var own = SizeOf(unit);
        var other = SizeOf(enemy);
        float beside = (own.x + other.x) / 2f - Overlap, behind = (way.Y > 0 ? own.y : other.y) - Overlap;
        return 1 / new Vector2(way.X / beside, way.Y / behind).Length();
    }

    // Buildings are attacked, too, and palisades have no sprite of their own
    Vector2Int SizeOf(GameEntity thing) => thing.isUnit ? looks.Walk(thing, ELookDirection.Right)[0].Size
        : thing.hasSprite ? thing.sprite.Value!.Size : new((int)IGround.ArtPixels, (int)IGround.ArtPixels);
}
