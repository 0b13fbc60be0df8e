namespace Tilewake.Entities;

/// <summary>Numbers that stand in the code, not in the tables of assets/tables. Times are in seconds.</summary>
public static class ConstantValues
{
    /// <summary>From the middle of a tile to its corner.</summary>
    public static readonly Vector2 TileOffset = new(0.5f, 0.5f);

    // Not in use, the next three: the areas of each building stand in assets/tables/buildings.json
    public static readonly RectPoints DefaultPlacementArea = new(0, 0, 1, 1);
    public static readonly Vector2Short DefaultOccupiedArea = new(3, 3);
    public static readonly Vector2Short DefaultSettlementArea = new(6, 6);

    /// <summary>
    /// Up, down, left, right (the von Neumann neighbourhood): fire, liquids and grass spread to the neighbours of a tile in this order.
    /// </summary>
    public static readonly Vector2Short[] DistributionDirections =
        [Vector2Short.up, Vector2Short.down, Vector2Short.left, Vector2Short.right];

    public static readonly Brush OnePixelBrush = new(1, 1, true);

    // Not in use, the next two: a TileCoverComponent tells what is drawn below the rest
    public const int TILE_COVER_ORDER_OFFSET = 100;
    public const int DEFAULT_ORDER_OFFSET = 1000;

    public const int PLANT_OBJECTS_SHIFT = 1;
    public const int UNIT_OBJECTS_SHIFT = 200;
    public const int BUILDING_OBJECTS_SHIFT = 400;
    public const int ENVIRONMENT_OBJECTS_SHIFT = 600;
    public const int BUILDING_TILE_FLOOR_SHIFT = 800;
    public const int BUILDING_TILE_WALL_SHIFT = 1000;
    public const int LAST_INDEX_SHIFT = 1199;
    public const int OBJECTS_SHIFT = 199;

    /// <summary>Not in use: ToolVo.ExecutionEvent tells on which touches a tool is used.</summary>
    public const int CLICK_USE_TOOL = 16;

    public const int TILES_PER_FISHING_PLACE = 3300;
    public const float FISHING_PLACE_TIME_MIN = 10;
    public const float FISHING_PLACE_TIME_MAX = 20;

    /// <summary>Whether the touch has ended and no other state is set. Not in use.</summary>
    public static bool IsClickUseTool(ETouchState executionState) => ((int)executionState & 31) == (int)ETouchState.End;

    public static class Animations
    {
        public const float INTERACTION_ANIMATION_INTERRUPTION = 1;
        public const float DESTROY_ANIMATION_TIME = 0.5f;
        public const float APPEAR_TIME = 0.2f;
    }

    public static class BrushName
    {
        public const string EARTHQUAKE = "earthquake";
        public const string CIRCLE = "circle";
        public const string RECT = "rect";
        public const string RHOMBUS = "rhombus";
        public const string SPRAY = "spray";
    }

    public static class Settlement
    {
        public const float SQR_MAX_DISTANCE_TO_SETTLEMENT = 475;
        public const int DEFAULT_HUMAN_BUILDING_PROGRESS_PER_SECOND = 100;
        public const int MAX_CONSTRUCTING_BUILDING = 2;
    }

    public static class Tiles
    {
        public const string ALL = "All";
        public const float LAVA_COOLING_TIME = 10;

        /// <summary>Not in use.</summary>
        public const float LAVA_FLOATING_TIME = 0.4f;

        public const float ACID_DAMAGE_INTERRUPTION = 1;
        public const int ACID_DAMAGE = 2;
        public const int SHIPYARD_PIER_LENGTH = 3;
    }

    public static class Tool
    {
        public const float EARTHQUAKE_DURATION = 1.5f;
        public const int GRENADE_DAMAGE = 40;
    }

    public static class Unit
    {
        public const float HUNGER_THRESHOLD = 0.3f;
        public const int FED_REGENERATION_VALUE = 1;
        public const int FED_REGENERATION_INTERVAL = 3;
        public const float REGENERATION_COOLDOWN = 5;
        public const float MAX_PURSUIT_TIME = 10;
        public const float HARVEST_TIME = 4;
        public const float ZOMBIE_HOUSE_INTERRUPTION = 8;
        public const int MAX_ZOMBIES_PER_HOUSE = 5;
        public const float ACID_SLIME_TILE_AMOUNT_PER_INTERVAL_SPAWN = 10;
        public const float ACID_SLIME_WORLD_LIMIT = 15;
        public const float ACID_SLIME_SPAWN_INTERVAL = 2;
        public const float ZOMBIE_MAX_ATTACK_COUNT = 8;
        public const float ANIMALS_TRY_SPAWN_AMOUNT = 10;

        public static class Human
        {
            public const float MAKE_GARDEN_BED_TIME = 1;
            public const float WHEAT_PLANTING_TIME = 2;
            public const float WALKWAY_MAKING_TIME = 1;
        }
    }

    /// <summary>How much weight brains give to an action.</summary>
    public static class WeightCoefficients
    {
        public const float DO_NOT_EXECUTABLE = -10;
        public const float HERBIVORES_TILE_EATING = 1000;
        public const float HERBIVORES_GAME_ENTITY_EATING = 1200;
        public const float HEALTH_LOSES = 1500;
        public const float HERBIVORES_AVOIDING = 300;
        public const float ENEMY_AVOIDING_RANDOM = 120;

        /// <summary>Not in use: the weight of a cockroach that eats is COCKROACH_CORPSE_EATING.</summary>
        public const float COCKROACH_EATING = 1000;

        public const float COCKROACH_CORPSE_EATING = 700;
        public const float PREDATOR_EATING = 1000;
        public const float PREDATOR_HUNTING_EXTREME = 500;
        public const float PREDATOR_HUNTING_NORMAL = 500;
        public const float ZOMBIE_HUNTING_NORMAL = 1000;
        public const float STANDARD_ATTACKING_WEIGHT = 500;
        public const float BUILDING_ATTACKING_WEIGHT = 400;
        public const float SELF_DEFENCE = 400;
        public const float COCKROACH_HUNTING = 300;
        public const float SLIME_HUNTING = 300;
        public const float MADNESS = 10_000;
        public const float SETTLEMENT_EATING = 1300;
        public const float SETTLEMENT_ORDER = 300;
        public const float RAID_ORDER = 350;

        /// <summary>So low that a unit wanders only when it has nothing else to do.</summary>
        public const float WANDERING = 10;
    }
}
