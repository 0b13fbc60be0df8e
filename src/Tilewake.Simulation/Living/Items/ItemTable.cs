using Tilewake.Frame;

namespace Tilewake.Living;

public sealed record StartItemsVo(EObjectType Type, ItemVo[] Items);

/// <param name="RequirementWeight">How urgent it is for a settlement to get a missing item.</param>
/// <param name="CollectorWeight">By how much each worker who collects the item already makes it less urgent.</param>
public sealed record ResourceCollectWeight(EItemType ItemType, float RequirementWeight, float CollectorWeight);

public interface IStartItemsDatabase
{
    /// <summary>The items that a new unit or plant starts with.</summary>
    ItemVo[] GetItems(EObjectType type);

    /// <summary>How many items of one type are among them.</summary>
    ItemVo GetItemWithType(EObjectType type, EItemType itemType);
}

public interface IItemsCollectWeightDatabase
{
    ResourceCollectWeight GetWeight(EItemType type);
}

public sealed record ItemTable(StartItemsVo[] StartItems, ResourceCollectWeight[] CollectWeights)
    : IStartItemsDatabase, IItemsCollectWeightDatabase, ITable
{
    readonly Dictionary<EObjectType, ItemVo[]> byType = StartItems.ToDictionary(s => s.Type, s => s.Items);

    public ItemVo[] GetItems(EObjectType type) => byType.GetValueOrDefault(type, []);

    public ItemVo GetItemWithType(EObjectType type, EItemType itemType) =>
        new(itemType, Array.Find(GetItems(type), item => item.type == itemType).amount);

    public ResourceCollectWeight GetWeight(EItemType type) => Array.Find(CollectWeights, w => w.ItemType == type)
        ?? throw new KeyNotFoundException($"[ItemsCollectWeightDatabase] No weight for item {type}");

    public void Check(TableCheck check)
    {
        check.Rows(CollectWeights, weight => weight.ItemType, Enum.GetValues<EItemType>().Skip(1), isOrdered: false);
        foreach (var plant in check.Objects.GetPlants())
            check.That(GetItems(plant).Length > 0, "startItems", $"there is no row for {plant}, so nobody gets anything from it: add one");
        var units = check.Other<UnitTable>()?.Units ?? [];
        foreach (var unit in units.Where(unit =>
            unit.UnitType == EUnitType.Animal || units.Any(hunter => hunter.Consumes.Contains(unit.Type))))
            check.That(GetItemWithType(unit.Type, EItemType.Meat).amount > 0, "startItems",
                $"{unit.Type} has no Meat, so nobody gets anything from hunting it: add a row like that of Sheep");
    }
}
