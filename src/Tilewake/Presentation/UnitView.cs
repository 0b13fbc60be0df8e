using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>Shows a unit: how it drops into the world, walks, works, fights, is hurt and lies there in the end.</summary>
public sealed class UnitView(SpriteField sprites, UnitSprites looks, Tweens tweens, IColorsDatabase colors,
    IParticleEffectService particles, ITimeProvider timeProvider, IRandomProvider random, IMapEntityHolder tiles, ITileLayersService layers)
    : ILinkable, IGamePositionListener, IColorListener, IColorRemovedListener, IMaterialListener, IMaterialRemovedListener, IDeadListener,
    ICurrentAnimationListener, IDamagedListener,
      ILookListener, ILevelListener
{
    const float FallHeight = 64, FallTime = 0.4f, FlashTime = 0.5f;

    GameEntity? unit;
    Tween? fall, flash;
    string animation = AnimationKeys.IDLE;
    bool isSwimming;
    int id;

    public void Link(IEntity entity, IContext context)
    {
        unit = (GameEntity)entity;
        int kinds = looks.Looks(unit.objectType.Value);
        if (kinds > 1 && (!unit.hasSpriteIndex || unit.spriteIndex.Value >= kinds)) unit.ReplaceSpriteIndex(random.Range(kinds));
        id = sprites.Add(unit.position.Value, far: looks.Far(unit.objectType.Value));
        unit.AddGamePositionListener(this);
        unit.AddColorListener(this);
        unit.AddColorRemovedListener(this);
        unit.AddMaterialListener(this);
        unit.AddMaterialRemovedListener(this);
        unit.AddDeadListener(this);
        unit.AddCurrentAnimationListener(this);
        unit.AddDamagedListener(this);
        unit.AddLookListener(this);
        unit.AddLevelListener(this);
        sprites[id].Tint = unit.hasColor ? unit.color.Value : unit.isDead ? colors.DeathColor : colors.DefaultColor;
        if (unit.hasMaterial) OnMaterial(unit, unit.material.Value);
        else OnMaterialRemoved(unit);
        OnPosition(unit, unit.position.Value);
        if (unit.isDead) animation = AnimationKeys.DEATH_IDLE;
        else if (unit.hasCurrentAnimation) OnCurrentAnimation(unit, unit.currentAnimation.Value);
        Show();
    }

    public void Unlink()
    {
        if (unit is null) return;
        fall?.Kill(complete: true);
        flash?.Kill();
        if (unit.isEnabled)
        {
            unit.RemoveGamePositionListener(this);
            unit.RemoveColorListener(this);
            unit.RemoveColorRemovedListener(this);
            unit.RemoveMaterialListener(this);
            unit.RemoveMaterialRemovedListener(this);
            unit.RemoveDeadListener(this);
            unit.RemoveCurrentAnimationListener(this);
            unit.RemoveDamagedListener(this);
            unit.RemoveLookListener(this);
            unit.RemoveLevelListener(this);
        }
        sprites.Remove(id);
        unit = null;
    }

    void Show()
    {
        if (unit is null) return;
        var frames = looks.Get(unit, animation);
        if (isSwimming) frames = looks.Swimming(frames);
        ref var sprite = ref sprites[id];
        sprite.IsFlipped = unit.hasLook && unit.look.Value == ELookDirection.Left;
        if (sprite.Frames == frames) return;
        (sprite.Frames, sprite.Started, sprite.FrameTime) = (frames, timeProvider.Time, animation == AnimationKeys.ATTACK ? 0.1f : 0.14f);
    }

    public void OnPosition(GameEntity entity, Vector2 value)
    {
        sprites.Move(id, value);
        bool isInWater = tiles.GetEntityOrEmpty(value.ToVector2Short()) is { IsEmpty: false } tile && layers.IsWaterLayer(tile.tileType);
        if (isInWater == isSwimming) return;
        isSwimming = isInWater;
        Show();
    }

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (entity.isDead) return;
        animation = value;
        if (value == AnimationKeys.APPEAR) Fall(entity);
        Show();
    }

    // Until it has landed it does not think
    void Fall(GameEntity entity)
    {
        fall?.Kill(complete: true);
        var brain = entity.hasBrain ? entity.brain.Value : null;
        brain?.SetStop(true);
        sprites[id].Offset = new(0, FallHeight);
        fall = tweens.To(FallHeight, 0, FallTime, height => sprites[id].Offset = new(0, height)).SetEase(Ease.InQuad).OnComplete(() =>
        {
            brain?.SetStop(false);
            if (unit is { hasPosition: true }) particles.Play(EParticleEffectType.Dust, unit.position.Value);
        });
    }

    public void OnLook(GameEntity entity, ELookDirection value) => Show();
    public void OnLevel(GameEntity entity, int index) => Show();

    public void OnDead(GameEntity entity)
    {
        fall?.Kill(complete: true);
        animation = AnimationKeys.DEATH;
        if (!entity.hasColor) Paint(colors.DeathColor);
        Show();
    }

    public void OnDamaged(GameEntity entity)
    {
        if (entity.isDead) return;
        flash?.Kill();
        flash = tweens.To(colors.DamageColor, entity.hasColor ? entity.color.Value : colors.DefaultColor, FlashTime,
            color => sprites[id].Tint = color);
    }

    // A lasting colour is never painted over by the end of a flash
    void Paint(Color color)
    {
        flash?.Kill();
        sprites[id].Tint = color;
    }

    public void OnColor(GameEntity entity, Color value) => Paint(value);
    public void OnColorRemoved(GameEntity entity) => Paint(entity.isDead ? colors.DeathColor : colors.DefaultColor);
    public void OnMaterial(GameEntity entity, Material value) => sprites[id].Material = value;
    public void OnMaterialRemoved(GameEntity entity) =>
        sprites[id].Material = entity.hasDefaultMaterial ? entity.defaultMaterial.Value : null;
}
