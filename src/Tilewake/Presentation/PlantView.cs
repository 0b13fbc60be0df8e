using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>Shows a plant: it grows out of the ground, shakes when it is harvested and sinks when it is felled.</summary>
public sealed class PlantView(SpriteField sprites, Tweens tweens) : ILinkable, ISpriteListener, ICurrentAnimationListener, IMaterialListener,
    IMaterialRemovedListener, IColorListener, IColorRemovedListener
{
    GameEntity? plant;
    Tween? tween;
    int id;

    public void Link(IEntity entity, IContext context)
    {
        plant = (GameEntity)entity;
        id = sprites.Add(plant.position.Value);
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
        tween?.Kill();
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
        (plant, tween) = (null, null);
    }

    public void OnSprite(GameEntity entity, Loom.Drawing.Sprite? value) => sprites[id].Sprite = value;

    public void OnMaterial(GameEntity entity, Loom.Drawing.Material value) => sprites[id].Material = value;
    public void OnMaterialRemoved(GameEntity entity) => sprites[id].Material = null;
    public void OnColor(GameEntity entity, Color value) => sprites[id].Tint = value;
    public void OnColorRemoved(GameEntity entity) => sprites[id].Tint = Color.white;

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        tween?.Kill(complete: true);
        tween = value switch
        {
            AnimationKeys.PLANT_APPEAR => tweens.To(0, 1, 0.45f, scale => sprites[id].Scale = scale).SetEase(Ease.OutBack),
            AnimationKeys.PLANT_INTERACT => tweens.Shake(Vector2.Zero, 2, 0.4f, offset => sprites[id].Offset = offset with { Y = 0 }, 3),
            AnimationKeys.DESTROY_ANIMATION => tweens.To(1, 0, ConstantValues.Animations.DESTROY_ANIMATION_TIME, scale => sprites[id].Scale = scale).SetEase(Ease.InBack),
            _ => null,
        };
    }
}
