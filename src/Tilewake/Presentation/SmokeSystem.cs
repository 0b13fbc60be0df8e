using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Lets smoke rise from fires and chimneys, sparks from lava and bubbles from acid, where the player can see it. The wind blows from the
/// west.
/// </summary>
public sealed class SmokeSystem(ITimeProvider timeProvider, GameContext game, EffectContext effects, IBuildingParametersDatabase buildings,
    IMap map, SceneCamera camera, WorldParticles particles, BuildingDust dust, Assets assets) : IntervalExecuteSystem(timeProvider, 0.1f)
{
    const int PlacesPerStep = 16;           // random places that are searched for lava and acid
    const int Columns = 5, FiresPerColumn = 20, StepsPerColumn = 60, StepsPerPuff = 2;
    const float Head = 1.1f, Body = 0.4f, HalfWidth = 0.25f;    // of a unit, in tiles

    /// <param name="Look">The pictures of a puff over its life.</param>
    sealed record Puff(Sprite[] Look)
    {
        /// <summary>In tiles, when it is largest.</summary>
        public float Radius { get; } = Look.Max(picture => picture.Size.x) / IGround.ArtPixels / 2;
    }

    readonly Dictionary<Sprite, Vector2?> chimneys = [];
    readonly Puff small = new(assets.World.Variants("wisp")), dark = new(assets.World.Variants("smoke")),
        large = new(assets.World.Variants("smoke-large"));
    readonly Sprite[] light = assets.World.Variants("hearth-smoke"),
        sparks = assets.World.Variants("spark"), bubbles = assets.World.Variants("acid-bubble");
    readonly Group<GameEntity> houses = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Sprite, GameMatcher.Position)
        .NoneOf(GameMatcher.Destroyed));
    readonly Vector2Short[] columns = new Vector2Short[Columns];
    readonly List<Vector2> burning = [];    // where the bodies of burning units are seen
    RandomGenerator random = new(3);
    int step;

    protected override void UpdateInterval()
    {
        step++;
        var seen = camera.SeenArea;
        FindBurning(seen);
        SmokeFromGround(seen);
        foreach (var fire in effects.PeekEntitiesWithEffectType(EEffectType.Burning))
            if (fire.IsRunning()) SmokeFromOwner(fire, seen);
        foreach (var house in houses) SmokeFromChimney(house, seen);
        for (int i = 0; i < PlacesPerStep && camera.IsNear; i++)
            Boil(new(random.Between(seen.x, seen.xMax), random.Between(seen.y, seen.yMax)));
    }

    void FindBurning(Rect seen)
    {
        burning.Clear();
        foreach (var fire in effects.PeekEntitiesWithEffectType(EEffectType.Burning))
        {
            if (!fire.IsRunning() || game.GetEntityWithUid(fire.owner.Uid) is not { isUnit: true, hasPosition: true } unit) continue;
            if (seen.Contains(unit.position.Value)) burning.Add(FootOf(unit) + new Vector2(0, Body));
        }
    }

    // Adds a puff, unless it would drift over a burning unit and hide it
    void Add(Puff puff, Vector2 from, Vector2 way, float life, float drag = 0)
    {
        var drift = way * (drag > 0 ? (1 - MathF.Exp(-drag * life)) / drag : life);
        foreach (var body in burning)
        {
            float passes = Math.Clamp(Vector2.Dot(body - from, drift) / drift.LengthSquared(), 0, 1);
            if (Vector2.Distance(body, from + drift * passes) < puff.Radius + HalfWidth) return;
        }
        particles.AddSmoke(puff.Look, from, way, life, drag: drag);
    }

    void SmokeFromChimney(GameEntity house, Rect seen)
    {
        bool isVolcano = house.objectType.Value == EObjectType.Volcano;
        if (!isVolcano && (!camera.IsNear || (step + (int)house.uid.Value) % 3 > 0 || !seen.Contains(house.position.Value))) return;
        if (house.sprite.Value is not { } picture || ChimneyOf(picture) is not { } chimney) return;
        if (house.IsMirrored()) chimney.X = -chimney.X;
        var place = FootOf(house) + chimney / IGround.ArtPixels;
        if (!isVolcano) particles.AddSmoke(light, place, Drift(0.7f), 1.8f * random.Between(0.7f, 1.3f));
        // A volcano that still rises out of the ground gets its smoke from BuildingDust.Rise
        else if (dust.Opening(place) == place) SmokeFromCrater(place);
    }

    // The chimney's place relative to the foot of the house, in art pixels: the pivot of a transparent sprite marks it
    Vector2? ChimneyOf(Sprite house)
    {
        if (chimneys.TryGetValue(house, out var chimney)) return chimney;
        string name = house.Name + "/chimney";
        return chimneys[house] = assets.World.Has(name) ? -assets.World[name].Pivot : null;
    }

    // Lets sparks rise if there is lava at this place, and bubbles if there is acid
    void Boil(Vector2 place)
    {
        var tile = place.RoundVector2Short();
        if (!map.RectPoints.Contains(tile)) return;
        var type = map.TileTypes.Get(tile);
        if (type == ETileType.Acid) particles.Add(bubbles, place, 0.8f, new(0, 0.2f));
        else if (type is ETileType.OrangeLava or ETileType.YellowLava)
            particles.Add(sparks, place, random.Between(0.5f, 1.1f), new(random.Between(-0.4f, 0.6f), 1.6f));
    }

    void SmokeFromGround(Rect seen)
    {
        // Only a few of the burning tiles smoke, each for a while, so that their puffs form columns that lean with the wind
        var fires = map.Fires.GetGroupCollection();
        for (int i = 0; i < Math.Min(Columns, (fires.Count + FiresPerColumn - 1) / FiresPerColumn); i++)
        {
            ref var place = ref columns[i];
            if ((step + i * 7) % StepsPerColumn == 0 || !map.Fires.Has(place)) place = fires[random.NextInt(0, fires.Count)];
            if ((step + i) % StepsPerPuff != 0 || !seen.Contains(place)) continue;
            var way = new Vector2(random.Between(0.9f, 1.4f), random.Between(2.6f, 3.1f));
            Add(large, place + new Vector2(random.Between(-0.3f, 0.3f), 0.6f), way, random.Between(3, 3.8f), drag: 0.5f);
            Spark(place);
        }
    }

    // A dark column that shoots up, slows down and leans with the wind, full of sparks at its foot
    void SmokeFromCrater(Vector2 crater)
    {
        Spark(crater);
        var way = new Vector2(random.Between(0.9f, 1.5f), random.Between(2.8f, 3.6f));
        particles.AddSmoke(large.Look, crater + new Vector2(random.Between(-0.4f, 0.4f), 0.1f), way, random.Between(3, 3.8f), drag: 0.55f);
    }

    // All burning houses smoke, but only two in three trees and units, and no low plants: whole columns look better than puffs everywhere
    void SmokeFromOwner(EffectEntity fire, Rect seen)
    {
        int own = (int)fire.owner.Uid;
        if ((step + own) % StepsPerPuff != 0) return;
        if (game.GetEntityWithUid(fire.owner.Uid) is not { hasPosition: true, isInstantiated: true } thing) return;
        if (!seen.Contains(thing.position.Value) || !thing.isBuilding && own % 3 == 0) return;
        var foot = FootOf(thing);
        if (thing.isUnit)
        {
            Add(small, foot + new Vector2(random.Between(-0.1f, 0.3f), Head), Drift(1.1f), random.Between(0.9f, 1.6f));
            return;
        }
        var size = thing is { hasSprite: true, sprite.Value: { } picture } ? (Vector2)picture.Size / IGround.ArtPixels : default;
        if (size.Y < 1) return;
        var place = foot + new Vector2(random.Between(-0.2f, 0.2f) * size.X, size.Y * random.Between(0.7f, 0.85f));
        float life = (thing.isBuilding ? 2.4f : 1.8f) * random.Between(0.7f, 1.3f);
        Add(thing.isBuilding ? large : dark, place, Drift(thing.isBuilding ? 1.7f : 1.1f), life);
        if (thing.isBuilding) Spark(foot + new Vector2(random.Between(-0.5f, 0.5f) * size.X, size.Y / 2));
    }

    Vector2 FootOf(GameEntity thing)
    {
        var foot = thing.position.Value - new Vector2(0, SpriteField.FootDrop);
        if (thing.isPlant) return foot + PlantSprites.Place(thing);
        return thing.isBuilding ? foot + buildings.Get(thing.objectType.Value).Foot : foot;
    }

    Vector2 Drift(float speed) => new(random.Between(0.15f, 0.6f), speed * random.Between(0.8f, 1.3f));

    void Spark(Vector2 place) =>
        particles.Add(sparks, place + new Vector2(random.Between(-0.5f, 0.5f), 0.4f), random.Between(0.6f, 1.2f),
            new(random.Between(-0.3f, 0.7f), random.Between(1.5f, 2.5f)));
}
