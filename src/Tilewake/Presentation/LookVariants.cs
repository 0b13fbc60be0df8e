using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>
/// What is decided by random numbers that are always the same for a thing. The values are their seeds: another one changes how a saved
/// world looks.
/// </summary>
public enum EOwnChance : uint
{
    BuildingLook = 0,
    PlantPlace = 5,
    Variant = 7,

    /// <summary>For the ground of a tile, not for a thing on it.</summary>
    Tile = Variant,
    Lane = 11,
    BuilderPlace = 13,
    Flames = 17,
}

public static class LookVariants
{
    /// <summary>Random numbers that are always the same for this thing and this purpose: their seed is a hash of its uid.</summary>
    /// <param name="level">For what is decided anew with each level.</param>
    public static RandomGenerator Chance(this GameEntity thing, EOwnChance purpose, int level = 0) =>
        RandomGenerator.FromIndex((uint)purpose + ((uint)level << 24), (uint)(int)thing.uid.Value);

    /// <summary>
    /// Chooses one of a thing's looks: the one that an older save stored, else one computed from its uid. So pictures never draw from the
    /// random numbers of the simulation.
    /// </summary>
    public static int Variant(this GameEntity entity, int count) => entity.hasSpriteIndex && (uint)entity.spriteIndex.Value < (uint)count
        ? entity.spriteIndex.Value : (int)entity.Chance(EOwnChance.Variant).Next((uint)count);

    /// <summary>
    /// How far beside its place a person is shown, in tiles: always the same. In the simulation people often stand and walk exactly behind
    /// each other.
    /// </summary>
    public static Vector2 Lane(this GameEntity unit)
    {
        if (unit is not { hasUnitType: true, unitType.Value: EUnitType.Humanoid }) return default;
        var random = unit.Chance(EOwnChance.Lane);
        return new Vector2(random.NextInt(-4, 5), random.NextInt(-2, 3)) / IGround.ArtPixels;
    }

    /// <summary>Whether the thing with this uid is mirrored: half of all are, always the same ones.</summary>
    public static bool IsMirrored(this Uid uid) => (int)uid % 2 == 0;

    /// <summary>Half of all plants and buildings are drawn mirrored, but no rocks: their light would come from the east.</summary>
    public static bool IsMirrored(this GameEntity thing) => !thing.isRock && thing.uid.Value.IsMirrored();

    /// <summary>Half of all rocks are shown by pictures that face the other way.</summary>
    public static bool IsTurned(this GameEntity thing) => thing.isRock && thing.uid.Value.IsMirrored();

    /// <summary>A number for the look of a tile, always the same, below 2^20: a hash of its position.</summary>
    public static uint Chance(this Vector2Short tile) =>
        RandomGenerator.FromIndex((uint)EOwnChance.Tile, (uint)(tile.x + tile.y * 65536)).Next(1 << 20);

    /// <summary>Each sprite alone, as the only frame of a particle.</summary>
    public static Sprite[][] Singles(this Sprite[] sprites) => [.. sprites.Select(sprite => new[] { sprite })];
}
