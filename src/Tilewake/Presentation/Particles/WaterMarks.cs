using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>Rings and drops on the surface of the water.</summary>
public sealed class WaterMarks(WorldParticles particles)
{
    const int Drops = 12;

    readonly Sprite[] ring = particles.Sprites("ripple");
    readonly Sprite[][] drops = particles.Sprites("spray").Singles();

    /// <summary>Something falls into the water.</summary>
    public void Splash(Vector2 place)
    {
        for (int i = 0; i < Drops; i++)
        {
            float side = (i + 0.5f) / Drops * 2 - 1, up = 2 + i * 5 % Drops * 0.2f;
            particles.Throw(drops[i % drops.Length], place + new Vector2(side * 0.5f, 0), new(side * 2, up));
        }
    }

    /// <summary>A boat has left this place.</summary>
    public void Ring(Vector2 place) => particles.Add(ring, place - new Vector2(0, SpriteField.FootDrop), 1);
}
