using Loom.Trees;
using R3;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.SettlementBot;

/// <summary>A plan that is being carried out.</summary>
public interface IWorkAction : IDisposable
{
    /// <summary>Counted up from 1 in each settlement.</summary>
    int Id { get; }

    IPlannedAction PlannedAction { get; }
    bool InProgress { get; }
    bool IsComplete { get; }

    /// <summary>Finishes the work if the settlement shouldn't want it any more.</summary>
    void Reconsider();

    /// <summary>Whether it can begin now.</summary>
    bool CanExecute();

    void Execute();
}

/// <param name="price">Goods that are reserved before the work begins, and given back at its end if they were not spent.</param>
public abstract class AWorkAction(IPlannedAction planned, SettlementBotContext context, ItemVo[]? price = null) : IWorkAction
{
    readonly ReserveItemsAction? reserve = price is null ? null : context.AddReserve(price);

    public int Id { get; } = context.GetNextWorkId();
    public IPlannedAction PlannedAction => planned;
    public bool InProgress { get; protected set; }
    public virtual bool IsComplete { get; private set; }

    protected SettlementBotContext Context => context;
    protected Uid Home => context.SettlementEntity.uid.Value;

    /// <summary>How many goods of the price are still lacking, of all kinds together.</summary>
    protected int LackingGoods => reserve?.RequiredCount ?? 0;

    public virtual void Reconsider() { }

    public virtual bool CanExecute() => reserve is not { IsSatisfied: false };

    /// <summary>To be called when the work is done or given up.</summary>
    protected void Finish() => IsComplete = true;

    /// <summary>To be called when the price has been paid, so that it is not given back.</summary>
    protected void PriceIsPaid() => reserve?.Use();

    public abstract void Execute();

    public virtual void Dispose()
    {
        if (reserve is not null) context.RemoveReserve(reserve);
    }
}

public sealed record WorkServices(GameContext Game, IUnitManager Units, IItemsManager Collecting, IActionLibrary Actions,
    IItemService Items, ISettlementSpawnService Spawning, IBuildingUpgradeDatabase Costs, IUnitPricesDatabase Prices,
    ISettlementBuildingService Buildings, IGardenBedSettlementService Beds, ISettlementWalkwayService Roads, IMapEntityHolder Tiles,
    ICooldownService Cooldowns, IMoveService Moving, ISettlementUnitProfessionCache Settlers, ITimeProvider Time);

/// <summary>Gives a unit an action and waits for its end. The work also ends when the unit dies.</summary>
public abstract class AUnitWorkAction(IPlannedAction planned, EActionType action, SettlementBotContext context, WorkServices services,
    ItemVo[]? price = null) : AWorkAction(planned, context, price)
{
    GameEntity? worker;
    IDisposable watches = Disposable.Empty;

    protected WorkServices Services => services;

    /// <summary>Also true when the worker has gone mad or has been given another action, even before he began this one.</summary>
    public override bool IsComplete => base.IsComplete || worker is not null
        && (!(worker.hasAction && worker.action.Value == action) || worker.brain.Value.IsCurrentAction(EActionType.Madness));

    /// <summary>Finds a unit to do the work, and may call it away from what it does.</summary>
    protected virtual GameEntity? CallUnit() => services.Units.GetFreeWorker(Context);

    /// <returns>False when the unit should not get the action.</returns>
    protected virtual bool Prepare(GameEntity unit) => true;

    /// <summary>Sets the data that the action needs, such as its target, each time the action begins or goes on.</summary>
    protected abstract void Begin(GameEntity unit);

    /// <summary>After each step of the action.</summary>
    protected virtual void GoOn() { }

    protected virtual void End(GameEntity unit, ETaskStatus status) => Finish();

    public override void Execute()
    {
        if (CallUnit() is not { } unit || !Prepare(unit)) return;
        services.Collecting.RemoveCollect(Context, unit);
        var work = unit.AddWork(services.Actions.Get(action));
        InProgress = true;
        worker = unit;
        watches = Disposable.Combine(
            work.BeginWork.Subscribe(_ => Begin(unit)),
            work.ExecuteWork.Subscribe(_ => GoOn()),
            work.EndWork.Subscribe(status =>
            {
                End(unit, status);
                // Removed at once: the settlement removes completed work only at its next turn, and until then the unit would begin the
                // action again
                if (IsComplete) worker?.RemoveWorkIfAction(action);
            }),
            unit.OnDeadOrDestroyObservable().Subscribe(_ =>
            {
                worker = null;
                Finish();
            }));
    }

    public override void Dispose()
    {
        watches.Dispose();
        worker?.RemoveWorkIfAction(action);
        worker = null;
        base.Dispose();
    }
}

/// <summary>Work at a building. It doesn't begin when the building no longer exists.</summary>
public abstract class ABuildingWorkAction(ATargetPlannedAction plan, EActionType action, ETaskType task, SettlementBotContext context,
    WorkServices services, ItemVo[]? price = null) : AUnitWorkAction(plan, action, context, services, price)
{
    protected override bool Prepare(GameEntity unit)
    {
        if (Services.Game.GetEntityWithUid(plan.TargetUid) is not null) return true;
        Finish();
        return false;
    }

    protected override void Begin(GameEntity unit) => unit.ReplaceTarget(plan.TargetUid, task, ETargetType.GameEntity);
}

/// <summary>
/// Work for one particular settler. If he is collecting goods, he first brings home what he went out for, unless he is very hungry.
/// </summary>
public abstract class ASettlerWorkAction(IPlannedAction plan, Uid settler, EActionType action, SettlementBotContext context,
    WorkServices services, ItemVo[]? price = null) : AUnitWorkAction(plan, action, context, services, price)
{
    protected override GameEntity? CallUnit()
    {
        var unit = Services.Game.GetEntityWithUid(settler);
        if (unit is { hasAction: true } && Services.Collecting.IsUnitHarvestItem(unit))
        {
            if (UnitManager.IsOnErrand(unit) && 2 * unit.GetHungryValue() < unit.maxHunger.Value) return null;
            Services.Collecting.RemoveCollect(Context, unit);
        }
        if (unit is not null && UnitManager.IsFree(unit)) return UnitManager.IsAtPlant(unit) ? null : unit;
        Finish();
        return null;
    }
}

public interface IWorkManager
{
    /// <returns>False when there is work for an equal plan already.</returns>
    bool CreateWork(SettlementBotContext context, IPlannedAction planned);
}

public sealed class WorkManager(WorkServices services) : IWorkManager
{
    public bool CreateWork(SettlementBotContext context, IPlannedAction planned)
    {
        foreach (var work in context.WorkActions)
            if (work.PlannedAction.Equals(planned)) return false;
        context.WorkActions.Add(planned.CreateWork(context, services));
        return true;
    }
}
