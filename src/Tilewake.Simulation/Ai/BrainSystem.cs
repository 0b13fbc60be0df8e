using System.Runtime.InteropServices;
using Serilog;
using Tilewake.Frame;

namespace Tilewake.Ai;

/// <summary>Executes each brain once in four frames: a quarter of them in each frame (time slicing).</summary>
public sealed class BrainSystem(GameContext game) : IExecuteSystem, IResetable
{
    const int STEP = 4, Batch = 32;

    readonly Group<GameEntity> thinking = game.GetGroup(GameMatcher.Brain);
    int shift = -1;

    public void Execute()
    {
        shift = (shift + 1) % STEP;
        // The brains of this frame are listed before the first one is executed. Otherwise a unit that is born or dies meanwhile would
        // change which of them have their turn
        using var turn = ListPool<GameEntity>.Instance.Obtain();
        int i = shift;
        foreach (var entity in thinking)
            if (i++ % STEP == 0) turn.List.Add(entity);
        for (int next = 0; next < turn.List.Count; next += Batch)
        {
            var batch = CollectionsMarshal.AsSpan(turn.List).Slice(next, Math.Min(Batch, turn.List.Count - next));
            foreach (var entity in batch)
                if (CanThink(entity)) entity.brain.Value.ReadAhead();
            foreach (var entity in batch)
                if (CanThink(entity)) Think(entity);
        }
    }

    static bool CanThink(GameEntity entity) => entity is { hasBrain: true, isDestroyed: false, brain.Value.IsStopped: false };

    public void Reset() => shift = -1;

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
