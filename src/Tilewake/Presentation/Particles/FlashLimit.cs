using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>
/// Quick flashes that fill much of the screen can cause seizures. So after a flash nothing else flashes at the same place for a while. What
/// explodes there in the meantime burns without a flash, as bright as the fire that it joins.
/// </summary>
public sealed class FlashLimit(ITimeProvider timeProvider, SceneCamera camera)
{
    const float Pause = 1.2f;

    // How near each other two flashes are one place to the eye, as a part of half the picture's height
    const float Gap = 0.25f;

    readonly List<(Vector2 Place, float Radius, float Time)> flashes = [];

    /// <summary>Whether a light may flash here now. Asking changes nothing: what then flashes says so with <see cref="Add"/>.</summary>
    /// <param name="radius">Of the light, in tiles.</param>
    public bool Allows(Vector2 place, float radius)
    {
        foreach (var flash in flashes)
            if (!IsOver(flash.Time) && Vector2.Distance(flash.Place, place) < flash.Radius + radius + camera.Size * Gap) return false;
        return true;
    }

    public void Add(Vector2 place, float radius)
    {
        flashes.RemoveAll(flash => IsOver(flash.Time));
        flashes.Add((place, radius, timeProvider.UnscaledTime));
    }

    bool IsOver(float time) => timeProvider.UnscaledTime - time >= Pause;
}
