namespace Tilewake.Entities;

/// <summary>Keeps up to date what entities see, for those that asked for it.</summary>
public interface IVisionService
{
    void RequestUpdate(GameEntity entity);
    void RemoveRequest(GameEntity entity);

    /// <summary>Lets an observer forget what leaves the map, without waiting for its next look around.</summary>
    void RemoveVisibleEntities(GameEntity observer, List<GameEntity> entities);

    /// <summary>Lets an observer look past something for a while, because there is no way to it.</summary>
    void GiveUp(GameEntity observer, GameEntity entity);

    /// <summary>Serves all requests, also those made meanwhile.</summary>
    void Update();
}
