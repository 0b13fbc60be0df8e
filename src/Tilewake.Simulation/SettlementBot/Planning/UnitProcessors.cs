using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Plans the birth and the training of settlers.</summary>
public sealed class UnitProduceSettlementBotProcessor(IAvailableUnitManager available, ISettlementUnitProfessionCache units,
    IUnitBehaviourParametersDatabase behaviours, ISettlementBuildingGroupCache buildings, IUnitProducingBuildingDatabase producing,
    IUnitPricesDatabase prices, ISettlementSpawnService spawning) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        var current = BehaviourOf(home.uid.Value);
        foreach (var building in buildings.GetBuildingsGroup(home.uid.Value, EBuildingGroup.UnitProduce))
        {
            if (!building.IsProgressComplete()) continue;
            foreach (var (type, level) in producing.GetBuilding(building.objectType.Value, building.level.Index))
            {
                if (!available.IsUnitAvailable(type, level) || spawning.GetExit(building, type) is null) continue;
                var price = prices.GetPrice(type, level);
                var pupil = FindPupil(home.uid.Value, price);
                if (!IsWanted(home, context.HasFamine, price, pupil)) continue;
                float weight = BehaviourUtils.CalculateProfitability(context.Behaviour, current, behaviours.GetBehaviour(type).Parameters);
                plannedActions.Add(pupil is null ? new UnitCreatePlannedAction(building.uid.Value, type, level) { Weight = weight }
                    : new UnitUpgradePlannedAction(building.uid.Value, pupil.uid.Value, type, level) { Weight = weight });
            }
        }
    }

    BehaviourParameters BehaviourOf(Uid settlement)
    {
        var current = BehaviourParameters.One;
        foreach (var unit in units.GetSettlementUnits(settlement))
        {
            var row = behaviours.GetBehaviour(unit.objectType.Value);
            current += row.Parameters * row.CountCoeff;
        }
        return current.Normalized;
    }

    GameEntity? FindPupil(Uid settlement, UnitLevelPrice price)
    {
        if (price.RequiredUnits.Length == 0) return null;
        foreach (var unit in units.GetSettlementUnits(settlement))
            if (UnitManager.IsFree(unit) && price.RequiredUnits.Contains(new(unit.objectType.Value, unit.level.Index))) return unit;
        return null;
    }

    bool IsWanted(SettlementEntity home, bool hasFamine, UnitLevelPrice price, GameEntity? pupil)
    {
        if (pupil is null && (price.FromUnitOnly || hasFamine && price.CostsFood || home.maxPopulation.Value <= home.population.Value)) return false;
        // Training to a higher level of the same type does not add to the number of that type
        return pupil?.objectType.Value == price.Type || price.Share >= 1
            || units.GetSettlementUnitsCount(home.uid.Value).Get(price.Type) < price.Share * home.population.Value;
    }
}

/// <summary>Plans one tile of garden bed for each settler, and planting where a bed has free tiles.</summary>
public sealed class FarmingProduceBotProcessor(IGardenBedSettlementService beds) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        int count = beds.GetCount(home), population = home.population.Value;
        float dug = (float)count / population;
        for (int i = count; i < population; i++)
            if (beds.TryGetPosition(home, out var tile)) plannedActions.Add(new GardenBedBuildingPlannedAction(tile) { Weight = dug });
            // There is no soil around the houses: to search again for each settler would take long
            else if (home.gardenBed.Value.Count == 0) break;

        using var bare = ListPool<GardenBedArea>.Instance.Obtain();
        beds.GetNotPlantedGardenBeds(home, bare.List);
        foreach (var bed in bare.List)
        {
            float free = (float)beds.GetMapEntitiesAvailableToPlantingCount(bed) / bed.Zone.Points;
            plannedActions.Add(new PlantPlannedAction(EObjectType.Wheat, bed) { Weight = 1 - free });
        }
    }
}

/// <summary>Reserves food and plans meals for hungry settlers, the hungriest first.</summary>
public sealed class FoodBufferBotProcessor(ISettlementUnitProfessionCache units) : APlanningSettlementBotProcessor(frequency: 120)
{
    const int FOOD_PER_UNIT = 10;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // Fishing boats cannot come to the settlement to eat: their crews eat at sea
        int eaters = units.GetPeopleCount(home.uid.Value);
        var need = new ItemVo(EItemType.Wheat, eaters * FOOD_PER_UNIT);
        using var hungry = ListPool<GameEntity>.Instance.Obtain();
        // Only hungry units: others would hold the plan without eating, and could do no other work
        foreach (var unit in units.GetSettlementUnits(home.uid.Value))
            if (unit is { hasMaxHunger: true, isDead: false, objectType.Value: not EObjectType.FishingBoat }
                && unit.GetHungryValue() >= ConstantValues.Unit.HUNGER_THRESHOLD * unit.maxHunger.Value) hungry.List.Add(unit);
        hungry.List.Sort(static (a, b) => a.hunger.Value.CompareTo(b.hunger.Value));
        // When hardly any workers are left, the next child gets food first: otherwise the soldiers would eat all that the workers bring
        bool isDyingOut = 3 * units.GetSettlementUnitsCount(home.uid.Value, EUnitProfessionType.Worker) <= eaters;
        context.HasFamine = !isDyingOut && hungry.List.Count > 0 && hungry.List[0].hunger.Value < 1;
        if (isDyingOut)
        {
            context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems);
            context.RefillRequired();
        }
        context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems, need);
        context.RefillRequired();
        int food = context.FoodReserve.GetReservedCount(EItemType.Wheat);
        foreach (var unit in hungry.List)
        {
            if (food <= 0) return;
            int share = Math.Min(food, unit.GetHungryValue());
            plannedActions.Add(new UnitEatPlannedAction(unit.uid.Value, share) { Weight = (float)share / unit.maxHunger.Value });
            food -= share;
        }
    }
}
