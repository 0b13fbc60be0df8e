namespace Tilewake.Ai;

/// <summary>
/// Trees in assets/minds, found there by these names. The class that uses a constant is the action that runs the tree. Trees whose constant
/// no class uses are only parts of other trees: search for their names in assets/minds.
/// </summary>
public static class TreeNames
{
    public const string
        ATTACK_ENEMY_BUILDING = "Attack enemy building",
        ATTACK_ENEMY_SETTLEMENT = "Attack enemy settlement",
        ATTACK_PREDATOR_IN_RANGE = "Attack predator in range",
        AVOID_ENEMY = "Avoid enemy",
        BUILDING_CONSTRUCTION = "Building construction",
        BUILDING_PRODUCE_RESOURCE = "Building produce resource",
        COCKROACH_EATING = "Cockroach eating",
        CORPSES_EATING = "Corpses eating",
        DELIVER_RESOURCE = "Deliver resource",
        FIND_HERBIVOROUS_GAME_ENTITY_FOOD = "Find herbivorous game entity food",
        FIND_HERBIVOROUS_TILE_FOOD = "Find herbivorous tile food",
        GARDEN_BED_CREATION = "Garden bed creation",
        HARVEST_FOR_SETTLEMENT = "Harvest for settlement",
        HARVEST_STRAW = "Harvest straw",
        HARVEST_TREE = "Harvest tree",
        HARVEST_WHEAT = "Harvest wheat",
        HERBIVOROUS_WANDERING = "Herbivorous wandering",
        MADNESS = "Madness",
        MAKE_WALKWAY = "Make walkway",
        MOVE_TO_END_POINT = "Move to end point",
        MOVE_TO_GAME_ENTITY = "Move to game entity without end point",
        PLACE_FOUNDATION = "Place foundation",
        PLANT_WHEAT = "Plant wheat",
        PREDATOR_EATING_EXTREME = "Predator extreme eating",
        PREDATOR_EATING_NORMAL = "Predator eating normal",
        PREDATOR_HUNTING_EXTREME = "Predator hunting extreme",
        PREDATOR_HUNTING_NORMAL = "Predator hunting normal",
        PROTECT_INHABITANT = "Protect inhabitant",
        PURSUIT_AND_KILL = "Pursuit and kill",
        SELF_DEFENCE = "Self defence",
        SETTLEMENT_EAT = "Settlement eat",
        SETTLEMENT_WANDERING = "Settlement wandering",
        TOWER_DEFENCE = "Tower defence",
        UPGRADE_BUILDING = "Upgrade building",
        ZOMBIE_ATTACK = "Zombie attack";
}
