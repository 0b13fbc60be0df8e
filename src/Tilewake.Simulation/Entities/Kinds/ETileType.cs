namespace Tilewake.Entities;

/// <summary>
/// What a tile is made of. Rules reckon with the order: a basin and its water, bare ground and its snow or grass are neighbours.
/// </summary>
public enum ETileType : byte
{
    GroundDeepOcean, DeepOcean, GroundOcean, Ocean, GroundShallowWater, ShallowWater, Ice, Acid, Road, Sand, SnowSand, GroundPlain,
    SnowGroundPlain, Plain, GroundForest, SnowGroundForest, Forest, GardenBed, RedLava, OrangeLava, YellowLava, Hill, SnowHill, Rock,
    SnowRock,
}
