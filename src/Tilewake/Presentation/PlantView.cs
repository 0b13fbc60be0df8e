using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>Shows a plant: it grows, sways in the wind, shakes when it is harvested and sinks when it is felled.</summary>
public sealed class PlantView(SpriteField sprites, PlantSprites looks, Tweens tweens, WorldParticles particles, RemainsSystem remains,
    SnowCover snow)
    : ILinkable, ISpriteListener, ICurrentAnimationListener, IMaterialListener, IMaterialRemovedListener, IColorListener,
      IColorRemovedListener
{
    const float RemainsTime = 45;

    GameEntity? plant;
    Tween tween;
    int id;

    public void Link(IEntity entity, IContext context)
    {
        plant = (GameEntity)entity;
        id = sprites.Add(plant.position.Value + PlantSprites.Place(plant), far: looks.Far(plant));
        sprites[id].IsFlipped = plant.uid.Value.IsMirrored();
        plant.AddSpriteListener(this);
        plant.AddCurrentAnimationListener(this);
        plant.AddMaterialListener(this);
        plant.AddMaterialRemovedListener(this);
        plant.AddColorListener(this);
        plant.AddColorRemovedListener(this);
        if (plant.hasSprite) OnSprite(plant, plant.sprite.Value);
        if (plant.hasCurrentAnimation) OnCurrentAnimation(plant, plant.currentAnimation.Value);
    }

    public void Unlink()
    {
        if (plant is null) return;
        tween.Kill();
        if (plant.isEnabled)
        {
            plant.RemoveSpriteListener(this);
            plant.RemoveCurrentAnimationListener(this);
            plant.RemoveMaterialListener(this);
            plant.RemoveMaterialRemovedListener(this);
            plant.RemoveColorListener(this);
            plant.RemoveColorRemovedListener(this);
        }
        sprites.Remove(id);
        plant = null;
    }

    public void OnSprite(GameEntity entity, Loom.Drawing.Sprite? value)
    {
        ref var sprite = ref sprites[id];
        sprite.Sprite = value = snow.Of(entity, value);
        if (sprite.Far is not null) sprite.Half = looks.Half(value);
        (sprite.Frames, sprite.FrameTime, sprite.Started) = (looks.InWind(value), PlantSprites.FrameTime, PlantSprites.WindReaches(entity));
    }

    public void OnMaterial(GameEntity entity, Loom.Drawing.Material value) => sprites[id].Material = value;
    public void OnMaterialRemoved(GameEntity entity) => sprites[id].Material = null;
    public void OnColor(GameEntity entity, Color value) => sprites[id].Tint = value;
    public void OnColorRemoved(GameEntity entity) => sprites[id].Tint = Color.white;

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        tween.Kill(complete: true);
        if (value == AnimationKeys.PLANT_INTERACT) DropLeaves(entity);
        if (value == AnimationKeys.DESTROY_ANIMATION && entity.isTree)
            remains.Leave(entity.hasMaterial ? "burnt-tree" : "stump", sprites[id].Position, entity.uid.Value, RemainsTime);
        tween = value switch
        {
            AnimationKeys.PLANT_APPEAR => tweens.To(0, 1, 0.45f, scale => sprites[id].Scale = scale).SetEase(Ease.OutBack),
            AnimationKeys.PLANT_INTERACT => tweens.Shake(Vector2.Zero, 2, 0.4f, offset => sprites[id].Offset = offset with { Y = 0 }, 3),
            AnimationKeys.DESTROY_ANIMATION =>
                tweens.To(1, 0, ConstantValues.Animations.DESTROY_ANIMATION_TIME, scale => sprites[id].Scale = scale).SetEase(Ease.InBack),
            _ => default,
        };
    }

    void DropLeaves(GameEntity entity)
    {
        if (!entity.isTree) return;
        for (int i = 0; i < 2; i++)
        {
            var place = sprites[id].Position + new Vector2(i - 0.5f, 1.1f);
            particles.Add(looks.Leaf(entity), place, 0.9f, new(0.3f - 0.5f * i, -0.9f), 0.15f * i);
        }
    }
}
