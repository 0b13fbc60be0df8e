/*
 * Lists the tools and their categories. Neither enum has a None, so an unset value reads as Down
 * or Unit; whether there is a tool shows in the presence of a ToolComponent, not in its value.
 */
namespace Tilewake.Entities;

public enum EToolType
{
    Down, Up, Pig, Chicken, Sheep, Wolf, Bear, ShallowWater, GroundForest, Rock, Sand, Rain, Bush, Cactus, Palm, Tree, ChristmasTree,
    GroundPlain, Plague, PlantSeeds, Freezing, Heat, Fire, Lightning, Grenade, NapalmBomb, MegaBomb, Human, SelectHuman,
    SelectSettlement, Zombie, ZombieHouse, Axe, Demolition, Sickle, Bucket, Death, Finger, Earthquake, LavaRain, Volcano, Meteorite,
    Healing, Blessing, Cursing, Accelerating, Decelerating, ZombieVirus, Madness, AncientCockroach, AcidRain, AcidSlime, Hill,
    DeepOcean, Ocean, LaserRay,
}

public enum EToolCategory
{
    Unit, Landscape, NaturePhenomena, Destroy,
}
