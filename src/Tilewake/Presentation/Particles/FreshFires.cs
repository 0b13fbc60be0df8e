using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Where balls of fire are still hot. More fire on top of them would only flicker, so the next explosions burn beside them.</summary>
public sealed class FreshFires(ITimeProvider timeProvider) : IResetable
{
    readonly List<(Vector2 Place, float Radius, float End)> fires = [];

    public bool Cover(Vector2 point)
    {
        foreach (var fire in fires)
            if (timeProvider.Time < fire.End && Vector2.Distance(fire.Place, point) < fire.Radius) return true;
        return false;
    }

    public void Add(Vector2 place, float radius, float seconds)
    {
        // Removes old fires only when the list is full, since many bombs at once light thousands
        if (fires.Count == fires.Capacity) fires.RemoveAll(fire => timeProvider.Time >= fire.End);
        fires.Add((place, radius, timeProvider.Time + seconds));
    }

    public void Reset() => fires.Clear();
}
