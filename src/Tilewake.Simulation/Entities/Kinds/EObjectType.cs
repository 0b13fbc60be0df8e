namespace Tilewake.Entities;

/// <summary>The type of everything that is placed in the world. Ranges of numbers tell plants, units and buildings apart.</summary>
public enum EObjectType : ushort
{
    None = 0,

    Bush = 1, Cactus, Palm, Tree, ChristmasTree, Wheat, Straw,

    Chicken = 200, Pig, Sheep, Wolf, Bear, Human, Zombie, AncientCockroach, AcidSlime, FishingBoat, HumanWarrior, HumanArcher,
    HumanHeavyWarrior,

    HumanMainHut = 400, HumanHut, ZombieHouse, Shipyard, HumanLaboratory, HumanBarrack, HumanWarehouse, HumanArcherTower,
    HumanMine, HumanSawmill, HumanQuarry,

    Volcano = 600, FishPlace,

    WoodenPier = 800,

    WoodenWall = 1000,
}
