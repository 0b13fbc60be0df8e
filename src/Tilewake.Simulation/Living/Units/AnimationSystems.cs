namespace Tilewake.Living;

/// <summary>Shows what a unit does, except while its brain is stopped, as during its fall from the sky.</summary>
public sealed class UnitChangeTaskSystem(GameContext game, IAnimationService animations)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Task)
{
    protected override bool Filter(GameEntity entity) =>
        entity is { isUnit: true, hasTask: true, isDead: false, isDestroyed: false, hasBrain: true }
            && !entity.brain.Value.IsStopped;

    protected override void Execute(GameEntity entity) => animations.UpdateAnimation(entity);
}
