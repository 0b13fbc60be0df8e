using Loom.Trees;
using R3;
using Serilog;

namespace Tilewake.Ai;

/// <summary>One action in one brain, with its last weight.</summary>
public sealed class Work(IAction action) : IWork
{
    const int Shares = 16;

    // Created only when somebody subscribes
    Subject<Unit>? begin;
    Subject<ETaskStatus>? execute, end;
    ETaskStatus lastStatus;

    public EActionType ActionType => action.Type;
    public bool InProcess { get; private set; }
    public Observable<Unit> BeginWork => begin ??= new();
    public Observable<ETaskStatus> ExecuteWork => execute ??= new();
    public Observable<ETaskStatus> EndWork => end ??= new();

    public float UpdateTime { get; private set; } = -1;
    public float NextUpdateTime { get; private set; }
    public float Weight { get; private set; } = -1;

    public void Update(GameEntity entity, float currentTime)
    {
        UpdateTime = currentTime;
        // The first pause is shorter, by another part for each unit. Otherwise the works of units that were created together would be
        // weighed in the same frames for ever
        NextUpdateTime = currentTime + action.Cooldown * (NextUpdateTime > 0 ? 1 : 1 - entity.creationIndex % Shares / (float)Shares);
        Weight = action.GetWeight(entity);
    }

    public void Begin(GameEntity entity)
    {
        InProcess = true;
        action.Begin(entity);
        begin?.OnNext(Unit.Default);
    }

    /// <summary>If the action throws, this work has failed, but the brain goes on.</summary>
    public ETaskStatus Execute(GameEntity entity)
    {
        try
        {
            lastStatus = action.Execute(entity);
        }
        catch (Exception e)
        {
            Log.Error(e, "[Work] {Entity} failed at {Action}", entity, ActionType);
            lastStatus = ETaskStatus.Failure;
        }
        execute?.OnNext(lastStatus);
        return lastStatus;
    }

    public void End(GameEntity entity)
    {
        InProcess = false;
        action.End(entity);
        end?.OnNext(lastStatus);
    }

    public override string ToString() => $"Action {ActionType}, next update will be {NextUpdateTime}, current weight {Weight}";
}
