using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Dust and clods when a building falls or rises out of the ground. All sizes are in tiles.</summary>
public sealed class BuildingDust(WorldParticles particles, ITimeProvider timeProvider) : IResetable
{
    readonly Sprite[] dust = particles.Sprites("dust-cloud"), smoke = particles.Sprites("smoke-large");
    readonly Sprite[][] clods = particles.Sprites("clod").Singles();
    readonly List<(Vector2 Foot, Vector2 Size, float Sunk, float Until)> rising = [];
    RandomGenerator random = new(9);

    /// <summary>Dust trickles from the walls, bursts out of them from top to bottom, and in the end rolls away over the ground.</summary>
    /// <param name="sway">Seconds before it falls.</param>
    public void Fall(Vector2 foot, Vector2 size, float sway, float fall)
    {
        for (int i = 0; i < size.X; i++)
        {
            var place = foot + new Vector2(Either(0.5f) * size.X, random.Between(0.2f, 0.8f) * size.Y);
            Add(dust, place, new(0, -0.8f), random.Between(0, sway), random.Between(0.3f, 0.5f));
        }
        for (int i = 0; i < size.X * 4; i++)
        {
            float late = random.NextFloat(), side = Either(0.5f), high = (1 - late) * size.Y * 0.6f;
            Add(dust, foot + new Vector2(side * size.X, high), new(side * 2, -high), sway + late * fall * 0.8f, random.Between(0.5f, 0.9f));
        }
        for (int i = 0; i < size.X * 7; i++)
        {
            var (sin, cos) = MathF.SinCos(random.Between(0, MathF.Tau));
            var place = foot + new Vector2(cos * size.X * 0.45f, sin * 0.35f - SpriteField.FootDrop);
            var way = new Vector2(cos, sin * 0.6f) * random.Between(1, 5);
            Add(dust, place, way, sway + fall * random.Between(0.6f, 1), random.Between(0.5f, 1), drag: 4);
            if (i % 2 == 0) Throw(place, cos * random.Between(1, 3), random.Between(2, 4), sway + fall * random.Between(0.4f, 0.8f));
        }
    }

    /// <summary>Is called in each frame while the building rises.</summary>
    /// <param name="risen">From 0 to 1.</param>
    public void Rise(Vector2 foot, Vector2 size, float risen)
    {
        rising.RemoveAll(other => other.Foot == foot || other.Until < timeProvider.Time);
        rising.Add((foot, size, size.Y * (1 - risen), timeProvider.Time + 0.1f));
        // The smoke rises at least as fast as the building, or it would lie in front of it
        float speed = size.Y * 3.4f * MathF.Sqrt(1 - risen);
        for (int i = 0; i < 2; i++)
        {
            var place = foot + new Vector2(Either(0.5f), size.Y * risen - 0.2f);
            var way = new Vector2(random.Between(0, 1.4f), speed + random.Between(0, 5));
            particles.AddSmoke(smoke, place, way, random.Between(0.5f, 1.4f), drag: 2.5f);
        }
        for (int i = 0; i < 7; i++)
        {
            // The foot of the building is round: its middle is nearest to the viewer
            float side = Either(1) * (0.4f + 0.6f * risen);
            var place = foot + new Vector2(side * size.X / 2, 0.6f * side * side - SpriteField.FootDrop);
            Add(dust, place, new(side * random.Between(1, 4), random.Between(-0.5f, 1)), 0, random.Between(0.5f, 1), drag: 2.5f);
            if (i % 3 == 0) Throw(place, side * random.Between(1, 4), random.Between(3, 7), 0);
        }
    }

    public void Reset() => rising.Clear();

    /// <summary>
    /// Where a crater or chimney is now, given its place on the whole building: as long as the building rises, it is lower.
    /// </summary>
    public Vector2 Opening(Vector2 place)
    {
        foreach (var (foot, size, sunk, until) in rising)
            if (timeProvider.Time <= until && new Rect(foot.X - size.X / 2, foot.Y, size.X, size.Y).Contains(place))
                return place with { Y = Math.Max(foot.Y, place.Y - sunk) };
        return place;
    }

    void Add(Sprite[] look, Vector2 place, Vector2 velocity, float delay, float life, float drag = 0) =>
        particles.AddSmoke(look, place, velocity, life, delay, drag);

    void Throw(Vector2 place, float aside, float up, float delay) =>
        particles.Throw(clods[random.NextInt(0, clods.Length)], place, new(aside, up), delay);

    float Either(float reach) => random.Between(-reach, reach);
}
