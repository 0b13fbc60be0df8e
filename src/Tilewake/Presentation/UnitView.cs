using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>Shows a unit: how it drops into the world, walks, works, fights, is hurt and lies there in the end.</summary>
public sealed class UnitView(SpriteField sprites, UnitSprites looks, Tweens tweens, IColorsDatabase colors,
    ITimeProvider timeProvider, FallingSprites falling, FightingUnits fighting, DyingUnits dying, DoorSystem doors, WaterMarks water,
    WorkPlaces workPlaces, FightPlaces fightPlaces)
    : SpriteObjectView(sprites), IDeadListener, ICurrentAnimationListener, IDamagedListener, ILookListener, ILevelListener,
      IUnitSpritePackListener, ISwimmingListener, ISwimmingRemovedListener
{
    const float FallHeight = 64, FlashTime = 0.3f, DarkenTime = 0.2f, FrameTime = 0.14f, AttackFrameTime = 0.08f, FallTime = 0.5f;

    // In tiles a second: on the way to its work
    const float StepSpeed = 2.5f;
    const int SwimDepth = 4, LeastSeen = 3, RestTime = 97;

    // The colour of a dead unit in the water
    static readonly Color drowned = new(0.85f, 0.9f, 1);

    /// <summary>Movements that only the picture makes and the simulation knows nothing of. With None only the animation is shown.</summary>
    enum EAct { None, Falling, Stepping, Striking, Dying }

    readonly SwimmerRing ring = new(sprites, looks, water);

    // Moves apart from the act, since a unit can strike and step aside at the same time
    readonly ShownPlace place = new(tweens, fightPlaces);
    EAct act;

    // The act itself, and what may happen meanwhile
    Tween acting, push, flash;

    // In art pixels
    Vector2 blowWay, pushWay;
    string animation = "";

    public bool IsShownBy(int sprite) => sprite == Id || doors.StandsFor(sprite, Id);

    /// <summary>Where it is shown at the moment.</summary>
    public Vector2 Place => Shown.Position;
    public bool IsFlipped => Shown.IsFlipped;

    /// <summary>Where it is shown unless it leaps, or will be in a moment. Null for those who only pass.</summary>
    public Vector2? Standing => Entity is { hasPosition: true } unit && place.IsFound
        && (animation != AnimationKeys.MOVING || IsFighting(unit)) ? unit.position.Value + place.Goal : null;

    /// <summary>Where a thing is shown at the moment.</summary>
    public static Vector2 PlaceOf(GameEntity thing) =>
        thing is { hasLink: true, link.Value: UnitView view } ? view.Place : thing.position.Value;

    protected override int Add(GameEntity unit)
    {
        place.Begin(unit);
        return Sprites.Add(unit.position.Value + place.Aside, far: looks.Far(unit.objectType.Value), sizes: looks.Sizes(unit));
    }

    protected override void Listen(GameEntity unit)
    {
        animation = unit.isDead ? AnimationKeys.DEATH_IDLE : AnimationKeys.IDLE;
        base.Listen(unit);
        unit.AddDeadListener(this);
        unit.AddCurrentAnimationListener(this);
        unit.AddDamagedListener(this);
        unit.AddLookListener(this);
        unit.AddLevelListener(this);
        unit.AddUnitSpritePackListener(this);
        unit.AddSwimmingListener(this);
        unit.AddSwimmingRemovedListener(this);
        UpdatePlace();
        doors.Leave(unit, Id);
        if (unit is { isDead: false, hasCurrentAnimation: true }) OnCurrentAnimation(unit, unit.currentAnimation.Value);
        UpdateLook();
    }

    protected override void Unlisten(GameEntity unit)
    {
        base.Unlisten(unit);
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
        if (act == EAct.Falling) acting.Kill(complete: true);
        acting.Kill();
        place.Stop();
        push.Kill();
        flash.Kill();
        blowWay = default;
        pushWay = default;
        ring.Hide();
        doors.Stop(Id);
        doors.Enter(unit, Shown);
        if (unit is { isDead: true, isDestroyed: true }) dying.End(Shown, unit, isLying: act != EAct.Dying);
        act = EAct.None;
        base.InternalClear(unit);
    }

    void UpdateFar(GameEntity unit) => SetFar(looks.Far(unit.objectType.Value), looks.Sizes(unit));

    void UpdateLook()
    {
        if (Entity is not { } unit || act == EAct.Dying) return;
        var frames = FramesOf(unit);
        ref var sprite = ref Shown;
        sprite.IsSwimming = ring.IsShown && !unit.isDead;
        sprite.Sunk = sprite.IsSwimming ? Math.Min(SwimDepth, frames[0].Size.y - LeastSeen) : 0;
        sprite.Shadow = ring.IsShown || unit.isBoat ? Shadow.None
            : unit.isDead ? Shadow.Lying : Shadow.Round;
        if (sprite.Frames == frames) return;
        PlaceRing();
        sprite.Frames = frames;
        // Each unit breathes in its own time
        sprite.Started = animation == AnimationKeys.IDLE ? -(int)unit.uid.Value % RestTime : timeProvider.Time;
        sprite.FrameTime = animation == AnimationKeys.ATTACK ? AttackFrameTime : FrameTime;
    }

    Sprite[] FramesOf(GameEntity unit)
    {
        // Work begins and ends with some steps
        if (act == EAct.Stepping && animation is AnimationKeys.INTERACTING or AnimationKeys.IDLE)
            return looks.Walk(unit, ELookDirection.Right);
        // The attack animation plays to its end, unless the unit walks away
        return looks.Get(unit, act == EAct.Striking && animation == AnimationKeys.IDLE ? AnimationKeys.ATTACK : animation);
    }

    /// <summary>Shows it where it has walked.</summary>
    public void Follow()
    {
        if (Entity is not { hasPosition: true } unit) return;
        if (!place.IsFound)
        {
            place.Find(unit, Shown.IsFlipped);
            UpdatePlace();
        }
        var way = place.Follow(unit);
        if (way == default) return;
        // Who has come to his work or his enemy looks there already
        if (animation is not (AnimationKeys.ATTACK or AnimationKeys.INTERACTING)) Face(way.X);
        if (animation == AnimationKeys.MOVING && !place.IsOpen(unit)) StepAside(place.Lane);
        UpdatePlace();
    }

    void UpdatePlace()
    {
        if (Entity is not { hasPosition: true } unit) return;
        Move(unit.position.Value + place.Aside + (blowWay + pushWay) / IGround.ArtPixels);
        bool wasInWater = ring.IsShown;
        PlaceRing();
        if (ring.IsShown != wasInWater) UpdateLook();
    }

    void Face(float side)
    {
        if (side != 0) Shown.IsFlipped = side < 0;
    }

    public void OnSwimming(GameEntity entity) => Swim();
    public void OnSwimmingRemoved(GameEntity entity) => Swim();

    // A unit that dies in water or on land and then finds itself on the other lies there at once
    void Swim()
    {
        if (act != EAct.Dying) Settle();
        else if (Entity!.isSwimming != ring.IsShown) acting.Kill(complete: true);
    }

    void Settle()
    {
        PlaceRing();
        if (Entity is { isDead: true, hasColor: false } dead) Paint(ColorOf(dead));
        UpdateLook();
    }

    void PlaceRing()
    {
        // Its lane leads nobody ashore
        var standing = Shown.Position - new Vector2(0, place.Lane.Y);
        if (IsInWater(standing)) ring.Show(looks.Get(Entity!, animation), Shown.Position, standing);
        else ring.Hide();
    }

    // At the shore or at its work it may be shown on land, though it swims by the rules
    bool IsInWater(Vector2 standing)
    {
        if (Entity is not { } unit) return false;
        if (unit.isDead) return unit.isSwimming;
        // Who leaps from the shore at a swimmer splashes into the water
        return act != EAct.Falling && (unit.isSwimming || act == EAct.Striking) && water.IsUnder(standing);
    }

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (entity.isDead) return;
        bool hasWorked = animation == AnimationKeys.INTERACTING;
        animation = value;
        if (value == AnimationKeys.APPEAR && !doors.IsLeaving(Id)) Appear();
        if (value == AnimationKeys.INTERACTING) GoToWork(entity);
        else if (IsFighting(entity))
        {
            if (place.FindRoom(entity, place.Lane, Shown.IsFlipped) is var room && room != place.Goal)
                StepAside(room, Shown.IsFlipped ? -1 : 1);
        }
        else if (place.Goal != place.Lane && (hasWorked || value == AnimationKeys.MOVING)) StepAside(place.Lane);
        if (value == AnimationKeys.ATTACK) Strike(entity);
        UpdateLook();
    }

    static bool IsFighting(GameEntity unit) => unit is { hasTarget: true, target.TaskType: ETaskType.Attacking };

    void GoToWork(GameEntity unit)
    {
        if (workPlaces.Find(unit, Shown.IsFlipped) is var (way, side)) StepAside(way, side);
    }

    /// <summary>Who stands idle where a house is begun steps in front of it, until he walks away.</summary>
    public void MakeRoom(GameEntity site)
    {
        if (animation != AnimationKeys.IDLE || Entity is not { isDead: false } unit) return;
        var (way, side) = workPlaces.AtSite(unit, site);
        StepAside(way, side);
    }

    /// <summary>Who stands where a tree falls steps in front of it, until he walks away.</summary>
    /// <param name="south">The row where its crown ends.</param>
    public void MakeWay(float south)
    {
        if (animation is AnimationKeys.IDLE or AnimationKeys.INTERACTING) StepAside(place.Aside - new Vector2(0, Shown.Position.Y - south));
    }

    /// <param name="side">Where it looks in the end: to the left if this is negative.</param>
    void StepAside(Vector2 way, float side = 0)
    {
        if (act is EAct.None or EAct.Striking) act = EAct.Stepping;
        float distance = Vector2.Distance(place.Aside, way);
        Face(distance > WorkPlaces.Arm ? way.X - place.Aside.X : side);
        place.StepTo(way, distance / StepSpeed, UpdatePlace).SetEase(Ease.Linear).OnComplete(() =>
        {
            if (act == EAct.Stepping) act = EAct.None;
            Face(side);
            UpdateLook();
        });
    }

    void Shift(ref Vector2 part, Vector2 way)
    {
        part = way;
        UpdatePlace();
    }

    /// <summary>Begins the pictures of the present work anew, with the blow.</summary>
    /// <returns>Where the tool hits, and -1 if that is to the left or 1; null if the unit doesn't work, or is still on its way.</returns>
    public (Vector2 Place, int Side)? Hit()
    {
        if (animation != AnimationKeys.INTERACTING || act == EAct.Stepping) return null;
        Shown.Started = timeProvider.Time;
        int side = Shown.IsFlipped ? -1 : 1;
        return (Shown.Position + new Vector2(side * BuilderPlaces.Reach, 0), side);
    }

    /// <summary>Nothing is left to work on, though the rules let the unit go on for a moment.</summary>
    public void Rest()
    {
        if (animation != AnimationKeys.INTERACTING) return;
        animation = AnimationKeys.IDLE;
        UpdateLook();
    }

    void Begin(EAct next, Tween tween, Action atEnd)
    {
        act = next;
        acting = tween.OnComplete(() =>
        {
            // Who has stepped aside while he struck may still be on his way
            act = next == EAct.Striking && place.Aside != place.Goal ? EAct.Stepping : EAct.None;
            atEnd();
        });
    }

    void Appear()
    {
        const float dustWidth = 0.8f;
        acting.Kill(complete: true);
        if (!water.IsUnder(Shown.Position)) falling.RaiseDust(Shown.Position - new Vector2(dustWidth / 2, 0), dustWidth);
        Shown.Offset = new(0, FallHeight);
        Begin(EAct.Falling, tweens.To(FallHeight, 0, ConstantValues.Animations.APPEAR_TIME, height => Shown.Offset = new(0, height))
            .SetEase(Ease.InQuad), Land);
        UpdatePlace();
    }

    void Land()
    {
        if (Entity is not { hasPosition: true }) return;
        UpdatePlace();
        if (water.IsUnder(Shown.Position)) water.Splash(Shown.Position);
    }

    void Strike(GameEntity entity)
    {
        if (act == EAct.Falling) return;
        acting.Kill();
        Begin(EAct.Striking, fighting.Strike(entity, entity.position.Value + place.Goal, ref Shown, (way, height) =>
        {
            Shift(ref blowWay, way);
            // Without its legs it can't leave the water
            Shown.Offset = new(0, ring.IsShown ? 0 : height);
        }), UpdateLook);
    }

    /// <summary>A unit that turns up or down stays mirrored as it was, because many animations are only drawn from the side.</summary>
    public void OnLook(GameEntity entity, ELookDirection value)
    {
        if (value is ELookDirection.Left or ELookDirection.Right) Shown.IsFlipped = value == ELookDirection.Left;
        UpdateLook();
    }

    public void OnLevel(GameEntity entity, int index)
    {
        UpdateFar(entity);
        UpdateLook();
    }

    public void OnUnitSpritePack(GameEntity entity, ESpritePackType value) => UpdateLook();

    public void OnDead(GameEntity entity)
    {
        // A corpse out of a saved world lies there already
        if (animation == AnimationKeys.DEATH_IDLE) return;
        acting.Kill(complete: true);
        push.Kill(complete: true);
        animation = AnimationKeys.DEATH_IDLE;
        UpdateFar(entity);
        if (!entity.hasColor) Fade(ColorOf(entity), DarkenTime);
        Begin(EAct.Dying, dying.Begin(Id, entity), Settle);
        place.StepTo(place.FindRoom(entity, place.Goal, Shown.IsFlipped), FallTime, UpdatePlace);
        PlaceRing();
    }

    public void OnDamaged(GameEntity entity)
    {
        if (entity.isDead) return;
        fighting.ShowHit(Shown.Position);
        if (act != EAct.Falling) Recoil(entity);
        Shown.Tint = colors.DamageColor;
        Fade(entity.hasColor ? entity.color.Value : colors.DefaultColor, FlashTime);
    }

    void Recoil(GameEntity entity)
    {
        if (fighting.Recoil(entity, way => Shift(ref pushWay, way)) is not { } recoil) return;
        push.Kill();
        push = recoil;
    }

    void Fade(Color color, float seconds)
    {
        flash.Kill();
        flash = tweens.To(this, static view => view.Shown.Tint, static (view, color) => view.Shown.Tint = color, color, seconds);
    }

    // Stops the flash of damage first, or its end would overwrite the new colour
    protected override void Paint(Color color)
    {
        flash.Kill();
        base.Paint(color);
    }

    protected override Color ColorOf(GameEntity entity) => entity switch
    {
        { isDead: true, isSwimming: true } => colors.DeathColor * drowned,
        { isDead: true } => colors.DeathColor,
        _ => colors.DefaultColor,
    };
}
