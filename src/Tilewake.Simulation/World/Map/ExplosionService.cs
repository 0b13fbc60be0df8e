using Tilewake.Frame;

namespace Tilewake.World;

public interface IExplosionService
{
    /// <summary>
    /// Calls the processors for every tile and object in a circle with the power that reaches it: 1 in the middle, 0 at the rim.
    /// </summary>
    void Explode(Vector2Short center, int radius, Action<MapEntity, float> tileProcessor, Action<GameEntity, float> objectProcessor);
    void Explode(ExplosionData data);
}

/// <param name="OnExplosion">Runs once, after all tiles and objects.</param>
public readonly record struct ExplosionData(Vector2Short Position, int Radius, Action<MapEntity, float> TileProcessor,
    Action<GameEntity, float> ObjectProcessor, Action? OnExplosion);

public sealed class ExplosionService(IMapEntityHolder tiles, IObjectsOnMapService objects)
    : IExplosionService, IRequestable<ExplosionData>, IResetable
{
    readonly Queue<ExplosionData> requests = new();

    public void Explode(Vector2Short center, int radius, Action<MapEntity, float> tileProcessor, Action<GameEntity, float> objectProcessor)
    {
        for (int x = center.x - radius; x <= center.x + radius; x++)
            for (int y = center.y - radius; y <= center.y + radius; y++)
            {
                var position = new Vector2Short(x, y);
                float power = radius == 0 ? 1 : 1 - (float)(position - center).sqrMagnitude / (radius * radius);
                if (power < 0 || tiles.GetEntityOrEmpty(position) is not { IsEmpty: false } tile) continue;
                tileProcessor(tile, power);
                // Copied, since objects may vanish or move on the way
                using var here = ListPool<GameEntity>.Instance.Obtain();
                objects.Get(position, here.List);
                foreach (var entity in here.List) objectProcessor(entity, power);
            }
    }

    public void Explode(ExplosionData data)
    {
        Explode(data.Position, data.Radius, data.TileProcessor, data.ObjectProcessor);
        data.OnExplosion?.Invoke();
    }

    public void AddRequest(ExplosionData data) => requests.Enqueue(data);

    // Each request leaves the queue before it runs: one that throws must not run again in the next frame
    public void ExecuteRequests()
    {
        while (requests.TryDequeue(out var data)) Explode(data);
    }

    public void Reset() => requests.Clear();
}

public sealed class ExplosionRequestsSystem(ExplosionService service) : ARequestExecuteSystem<ExplosionService>(service);
