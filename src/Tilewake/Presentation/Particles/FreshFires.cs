using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Where explosions have lit a fire just now. More fire on top of it would only flicker, so the next explosions share it.</summary>
public sealed class FreshFires(ITimeProvider timeProvider)
{
    const float Seconds = 0.12f;

    // The part of an explosion's radius within which its fire has no gaps
    const float Closed = 0.85f;

    readonly List<(Vector2 Place, float Radius, float Time)> fires = [];

    public bool Cover(Vector2 point)
    {
        foreach (var fire in fires)
            if (IsFresh(fire.Time) && Vector2.Distance(fire.Place, point) < fire.Radius * Closed) return true;
        return false;
    }

    public void Add(Vector2 place, float radius)
    {
        fires.RemoveAll(fire => !IsFresh(fire.Time));
        fires.Add((place, radius, timeProvider.UnscaledTime));
    }

    bool IsFresh(float time) => timeProvider.UnscaledTime - time < Seconds;
}
