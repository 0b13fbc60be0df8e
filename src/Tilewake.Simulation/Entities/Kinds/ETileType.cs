namespace Tilewake.Entities;

/// <summary>
/// What a tile is made of. The properties of each type stand in its row in assets/tables/terrain.json. Saved worlds hold the numbers, so
/// they never change, and a new type goes to the end.
/// </summary>
public enum ETileType : byte
{
    GroundDeepOcean = 0,
    DeepOcean = 1,
    GroundOcean = 2,
    Ocean = 3,
    GroundShallowWater = 4,
    ShallowWater = 5,
    Ice = 6,
    Acid = 7,
    Road = 8,
    Sand = 9,
    SnowSand = 10,
    GroundPlain = 11,
    SnowGroundPlain = 12,
    Plain = 13,
    GroundForest = 14,
    SnowGroundForest = 15,
    Forest = 16,
    GardenBed = 17,
    RedLava = 18,
    OrangeLava = 19,
    YellowLava = 20,
    Hill = 21,
    SnowHill = 22,
    Rock = 23,
    SnowRock = 24,
}
