/*
 * Lists directions, kinds and sprite packs of units; unset values read as Down, Animal and
 * Standard.
 */
namespace Tilewake.Entities;

public enum ELookDirection : byte
{
    Down, Up, Right, Left,
}

public enum EUnitType
{
    Animal, Humanoid, Undead, Insect, MagicBeast,
}

public enum ESpritePackType
{
    Standard, Transfer,
}
