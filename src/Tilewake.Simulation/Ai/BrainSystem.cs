using Serilog;
using Tilewake.Frame;

namespace Tilewake.Ai;

/// <summary>Executes each brain once in four frames: a quarter of them in each frame.</summary>
public sealed class BrainSystem(GameContext game) : IExecuteSystem, IResetable
{
    const int STEP = 4;

    readonly Group<GameEntity> thinking = game.GetGroup(GameMatcher.Brain);
    int seed = -1;

    public void Execute()
    {
        seed = (seed + 1) % STEP;
        using var all = ListPool<GameEntity>.Instance.Obtain();
        thinking.GetEntities(all.List);
        for (int i = (STEP - seed) % STEP; i < all.List.Count; i += STEP)
            if (all.List[i] is { hasBrain: true, isDestroyed: false, brain.Value.IsStopped: false } entity) Think(entity);
    }

    public void Reset() => seed = -1;

    // An exception in one brain must not stop the others
    static void Think(GameEntity entity)
    {
        try
        {
            entity.brain.Value.Execute();
        }
        catch (Exception e)
        {
            Log.Error(e, "[BrainSystem] The brain of {Entity} failed", entity);
        }
    }
}
