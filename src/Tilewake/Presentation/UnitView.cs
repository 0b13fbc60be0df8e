using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>Shows a unit: how it drops into the world, walks, works, fights, is hurt and lies there in the end.</summary>
public sealed class UnitView(SpriteField sprites, UnitSprites looks, Tweens tweens, IColorsDatabase colors,
    IParticleEffectService particles, ITimeProvider timeProvider, WorldParticles effects, RemainsSystem remains)
    : SpriteObjectView(sprites), IGamePositionListener, IDeadListener, ICurrentAnimationListener, IDamagedListener, ILookListener,
      ILevelListener, IUnitSpritePackListener, ISwimmingListener, ISwimmingRemovedListener
{
    const float FallHeight = 64, FlashTime = 0.5f, LungeTime = 0.3f, RemainsTime = 60;
    const int None = -1;

    // Just in front of the swimmer
    static readonly Vector2 RippleDrop = new(0, 0.02f);

    Tween fall, flash, lunge;
    string animation = "";
    float died;
    int ripple = None;

    protected override int Add(GameEntity unit) => Sprites.Add(unit.position.Value, far: looks.Far(unit.objectType.Value));

    protected override void Listen(GameEntity unit)
    {
        (animation, died) = (AnimationKeys.IDLE, 0);
        base.Listen(unit);
        Shown.Half = looks.Half(unit);
        unit.AddGamePositionListener(this);
        unit.AddDeadListener(this);
        unit.AddCurrentAnimationListener(this);
        unit.AddDamagedListener(this);
        unit.AddLookListener(this);
        unit.AddLevelListener(this);
        unit.AddUnitSpritePackListener(this);
        unit.AddSwimmingListener(this);
        unit.AddSwimmingRemovedListener(this);
        OnPosition(unit, unit.position.Value);
        Ripple(unit is { isSwimming: true, isDead: false });
        if (unit.isDead) (animation, died) = (AnimationKeys.DEATH_IDLE, float.MinValue);
        else if (unit.hasCurrentAnimation) OnCurrentAnimation(unit, unit.currentAnimation.Value);
        Show();
    }

    protected override void Unlisten(GameEntity unit)
    {
        base.Unlisten(unit);
        unit.RemoveGamePositionListener(this);
        unit.RemoveDeadListener(this);
        unit.RemoveCurrentAnimationListener(this);
        unit.RemoveDamagedListener(this);
        unit.RemoveLookListener(this);
        unit.RemoveLevelListener(this);
        unit.RemoveUnitSpritePackListener(this);
        unit.RemoveSwimmingListener(this);
        unit.RemoveSwimmingRemovedListener(this);
    }

    protected override void InternalClear(GameEntity unit)
    {
        fall.Kill(complete: true);
        flash.Kill();
        lunge.Kill();
        Ripple(false);
        // Whoever is gone at once was no corpse
        if (unit is { isDead: true, isDestroyed: true, unitType.Value: EUnitType.Animal or EUnitType.Humanoid or EUnitType.Undead }
            && !unit.isSwimming && timeProvider.Time > died + 1)
            remains.Leave("bones", Shown.Position, unit.uid.Value, RemainsTime);
        base.InternalClear(unit);
    }

    void Show()
    {
        if (Entity is not { } unit) return;
        var frames = looks.Get(unit, animation);
        if (unit.isSwimming) frames = looks.Swimming(frames);
        ref var sprite = ref Shown;
        if (sprite.Frames == frames) return;
        sprite.Frames = frames;
        sprite.Started = timeProvider.Time;
        sprite.FrameTime = animation == AnimationKeys.ATTACK ? 0.1f : 0.14f;
    }

    public void OnPosition(GameEntity entity, Vector2 value)
    {
        float way = value.X - Shown.Position.X;
        if (way != 0) Shown.IsFlipped = way < 0;
        Move(value);
        if (ripple != None) Sprites.Move(ripple, value - RippleDrop);
    }

    public void OnSwimming(GameEntity entity) => Swim();
    public void OnSwimmingRemoved(GameEntity entity) => Swim();

    void Swim()
    {
        Ripple(Entity is { isSwimming: true, isDead: false });
        Show();
    }

    void Ripple(bool isShown)
    {
        if (ripple != None) Sprites.Remove(ripple);
        ripple = None;
        if (!isShown) return;
        ripple = Sprites.Add(Entity!.position.Value - RippleDrop, shadow: Shadow.None);
        (Sprites[ripple].Frames, Sprites[ripple].FrameTime) = (looks.Ripple(looks.Get(Entity!, AnimationKeys.IDLE)), 0.4f);
    }

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (entity.isDead) return;
        animation = value;
        if (value == AnimationKeys.APPEAR) Fall();
        if (value == AnimationKeys.ATTACK) Lunge(entity);
        Show();
    }

    void Fall()
    {
        fall.Kill(complete: true);
        Shown.Offset = new(0, FallHeight);
        fall = tweens.To(FallHeight, 0, ConstantValues.Animations.APPEAR_TIME, height => Shown.Offset = new(0, height)).SetEase(Ease.InQuad)
            .OnComplete(() =>
            {
                if (Entity is { hasPosition: true } unit) particles.Play(EParticleEffectType.Dust, unit.position.Value);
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
        lunge = tweens.Start(LungeTime, t => Shown.Offset = way * 4 * MathF.Sin(t * MathF.PI)).SetEase(Ease.InQuad);
    }

    /// <summary>Who goes up or down keeps his side: many are only drawn from there.</summary>
    public void OnLook(GameEntity entity, ELookDirection value)
    {
        if (value is ELookDirection.Left or ELookDirection.Right) Shown.IsFlipped = value == ELookDirection.Left;
        Show();
    }

    public void OnLevel(GameEntity entity, int index) => Show();
    public void OnUnitSpritePack(GameEntity entity, ESpritePackType value) => Show();

    public void OnDead(GameEntity entity)
    {
        fall.Kill(complete: true);
        lunge.Kill(complete: true);
        Ripple(false);
        (animation, died) = (AnimationKeys.DEATH, timeProvider.Time);
        Shown.Half = looks.Half(entity);
        if (!entity.hasColor) Paint(colors.DeathColor);
        Show();
    }

    public void OnDamaged(GameEntity entity)
    {
        if (entity.isDead) return;
        effects.Add(effects.Sprites("sign-hit"), entity.position.Value + new Vector2(0, 0.2f), 0.15f);
        flash.Kill();
        flash = tweens.To(colors.DamageColor, entity.hasColor ? entity.color.Value : colors.DefaultColor, FlashTime,
            color => Shown.Tint = color);
    }

    // A lasting colour is never painted over by the end of a flash
    void Paint(Color color)
    {
        flash.Kill();
        Shown.Tint = color;
    }

    public override void OnColor(GameEntity entity, Color value) => Paint(value);
    public override void OnColorRemoved(GameEntity entity) => Paint(entity.isDead ? colors.DeathColor : colors.DefaultColor);
}
