/*
 * Gives each touch state its own bit, so they combine: Begin with End is 5.
 */
namespace Tilewake.Entities;

[Flags]
public enum ETouchState
{
    Begin = 1, Drag = 2, End = 4, Update = 8,
}
