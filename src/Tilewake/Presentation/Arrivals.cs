using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how units come into the world. Those that the player drops fall from the sky. Whom a zombie has killed gets up as one, a slime
/// bursts into small ones, a cockroach grows, animals come out of the undergrowth and slimes out of acid.
/// </summary>
public sealed class Arrivals(SpriteField sprites, UnitSprites looks, Tweens tweens, WorldParticles particles, FallingSprites falling,
    WaterMarks water, ITimeProvider timeProvider, GameContext game) : IInitializable, IResetable, IDisposable
{
    const float TurnTime = 0.6f, GrowTime = 0.4f, HopTime = 0.4f, RiseTime = 0.4f;

    // The rules remove the old unit in the frame before the new one comes, or in the same
    const float Longest = 0.1f;
    const float SmallerBy = 0.35f, HopHeight = 10, HopWidth = 7, DustWidth = 0.8f;
    const int Drops = 6;

    readonly record struct Predecessor(Vector2 Place, Sprite[] Falling, Material? Material, float Time);

    readonly Group<GameEntity> destroyed = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Destroyed));
    readonly Sprite[][] leaves = particles.Sprites("leaf")[..1].Singles(), acid = particles.Sprites("drop-acid").Singles();
    readonly List<Predecessor> predecessors = [];
    readonly List<GameEntity> dropped = [];

    public void Initialize() => destroyed.OnEntityAdded += Remember;

    void Remember(Group<GameEntity> group, GameEntity unit, int index, IComponent component)
    {
        if (unit is not { hasPosition: true, hasLink: true, hasLevel: true }) return;
        predecessors.RemoveAll(old => old.Time < timeProvider.Time - Longest);
        predecessors.Add(new(unit.position.Value, looks.Get(unit, AnimationKeys.DEATH), unit.GetMaterial(), timeProvider.Time));
    }

    /// <summary>The player drops this unit: it falls from the sky.</summary>
    public void Drop(GameEntity unit) => dropped.Add(unit);

    /// <param name="shown">The sprite of the unit, which stands there already.</param>
    /// <returns>Null for a unit that falls from the sky.</returns>
    public Tween? Begin(int shown, GameEntity unit)
    {
        if (dropped.Remove(unit)) return null;
        var type = unit.objectType.Value;
        int index = predecessors.FindLastIndex(old => old.Place == unit.position.Value && old.Time >= timeProvider.Time - Longest);
        if (index >= 0)
            return type switch
            {
                EObjectType.Zombie => GetUp(shown, unit, predecessors[index]),
                EObjectType.AcidSlime => Hop(shown, unit),
                _ => Grow(shown),
            };
        if (type == EObjectType.AcidSlime) return Rise(shown, acid);
        return unit.unitType.Value == EUnitType.Animal ? Rise(shown, leaves) : null;
    }

    /// <summary>It hits the ground. The dust rises behind it, or one would not see what has come.</summary>
    public void Land(GameEntity unit)
    {
        var place = unit.position.Value;
        if (unit.isSwimming || unit.objectType.Value == EObjectType.FishingBoat) water.Splash(place);
        else falling.RaiseDust(place - new Vector2(DustWidth / 2, 0), DustWidth);
    }

    // The man falls, and what gets up is a zombie
    Tween GetUp(int shown, GameEntity zombie, Predecessor man)
    {
        var own = sprites[shown].Material;
        Sprite[] rising = [.. looks.Get(zombie, AnimationKeys.DEATH).Reverse()];
        int count = man.Falling.Length + rising.Length;
        sprites[shown].Frames = null;
        return tweens.Start(TurnTime, t =>
        {
            int frame = Math.Min((int)(t * count), count - 1);
            bool isZombie = frame >= man.Falling.Length;
            ref var sprite = ref sprites[shown];
            sprite.Sprite = isZombie ? rising[frame - man.Falling.Length] : man.Falling[frame];
            sprite.Material = isZombie ? own : man.Material;
        }).SetEase(Ease.Linear);
    }

    // Two come out of one, to both sides
    Tween Hop(int shown, GameEntity slime)
    {
        int side = slime.uid.Value.IsMirrored() ? -1 : 1;
        return tweens.Start(HopTime, t =>
            sprites[shown].Offset = new(side * HopWidth * MathF.Sin(t * MathF.PI), HopHeight * 4 * t * (1 - t))).SetEase(Ease.Linear);
    }

    Tween Grow(int shown) =>
        tweens.Start(GrowTime, t => sprites[shown].Scale = 1 - SmallerBy * (1 - t)).SetEase(Ease.OutBack);

    Tween Rise(int shown, Sprite[][] drops)
    {
        var place = sprites[shown].Position;
        for (int i = 0; i < Drops; i++)
        {
            float side = (i + 0.5f) / Drops * 2 - 1;
            particles.Throw(drops[i % drops.Length], place + new Vector2(side * 0.4f, 0), new(side * 1.5f, 2 + i * 5 % Drops * 0.3f));
        }
        int height = sprites[shown].Look(timeProvider.Time)!.Size.y;
        return tweens.Start(RiseTime, t => sprites[shown].Sunk = (int)(height * (1 - t))).SetEase(Ease.OutQuad);
    }

    public void Reset()
    {
        predecessors.Clear();
        dropped.Clear();
    }

    // The context is shared and lives longer
    public void Dispose() => destroyed.OnEntityAdded -= Remember;
}
