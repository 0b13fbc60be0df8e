namespace Tilewake.World;

public interface IDestroyingVisualizeService
{
    /// <summary>Shows the animation of destruction for a building or plant, then destroys it. A second call changes nothing.</summary>
    void Destroy(GameEntity entity);
}
