/*
 * Gives an item entity its EItemType, with an event for listeners.
 */
namespace Tilewake.Entities;

[Item(4)]
[Event("Item", 8, 2)]
public sealed class ItemTypeComponent : IComponent
{
    public EItemType Value;
}
