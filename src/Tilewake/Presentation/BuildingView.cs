using Loom.Drawing;
using Loom.Motion;
using Tilewake.Outside;
using Tilewake.Settlements;

namespace Tilewake.Presentation;

/// <summary>Shows a building from its first poles to its last moment.</summary>
public sealed class BuildingView(SpriteField sprites, Tweens tweens, IBuildingParametersDatabase parameters, Assets assets,
    IParticleEffectService particles, RemainsSystem remains, SnowCover snow)
    : StaticObjectView(sprites)
{
    const float RuinTime = 90;

    Sprite? bare;

    protected override int Add(GameEntity building)
    {
        var row = parameters.Get(building.objectType.Value);
        string stamp = $"{row.Look}/{(building.hasLevel ? building.level.Index : 0)}";
        if (!assets.Far.Has(stamp)) stamp = row.Look + "/0";
        var far = assets.Far.Has(stamp) ? assets.Far[stamp] : null;
        bare = building.hasSprite ? building.sprite.Value : null;
        var look = snow.Of(building, bare);
        int id = Sprites.Add(building.position.Value + row.Foot, look, row.IsTileCover ? Shadow.None : Shadow.Strip, far);
        Sprites[id].Half = assets.Half(look);
        // What is part of the ground moves with the water
        if (row.IsTileCover) (Sprites[id].Frames, Sprites[id].FrameTime) = (assets.World.Variants(row.Look + "/0"), 0.35f);
        return id;
    }

    /// <summary>Every step of the work is felt.</summary>
    public override void OnSprite(GameEntity entity, Sprite? value)
    {
        var look = snow.Of(entity, value);
        if (Shown.Sprite == look) return;
        (Shown.Sprite, Shown.Half) = (look, assets.Half(look));
        bool isWork = bare != value;
        bare = value;
        if (!isWork || Animation.IsAlive) return;
        particles.Play(EParticleEffectType.Dust, Shown.Position + new Vector2(0, 0.2f));
        Animation = tweens.To(0.85f, 1, 0.35f, scale => Shown.Scale = scale).SetEase(Ease.OutBack);
    }

    public override void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (value != AnimationKeys.DESTROY_ANIMATION) return;
        Animation.Kill();
        Collapse(entity);
        Animation = tweens.To(1, 0, ConstantValues.Animations.DESTROY_ANIMATION_TIME, scale => Shown.Scale = scale).SetEase(Ease.InBack);
    }

    // In a cloud of dust, and its walls stay for a while
    void Collapse(GameEntity entity)
    {
        if (bare is not { } house || entity.isTileCover) return;
        float half = house.Size.x / 32f;
        for (float x = -half; x <= half; x++) particles.Play(EParticleEffectType.Dust, Shown.Position + new Vector2(x, 0.3f));
        string ruin = house.Name + "/ruin";
        if (assets.World.Has(ruin + "/0")) remains.Leave(ruin, Shown.Position, entity.uid.Value, RuinTime, Shadow.Strip);
    }
}
