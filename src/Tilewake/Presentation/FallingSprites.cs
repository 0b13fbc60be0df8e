using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how things fall that the simulation removes: a copy of their sprite stays until its movement is over.
/// </summary>
public sealed class FallingSprites(SpriteField sprites, Tweens tweens, WorldParticles particles, IMap map, ITileLayersService layers,
    ITimeProvider timeProvider) : IResetable
{
    const float BlastTime = 0.3f, SinkTime = 0.7f;
    const int PuffsPerTile = 7;

    readonly Sprite[] dust = particles.Sprites("thud"), snow = particles.Sprites("snow-thud");
    readonly Dictionary<int, Tween> falling = [];
    readonly List<(Vector2 Place, float Radius, float Time)> blasts = [];
    RandomGenerator random = new(17);

    /// <summary>Notes an explosion. What stands in it is not shown falling, since the fire hides it.</summary>
    public void Blast(Vector2 place, float radius)
    {
        blasts.RemoveAll(blast => blast.Time < timeProvider.Time - BlastTime);
        blasts.Add((place, radius, timeProvider.Time));
    }

    public bool IsInBlast(Vector2 place) => blasts.Exists(blast =>
        blast.Time >= timeProvider.Time - BlastTime && Vector2.Distance(blast.Place, place) < blast.Radius + 1);

    /// <summary>Dust that wells up behind something that has hit the ground, white on snow.</summary>
    /// <param name="length">How many tiles the fallen thing reaches to the east of its foot, or to the west if negative.</param>
    public void RaiseDust(Vector2 foot, float length)
    {
        var tile = foot.RoundVector2Short();
        bool isSnow = map.RectPoints.Contains(tile) && layers.IsSnowLayer(map.TileTypes.Get(tile));
        int count = (int)MathF.Ceiling(Math.Abs(length) * PuffsPerTile);
        for (int i = 0; i < count; i++)
        {
            // The dust drifts away from the middle of the fallen thing, fastest at its ends
            float along = (i + random.Between(0, 1)) / count, aside = (along - 0.5f) * Math.Abs(length);
            var place = foot + new Vector2(length * (along * 1.2f - 0.1f), random.Between(0.02f, 0.4f));
            var way = new Vector2(Math.Sign(length) * aside * random.Between(0.4f, 1.4f), random.Between(0.2f, 0.6f));
            Puff(isSnow ? snow : dust, place, way, random.Between(0.35f, 0.8f));
        }
    }

    void Puff(Sprite[] look, Vector2 place, Vector2 way, float seconds)
    {
        int id = sprites.Add(place, shadow: Shadow.None);
        ref var puff = ref sprites[id];
        puff.Frames = look;
        // The puff is removed during its last picture, before the first one comes again
        puff.FrameTime = seconds / (look.Length - 0.5f);
        puff.Started = timeProvider.Time;
        Keep(id, tweens.Start(seconds, t => sprites[id].Offset = way * t * IGround.ArtPixels).SetEase(Ease.OutQuad));
    }

    /// <param name="thing">The sprite as it is shown at the moment.</param>
    /// <param name="move">Begins the movement of the copy, whose id it gets.</param>
    public void Add(in FieldSprite thing, Func<int, Tween> move)
    {
        int id = sprites.Copy(thing, thing.Position);
        ref var copy = ref sprites[id];
        copy.Sprite = thing.Sprite ?? thing.Frames![0];
        copy.Frames = null;
        copy.Offset = default;
        copy.Scale = 1;
        Keep(id, move(id));
    }

    void Keep(int id, Tween until) => falling[id] = until.OnComplete(() =>
    {
        falling.Remove(id);
        sprites.Remove(id);
    });

    /// <summary>Lets a thing sink that is in water or lava when it is removed.</summary>
    public void Sink(in FieldSprite thing)
    {
        int from = thing.Sunk;
        Add(thing with { Shadow = Shadow.None }, id => tweens.Start(SinkTime, t =>
            sprites[id].Sunk = (int)float.Lerp(from, sprites[id].Sprite!.Size.y, t)).SetEase(Ease.Linear));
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
