/*
 * Gives each touch state its own bit, so Begin | End is 5.
 */
namespace Tilewake.World;

[Flags]
public enum ETouchState
{
    Begin = 1, Drag = 2, End = 4, Update = 8,
}
