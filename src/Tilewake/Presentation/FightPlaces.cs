using Loom.Drawing;
using Tilewake.Living;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Where fighting and dead units are shown: side by side, so that each of them is seen. In the simulation many share a tile.
/// </summary>
public sealed class FightPlaces(GameContext game, IObjectsOnMapService objects, UnitSprites looks, IAllowForMovingService moving,
    WaterMarks water, RemainsSystem remains, IMap map)
{
    // How far apart the middles of two units must be, as parts of the width and height of their pictures
    static readonly Vector2 standing = new(1, 0.7f), lying = new(1.1f, 0.9f);

    // In art pixels: how far around a place is searched for a free one, and in which steps; and the steps in which a way is checked
    const int Farthest = 36, Step = 3, TileStep = 4;

    // A living unit may stand partly over a dead one, which then counts as so much smaller
    const float OverFallen = 0.57f;

    readonly record struct Body(Vector2 Middle, Vector2 Size);

    // The ways from a place to those around it, the shortest first
    static readonly Vector2[] around = [..
        from x in Enumerable.Range(-Farthest / Step, 2 * Farthest / Step + 1)
        from y in Enumerable.Range(-Farthest / Step, 2 * Farthest / Step + 1)
        let way = new Vector2(x, y) * Step
        where way.Length() <= Farthest
        orderby way.LengthSquared()
        select way / IGround.ArtPixels];

    readonly List<Body> others = [];

    /// <param name="present">Where the unit is shown now.</param>
    /// <param name="wanted">Where it would be shown if it were alone.</param>
    /// <returns>
    /// The free place that is nearest to the wanted one, or if none is free, the one with the most room. Null if the present one is as
    /// good.
    /// </returns>
    public Vector2? Find(GameEntity unit, Vector2 present, Vector2 wanted, bool isFlipped)
    {
        FindOthers(unit, wanted);
        var body = BodyOf(unit, Vector2.Zero, isFlipped);
        Vector2? best = null;
        float most = FacesEnemy(unit, present) ? Room(body, present, 0) : 0;
        foreach (var way in around)
        {
            if (most >= 1) break;
            var place = wanted + way;
            float room = Room(body, place, most);
            if (room > most && FacesEnemy(unit, place) && IsOpen(unit, place)) (best, most) = (place, room);
        }
        return best;
    }

    void FindOthers(GameEntity unit, Vector2 middle)
    {
        others.Clear();
        var reach = new Vector2(2 * Farthest / IGround.ArtPixels);
        foreach (var other in objects.GetNear(EVisibleObjectGroup.Units, TileAt(middle - reach), TileAt(middle + reach)))
        {
            // A dead unit may lie where a living one stands, since that one will soon walk on
            if (other == unit || unit.isDead && !other.isDead) continue;
            if (other is not { hasLink: true, link.Value: UnitView { Standing: { } place } view }) continue;
            var body = BodyOf(other, place, view.IsFlipped);
            others.Add(other.isDead == unit.isDead ? body : body with { Size = body.Size * OverFallen });
        }
        if (!unit.isDead) return;
        foreach (var bones in remains.Near(DyingUnits.Bones, middle, reach.X))
            others.Add(Lying(bones.Sprite!, bones.Position, bones.IsFlipped));
    }

    Body BodyOf(GameEntity unit, Vector2 place, bool isFlipped)
    {
        if (unit.isDead) return Lying(looks.Get(unit, AnimationKeys.DEATH_IDLE)[0], place, isFlipped);
        var look = looks.Walk(unit, ELookDirection.Right)[0];
        return new(Middle(look, place, isFlipped), (Vector2)look.Size * standing / IGround.ArtPixels);
    }

    static Body Lying(Sprite look, Vector2 place, bool isFlipped) =>
        new(Middle(look, place, isFlipped), (Vector2)look.Size * lying / IGround.ArtPixels);

    /// <summary>The middle of the lower edge of a picture that is shown at a place.</summary>
    public static Vector2 Middle(Sprite look, Vector2 place, bool isFlipped)
    {
        float aside = look.Size.x / 2f - look.Pivot.X;
        return place + new Vector2(isFlipped ? -aside : aside, 0) / IGround.ArtPixels;
    }

    public GameEntity? EnemyOf(GameEntity unit) =>
        unit.hasTarget && game.GetEntityWithUid(unit.target.Uid) is { hasPosition: true } enemy ? enemy : null;

    // In the simulation a unit looks at its enemy, so it must not be shown on the other side of him
    bool FacesEnemy(GameEntity unit, Vector2 place) => unit.isDead || EnemyOf(unit) is not { } enemy
        || Vector2.Dot(UnitView.PlaceOf(enemy) - place, enemy.position.Value - unit.position.Value) >= 0;

    // The squared distance to the nearest of the others: 1 if the unit just touches it. Stops as soon as it is less than needed
    float Room(in Body body, Vector2 place, float needed)
    {
        float room = float.MaxValue;
        foreach (var other in others)
        {
            room = Math.Min(room, (2 * (place + body.Middle - other.Middle) / (body.Size + other.Size)).LengthSquared());
            if (room < needed) break;
        }
        return room;
    }

    // The nearest tile on the map
    Vector2Short TileAt(Vector2 place) => RectPoints.Clamp(map.RectPoints, place.RoundVector2Short());

    /// <summary>Whether a unit can be shown at this place: not behind a wall, and not in the water if it stands on land.</summary>
    public bool IsOpen(GameEntity unit, Vector2 place)
    {
        var from = unit.position.Value;
        var way = (place - from) * IGround.ArtPixels;
        float length = way.Length();
        return length == 0 || CanStand(unit, place) && water.IsUnder(place) == water.IsUnder(from)
            && OpenWay(unit, from, way / length, length) == length;
    }

    bool CanStand(GameEntity unit, Vector2 place) => place.RoundVector2Short() is var tile
        && (tile == unit.position.Value.RoundVector2Short() || moving.CanMove(unit.objectType.Value, tile));

    /// <summary>How many art pixels of a way a unit can go without passing a wall or ground where it can't stand.</summary>
    /// <param name="way">Has the length 1.</param>
    public float OpenWay(GameEntity unit, Vector2 from, Vector2 way, float length)
    {
        for (float far = TileStep; far < length; far += TileStep)
            if (!CanStand(unit, from + way * far / IGround.ArtPixels)) return far - TileStep;
        return length;
    }
}
