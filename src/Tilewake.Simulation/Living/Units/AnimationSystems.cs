using Tilewake.Frame;

namespace Tilewake.Living;

public sealed class UnitChangeTaskSystem(GameContext game, IAnimationService animations) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Task);
    protected override bool Filter(GameEntity entity) =>
        entity is { isSwimming: false, isUnit: true, hasTask: true, isDead: false, isDestroyed: false, hasBrain: true }
            && !entity.brain.Value.IsStopped;

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) animations.UpdateAnimation(entity);
    }
}

/// <summary>
/// Updates the animation of units that began or stopped moving. A new task is shown at once by <see cref="UnitChangeTaskSystem"/>, so each unit
/// has its turn only every fourth frame.
/// </summary>
public sealed class UpdateMovingAnimationSystem(GameContext game, IAnimationService animations) : IExecuteSystem, IResetable
{
    const int Turns = 4;

    readonly Group<GameEntity> moving = game.GetGroup(GameMatcher.AllOf(GameMatcher.Path, GameMatcher.Unit).NoneOf(GameMatcher.Dead));

    int turn;

    public void Execute()
    {
        turn = (turn + 1) % Turns;
        int i = turn;
        foreach (var entity in moving)
            if (i++ % Turns == 0 && entity.hasBrain && !entity.brain.Value.IsStopped) animations.UpdateAnimation(entity);
    }

    public void Reset() => turn = 0;
}
