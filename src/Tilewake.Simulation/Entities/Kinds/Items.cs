/*
 * Lists the types of item, and pairs a type with an amount in a value that compares by content.
 */
namespace Tilewake.Entities;

public enum EItemType
{
    None, Wheat, Wood, Fish, Straw, Stone, IronOre, IronBar, WoodBoards, Berry, Meat, StoneBlock,
}

public readonly record struct ItemVo(EItemType type, int amount)
{
    public override string ToString() => $"type: {type}, amount: {amount}";
}
