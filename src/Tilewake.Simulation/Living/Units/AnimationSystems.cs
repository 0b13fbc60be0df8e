namespace Tilewake.Living;

/// <summary>Shows what a unit does, except while its brain is stopped, as during its fall from the sky.</summary>
public sealed class UnitChangeTaskSystem(GameContext game, IAnimationService animations) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Task);
    protected override bool Filter(GameEntity entity) =>
        entity is { isUnit: true, hasTask: true, isDead: false, isDestroyed: false, hasBrain: true }
            && !entity.brain.Value.IsStopped;

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) animations.UpdateAnimation(entity);
    }
}
