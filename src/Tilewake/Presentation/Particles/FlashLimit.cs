using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>
/// Quick flashes that fill much of the screen can cause seizures. So after a flash nothing else flashes at the same place for a while. What
/// explodes there in the meantime burns without a flash, about as bright as the fire that it joins.
/// </summary>
public sealed class FlashLimit(ITimeProvider timeProvider, SceneCamera camera)
{
    const float Pause = 1.2f, SmallPause = 0.75f;

    // Two lights with less ground than this between them count as one place. Like Small, a part of half the picture's height
    const float Gap = 0.25f;

    // A light with a smaller radius than this is small
    const float Small = 0.22f;

    readonly List<(Vector2 Place, float Radius, float Time)> flashes = [];

    /// <summary>Small lights may flash again sooner, and side by side.</summary>
    /// <param name="radius">Of the light, in tiles.</param>
    public bool IsSmall(float radius) => radius < camera.Size * Small;

    /// <summary>
    /// Whether a light may flash here now. Asking changes nothing: a light that then flashes must be noted with <see cref="Add"/>.
    /// </summary>
    /// <param name="radius">Of the light, in tiles.</param>
    public bool Allows(Vector2 place, float radius)
    {
        foreach (var flash in flashes)
        {
            var (pause, gap) = IsSmall(Math.Max(flash.Radius, radius)) ? (SmallPause, 0) : (Pause, camera.Size * Gap);
            if (SecondsSince(flash.Time) < pause && Vector2.Distance(flash.Place, place) < flash.Radius + radius + gap) return false;
        }
        return true;
    }

    public void Add(Vector2 place, float radius)
    {
        flashes.RemoveAll(flash => SecondsSince(flash.Time) >= Pause);
        flashes.Add((place, radius, timeProvider.UnscaledTime));
    }

    float SecondsSince(float time) => timeProvider.UnscaledTime - time;
}
