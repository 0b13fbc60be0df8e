using Tilewake.Frame;

namespace Tilewake.Living;

public sealed record StartItemsVo(EObjectType Type, ItemVo[] Items);

/// <param name="RequirementWeight">How much a village longs for what it needs.</param>
/// <param name="CollectorWeight">How much each who fetches it already takes from that.</param>
public sealed record ResourceCollectWeight(EItemType ItemType, float RequirementWeight, float CollectorWeight);

public interface IStartItemsDatabase
{
    /// <summary>What a new unit or plant has with it.</summary>
    ItemVo[] GetItems(EObjectType type);

    /// <summary>How much of one kind of goods is in that.</summary>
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
        foreach (var animal in check.Other<UnitTable>()?.Units.Where(unit => unit.UnitType == EUnitType.Animal) ?? [])
            check.That(GetItemWithType(animal.Type, EItemType.Meat).amount > 0, "startItems",
                $"{animal.Type} has no Meat, so nobody gets anything from hunting it: add a row like that of Sheep");
    }
}
