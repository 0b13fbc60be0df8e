using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// How far from its place by the rules a unit is shown: in its own lane, at its work, or beside others in a fight. All ways are in tiles.
/// </summary>
sealed class ShownPlace(Tweens tweens, FightPlaces fightPlaces)
{
    Tween step;

    // Where it was by the rules when it was shown last
    Vector2 lastPosition;

    /// <summary>Where it walks when nothing else decides.</summary>
    public Vector2 Lane { get; private set; }

    /// <summary>Where it is shown now.</summary>
    public Vector2 Aside { get; private set; }

    /// <summary>Where it steps to, or stands already.</summary>
    public Vector2 Goal { get; private set; }

    /// <summary>False for a corpse out of a saved world: it is shown before others can be found on the map.</summary>
    public bool IsFound { get; private set; }

    public void Begin(GameEntity unit)
    {
        Lane = Aside = Goal = unit.Lane();
        lastPosition = unit.position.Value;
        IsFound = !unit.isDead;
    }

    public void Find(GameEntity unit, bool isFlipped)
    {
        Aside = Goal = FindRoom(unit, Lane, isFlipped);
        IsFound = true;
    }

    /// <summary>A free place beside the others.</summary>
    public Vector2 FindRoom(GameEntity unit, Vector2 wanted, bool isFlipped)
    {
        // Who dies with the house that he is in has no place
        if (!unit.hasPosition) return wanted;
        var place = unit.position.Value;
        return fightPlaces.Find(unit, place + Goal, place + wanted, isFlipped) is { } free ? free - place : Goal;
    }

    /// <returns>How far it has gone by the rules since the last call.</returns>
    public Vector2 Follow(GameEntity unit)
    {
        var way = unit.position.Value - lastPosition;
        lastPosition = unit.position.Value;
        return way;
    }

    /// <summary>Whether it can go on as it is shown: not behind a wall, and not in the water if it walks on land.</summary>
    public bool IsOpen(GameEntity unit) => Goal == Lane || fightPlaces.IsOpen(unit, unit.position.Value + Goal);

    /// <param name="moved">Called whenever it has come a little further.</param>
    public Tween StepTo(Vector2 goal, float seconds, Action moved)
    {
        Stop();
        Goal = goal;
        return step = tweens.To(Aside, goal, seconds, now =>
        {
            Aside = now;
            moved();
        }).OnComplete(() => Aside = Goal);
    }

    public void Stop() => step.Kill();
}
