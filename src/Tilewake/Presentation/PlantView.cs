/*
 * Keeps a plant's entry in the sprite field in step with its entity. Add creates the entry,
 * OnSprite exchanges its picture and wind frames, and OnCurrentAnimation reacts to animation keys.
 * Ripening and the keyed animations share the one Animation slot, so each completes the one before
 * it starts.
 */
using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>Shows a plant: it grows, sways in the wind, shakes when it is harvested and falls when it is felled.</summary>
public sealed class PlantView(SpriteField sprites, PlantSprites looks, Tweens tweens, WorldParticles particles, FallingPlants falling,
    SnowCover snow, Assets assets)
    : StaticObjectView(sprites)
{
    protected override int Add(GameEntity plant)
    {
        int id = Sprites.Add(plant.position.Value + PlantSprites.Place(plant), far: looks.Far(plant));
        Sprites[id].Depth = PlantSprites.Depth(plant);
        return id;
    }

    public override void OnSprite(GameEntity entity, Sprite? value)
    {
        ref var sprite = ref Shown;
        var before = sprite.Sprite;
        // Read before the sprite is overwritten: wheat that gets its first sprite shows it at
        // once, without ripening.
        bool isRipening = entity.objectType.Value == EObjectType.Wheat && before is not null && before != value;
        value = snow.Of(entity, value);
        sprite.Sprite = value;
        if (sprite.Far is { } far) SetFar(far, assets.Sizes(value));
        sprite.Frames = looks.InWind(value);
        sprite.FrameTime = PlantSprites.FrameTime;
        sprite.Started = PlantSprites.WindReaches(entity);
        if (isRipening) Ripen(value!);
    }

    void Ripen(Sprite ripe)
    {
        Animation.Kill(complete: true);
        var steps = looks.Ripening;
        Shown.Sprite = steps[0];
        // Two steps take 0.36 s: the first shows while t is below 0.5, the second until 1. At t =
        // 1 the index would be 2, past the end, so the ripe sprite takes over.
        Animation = tweens.Start(steps.Length * PlantSprites.GrowTime, t => Shown.Sprite = t < 1 ? steps[(int)(t * steps.Length)] : ripe)
            .SetEase(Ease.Linear);
    }

    public override void OnCurrentAnimation(GameEntity entity, string value)
    {
        Animation.Kill(complete: true);
        if (value == AnimationKeys.PLANT_INTERACT) DropLeaves(entity);
        // A plant may be removed before it got its sprite
        if (value == AnimationKeys.DESTROY_ANIMATION && entity.hasSprite)
        {
            // The falling plant is made from Shown, so this must come before the scale of 0 that
            // hides the standing one.
            falling.Add(Shown, entity);
            Shown.Scale = 0;
        }
        Animation = value switch
        {
            AnimationKeys.PLANT_APPEAR => tweens.To(0, 1, 0.45f, scale => Shown.Scale = scale).SetEase(Ease.OutBack),
            AnimationKeys.PLANT_INTERACT => tweens.Shake(Vector2.Zero, 2, 0.4f, offset => Shown.Offset = offset with { Y = 0 }, 3),
            _ => default,
        };
    }

    void DropLeaves(GameEntity entity)
    {
        if (!entity.isTree) return;
        for (int i = 0; i < 2; i++)
        {
            // The leaves start half a tile to either side and drift inwards, at 0.3 and -0.2 tiles
            // per second, the second 0.15 s later.
            var place = Shown.Position + new Vector2(i - 0.5f, 1.1f);
            particles.Add(looks.Leaf(entity), place, 0.9f, new(0.3f - 0.5f * i, -0.9f), 0.15f * i);
        }
    }
}
