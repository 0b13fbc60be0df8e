namespace Tilewake.Entities;

/// <summary>Finds what entities see. The result is not stored, so what has left the map is no longer seen.</summary>
public interface IVisionService
{
    /// <summary>
    /// Appends all of a kind that an entity sees now, except those that it has given up to reach or that are marked as safe.
    /// </summary>
    void See(GameEntity observer, EVisibleObjectGroup group, List<GameEntity> seen);

    /// <summary>Like <see cref="See"/>, but for everything within a distance in tiles, in view or not.</summary>
    void SeeFar(GameEntity observer, EVisibleObjectGroup group, int distance, List<GameEntity> seen);

    /// <summary>Whether an entity sees one that meets the condition. It stops at the first.</summary>
    /// <param name="condition">Gets the observer and what it sees.</param>
    bool SeesAny(GameEntity observer, EVisibleObjectGroup group, Func<GameEntity, GameEntity, bool> condition);

    /// <summary>Asks for an update of the area that an entity sees, from where it is now.</summary>
    void RequestUpdate(GameEntity entity);
    void RemoveRequest(GameEntity entity);

    /// <summary>Hides an entity from the observer for a while, because the observer cannot reach it.</summary>
    void GiveUp(GameEntity observer, GameEntity entity);

    /// <summary>Handles all requests, also those made meanwhile.</summary>
    void Update();
}
