using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>Shows a unit: how it drops into the world, walks, works, fights, is hurt and lies there in the end.</summary>
public sealed class UnitView(SpriteField sprites, UnitSprites looks, Tweens tweens, IColorsDatabase colors,
    IParticleEffectService particles, ITimeProvider timeProvider, IRandomProvider random, IMapEntityHolder tiles, ITileLayersService layers,
    WorldParticles effects, RemainsSystem remains)
    : ILinkable, IGamePositionListener, IColorListener, IColorRemovedListener, IMaterialListener, IMaterialRemovedListener, IDeadListener,
      ICurrentAnimationListener, IDamagedListener, ILookListener, ILevelListener
{
    const float FallHeight = 64, FallTime = 0.4f, FlashTime = 0.5f, LungeTime = 0.3f, RemainsTime = 60;
    const int None = -1;

    // Just in front of the swimmer
    static readonly Vector2 RippleDrop = new(0, 0.02f);

    GameEntity? unit;
    Tween fall, flash, lunge;
    string animation = AnimationKeys.IDLE;
    bool isSwimming;
    float died;
    int id, ripple = None;

    public void Link(IEntity entity, IContext context)
    {
        unit = (GameEntity)entity;
        int kinds = looks.Looks(unit.objectType.Value);
        if (kinds > 1 && (!unit.hasSpriteIndex || unit.spriteIndex.Value >= kinds)) unit.ReplaceSpriteIndex(random.Range(kinds));
        id = sprites.Add(unit.position.Value, far: looks.Far(unit.objectType.Value));
        sprites[id].Half = looks.Half(unit);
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
        if (unit.isDead) (animation, died) = (AnimationKeys.DEATH_IDLE, float.MinValue);
        else if (unit.hasCurrentAnimation) OnCurrentAnimation(unit, unit.currentAnimation.Value);
        Show();
    }

    public void Unlink()
    {
        if (unit is null) return;
        fall.Kill(complete: true);
        flash.Kill();
        lunge.Kill();
        Ripple(false);
        // Whoever is gone at once was no corpse
        if (unit is { isDead: true, isDestroyed: true, unitType.Value: EUnitType.Animal or EUnitType.Humanoid or EUnitType.Undead }
            && !isSwimming && timeProvider.Time > died + 1)
            remains.Leave("bones", sprites[id].Position, unit.uid.Value, RemainsTime);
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
        if (ripple != None) sprites.Move(ripple, value - RippleDrop);
        bool isInWater = entity.objectType.Value != EObjectType.FishingBoat
            && tiles.GetEntityOrEmpty(value.ToVector2Short()) is { IsEmpty: false } tile && layers.IsWaterLayer(tile.tileType);
        if (isInWater == isSwimming) return;
        isSwimming = isInWater;
        Ripple(isInWater);
        Show();
    }

    void Ripple(bool isShown)
    {
        if (ripple != None) sprites.Remove(ripple);
        ripple = None;
        if (!isShown) return;
        ripple = sprites.Add(unit!.position.Value - RippleDrop, shadow: Shadow.None);
        (sprites[ripple].Frames, sprites[ripple].FrameTime) = (looks.Ripple(looks.Get(unit!, AnimationKeys.IDLE)), 0.4f);
    }

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (entity.isDead) return;
        animation = value;
        if (value == AnimationKeys.APPEAR) Fall(entity);
        if (value == AnimationKeys.ATTACK) Lunge(entity);
        Show();
    }

    // Until it has landed it does not think
    void Fall(GameEntity entity)
    {
        fall.Kill(complete: true);
        var brain = entity.hasBrain ? entity.brain.Value : null;
        brain?.SetStop(true);
        sprites[id].Offset = new(0, FallHeight);
        fall = tweens.To(FallHeight, 0, FallTime, height => sprites[id].Offset = new(0, height)).SetEase(Ease.InQuad).OnComplete(() =>
        {
            brain?.SetStop(false);
            if (unit is { hasPosition: true }) particles.Play(EParticleEffectType.Dust, unit.position.Value);
        });
    }

    // A short leap at the enemy and back
    void Lunge(GameEntity entity)
    {
        if (fall.IsAlive) return;
        lunge.Kill();
        var way = entity.look.Value switch
        {
            ELookDirection.Left => -Vector2.UnitX,
            ELookDirection.Right => Vector2.UnitX,
            ELookDirection.Up => Vector2.UnitY,
            _ => -Vector2.UnitY,
        };
        lunge = tweens.Start(LungeTime, t => sprites[id].Offset = way * 4 * MathF.Sin(t * MathF.PI)).SetEase(Ease.InQuad);
    }

    public void OnLook(GameEntity entity, ELookDirection value) => Show();
    public void OnLevel(GameEntity entity, int index) => Show();

    public void OnDead(GameEntity entity)
    {
        fall.Kill(complete: true);
        lunge.Kill(complete: true);
        Ripple(false);
        (animation, died) = (AnimationKeys.DEATH, timeProvider.Time);
        sprites[id].Half = looks.Half(entity);
        if (!entity.hasColor) Paint(colors.DeathColor);
        Show();
    }

    public void OnDamaged(GameEntity entity)
    {
        if (entity.isDead) return;
        effects.Add(effects.Sprites("sign-hit"), entity.position.Value + new Vector2(0, 0.2f), 0.15f);
        flash.Kill();
        flash = tweens.To(colors.DamageColor, entity.hasColor ? entity.color.Value : colors.DefaultColor, FlashTime,
            color => sprites[id].Tint = color);
    }

    // A lasting colour is never painted over by the end of a flash
    void Paint(Color color)
    {
        flash.Kill();
        sprites[id].Tint = color;
    }

    public void OnColor(GameEntity entity, Color value) => Paint(value);
    public void OnColorRemoved(GameEntity entity) => Paint(entity.isDead ? colors.DeathColor : colors.DefaultColor);
    public void OnMaterial(GameEntity entity, Material value) => sprites[id].Material = value;
    public void OnMaterialRemoved(GameEntity entity) =>
        sprites[id].Material = entity.hasDefaultMaterial ? entity.defaultMaterial.Value : null;
}
