using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <param name="CountCoeff">
/// How strongly each building of this type counts when all buildings of a settlement are summed up, to see how warlike, collecting and
/// trading it is.
/// </param>
public sealed record BuildingBehaviourVo(EObjectType Type, float CountCoeff, BehaviourParameters Parameters);

/// <param name="CountCoeff">
/// How strongly each unit of this type counts when all units of a settlement are summed up, to see how warlike, collecting and trading
/// it is.
/// </param>
public sealed record UnitBehaviourVo(EObjectType Type, float CountCoeff, BehaviourParameters Parameters);

public readonly record struct RequiredUnit(EObjectType UnitType, int Level);

/// <param name="RequiredUnits">The units that can be trained to become this one.</param>
/// <param name="FromUnitOnly">True when this unit can only be trained, not born.</param>
/// <param name="Share">The largest share of the population that units of this type may have, from 0 to 1.</param>
/// <param name="Seconds">How long the building waits after a birth before the next one.</param>
public sealed record UnitLevelPrice(EObjectType Type, int Level, ItemVo[] Price, RequiredUnit[] RequiredUnits, bool FromUnitOnly = false,
    float Share = 1, float Seconds = 0)
{
    public bool CostsFood => Array.Exists(Price, item => item.type == EItemType.Wheat);
}

/// <summary>A building or unit that settlements know from the start, up to this level.</summary>
public sealed record KnownVo(EObjectType Type, int Level);

/// <param name="SettlersEach">
/// A settlement may have one building of this type for so many settlers, and one in any case. It may have twice as many if they make goods
/// that its settlers no longer find on the map.
/// </param>
/// <param name="Most">Upper limit per settlement.</param>
/// <param name="After">The building that must be finished first.</param>
/// <param name="More">
/// How many more than <paramref name="Most"/> there may be while the settlement is full, see <see cref="GrowthVo.IsFull"/>.
/// </param>
public sealed record BuildingNeedVo(EObjectType Type, int SettlersEach = 1000, int Most = 1000,
    EObjectType After = EObjectType.HumanMainHut, int More = 0);

/// <summary>The rules of war. A settlement is as strong as all its soldiers together, see <see cref="RaidOrders.GetStrength"/>.</summary>
/// <param name="Party">A settlement begins a raid only if at least so many of its warriors are free.</param>
/// <param name="Peace">
/// For so many seconds after its founding and after each raid in which it took part, on either side, a settlement neither raids nor is
/// raided, and its people and those of its neighbours leave each other alone.
/// </param>
/// <param name="Pause">
/// If a settlement decides against a raid, it considers this enemy again after so many seconds, or later if the enemy is stronger.
/// </param>
/// <param name="Match">
/// Without a raid, soldiers of two settlements leave each other alone if one has less than this share of the other's strength.
/// </param>
/// <param name="Weak">A settlement is weak if it has less than this share of the attacker's strength.</param>
/// <param name="Young">
/// For so many seconds after its founding a settlement is a newcomer. Meanwhile it and older settlements count as weak to each other,
/// however strong they are.
/// </param>
/// <param name="Together">
/// Settlements that were founded at most so many seconds apart have grown together. So they fight as equals, also while they are newcomers.
/// </param>
/// <param name="AgainstWeak">
/// A raid on a weak settlement has at most this share of its strength, so that it can survive. But at least one raider sets out, and
/// nothing limits a raid on a settlement whose people have all died.
/// </param>
public sealed record RaidVo(int Party, float Peace, float Pause = 2, float Match = 0, float Weak = 0, float Young = 0, float Together = 0,
    float AgainstWeak = 0);

/// <param name="Full">
/// A settlement is full when it has this share of the people for whom its houses have room. Then it makes more room.
/// </param>
/// <param name="BeyondFields">So many more people than tiles of garden bed may live in a settlement, however little food it has.</param>
/// <param name="Food">With so much food for each of its people in store, a settlement can feed another child.</param>
/// <param name="Seconds">
/// If the store has held that much food for so many seconds, and nobody was born meanwhile, the fields bring more than all people eat.
/// </param>
/// <param name="EachTile">So many people may live on each tile of garden bed if the fields bring more than they eat.</param>
public sealed record GrowthVo(float Full, int BeyondFields, int Food, float Seconds, float EachTile)
{
    public bool IsFull(SettlementEntity home) => home.population.Value >= Full * home.maxPopulation.Value;
}

public interface IGrowthDatabase
{
    GrowthVo Growth { get; }
}

public interface IRaidDatabase
{
    RaidVo Raids { get; }
}

public interface IBuildingBehaviourParametersDatabase
{
    BuildingBehaviourVo GetBehaviour(EObjectType type);
}

public interface IUnitBehaviourParametersDatabase
{
    UnitBehaviourVo GetBehaviour(EObjectType type);
}

public interface IUnitPricesDatabase
{
    UnitLevelPrice GetPrice(EObjectType type, int level);
}

public interface IKnownObjectsDatabase
{
    KnownVo[] Known { get; }
}

public interface IBuildingNeedsDatabase
{
    /// <returns>Null for buildings that settlements do not plan by themselves.</returns>
    BuildingNeedVo? GetNeed(EObjectType type);
}

public sealed record SettlementBotTable(KnownVo[] Known, BuildingNeedVo[] Needs, GrowthVo Growth, RaidVo Raids,
    BuildingBehaviourVo[] BuildingBehaviours, UnitBehaviourVo[] UnitBehaviours, UnitLevelPrice[] Prices)
    : IGrowthDatabase, IRaidDatabase, IBuildingBehaviourParametersDatabase, IUnitBehaviourParametersDatabase, IUnitPricesDatabase,
      IKnownObjectsDatabase, IBuildingNeedsDatabase, ITable
{
    readonly Dictionary<EObjectType, BuildingNeedVo> needByType = Needs.ToDictionary(n => n.Type);
    readonly Dictionary<EObjectType, BuildingBehaviourVo> buildingByType = BuildingBehaviours.ToDictionary(b => b.Type);
    readonly Dictionary<EObjectType, UnitBehaviourVo> unitByType = UnitBehaviours.ToDictionary(u => u.Type);
    readonly Dictionary<(EObjectType, int), UnitLevelPrice> priceByLevel = Prices.ToDictionary(p => (p.Type, p.Level));

    public BuildingNeedVo? GetNeed(EObjectType type) => needByType.GetValueOrDefault(type);
    public BuildingBehaviourVo GetBehaviour(EObjectType type) => buildingByType[type];
    UnitBehaviourVo IUnitBehaviourParametersDatabase.GetBehaviour(EObjectType type) => unitByType[type];
    public UnitLevelPrice GetPrice(EObjectType type, int level) => priceByLevel.GetValueOrDefault((type, level))
        ?? throw new KeyNotFoundException($"[UnitPricesDatabase] No unit price for {type}");

    public void Check(TableCheck check)
    {
        var types = Known.Select(k => k.Type).Concat(Needs.Select(n => n.Type)).Concat(Prices.Select(p => p.Type));
        foreach (var type in types.Distinct())
            check.That(buildingByType.ContainsKey(type) || unitByType.ContainsKey(type),
                type.IsBuilding() ? "buildingBehaviours" : "unitBehaviours", $"there is no row for {type}: add one");
        var buildings = check.Other<BuildingTable>();
        foreach (var price in Prices)
            check.That(buildings?.FindBuilding(price.Type, price.Level).BuildingType != EObjectType.None, "prices",
                $"no building trains {price.Type} of level {price.Level}: add it to the units of one in assets/tables/buildings.json");
        foreach (var building in buildings?.Buildings ?? [])
        {
            check.That(building.Race == ERaceType.None || needByType.ContainsKey(building.Type), "needs",
                $"there is no row for {building.Type}, so no village builds it: add one");
            check.That(
                !building.IsUnique || GetNeed(building.Type) is not { } need || need == new BuildingNeedVo(need.Type, After: need.After),
                $"needs: {building.Type}",
                "a settlement has only one, since it isUnique in assets/tables/buildings.json: take out all numbers");
            foreach (var (unit, level) in building.Levels.SelectMany(row => row.Units ?? []))
                check.That(priceByLevel.ContainsKey((unit, level)), "prices",
                    $"{building.Type} trains {unit} of level {level}, which has no price: add a row for it");
        }
    }
}
