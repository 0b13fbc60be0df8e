using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>
/// Quick flashes that fill much of the screen can cause seizures, so there is only one of them a second. Smaller lights may flash twice a
/// second at the same place, since many together fill the screen, too. Whatever lights up asks here first.
/// </summary>
public sealed class FlashLimit(ITimeProvider timeProvider, SceneCamera camera)
{
    // In screen pixels: such a circle fills a fifth of what the eye sees sharply
    const float LargeRadius = 72;

    // What lights up in the next frame is part of the same flash
    const float Moment = 0.05f;
    const float Pause = 0.95f;

    const int MostSmall = 2;

    readonly List<(Vector2 Place, float Radius, float Time)> small = [];
    float began = float.MinValue;

    /// <param name="radius">Of the light, in tiles.</param>
    public bool Allows(Vector2 place, float radius)
    {
        float now = timeProvider.UnscaledTime;
        if (radius * camera.PixelsPerTile >= LargeRadius)
        {
            if (now - began >= Pause) began = now;
            return now - began < Moment;
        }
        small.RemoveAll(light => now - light.Time >= 1);
        if (small.Count(light => Vector2.Distance(light.Place, place) < light.Radius + radius / 2) >= MostSmall) return false;
        small.Add((place, radius, now));
        return true;
    }
}
