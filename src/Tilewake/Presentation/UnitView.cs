using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Shows a unit: how it drops into the world, walks, works, fights, is hurt and lies there in the end.</summary>
public sealed class UnitView(SpriteField sprites, UnitSprites looks, Tweens tweens, IColorsDatabase colors,
    IParticleEffectService particles, ITimeProvider timeProvider, WorldParticles effects, DyingUnits dying,
    GameContext game, IMap map, DoorSystem doors, WaterMarks water, BuilderPlaces places)
    : SpriteObjectView(sprites), IGamePositionListener, IDeadListener, ICurrentAnimationListener, IDamagedListener, ILookListener,
      ILevelListener, IUnitSpritePackListener, ISwimmingListener, ISwimmingRemovedListener
{
    const float FallHeight = 64, FlashTime = 0.3f, DarkenTime = 0.2f;
    // The blow lands a quarter of a second after its start. Distances are in art pixels
    const float BlowTime = 0.55f, DrawnBack = 0.3f, Landed = 0.45f, BackStep = 3, Leap = 5, FarLeap = 9, Weapon = 18;
    const float SweepTime = 0.28f, PushTime = 0.25f, Push = 2;

    // In tiles: how far tools reach
    const float Arm = 0.65f, StepSpeed = 2.5f;
    const int None = -1, SwimDepth = 4, LeastSeen = 3, RestTime = 97;

    // The colour of a dead unit in the water
    static readonly Color drowned = new(0.62f, 0.68f, 0.86f);

    // Just in front of a swimmer
    static readonly Vector2 rippleDrop = new(0, 0.07f), sweepMiddle = new(0, 7);

    Tween fall, flash, blow, push, step, death;
    Vector2 blowWay, pushWay;

    // How far from its place by the rules it is shown: at its work, or in its own lane
    Vector2 aside, lane;
    string animation = "";
    int ripple = None;

    protected override int Add(GameEntity unit)
    {
        aside = lane = unit.Lane();
        return Sprites.Add(unit.position.Value + aside, far: looks.Far(unit.objectType.Value));
    }

    protected override void Listen(GameEntity unit)
    {
        animation = unit.isDead ? AnimationKeys.DEATH_IDLE : AnimationKeys.IDLE;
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
        doors.Leave(unit, Id);
        if (unit is { isDead: false, hasCurrentAnimation: true }) OnCurrentAnimation(unit, unit.currentAnimation.Value);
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
        blow.Kill();
        push.Kill();
        step.Kill();
        (blowWay, pushWay) = (default, default);
        Ripple(false);
        doors.Stop(Id);
        doors.Enter(unit, Shown);
        if (unit is { isDead: true, isDestroyed: true }) dying.End(Shown, unit, isLying: !death.IsAlive);
        death.Kill();
        base.InternalClear(unit);
    }

    void Show()
    {
        if (Entity is not { } unit || death.IsAlive) return;
        // The attack animation plays to its end, unless the unit walks away
        bool isStriking = blow.IsAlive && animation == AnimationKeys.IDLE;
        // Work begins and ends with some steps
        var frames = step.IsAlive && animation is AnimationKeys.INTERACTING or AnimationKeys.IDLE ? looks.Walk(unit, ELookDirection.Right)
            : looks.Get(unit, isStriking ? AnimationKeys.ATTACK : animation);
        ref var sprite = ref Shown;
        sprite.Sunk = ripple != None && !unit.isDead ? Math.Min(SwimDepth, frames[0].Size.y - LeastSeen) : 0;
        sprite.Shadow = ripple != None || unit.objectType.Value == EObjectType.FishingBoat ? Shadow.None
            : unit.isDead ? Shadow.Lying : Shadow.Round;
        if (sprite.Frames == frames) return;
        MoveRipple();
        sprite.Frames = frames;
        // Each unit breathes in its own time
        sprite.Started = animation == AnimationKeys.IDLE ? -(int)unit.uid.Value % RestTime : timeProvider.Time;
        sprite.FrameTime = animation == AnimationKeys.ATTACK ? 0.08f : 0.14f;
    }

    public void OnPosition(GameEntity entity, Vector2 value)
    {
        float before = Shown.Position.X;
        Stand();
        Face(Shown.Position.X - before);
    }

    public void OnSwimming(GameEntity entity) => Swim();
    public void OnSwimmingRemoved(GameEntity entity) => Swim();

    // A unit that dies in water or on land and then finds itself on the other lies there at once
    void Swim()
    {
        if (!death.IsAlive) Settle();
        else if (Entity!.isSwimming != (ripple != None)) death.Kill(complete: true);
    }

    void Settle()
    {
        Ripple(IsInWater);
        if (Entity is { isDead: true, hasColor: false } dead) OnColorRemoved(dead);
        Show();
    }

    // Its lane leads nobody ashore
    Vector2 Standing => Shown.Position - new Vector2(0, lane.Y);

    // At the shore or at its work it may be shown on land, though it swims by the rules
    bool IsInWater => Entity is { isSwimming: true } unit && (unit.isDead || !fall.IsAlive && water.IsUnder(Standing));

    void Ripple(bool isShown)
    {
        if (ripple != None) Sprites.Remove(ripple);
        ripple = None;
        if (!isShown) return;
        ripple = Sprites.Add(Shown.Position - rippleDrop, shadow: Shadow.None);
        Sprites[ripple].FrameTime = 0.4f;
        MoveRipple();
    }

    void MoveRipple()
    {
        if (ripple == None) return;
        Sprites.Move(ripple, Shown.Position - rippleDrop);
        Sprites[ripple].Frames = water.WithoutShore(looks.Ripple(looks.Get(Entity!, animation)), Standing);
    }

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (entity.isDead) return;
        animation = value;
        if (value == AnimationKeys.APPEAR && !doors.IsLeaving(Id)) Fall();
        if (value == AnimationKeys.ATTACK) Strike(entity);
        if (value == AnimationKeys.INTERACTING) GoToWork(entity);
        else if (aside != lane) StepAside(lane);
        Show();
    }

    // The rules let a unit stop a tile away from its work, from where its tool would only hit air
    void GoToWork(GameEntity unit)
    {
        if (unit is { hasPlanedBuilding: true, hasTask: true, task.Value: ETaskType.PlaceFoundation })
        {
            var plan = unit.planedBuilding;
            GoToSite(unit, plan.BuildingType, plan.Level, plan.Position);
        }
        else if (!unit.hasTarget) return;
        else if (unit.target.TargetType == ETargetType.Tile)
        {
            // Animals graze where they stand
            if (unit.unitType.Value == EUnitType.Humanoid && map.GetEntityWithUid(unit.target.Uid) is { IsEmpty: false } tile)
                StepBeside(tile.tilePosition - unit.position.Value);
        }
        else if (game.GetEntityWithUid(unit.target.Uid) is { hasPosition: true } work)
        {
            if (work.isBuilding) GoToSite(unit, work.objectType.Value, work.level.Index, work.position.Value);
            else StepBeside(work.position.Value - unit.position.Value + (work.isPlant ? PlantSprites.Place(work) : default));
        }
    }

    /// <summary>Who stands idle where a house is begun steps in front of it, until he walks away.</summary>
    public void MakeRoom(GameEntity site)
    {
        if (animation == AnimationKeys.IDLE && Entity is { isDead: false } unit)
            GoToSite(unit, site.objectType.Value, site.level.Index, site.position.Value);
    }

    void GoToSite(GameEntity unit, EObjectType type, int level, Vector2 site)
    {
        var (place, isLeft) = places.Find(unit, type, level, site);
        StepAside(place - unit.position.Value, isLeft ? -1 : 1);
    }

    void StepBeside(Vector2 work)
    {
        float look = work.X != 0 ? work.X : Shown.IsFlipped ? -1 : 1;
        // A little in front, or wheat would hide the one who cuts it
        StepAside(work + new Vector2(look < 0 ? Arm : -Arm, -0.1f), look);
    }

    void Face(float way)
    {
        if (way != 0) Shown.IsFlipped = way < 0;
    }

    /// <param name="look">Where it looks in the end: to the left if this is negative.</param>
    void StepAside(Vector2 way, float look = 0)
    {
        step.Kill();
        float distance = Vector2.Distance(aside, way);
        Face(distance > Arm ? way.X - aside.X : look);
        step = tweens.To(aside, way, distance / StepSpeed, now =>
        {
            aside = now;
            Stand();
        }).SetEase(Ease.Linear).OnComplete(() =>
        {
            Face(look);
            Show();
        });
    }

    /// <summary>Begins the pictures of the present work anew, with the blow.</summary>
    /// <returns>Where the tool hits, and -1 if that is to the left or 1; null if the unit doesn't work, or is still on its way.</returns>
    public (Vector2 Place, int Way)? Hit()
    {
        if (animation != AnimationKeys.INTERACTING || step.IsAlive) return null;
        Shown.Started = timeProvider.Time;
        int way = Shown.IsFlipped ? -1 : 1;
        return (Shown.Position + new Vector2(way * BuilderPlaces.Reach, 0), way);
    }

    /// <summary>Nothing is left to work on, though the rules let the unit go on for a moment.</summary>
    public void Rest()
    {
        if (animation != AnimationKeys.INTERACTING) return;
        animation = AnimationKeys.IDLE;
        Show();
    }

    void Fall()
    {
        fall.Kill(complete: true);
        Shown.Offset = new(0, FallHeight);
        fall = tweens.To(FallHeight, 0, ConstantValues.Animations.APPEAR_TIME, height => Shown.Offset = new(0, height)).SetEase(Ease.InQuad)
            .OnComplete(() =>
            {
                if (Entity is not { hasPosition: true } unit) return;
                Stand();
                if (unit.isSwimming || unit.objectType.Value == EObjectType.FishingBoat) water.Splash(unit.position.Value);
                else particles.Play(EParticleEffectType.Dust, unit.position.Value);
            });
        Stand();
    }

    // The unit draws back, leaps at the enemy, and returns
    void Strike(GameEntity entity)
    {
        if (fall.IsAlive) return;
        blow.Kill();
        var way = entity.look.Value switch
        {
            ELookDirection.Left => -Vector2.UnitX,
            ELookDirection.Right => Vector2.UnitX,
            ELookDirection.Up => Vector2.UnitY,
            _ => -Vector2.UnitY,
        };
        float leap = LeapOf(entity);
        blow = tweens.Start(BlowTime, t => Step(ref blowWay, way * (t < DrawnBack ? -BackStep * Ease.OutQuad.Apply(t / DrawnBack)
            : t < Landed ? float.Lerp(-BackStep, leap, (t - DrawnBack) / (Landed - DrawnBack))
            : leap * (1 - Ease.InOutQuad.Apply((t - Landed) / (1 - Landed)))))).SetEase(Ease.Linear).OnComplete(Show);
        if (entity.objectType.Value is EObjectType.HumanWarrior or EObjectType.HumanHeavyWarrior)
            effects.Add(new(effects.Sprites("sweep"), Shown.Position + (way + sweepMiddle) / IGround.ArtPixels, default,
                timeProvider.Time + DrawnBack * BlowTime, SweepTime, IsFlipped: Shown.IsFlipped));
    }

    // So far that the weapon touches the enemy, who may stand two tiles away
    float LeapOf(GameEntity unit)
    {
        // Only a blow at close range leaps forward
        if (unit.objectType.Value == EObjectType.HumanArcher) return 0;
        if (!unit.hasTarget || game.GetEntityWithUid(unit.target.Uid) is not { hasPosition: true } enemy) return Leap;
        float distance = Vector2.Distance(enemy.position.Value, unit.position.Value) * IGround.ArtPixels;
        return Math.Clamp(distance - Weapon, Leap, FarLeap);
    }

    void Step(ref Vector2 part, Vector2 way)
    {
        part = way;
        Stand();
    }

    void Stand()
    {
        if (Entity is not { hasPosition: true } unit) return;
        Move(unit.position.Value + aside + (blowWay + pushWay) / IGround.ArtPixels);
        if (IsInWater == (ripple != None)) MoveRipple();
        else
        {
            Ripple(IsInWater);
            Show();
        }
    }

    // Pushes the unit away from its nearest attacker. Damage without an attacker, as from fire or illness, pushes nothing
    void Recoil(GameEntity entity)
    {
        if (fall.IsAlive) return;
        var (way, nearest) = (Vector2.Zero, float.MaxValue);
        foreach (var other in game.PeekEntitiesWithTarget(entity.uid.Value))
        {
            if (other is not { hasPosition: true, isUnit: true }) continue;
            var from = entity.position.Value - other.position.Value;
            if (from.LengthSquared() < nearest) (way, nearest) = (from, from.LengthSquared());
        }
        if (way == Vector2.Zero) return;
        way = Vector2.Normalize(way) * Push;
        push.Kill();
        push = tweens.To(way, Vector2.Zero, PushTime, now => Step(ref pushWay, now)).SetEase(Ease.InQuad);
    }

    /// <summary>A unit that turns up or down stays mirrored as it was, because many animations are only drawn from the side.</summary>
    public void OnLook(GameEntity entity, ELookDirection value)
    {
        if (value is ELookDirection.Left or ELookDirection.Right) Shown.IsFlipped = value == ELookDirection.Left;
        Show();
    }

    public void OnLevel(GameEntity entity, int index) => Show();
    public void OnUnitSpritePack(GameEntity entity, ESpritePackType value) => Show();

    public void OnDead(GameEntity entity)
    {
        // A corpse out of a saved world lies there already
        if (animation == AnimationKeys.DEATH_IDLE) return;
        fall.Kill(complete: true);
        blow.Kill(complete: true);
        push.Kill(complete: true);
        animation = AnimationKeys.DEATH_IDLE;
        Shown.Half = looks.Half(entity);
        if (!entity.hasColor) Fade(ColorOf(entity), DarkenTime);
        death = dying.Begin(Id, entity).OnComplete(Settle);
        Ripple(entity.isSwimming);
    }

    public void OnDamaged(GameEntity entity)
    {
        if (entity.isDead) return;
        effects.Add(effects.Sprites("sign-hit"), Shown.Position + new Vector2(0, 0.2f), 0.15f);
        Recoil(entity);
        Shown.Tint = colors.DamageColor;
        Fade(entity.hasColor ? entity.color.Value : colors.DefaultColor, FlashTime);
    }

    void Fade(Color color, float seconds)
    {
        flash.Kill();
        flash = tweens.To(this, static view => view.Shown.Tint, static (view, color) => view.Shown.Tint = color, color, seconds);
    }

    // Stops the flash of damage first, or its end would overwrite the new colour
    void Paint(Color color)
    {
        flash.Kill();
        Shown.Tint = color;
    }

    public override void OnColor(GameEntity entity, Color value) => Paint(value);
    public override void OnColorRemoved(GameEntity entity) => Paint(ColorOf(entity));

    Color ColorOf(GameEntity entity) => entity switch
    {
        { isDead: true, isSwimming: true } => colors.DeathColor * drowned,
        { isDead: true } => colors.DeathColor,
        _ => colors.DefaultColor,
    };
}
