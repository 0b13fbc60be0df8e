/*
 * Changes health by a fixed value or a difference, and both ways end in Set for entities, which
 * clamps to the entity's maximum. The overloads for a uid log an error and change nothing when
 * there is no such entity.
 */
using Serilog;

namespace Tilewake.Living;

/// <summary>Keeps health between 0 and its maximum.</summary>
public interface IHealthService
{
    void Set(Uid entity, int value);
    void Set(GameEntity entity, int value);

    /// <returns>Whether anything changed.</returns>
    bool Add(Uid entity, int value);
    bool Add(GameEntity entity, int value);
}

public sealed class HealthService(GameContext game) : IHealthService
{
    GameEntity? Find(Uid uid)
    {
        var entity = game.GetEntityWithUid(uid);
        if (entity is null) Log.Error("[HealthService] Incorrect uid {Uid}, entity is null", uid);
        return entity;
    }

    public void Set(Uid entity, int value)
    {
        if (Find(entity) is { } found) Set(found, value);
    }

    public void Set(GameEntity entity, int value)
    {
        value = Math.Clamp(value, 0, entity.maxHealth.Value);
        // Health is replaced only when it differs, so systems that react to it don't run for
        // nothing.
        if (value != entity.health.Value) entity.ReplaceHealth(value);
    }

    public bool Add(Uid entity, int value) => Find(entity) is { } found && Add(found, value);

    public bool Add(GameEntity entity, int value)
    {
        int before = entity.health.Value;
        // Calculated as long, because deadly damage may be close to the limits of int
        Set(entity, (int)Math.Clamp((long)before + value, 0, int.MaxValue));
        // Compares after clamping: 5 added to 10 of 10 gives false.
        return entity.health.Value != before;
    }
}
