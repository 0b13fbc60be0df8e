using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>Shows a building from its first poles to its last moment.</summary>
public sealed class BuildingView(SpriteField sprites, Tweens tweens, IBuildingParametersDatabase parameters, Assets assets,
    IParticleEffectService particles, RemainsSystem remains, SnowCover snow)
    : ILinkable, ISpriteListener, ICurrentAnimationListener, IMaterialListener, IMaterialRemovedListener, IColorListener,
      IColorRemovedListener
{
    const float RuinTime = 90;

    GameEntity? building;
    Tween tween;
    Sprite? bare;
    int id;

    public void Link(IEntity entity, IContext context)
    {
        building = (GameEntity)entity;
        var row = parameters.Get(building.objectType.Value);
        string stamp = $"{row.Look}/{(building.hasLevel ? building.level.Index : 0)}";
        if (!assets.Far.Has(stamp)) stamp = row.Look + "/0";
        var far = assets.Far.Has(stamp) ? assets.Far[stamp] : null;
        bare = building.hasSprite ? building.sprite.Value : null;
        id = sprites.Add(building.position.Value + row.Foot, snow.Of(building, bare), Shadow.Strip, far);
        sprites[id].Half = assets.Half(sprites[id].Sprite);
        sprites[id].IsFlipped = building.uid.Value.IsMirrored();
        building.AddSpriteListener(this);
        building.AddCurrentAnimationListener(this);
        building.AddMaterialListener(this);
        building.AddMaterialRemovedListener(this);
        building.AddColorListener(this);
        building.AddColorRemovedListener(this);
        if (building.hasMaterial) OnMaterial(building, building.material.Value);
        else OnMaterialRemoved(building);
    }

    public void Unlink()
    {
        if (building is null) return;
        tween.Kill();
        if (building.isEnabled)
        {
            building.RemoveSpriteListener(this);
            building.RemoveCurrentAnimationListener(this);
            building.RemoveMaterialListener(this);
            building.RemoveMaterialRemovedListener(this);
            building.RemoveColorListener(this);
            building.RemoveColorRemovedListener(this);
        }
        sprites.Remove(id);
        building = null;
    }

    /// <summary>Every step of the work is felt.</summary>
    public void OnSprite(GameEntity entity, Sprite? value)
    {
        var look = snow.Of(entity, value);
        if (sprites[id].Sprite == look) return;
        (sprites[id].Sprite, sprites[id].Half) = (look, assets.Half(look));
        bool isWork = bare != value;
        bare = value;
        if (!isWork || tween.IsAlive) return;
        particles.Play(EParticleEffectType.Dust, sprites[id].Position + new Vector2(0, 0.2f));
        tween = tweens.To(0.85f, 1, 0.35f, scale => sprites[id].Scale = scale).SetEase(Ease.OutBack);
    }

    public void OnMaterial(GameEntity entity, Loom.Drawing.Material value) => sprites[id].Material = value;
    public void OnMaterialRemoved(GameEntity entity) => sprites[id].Material = entity.hasDefaultMaterial ? entity.defaultMaterial.Value
        : null;
    public void OnColor(GameEntity entity, Color value) => sprites[id].Tint = value;
    public void OnColorRemoved(GameEntity entity) => sprites[id].Tint = Color.white;

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (value != AnimationKeys.DESTROY_ANIMATION) return;
        tween.Kill();
        Collapse(entity);
        tween = tweens.To(1, 0, ConstantValues.Animations.DESTROY_ANIMATION_TIME, scale => sprites[id].Scale = scale).SetEase(Ease.InBack);
    }

    // In a cloud of dust, and its walls stay for a while
    void Collapse(GameEntity entity)
    {
        if (bare is not { } house) return;
        float half = house.Size.x / 32f;
        for (float x = -half; x <= half; x++) particles.Play(EParticleEffectType.Dust, sprites[id].Position + new Vector2(x, 0.3f));
        string ruin = house.Name + "/ruin";
        if (assets.World.Has(ruin + "/0")) remains.Leave(ruin, sprites[id].Position, entity.uid.Value, RuinTime, Shadow.Strip);
    }
}
