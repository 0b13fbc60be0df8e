/*
 * Carries out planned work on the settlers of a bot's settlement: a new one is bought, a hungry
 * one is sent to eat, or one is trained in a building. Work that costs goods reserves its price on
 * construction, waits until the reserve is satisfied, takes the goods at the last moment and then
 * marks the reserve as used. IsComplete says only that the work is over, since it is also set when
 * the work turns out to be impossible.
 */
using Loom.Trees;
using Tilewake.Living;

namespace Tilewake.SettlementBot;

/// <summary>Pays for a new settler, who comes out of the building.</summary>
public sealed class UnitCreateWorkAction(UnitCreatePlannedAction plan, SettlementBotContext context, WorkServices services)
    : AWorkAction(plan, context)
{
    readonly UnitLevelPrice price = services.Prices.GetPrice(plan.ObjectType, plan.Level);
    /// <summary>
    /// The goods are reserved as soon as the action is constructed, before CanExecute is asked, so
    /// each instance must be disposed to give the reserve back.
    /// </summary>
    readonly ReserveItemsAction reserve = context.AddReserve(services.Prices.GetPrice(plan.ObjectType, plan.Level).Price);

    public override bool CanExecute()
    {
        // The food for a child goes to those who starve
        IsComplete = context.HasFamine && price.CostsFood;
        // With goods lacking or the cooldown running, this returns false but leaves IsComplete
        // false, so the work can be asked again later.
        return !IsComplete && reserve.IsSatisfied && !services.Cooldowns.HasCooldown(plan.TargetUid, ECooldownType.Spawn);
    }

    public override void Execute()
    {
        var home = context.SettlementEntity;
        // The free room may be taken by now
        if (home.population.Value < home.maxPopulation.Value
            && services.Game.GetEntityWithUid(plan.TargetUid) is { hasPosition: true } building
            && services.Spawning.GetExit(building, plan.ObjectType) is not null
            && services.Items.TryRemoveItems(home.uid.Value, price.Price))
        {
            // The payment is the last condition above because it changes the store: a full
            // settlement or a blocked exit costs nothing.
            services.Spawning.Spawn(home, building, plan.ObjectType, plan.Level);
            services.Cooldowns.AddCooldown(plan.TargetUid, ECooldownType.Spawn, price.Seconds);
            reserve.Use();
        }
        // There is one attempt only; the work ends even if nobody was spawned.
        IsComplete = true;
    }

    public override void Dispose() => context.RemoveReserve(reserve);
}

/// <summary>Work for one particular settler. If he is collecting goods, he stops that first.</summary>
public abstract class ASettlerWorkAction(IPlannedAction plan, Uid settler, EActionType action, SettlementBotContext context,
    WorkServices services) : AUnitWorkAction(plan, action, context, services)
{
    protected override GameEntity? GetUnit()
    {
        var unit = Services.Game.GetEntityWithUid(settler);
        // Collecting must stop before IsFree is asked, or a harvesting settler could count as
        // busy.
        if (unit is { hasAction: true } && Services.Collecting.IsUnitHarvestItem(unit)) Services.Collecting.RemoveCollect(Context, unit);
        if (unit is not null && UnitManager.IsFree(unit)) return unit;
        // A settler who is gone or still busy ends the work, as no other may replace him.
        IsComplete = true;
        return null;
    }
}

public sealed class UnitEatWorkAction(UnitEatPlannedAction plan, SettlementBotContext context, WorkServices services)
    : ASettlerWorkAction(plan, plan.UnitUid, EActionType.SettlementEat, context, services)
{
    protected override void Begin(GameEntity unit) => unit.ReplacePlanedHarvest(new(EItemType.Wheat, plan.FoodCount));
}

/// <summary>Sends a settler to a building, from which he comes out as another type or level of unit.</summary>
public sealed class UnitUpgradeWorkAction(UnitUpgradePlannedAction plan, SettlementBotContext context, WorkServices services)
    : ASettlerWorkAction(plan, plan.UnitUid, EActionType.MoveToGameEntity, context, services)
{
    readonly UnitLevelPrice price = services.Prices.GetPrice(plan.ObjectType, plan.Level);
    readonly ReserveItemsAction reserve = context.AddReserve(services.Prices.GetPrice(plan.ObjectType, plan.Level).Price);

    public override bool CanExecute()
    {
        // Without the building or the settler the upgrade can never happen, so it ends instead of
        // waiting for goods.
        IsComplete = Services.Game.GetEntityWithUid(plan.TargetUid) is null || Services.Game.GetEntityWithUid(plan.UnitUid) is null;
        return !IsComplete && reserve.IsSatisfied;
    }

    protected override void Begin(GameEntity unit) => unit.ReplaceTarget(plan.TargetUid, ETaskType.Walking, ETargetType.GameEntity);

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        // Set before the checks, so that a failed walk or a missing payment ends the work too.
        IsComplete = true;
        // The building is looked up again, as it may have vanished during the walk.
        if (status != ETaskStatus.Success || Services.Game.GetEntityWithUid(plan.TargetUid) is not { hasPosition: true } building) return;
        if (!Services.Items.TryRemoveItems(Home, price.Price)) return;
        reserve.Use();
        Services.Spawning.Train(Context.SettlementEntity, building, unit, plan.ObjectType, plan.Level);
    }

    public override void Dispose()
    {
        base.Dispose();
        Context.RemoveReserve(reserve);
    }
}
