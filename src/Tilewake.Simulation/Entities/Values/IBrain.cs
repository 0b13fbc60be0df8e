using Loom.Trees;
using R3;

namespace Tilewake.Entities;

/// <summary>One thing a brain can do; the same object serves all brains.</summary>
[Family(typeof(EActionType))]
public interface IAction
{
    EActionType Type { get; }

    /// <summary>Seconds between two looks at how worthwhile it is.</summary>
    float Cooldown { get; }

    float GetWeight(GameEntity entity);
    bool Begin(GameEntity entity);
    ETaskStatus Execute(GameEntity entity);
    bool End(GameEntity entity);
}

/// <summary>An action as one brain holds it.</summary>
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

    /// <summary>Counts: the brain works again when it was released as often as it was stopped.</summary>
    void SetStop(bool isStopped);

    bool IsCurrentAction(EActionType type);
    IWork AddWork(IAction action);
    void Execute();
    void RemoveWork(EActionType type);
    void RemoveAllWorks();
}
