using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>
/// Shows the last second of a unit, until it lies there. On land it staggers and falls; in water it sinks, and a part of the body stays
/// afloat.
/// </summary>
public sealed class DyingUnits(SpriteField sprites, UnitSprites looks, Tweens tweens, WorldParticles particles, FallingSprites falling,
    RemainsSystem remains, ITimeProvider timeProvider)
{
    const float StaggerTime = 0.2f, FallTime = 0.35f, LandTime = 0.75f;
    // The simulation removes a boat within a second, while its picture still sinks
    const float SinkTime = 0.5f, BoatTime = 1.2f;
    public const string Bones = "bones";
    const float BonesTime = 60;
    const int Stagger = 2, List = 3, Drops = 9;

    readonly Sprite[] ripple = particles.Sprites("ripple-wide"), acid = particles.Sprites("drop-acid");

    /// <param name="body">The sprite of the unit.</param>
    public Tween Begin(int body, GameEntity unit)
    {
        if (unit.objectType.Value == EObjectType.AcidSlime) Burst(sprites[body].Position, unit);
        // The picture of a moving boat shows no fishing rod
        if (unit.isBoat) return Founder(body, looks.Get(unit, AnimationKeys.MOVING)[0]);
        var standing = looks.Get(unit, AnimationKeys.IDLE)[0];
        var fall = looks.Get(unit, AnimationKeys.DEATH);
        if (!unit.isSwimming) return Fall(body, [standing, .. fall]);
        // Without the last two pictures of the fall, since the legs in them would stick out of the water
        return Drown(body, [standing, .. fall.SkipLast(2), looks.Get(unit, AnimationKeys.DEATH_IDLE)[0]]);
    }

    /// <summary>Called when a dead unit is removed: on land its bones stay for a while, in water it sinks.</summary>
    /// <param name="isLying">Whether its fall was over. If not, it leaves no bones.</param>
    public void End(in FieldSprite body, GameEntity unit, bool isLying)
    {
        if (IsInWater(unit)) falling.Sink(body);
        else if (isLying && unit.unitType.Value is EUnitType.Animal or EUnitType.Humanoid or EUnitType.Undead)
            remains.Leave(Bones, FightPlaces.Middle(body.Look(timeProvider.Time)!, body.Position, body.IsFlipped), unit.uid.Value,
                BonesTime, isFlipped: body.IsFlipped);
    }

    static bool IsInWater(GameEntity unit) => unit.isSwimming || unit.isBoat;

    Tween Fall(int body, Sprite[] frames)
    {
        int way = sprites[body].IsFlipped ? 1 : -1, lying = frames.Length - 1, last = 0;
        return tweens.Start(LandTime, t =>
        {
            ref var shown = ref sprites[body];
            float time = t * LandTime, fallen = Math.Clamp((time - StaggerTime) / FallTime, 0, 1);
            int frame = time < StaggerTime ? 0 : 1 + Math.Min((int)(MathF.Pow(fallen, 1.5f) * lying), lying - 1);
            shown.Frames = null;
            shown.Sprite = frames[frame];
            shown.Lean = frame == 0 ? way * (int)MathF.Round(Stagger * time / StaggerTime) : 0;
            if (frame == lying && last != lying)
            {
                shown.Shadow = Shadow.Lying;
                falling.RaiseDust(shown.Position - new Vector2(0.35f, 0), 0.7f);
            }
            last = frame;
        }).SetEase(Ease.Linear);
    }

    // The unit falls over while it sinks, until only as much of it is seen as of the floating body in the last picture. What is under water
    // stays there
    Tween Drown(int body, Sprite[] frames)
    {
        static int above(Sprite look) => look.Size.y - (int)look.Pivot.Y;
        int seen = above(frames[0]) - sprites[body].Sunk, rest = Math.Min(seen, above(frames[^1]));
        sprites[body].Frames = null;
        return tweens.Start(SinkTime, t =>
        {
            var look = frames[Math.Min((int)(t * frames.Length), frames.Length - 1)];
            seen = Math.Min(Math.Min(seen, above(look)), (int)MathF.Ceiling(float.Lerp(seen, rest, t)));
            sprites[body].Sprite = look;
            sprites[body].Sunk = above(look) - seen;
        }).SetEase(Ease.Linear);
    }

    // The boat leans over and sinks, together with its fisher
    Tween Founder(int boat, Sprite afloat)
    {
        sprites[boat].Frames = null;
        sprites[boat].Sprite = afloat;
        particles.Add(ripple, sprites[boat].Position - new Vector2(0, 0.3f), BoatTime);
        int way = sprites[boat].IsFlipped ? -1 : 1;
        return tweens.Start(BoatTime, t =>
        {
            ref var shown = ref sprites[boat];
            shown.Lean = way * (int)(List * Math.Min(1, 2 * t));
            shown.Sunk = (int)(afloat.Size.y * t);
        }).SetEase(Ease.InQuad);
    }

    // The simulation removes a dead slime at once, so particles show its puddle for a moment
    void Burst(Vector2 place, GameEntity slime)
    {
        particles.Add(looks.Get(slime, AnimationKeys.DEATH_IDLE), place - new Vector2(0, SpriteField.FootDrop), 0.3f);
        for (int i = 0; i < Drops; i++)
        {
            float up = 2 + i * 5 % Drops * 0.25f;
            particles.Throw(acid, place, new((i - Drops / 2) * 0.6f, up));
        }
    }
}
