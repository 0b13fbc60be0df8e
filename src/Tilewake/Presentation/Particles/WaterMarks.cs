using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Rings and drops on the surface of the water.</summary>
public sealed class WaterMarks(WorldParticles particles, ITimeProvider timeProvider)
{
    const int Drops = 12;
    const float FootDrop = 0.25f;

    readonly Sprite[] ring = particles.Sprites("ripple");
    readonly Sprite[][] drops = [.. particles.Sprites("spray").Select(drop => new[] { drop })];

    /// <summary>Something falls into the water.</summary>
    public void Splash(Vector2 place)
    {
        for (int i = 0; i < Drops; i++)
        {
            float side = (i + 0.5f) / Drops * 2 - 1, up = 2 + i * 5 % Drops * 0.2f;
            particles.Add(new(drops[i % drops.Length], place + new Vector2(side * 0.5f, 0), new(side * 2, up), timeProvider.Time,
                -2 * up / WorldParticles.Gravity, WorldParticles.Gravity));
        }
    }

    /// <summary>A boat has left this place.</summary>
    public void Ring(Vector2 place) => particles.Add(ring, place - new Vector2(0, FootDrop), 1);
}
