namespace Tilewake.Entities;

/// <summary>Tells what entities see. Nothing of it is kept, so what leaves the map is out of sight at once.</summary>
public interface IVisionService
{
    /// <summary>Appends all of a kind that an entity sees now, but not what it has given up.</summary>
    void See(GameEntity observer, EVisibleObjectGroup group, List<GameEntity> seen);

    /// <summary>Lets an entity look around from where it is now.</summary>
    void RequestUpdate(GameEntity entity);
    void RemoveRequest(GameEntity entity);

    /// <summary>Lets an observer look past something for a while, because there is no way to it.</summary>
    void GiveUp(GameEntity observer, GameEntity entity);

    /// <summary>Serves all requests, also those made meanwhile.</summary>
    void Update();
}
