using Loom.Trees;
using R3;

namespace Tilewake.Entities;

/// <summary>One thing that a brain can do. The same object serves all brains (flyweight).</summary>
[Family(typeof(EActionType))]
public interface IAction
{
    EActionType Type { get; }

    /// <summary>Seconds between two calls of GetWeight.</summary>
    float Cooldown { get; }

    float GetWeight(GameEntity entity);
    bool Begin(GameEntity entity);
    ETaskStatus Execute(GameEntity entity);
    bool End(GameEntity entity);
}

/// <summary>One action in one brain. It tells its subscribers when the brain begins, executes and ends the action.</summary>
public interface IWork
{
    EActionType ActionType { get; }
    bool InProcess { get; }
    Observable<Unit> BeginWork { get; }
    Observable<ETaskStatus> ExecuteWork { get; }
    Observable<ETaskStatus> EndWork { get; }
}

public interface IBrain
{
    string WorkName { get; }
    bool IsStopped { get; }

    /// <summary>Counts its calls: the brain works again after as many calls with false as with true.</summary>
    void SetStop(bool isStopped);

    bool IsCurrentAction(EActionType type);

    /// <summary>Whether this is the current action and was begun more than a moment ago.</summary>
    bool IsUnderWay(EActionType type);

    IWork AddWork(IAction action);

    /// <summary>
    /// Reads what <see cref="Execute"/> looks at first (a prefetch). A loop that does this for many brains lets the processor fetch all of
    /// it from the memory at once.
    /// </summary>
    void ReadAhead();

    void Execute();
    void RemoveWork(EActionType type);
    void RemoveAllWorks();
}
