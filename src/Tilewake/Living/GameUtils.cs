namespace Tilewake.Living;

public static class GameUtils
{
    /// <summary>The nearest that passes the filter, strictly within a distance. Only candidates that would be nearer are asked.</summary>
    public static GameEntity? FindClosest(HashSet<GameEntity> entities, Vector2 position, Func<GameEntity, bool> filter, float maxDistance = float.MaxValue)
    {
        GameEntity? closest = null;
        float best = maxDistance * maxDistance;
        foreach (var entity in entities)
        {
            if (!entity.hasMapPosition) continue;
            float distance = Vector2.DistanceSquared(entity.mapPosition.Value, position);
            if (distance < best && filter(entity)) (closest, best) = (entity, distance);
        }
        return closest;
    }
}
