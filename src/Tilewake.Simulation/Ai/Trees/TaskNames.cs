/*
 * Holds the words that the tree files and the code must agree on. BehaviourTreesDatabase takes a
 * line without its comment and outer spaces as the name, BehaviourTreeFactory looks for a tree
 * called so, and only then asks TaskBuildersLibrary for a branch or leaf. The comparison is exact,
 * so a changed constant needs the same change in assets/minds. Capitals count, too: "Make walkway"
 * in TreeNames is a tree, while "make walkway" here is a single task. A tree written in small
 * letters would take the place of that task wherever a file names it.
 */
namespace Tilewake.Ai;

/// <summary>Words for branches that hold several tasks (composites).</summary>
public static class CollectionTaskNames
{
    /// <summary>
    /// TaskBuildersLibrary pairs each word with a builder call and allows 1 to 32 children. A new
    /// word needs an entry there, or the factory throws "No task builder". For example, "sequence"
    /// with two spaces before it has depth 1 and is the top task of the tree whose name stands
    /// above it. "has target condition" and "remove target" with four spaces each have depth 2 and
    /// become its children. The factory then opens the sequence, adds both leaves in the order of
    /// their lines and closes it.
    /// </summary>
    public const string
        SEQUENCE = "sequence",
        SEQUENCE_REPEATER = "sequence repeater",
        SELECTOR = "selector",
        SELECTOR_REPEATER = "selector repeater",
        PARALLEL = "parallel";
}

/// <summary>Words for branches that hold one task.</summary>
public static class DecoratorTaskNames
{
    /// <summary>
    /// Exactly one child must stand under such a word: with none, or with two (2 &gt; 1), the
    /// factory throws "Wrong connections for task". To apply one to several tasks, put a composite
    /// between them, such as "inverter" with two spaces, "sequence" with four and the tasks with
    /// six. The name of another tree will do as the child, too, because it counts as one task
    /// however much that tree holds. Only the outer spaces of a line are trimmed, so "return
    /// success" with two spaces in the middle isn't found.
    /// </summary>
    public const string
        INVERTER = "inverter",
        RETURN_SUCCESS = "return success",
        RETURN_FAILURE = "return failure",
        REPEAT_FOREVER = "repeat forever",
        REPEAT_UNTIL_SUCCESS = "repeat until success",
        REPEAT_UNTIL_FAILURE = "repeat until failure";
}

/// <summary>
/// Names of the leaves, what a unit does or checks, as the trees in assets/minds use them. The class that uses a constant is the task.
/// Not every task is in a tree today.
/// </summary>
public static class TaskNames
{
    // Targets, tasks, pauses
    public const string
        HAS_TARGET_CONDITION = "has target condition",
        GAME_ENTITY_TARGET_IS_EXIST_CONDITION = "game entity target is exist condition",
        IS_TARGET_TYPE_ATTACKING = "is target type attacking condition",
        TARGET_IS_DEAD_CONDITION = "target is dead condition",
        TARGET_IN_ATTACK_DISTANCE = "target in attack distance",
        REMOVE_TARGET = "remove target",
        GIVE_UP_TARGET = "give up target",
        ASSIGN_CLOSEST_ENEMY_AS_TARGET = "assign closest enemy as target",
        ASSIGN_TARGET_TO_CLEAR_FOR_PLANNED_BUILDING = "assign target to clear for planned building",
        TARGET_ANY_UNIT_IN_RANGE = "target any unit in range",
        APPLY_TARGET_TASK = "apply target task",
        TASK_TYPE_IS_ATTACK_CONDITION = "task type attack condition",
        TASK_TYPE_IS_CONSTRUCT_CONDITION = "task type construct condition",
        TASK_TYPE_IS_UPGRADE_CONDITION = "task type upgrade condition",
        TASK_TYPE_IS_PLACE_FOUNDATION_CONDITION = "task type place foundation condition",
        TASK_TYPE_IS_HARVEST_CONDITION = "task type harvest condition",
        TASK_TYPE_IS_WALK_CONDITION = "task type walk condition",
        TASK_TYPE_IS_NONE_CONDITION = "task type none condition",
        TASK_TYPE_IS_WALKWAY_MAKE_CONDITION = "task type walkway make condition",
        TASK_TYPE_IS_GARDEN_BED_MAKE_CONDITION = "task type garden bed make condition",
        IDLE = "idle",
        HARVEST_COOLDOWN = "harvest cooldown",
        PLACE_FOUNDATION_COOLDOWN = "place foundation cooldown",
        HAS_PURSUIT_COOLDOWN_CONDITION = "has pursuit cooldown condition",
        ADD_PURSUIT_COOLDOWN = "add pursuit cooldown",
        REPLACE_TILE_EATING_COOLDOWN = "replace tile eating cooldown",
        REPLACE_WHEAT_PLANTING_COOLDOWN = "replace wheat planting cooldown",
        REPLACE_WALKWAY_MAKING_COOLDOWN = "replace walkway making cooldown",
        REPLACE_GARDEN_BED_MAKING_COOLDOWN = "replace garden bed making cooldown",
        REPLACE_CORPSE_EATING_COOLDOWN = "replace corpse eating cooldown";

    // Food and harvest
    public const string
        FIND_ANY_ANIMAL_FOOD = "find any animal food",
        FIND_PREDATOR_FOOD = "find predator food",
        FIND_FOOD_HERBIVORES = "find food herbivores",
        FIND_GROUND_FOOD = "find ground food",
        ZOMBIE_FIND_VICTIM = "zombie find victim",
        EAT_GROUND_TILE = "eat ground tile",
        COCKROACH_EAT_CORPSE = "cockroach eat corpse",
        CONSUME_FOOD = "consume food",
        CONSUME_SETTLEMENT_FOOD = "consume settlement food",
        HARVEST_FOR_SETTLEMENT = "harvest for settlement",
        HAS_PLANNED_HARVESTING_CONDITION = "has planned harvesting condition",
        PLANT_TREE_HARVESTING = "plan tree harvesting",
        PLANT_STRAW_HARVESTING = "plan straw harvesting",
        PLAN_WHEAT_HARVESTING = "plan wheat harvesting",
        PLAN_FOOD_PLANT_HARVESTING = "plan food plant harvesting",
        PLAN_EAT_CORPS = "plan eat corps",
        MOVE_ITEMS_TO_TARGET = "move items to target";

    // Special
    public const string
        COCKROACH_GROWING = "cockroach growing",
        DESTROY_FOR_SETTLEMENT = "destroy for settlement",
        HIDE_UNIT = "hide unit";

    // Fighting
    public const string
        KILL_TARGET = "kill target",
        ZOMBIE_KILL_TARGET = "zombie kill target",
        INIT_ATTACK = "init attack",
        CLOSE_TO_TARGET = "close to target",
        HUNT_PREDATOR_IN_RANGE = "hunt predator in range",
        HUNT_ENEMY_SETTLER_IN_RANGE = "hunt enemy settler in range",
        PROTECT_INHABITANT = "protect inhabitant",
        START_PROTECTION = "start protection",
        ATTACK_ENEMY_BUILDING_IN_RANGE = "attack enemy building in range";

    // Moving
    public const string
        START_MOVING = "start moving",
        START_MOVING_TO_GAME_ENTITY = "start moving to game entity",
        STOP_MOVE = "stop move",
        CHOOSE_WANDER_POINT = "choose wander point",
        CHOOSE_FAR_WANDER_POINT = "choose far wander point",
        CHOOSE_POINT_IN_SETTLEMENT = "choose point in settlement",
        ASSIGN_END_BORDER_POINT_FOR_MOVING = "assign end border point for moving",
        GET_FLEE_END_POINT = "get flee end point",
        ASSIGN_END_POINT_FROM_TILE_TARGET = "assign end point from tile target",
        ASSIGN_TARGET_GAME_ENTITY_AS_END_POINT = "assign target game entity as end point",
        ASSIGN_END_POINT_FOR_PLANNED_BUILDING = "assign end point for planned building",
        CLOSE_TO_END_POINT_CONDITION = "close to end point condition",
        HAS_END_POINT_CONDITION = "has end point condition",
        HAS_WAY_CONDITION = "has way condition",
        CAN_REACH_TARGET = "can reach target";

    // Settlements
    public const string
        HAS_SETTLEMENT = "has settlement condition",
        HAS_RESOURCES_FOR_BUILD = "has resources for build",
        CAN_CLEAR_BUILDING_AREA = "can clear building area",
        FOUNDATION_PLACE_IS_CLEAR = "foundation place is clear",
        PLACE_FOUNDATION = "place foundation",
        CONSTRUCT_BUILDING = "construct building",
        UPGRADE_BUILDING = "upgrade building",
        PLANT_WHEAT = "plant wheat",
        MAKE_WALKWAY = "make walkway",
        MAKE_GARDEN_BED = "make garden bed",
        ASSIGN_AS_TARGET_CLOSEST_WAREHOUSE = "assign as target closest warehouse",
        ATTACK_ENEMY_SETTLEMENT = "attack enemy settlement";
}
