using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Shows how things fall that the rules have already removed: a copy of their sprite stays until its movement is over.</summary>
public sealed class FallingSprites(SpriteField sprites, Tweens tweens, WorldParticles particles, IMap map, ITileLayersService layers,
    ITimeProvider timeProvider) : IResetable
{
    const float BlastTime = 0.3f, SinkTime = 0.7f, BounceTime = 0.16f, BounceHeight = 2;

    // Only the first puffs: the later ones are larger than what falls
    readonly Sprite[] dust = particles.Sprites("dust")[..2], snow = particles.Sprites("steam")[..2];
    readonly Dictionary<int, Tween> falling = [];
    readonly List<(Vector2 Place, float Radius, float Time)> blasts = [];

    /// <summary>Within an explosion nothing falls: its fire hides what happens.</summary>
    public void Blast(Vector2 place, float radius)
    {
        blasts.RemoveAll(blast => blast.Time < timeProvider.Time - BlastTime);
        blasts.Add((place, radius, timeProvider.Time));
    }

    public bool IsInBlast(Vector2 place) => blasts.Exists(blast =>
        blast.Time >= timeProvider.Time - BlastTime && Vector2.Distance(blast.Place, place) < blast.Radius + 1);

    /// <summary>How many art pixels something jumps up when it hits the ground.</summary>
    /// <param name="since">Seconds since then; before it, the number is negative.</param>
    public static Vector2 Bounce(float since) =>
        new(0, MathF.Round(BounceHeight * MathF.Sin(MathF.PI * Math.Clamp(since / BounceTime, 0, 1))));

    /// <summary>A puff where something hits the ground, white on snow.</summary>
    public void Puff(Vector2 place, float seconds, Vector2 velocity)
    {
        var tile = place.RoundVector2Short();
        bool isSnow = map.RectPoints.Contains(tile) && layers.IsSnowLayer(map.TileTypes.Get(tile));
        particles.Add(isSnow ? snow : dust, place, seconds, velocity);
    }

    /// <param name="thing">The sprite as it is shown at the moment.</param>
    /// <param name="move">Begins the movement of the copy, whose id it gets.</param>
    public void Add(in FieldSprite thing, Func<int, Tween> move)
    {
        int id = sprites.Add(thing.Position, thing.Sprite ?? thing.Frames![0], thing.Shadow, thing.Far);
        sprites[id] = sprites[id] with { IsFlipped = thing.IsFlipped, Tint = thing.Tint, Material = thing.Material, Half = thing.Half };
        falling[id] = move(id).OnComplete(() =>
        {
            falling.Remove(id);
            sprites.Remove(id);
        });
    }

    /// <summary>For what is in water or lava when it ends.</summary>
    public void Sink(in FieldSprite thing)
    {
        int from = thing.Sunk;
        Add(thing, id => tweens.Start(SinkTime, t =>
        {
            ref var sprite = ref sprites[id];
            (sprite.Sunk, sprite.Shadow) = ((int)float.Lerp(from, sprite.Sprite!.Size.y, t), Shadow.None);
        }).SetEase(Ease.InQuad));
    }

    public void Reset()
    {
        foreach (var (id, tween) in falling)
        {
            tween.Kill();
            sprites.Remove(id);
        }
        falling.Clear();
        blasts.Clear();
    }
}
