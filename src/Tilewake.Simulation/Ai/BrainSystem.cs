using Serilog;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Ai;

/// <summary>
/// Executes each brain once in four frames: a quarter of them in each frame. Then the animation follows, because a task may have begun
/// while the unit swam or its brain was stopped.
/// </summary>
public sealed class BrainSystem(GameContext game, IAnimationService animations) : IExecuteSystem, IResetable
{
    const int STEP = 4;

    readonly Group<GameEntity> thinking = game.GetGroup(GameMatcher.Brain);
    int seed = -1;

    public void Execute()
    {
        seed = (seed + 1) % STEP;
        // Listed before the first one thinks: who dies or is born meanwhile must not change whose turn it is
        using var turn = ListPool<GameEntity>.Instance.Obtain();
        int i = seed;
        foreach (var entity in thinking)
            if (i++ % STEP == 0) turn.List.Add(entity);
        foreach (var entity in turn.List)
            if (CanThink(entity)) Think(entity);
    }

    public void Reset() => seed = -1;

    static bool CanThink(GameEntity entity) => entity is { hasBrain: true, isDestroyed: false, brain.Value.IsStopped: false };

    // An exception in one brain must not stop the others
    void Think(GameEntity entity)
    {
        try
        {
            entity.brain.Value.Execute();
            if (CanThink(entity)) animations.UpdateAnimation(entity);
        }
        catch (Exception e)
        {
            Log.Error(e, "[BrainSystem] The brain of {Entity} failed", entity);
        }
    }
}
