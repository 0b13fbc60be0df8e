/*
 * Three planners that look at one settlement and add weighted plans, where a lower weight is
 * turned into work sooner. One trains or bears units in finished buildings, one digs and plants
 * garden beds, and one fills the food reserve and shares it out to the hungry. They begin no work
 * themselves; the production processor calls EvaluatePlans when their count of frames is full and
 * makes works from the list.
 */
namespace Tilewake.SettlementBot;

/// <summary>Lets children be born and settlers be trained.</summary>
public sealed class UnitProduceSettlementBotProcessor(IAvailableUnitManager available, ISettlementUnitProfessionCache units,
    IBehaviourParametersDatabase behaviours, ISettlementBuildingGroupCache buildings, IUnitProducingBuildingDatabase producing,
    IUnitPricesDatabase prices) : APlanningSettlementBotProcessor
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
                if (!available.IsUnitAvailable(type, level) || !IsWanted(home, type, level, out var pupil)) continue;
                float weight = behaviours.Weigh(context, current, type);
                // The plan does not claim its pupil here, so two plans of one turn can name the
                // same settler.
                plannedActions.Add(new UnitPlannedAction(building.uid.Value, pupil, type, level) { Weight = weight });
            }
        }
    }

    BehaviourParameters BehaviourOf(Uid settlement)
    {
        // Starts from One and not from nothing, so a settlement without units still has a
        // direction to normalize.
        var current = BehaviourParameters.One;
        foreach (var (type, count) in units.GetSettlementUnitsCount(settlement))
        {
            var row = behaviours.GetBehaviour(type);
            current += row.Parameters * (row.CountCoeff * count);
        }
        return current.Normalized;
    }

    /// <param name="pupilUid">Who is to become it; nobody when it is born.</param>
    bool IsWanted(SettlementEntity home, EObjectType type, int level, out Uid pupilUid)
    {
        var price = prices.GetPrice(type, level);
        var all = units.GetSettlementUnits(home.uid.Value);
        var pupil = all.FirstOrDefault(unit => UnitManager.IsFree(unit)
            && price.RequiredUnits.Contains(new(unit.objectType.Value, unit.level.Index)));
        pupilUid = pupil?.uid.Value ?? Uid.Empty;
        // A birth needs room, so at 20 of 20 settlers it is refused. A pupil only changes its kind
        // and needs no free place.
        if (pupil is null && (price.FromUnitOnly || home.maxPopulation.Value <= home.population.Value)) return false;
        // Who only gets better makes them no more
        if (pupil?.objectType.Value == type || price.Share >= 1) return true;
        // With a share of 0.25 and 10 settlers the limit is 2.5: having two of the type one more
        // is wanted, having three none.
        return all.Count(unit => unit.objectType.Value == type) < price.Share * home.population.Value;
    }
}

/// <summary>Digs a bed for every settler and plants what lies bare.</summary>
public sealed class FarmingProduceBotProcessor(IGardenBedSettlementService beds) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        int count = beds.GetCount(home), population = home.population.Value;
        // Six beds for eight settlers give two plans of weight 0.75 each. The division is in
        // floats, so a population of zero does not throw, and the loop below adds nothing then.
        float dug = (float)count / population;
        for (int i = count; i < population; i++)
            if (beds.TryGetPosition(home, out var tile)) plannedActions.Add(new GardenBedBuildingPlannedAction(tile) { Weight = dug });

        using var bare = ListPool<GardenBedArea>.Instance.Obtain();
        beds.GetNotPlantedGardenBeds(home, bare.List);
        foreach (var bed in bare.List)
        {
            // A wholly bare bed weighs 0 and comes first; with 3 of 9 points free it weighs about
            // 0.67.
            float free = (float)beds.GetMapEntitiesAvailableToPlantingCount(bed) / bed.Zone.Points;
            plannedActions.Add(new PlantPlannedAction(EObjectType.Wheat, bed) { Weight = 1 - free });
        }
    }
}

/// <summary>Keeps a store of food and calls the hungry to table.</summary>
public sealed class FoodBufferBotProcessor(ISettlementUnitProfessionCache units) : APlanningSettlementBotProcessor(frequency: 120)
{
    const int FOOD_PER_UNIT = 10;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // The old reserve goes back before the new one is taken, so it counts as available again.
        // Seven settlers ask for 70; with 50 at hand 50 are reserved, and 20 stay required for the
        // gatherers to see.
        context.FoodReserve.UpdateRequired(context.AvailableItems, new ItemVo(EItemType.Wheat, home.population.Value * FOOD_PER_UNIT));
        int food = context.FoodReserve.GetReservedCount(EItemType.Wheat);
        foreach (var unit in units.GetSettlementUnits(home.uid.Value))
        {
            if (food <= 0) return;
            // Who is not hungry yet would keep the plan in mind and do nothing else
            // Boats cannot come to table; their crews eat at sea
            if (unit is not { hasMaxHunger: true, isDead: false, objectType.Value: not EObjectType.FishingBoat }
                || unit.GetHungryValue() < ConstantValues.Unit.HUNGER_THRESHOLD * unit.maxHunger.Value) continue;
            // The plans together never promise more than the reserve holds: from 12 food, two
            // settlers who need 8 and 9 get 8 and 4, and the next one ends the loop.
            int share = Math.Min(food, unit.GetHungryValue());
            plannedActions.Add(new UnitEatPlannedAction(unit.uid.Value, share) { Weight = (float)share / unit.maxHunger.Value });
            food -= share;
        }
    }
}
