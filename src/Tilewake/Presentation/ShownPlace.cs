using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// How far from its position in the simulation a unit is shown: in its own lane, at its work, or beside others in a fight. In tiles.
/// </summary>
sealed class ShownPlace(Tweens tweens, FightPlaces fightPlaces)
{
    Tween step;

    // Its position in the simulation when it was shown last
    Vector2 lastPosition;

    /// <summary>Where the unit is shown when it neither works nor fights. Each person has a lane of his own.</summary>
    public Vector2 Lane { get; private set; }

    /// <summary>Where the unit is shown now.</summary>
    public Vector2 Aside { get; private set; }

    /// <summary>Where the unit steps to, or stands already.</summary>
    public Vector2 Goal { get; private set; }

    /// <summary>
    /// False for a unit that was dead when its world was loaded, until <see cref="Find"/> moves it beside the others: they were not yet on
    /// the map when it was first shown.
    /// </summary>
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

    /// <summary>The free place beside other units that is nearest to the wanted one.</summary>
    public Vector2 FindRoom(GameEntity unit, Vector2 wanted, bool isFlipped)
    {
        // A unit that dies inside a destroyed house has no position
        if (!unit.hasPosition) return wanted;
        var place = unit.position.Value;
        return fightPlaces.Find(unit, place + Goal, place + wanted, isFlipped) is { } free ? free - place : Goal;
    }

    /// <returns>How far the unit has gone in the simulation since the last call.</returns>
    public Vector2 Follow(GameEntity unit)
    {
        var way = unit.position.Value - lastPosition;
        lastPosition = unit.position.Value;
        return way;
    }

    /// <summary>Whether the unit can still be shown at its goal: not behind a wall, and not in the water if it walks on land.</summary>
    public bool IsOpen(GameEntity unit) => Goal == Lane || fightPlaces.IsOpen(unit, unit.position.Value + Goal);

    /// <param name="moved">Called whenever the unit has come a little further.</param>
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
