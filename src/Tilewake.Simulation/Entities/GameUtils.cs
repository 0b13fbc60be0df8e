namespace Tilewake.Entities;

public static class GameUtils
{
    /// <summary>The entity nearest to the seeker that passes the filter and is nearer than maxDistance.</summary>
    /// <param name="filter">Gets the seeker and a candidate that would be nearer than the last.</param>
    public static GameEntity? FindClosest(List<GameEntity> entities, GameEntity seeker, Func<GameEntity, GameEntity, bool> filter,
        float maxDistance = float.MaxValue)
    {
        GameEntity? closest = null;
        float best = maxDistance * maxDistance;
        foreach (var entity in entities)
        {
            if (!entity.hasMapPosition) continue;
            float distance = Vector2.DistanceSquared(entity.mapPosition.Value, seeker.position.Value);
            if (distance >= best || !filter(seeker, entity)) continue;
            closest = entity;
            best = distance;
        }
        return closest;
    }

    public static GameEntity? FindClosest(IEnumerable<GameEntity> entities, Vector2 position, float maxDistance = float.MaxValue)
    {
        GameEntity? closest = null;
        float best = maxDistance * maxDistance;
        foreach (var entity in entities)
        {
            float distance = Vector2.DistanceSquared(entity.mapPosition.Value, position);
            if (distance >= best) continue;
            closest = entity;
            best = distance;
        }
        return closest;
    }
}
