using Serilog;

namespace Tilewake.Living;

/// <summary>Gives a new entity the components of its kind.</summary>
public interface IConfigureObjectParameters
{
    bool CanConfigure(GameEntity entity);
    void ConfigureEntity(GameEntity entity);
}

public interface IConfigureGameEntity
{
    void Configure(GameEntity entity);
}

/// <summary>Configures each entity with the first strategy that can do it.</summary>
public sealed class ConfigureGameEntity(IEnumerable<IConfigureObjectParameters> strategies) : IConfigureGameEntity
{
    readonly IConfigureObjectParameters[] strategies = [.. strategies];

    public void Configure(GameEntity entity)
    {
        var strategy = Array.Find(strategies, s => s.CanConfigure(entity))
            ?? throw new InvalidOperationException($"[ConfigureGameEntity] Cannot configure entity: {entity}");
        strategy.ConfigureEntity(entity);
    }
}

/// <summary>
/// Configures new entities. An entity that can't be configured is removed: without all its components it would cause exceptions in many
/// systems, in every frame.
/// </summary>
public sealed class ConfigureSystem(GameContext game, IConfigureGameEntity configure)
    : ReactiveSystem<GameEntity>(game, GameMatcher.ObjectType)
{
    protected override bool Filter(GameEntity entity) => entity.hasObjectType && !entity.isDestroyed;

    protected override void Execute(GameEntity entity)
    {
        try { configure.Configure(entity); }
        catch (Exception e)
        {
            Log.Error(e, "[ConfigureSystem] {Entity} could not be configured and is removed", entity);
            entity.isDestroyed = true;
        }
    }
}
