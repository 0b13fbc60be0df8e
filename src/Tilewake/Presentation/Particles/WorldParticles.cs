using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>A short-lived picture over the world, standing or flying.</summary>
/// <param name="Born">The game time at which the particle appears; it may lie in the future.</param>
/// <param name="FrameTime">Seconds per frame of the animation; 0 plays it once over the particle's life.</param>
/// <param name="Drag">How strongly air slows the particle: its speed falls by the factor e^-Drag per second.</param>
/// <param name="Fold">
/// For smoke the number of its layer, or 0. The puffs of a layer are drawn as one mass, without outlines between them.
/// </param>
public readonly record struct Particle(Sprite[] Frames, Vector2 From, Vector2 Velocity, float Born, float Life, float Gravity = 0,
    float FrameTime = 0, bool TurnsWithFlight = false, float Drag = 0, bool IsFlipped = false, int Fold = 0)
{
    public Vector2 PlaceAt(float age) =>
        From + Velocity * (Drag > 0 ? (1 - MathF.Exp(-Drag * age)) / Drag : age) + new Vector2(0, Gravity * age * age / 2);
}

/// <summary>
/// All particles in one array. Their positions are computed from their age, so nothing has to move them (stateless particles).
/// </summary>
public sealed class WorldParticles(Assets assets, ITimeProvider timeProvider) : IResetable
{
    /// <summary>The acceleration of thrown things, in tiles per second squared.</summary>
    public const float Gravity = -9.81f;

    const int Folds = 5;

    // Smoke shows its first frames only for a moment, so that each puff swells into view
    const float SmokePace = 0.7f;

    Particle[] particles = new Particle[256];
    int count, lastFold;

    readonly Dictionary<string, Sprite[]> looks = [];

    public Sprite[] Sprites(string name)
    {
        if (!looks.TryGetValue(name, out var sprites)) looks.Add(name, sprites = assets.World.Variants(name));
        return sprites;
    }

    public void Add(in Particle particle)
    {
        if (count == particles.Length) RemoveDead();
        if (count == particles.Length) Array.Resize(ref particles, count * 2);
        particles[count++] = particle;
    }

    public void Add(Sprite[] frames, Vector2 position, float life, Vector2 velocity = default, float delay = 0) =>
        Add(new(frames, position, velocity, timeProvider.Time + delay, life));

    /// <summary>Throws something up, which vanishes when it is down again.</summary>
    public void Throw(Sprite[] look, Vector2 from, Vector2 velocity, float delay = 0) =>
        Add(new(look, from, velocity, timeProvider.Time + delay, -2 * velocity.Y / Gravity, Gravity));

    /// <summary>Adds a puff of smoke. Where puffs overlap they are drawn as one mass.</summary>
    /// <param name="look">The pictures of the puff's rim over its life, then as many of its body.</param>
    public void AddSmoke(Sprite[] look, Vector2 from, Vector2 velocity, float life, float delay = 0, float drag = 0)
    {
        // Puffs get their folds in turn, so neighbours differ, and each puff keeps its fold: otherwise the smoke would flicker
        lastFold = lastFold % Folds + 1;
        Add(new(look, from, velocity, timeProvider.Time + delay, life, Drag: drag, Fold: lastFold));
    }

    void RemoveDead()
    {
        int kept = 0;
        for (int i = 0; i < count; i++)
            if (timeProvider.Time < particles[i].Born + particles[i].Life) particles[kept++] = particles[i];
        count = kept;
    }

    /// <param name="toScreen">Finds the screen point of a world point.</param>
    /// <param name="scale">Screen pixels per art pixel.</param>
    public void Draw(ICanvas canvas, Func<Vector2, Vector2> toScreen, float scale, float time)
    {
        RemoveDead();
        for (int fold = 1; fold <= Folds; fold++)
        {
            // Bodies lie over all rims of their fold, so that only the outline of the whole fold is seen
            DrawSmoke(canvas, toScreen, scale, time, fold, isBody: false);
            DrawSmoke(canvas, toScreen, scale, time, fold, isBody: true);
        }
        foreach (ref readonly var particle in particles.AsSpan(0, count))
        {
            float age = time - particle.Born;
            if (particle.Fold > 0 || age < 0 || age >= particle.Life) continue;
            var center = toScreen(particle.PlaceAt(age));
            if (particle.TurnsWithFlight)
            {
                DrawTurned(canvas, particle, center, scale, age);
                continue;
            }
            int frame = particle.FrameTime > 0 ? (int)(age / particle.FrameTime) % particle.Frames.Length
                : (int)(age / particle.Life * particle.Frames.Length);
            Draw(canvas, particle.Frames[frame], center, scale, particle.IsFlipped);
        }
    }

    void DrawSmoke(ICanvas canvas, Func<Vector2, Vector2> toScreen, float scale, float time, int fold, bool isBody)
    {
        foreach (ref readonly var puff in particles.AsSpan(0, count))
        {
            float age = time - puff.Born;
            if (puff.Fold != fold || age < 0 || age >= puff.Life) continue;
            int frames = puff.Frames.Length / 2, frame = (int)(MathF.Pow(age / puff.Life, SmokePace) * frames);
            Draw(canvas, puff.Frames[isBody ? frames + frame : frame], toScreen(puff.PlaceAt(age)), scale);
        }
    }

    // The sprites show the thing flying to the right, from steeply upwards to steeply downwards
    static void DrawTurned(ICanvas canvas, in Particle particle, Vector2 center, float scale, float age)
    {
        var flight = particle.Velocity + new Vector2(0, particle.Gravity * age);
        float slope = MathF.Atan2(flight.Y, Math.Abs(flight.X)) / MathF.PI + 0.5f;
        int last = particle.Frames.Length - 1;
        Draw(canvas, particle.Frames[Math.Clamp((int)MathF.Round((1 - slope) * last), 0, last)], center, scale, isFlipped: flight.X < 0);
    }

    public static void Draw(ICanvas canvas, Sprite sprite, Vector2 center, float scale, bool isFlipped = false)
    {
        var corner = center - (isFlipped ? sprite.Pivot with { X = sprite.Size.x - sprite.Pivot.X } : sprite.Pivot) * scale;
        var size = (Vector2)sprite.Size * scale;
        canvas.Draw(sprite, new(MathF.Round(corner.X), MathF.Round(corner.Y), size.X, size.Y), Color.white, isFlipped);
    }

    public void Reset() => count = 0;
}
