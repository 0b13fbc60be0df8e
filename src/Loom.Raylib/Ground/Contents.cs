namespace Loom.Raylib.Ground;

/// <summary>
/// What can be seen on a piece of the ground. The shaders have a constant for each, such as HAS_SEA. Where it is false, the compiler leaves
/// out all that only the sea needs (shader variants).
/// </summary>
[Flags]
enum Contents : byte
{
    None = 0,
    Sea = 1,
    Land = 2,
    Borders = 4,                // more than one kind of ground
    Plants = 8,
    Snow = 16,
    Rare = 32,                  // lava, acid, ice and dry beds of the sea
    Mountains = 64,
    Night = 128,                // the sea beyond the rim of the world
    All = 255,
}
