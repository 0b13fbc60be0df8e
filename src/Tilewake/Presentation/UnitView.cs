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
    const float FallHeight = 64, FrameTime = 0.14f, AttackFrameTime = 0.08f, FallTime = 0.5f;

    // How fast a unit steps to its work or aside, in tiles a second
    const float StepSpeed = 2.5f;

    // Resting units begin to breathe at so many different times, so that they don't all breathe together
    const int RestTimes = 97;

    /// <summary>Movements that only the picture makes, not the unit in the simulation. With None only the animation is shown.</summary>
    enum EAct { None, Falling, Stepping, Striking, Dying }

    // Where the unit is shown doesn't depend on the act, since a unit can strike and step aside at the same time
    readonly ShownPlace place = new(tweens, fightPlaces);
    readonly BlowMoves blows = new(tweens);
    readonly UnitInWater inWater = new(sprites, looks, water);
    readonly UnitTint tint = new(sprites, tweens, colors);

    string animation = "";
    EAct act;
    Tween acting;

    /// <summary>Whether the unit is shown by this sprite. While it comes out of a door, that is one of the DoorSystem.</summary>
    public bool IsShownBy(int sprite) => sprite == Id || doors.StandsFor(sprite, Id);

    /// <summary>Where the unit is shown at the moment.</summary>
    public Vector2 Place => Shown.Position;
    public bool IsFlipped => Shown.IsFlipped;

    /// <summary>
    /// Where the unit is shown when it doesn't leap, or will be in a moment. Null while it only walks past, since others need not keep away
    /// from it then.
    /// </summary>
    public Vector2? Standing => Entity is { hasPosition: true } unit && place.IsFound
        && (animation != AnimationKeys.MOVING || IsFighting(unit)) ? unit.position.Value + place.Goal : null;

    /// <summary>Where a unit, plant or building is shown at the moment.</summary>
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
        blows.Clear();
        tint.Stop();
        inWater.Hide();
        doors.Stop(Id);
        doors.Enter(unit, Shown);
        if (unit is { isDead: true, isDestroyed: true }) dying.End(Shown, unit, isLying: act != EAct.Dying);
        act = EAct.None;
        base.InternalClear(unit);
    }

    public void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (entity.isDead) return;
        bool hasWorked = animation == AnimationKeys.INTERACTING;
        animation = value;
        if (value == AnimationKeys.APPEAR && !doors.IsLeaving(Id)) Appear();
        if (value == AnimationKeys.INTERACTING) GoToWork(entity);
        else if (IsFighting(entity)) StandApart(entity);
        else if (place.Goal != place.Lane && (hasWorked || value == AnimationKeys.MOVING)) StepAside(place.Lane);
        if (value == AnimationKeys.ATTACK) Strike(entity);
        UpdateLook();
    }

    void Begin(EAct next, Tween tween, Action atEnd)
    {
        act = next;
        acting = tween.OnComplete(() =>
        {
            // If the unit has begun to step aside while it struck, it may still be on its way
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

    /// <summary>Shows the unit where it has walked in the simulation.</summary>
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
        // A unit that works or fights has been turned to its target already
        if (animation is not (AnimationKeys.ATTACK or AnimationKeys.INTERACTING)) Face(way.X);
        if (animation == AnimationKeys.MOVING && !place.IsOpen(unit)) StepAside(place.Lane);
        UpdatePlace();
    }

    void UpdatePlace()
    {
        if (Entity is not { hasPosition: true } unit) return;
        Move(unit.position.Value + place.Aside + blows.Way);
        if (UpdateWater(unit)) UpdateLook();
    }

    void Face(float side)
    {
        if (side != 0) Shown.IsFlipped = side < 0;
    }

    /// <summary>A unit that turns up or down stays mirrored as it was, because many animations are only drawn from the side.</summary>
    public void OnLook(GameEntity entity, ELookDirection value)
    {
        if (value is ELookDirection.Left or ELookDirection.Right) Shown.IsFlipped = value == ELookDirection.Left;
        UpdateLook();
    }

    /// <param name="way">How far from its position in the simulation the unit is shown in the end.</param>
    /// <param name="side">Where it looks in the end: to the left if this is negative, as before if it is 0.</param>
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

    /// <summary>A unit that stands idle where a house is begun is shown in front of it, until it walks away.</summary>
    public void MakeRoom(GameEntity site)
    {
        if (animation != AnimationKeys.IDLE || Entity is not { isDead: false } unit) return;
        var (way, side) = workPlaces.AtSite(unit, site);
        StepAside(way, side);
    }

    /// <summary>A unit that stands where a tree falls is shown in front of it, until it walks away.</summary>
    /// <param name="south">The row where the crown of the fallen tree ends.</param>
    public void MakeWay(float south)
    {
        if (animation is AnimationKeys.IDLE or AnimationKeys.INTERACTING) StepAside(place.Aside - new Vector2(0, Shown.Position.Y - south));
    }

    void GoToWork(GameEntity unit)
    {
        if (workPlaces.Find(unit, Shown.IsFlipped) is var (way, side)) StepAside(way, side);
    }

    /// <summary>Starts the animation of the present work again. Its first picture shows the blow.</summary>
    /// <returns>Where the tool hits, and -1 if that is to the left or 1; null if the unit doesn't work, or is still on its way.</returns>
    public (Vector2 Place, int Side)? Hit()
    {
        if (animation != AnimationKeys.INTERACTING || act == EAct.Stepping) return null;
        Shown.Started = timeProvider.Time;
        int side = Shown.IsFlipped ? -1 : 1;
        return (Shown.Position + new Vector2(side * BuilderPlaces.Reach, 0), side);
    }

    /// <summary>Called when nothing is left to work on, though the unit works on for a moment in the simulation.</summary>
    public void Rest()
    {
        if (animation != AnimationKeys.INTERACTING) return;
        animation = AnimationKeys.IDLE;
        UpdateLook();
    }

    static bool IsFighting(GameEntity unit) => unit is { hasTarget: true, target.TaskType: ETaskType.Attacking };

    // Shows the unit beside the others that fight on its tile
    void StandApart(GameEntity unit)
    {
        var room = place.FindRoom(unit, place.Lane, Shown.IsFlipped);
        if (room != place.Goal) StepAside(room, Shown.IsFlipped ? -1 : 1);
    }

    void Strike(GameEntity unit)
    {
        if (act == EAct.Falling) return;
        acting.Kill();
        Begin(EAct.Striking, fighting.Strike(unit, unit.position.Value + place.Goal, ref Shown, (way, height) =>
        {
            blows.Leap = way;
            UpdatePlace();
            // A swimmer doesn't jump: its legs, which are not drawn, would be missing above the water
            Shown.Offset = new(0, inWater.IsShown ? 0 : height);
        }), UpdateLook);
    }

    public void OnDamaged(GameEntity entity)
    {
        if (entity.isDead) return;
        fighting.ShowHit(Shown.Position);
        if (act != EAct.Falling && fighting.PushOf(entity) is { } way) blows.Push(way, UpdatePlace);
        tint.Flash(Id, entity);
    }

    public void OnDead(GameEntity entity)
    {
        // The unit was dead when its world was loaded, so it doesn't fall again
        if (animation == AnimationKeys.DEATH_IDLE) return;
        acting.Kill(complete: true);
        blows.EndPush();
        animation = AnimationKeys.DEATH_IDLE;
        UpdateFar(entity);
        tint.Darken(Id, entity);
        Begin(EAct.Dying, dying.Begin(Id, entity), Settle);
        place.StepTo(place.FindRoom(entity, place.Goal, Shown.IsFlipped), FallTime, UpdatePlace);
        UpdateWater(entity);
    }

    void Settle()
    {
        if (Entity is not { } unit) return;
        UpdateWater(unit);
        if (unit is { isDead: true, hasColor: false }) Paint(ColorOf(unit));
        UpdateLook();
    }

    public void OnSwimming(GameEntity entity) => Swim(entity);
    public void OnSwimmingRemoved(GameEntity entity) => Swim(entity);

    // If the ground under a dying unit turns from land to water or back, its fall ends at once, since it would fall in another way there
    void Swim(GameEntity unit)
    {
        if (act != EAct.Dying) Settle();
        else if (unit.isSwimming != inWater.IsShown) acting.Kill(complete: true);
    }

    bool UpdateWater(GameEntity unit)
    {
        // The lane of a person is only for the picture, and must not decide whether he stands in the water
        var standing = Shown.Position - new Vector2(0, place.Lane.Y);
        // A unit that leaps from the shore at a swimmer is in the water, too, while it strikes
        bool swims = act != EAct.Falling && (unit.isSwimming || act == EAct.Striking);
        return inWater.Update(unit, animation, Shown.Position, standing, swims);
    }

    public void OnLevel(GameEntity entity, int index)
    {
        UpdateFar(entity);
        UpdateLook();
    }

    public void OnUnitSpritePack(GameEntity entity, ESpritePackType value) => UpdateLook();

    void UpdateFar(GameEntity unit) => SetFar(looks.Far(unit.objectType.Value), looks.Sizes(unit));

    void UpdateLook()
    {
        if (Entity is not { } unit || act == EAct.Dying) return;
        var frames = FramesOf(unit);
        inWater.Sink(ref Shown, frames[0], unit.isDead);
        Shown.Shadow = inWater.IsShown || unit.isBoat ? Shadow.None : unit.isDead ? Shadow.Lying : Shadow.Round;
        if (Shown.Frames == frames) return;
        UpdateWater(unit);
        ref var sprite = ref Shown;
        sprite.Frames = frames;
        sprite.Started = animation == AnimationKeys.IDLE ? -(int)unit.uid.Value % RestTimes : timeProvider.Time;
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

    protected override void Paint(Color color) => tint.Set(Id, color);
    protected override Color ColorOf(GameEntity entity) => tint.Of(entity);
}
