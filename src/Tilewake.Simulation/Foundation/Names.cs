/*
 * Keeps in one place the fixed texts by which sounds, animation states, windows and a material are
 * asked for, so that callers share one spelling. The values are constants, so the compiler copies
 * the text into the calling code; an assembly built earlier keeps the old text until it is built
 * again. The compiler checks a constant's name but not its text, so a text that matches nothing
 * shows up at run time at the earliest. The classes hold no state and need no set-up.
 */
namespace Tilewake.Foundation;

/// <summary>The names of the sounds that the game asks for.</summary>
public static class AudioPack
{
    public const string EARTHQUAKE = "Earthquake";
    public const string LAVA = "Lava";
    public const string BUSH_SPAWN = "BushSpawn";
    public const string TREE_SPAWN = "TreeSpawn";
    public const string LIGHTNING = "Lightning";
    public const string ZOMBIE = "Zombie";
    public const string VOLCANO = "Volcano";
    public const string CLICK = "Click";
    public const string HEAT = "Heat";
    public const string FREEZING = "Freezing";
    public const string LASER_RAY = "LaserRay";
    public const string RAIN = "Rain";
    public const string NAPALM_EXPLOSION = "NapalmExplosion";
    public const string GRENADE_EXPLOSION = "GrenadeExplosion";
    public const string BOMB_EXPLOSION = "BombExplosion";
    public const string METEORITE_EXPLOSION = "MeteoriteExplosion";
    public const string METEORITE_FLY = "MeteoriteFly";
    public const string BUILDING_CONSTRUCTION = "BuildingConstruction";
    public const string BUBBLE_BURST = "BubbleBurst";
    /// <summary>
    /// The slot machine texts share their beginning with each other and with
    /// WindowNames.SLOT_MACHINE, so they must be compared whole, not by prefix.
    /// </summary>
    public const string SLOT_MACHINE_ACTIVATION_ROLLING = "SlotMachineActivationRolling";
    public const string SLOT_MACHINE_ROLLING = "SlotMachineRolling";
    public const string SLOT_MACHINE_STOP = "SlotMachineStop";
    public const string SLOT_MACHINE_WINS = "SlotMachineWins";
    public const string COIN = "Coin";
    public const string LEARNED = "Learned";
    public const string NEW_ERA = "NewEra";
    /// <summary>
    /// WindowNames.ERROR has the same text, so a table that held sounds and windows together could
    /// not tell the two apart by text alone.
    /// </summary>
    public const string ERROR = "Error";
    public const string HAMMER = "Hammer";
    public const string AXE = "Axe";
    public const string RUSTLE = "Rustle";
    public const string TREE_FALL = "TreeFall";
    public const string COLLAPSE = "Collapse";
    public const string FALL = "Fall";
    public const string THEATRE_TUNE = "TheatreTune";
    public const string APPLAUSE = "Applause";
}

/// <summary>The animation states of views.</summary>
public static class AnimationKeys
{
    /// <summary>
    /// A different text from APPEAR below, so the two constants cannot stand in for each other.
    /// </summary>
    public const string PLANT_APPEAR = "PlantAppear";
    public const string PLANT_INTERACT = "PlantInteract";
    public const string DESTROY_ANIMATION = "DestroyAnimation";
    public const string APPEAR = "Appear";

    /// <summary>Not in use: a unit that swims has a SwimmingComponent.</summary>
    public const string SWIMMING = "Swimming";

    public const string INTERACTING = "Interacting";
    public const string IDLE = "Idle";
    public const string MOVING = "Moving";
    public const string DEATH = "Death";
    /// <summary>
    /// Begins with the whole text of DEATH, so a test by prefix would take one state for the other.
    /// </summary>
    public const string DEATH_IDLE = "DeathIdle";
    public const string ATTACK = "Attack";
}

/// <summary>
/// Texts that name windows. Callers pass the value, not the identifier: BUY_TECHNOLOGY stands for
/// BuyTechnology.
/// </summary>
public static class WindowNames
{
    public const string PURCHASE_PROCESS = "PurchaseProcess";
    public const string BUY_SMALL_PRODUCT_CONFIRMATION = "BuySmallProductConfirmation";
    public const string STORE = "Store";
    public const string BUY_TECHNOLOGY = "BuyTechnology";
    public const string RATE_US = "RateUs";
    public const string ERROR = "Error";
    public const string REQUIRED_INTERNET = "RequiredInternet";
    public const string UNLOCK_TOOL_BY_TECHNOLOGY = "UnlockToolBytechnology";
    public const string CONFIRMATION = "Confirmation";
    public const string WAITING = "Waiting";
    public const string LOADING = "Loading";
    public const string GAME_HUD = "GameHud";
    public const string SETTING = "Setting";
    public const string CREATE_WOLD = "CreateWorld";
    public const string SELECT_WORLD = "SelectWorld";
    public const string SAVE_LOAD_WORLD = "SaveLoadWorld";
    public const string UNIT_INFORMATION = "UnitInformation";
    public const string SETTLEMENT_INFORMATION = "SettlementInformation";
    public const string TUTORIAL = "Tutorial";
    public const string TEXT_TUTORIAL = "TextTutorial";
    public const string TUTORIAL_BACKGROUND = "TutorialBackground";
    public const string TECHNOLOGIES = "Technologies";
    public const string SLOT_MACHINE = "SlotMachine";
    public const string BUY_MORE_COINS = "BuyMoreCoins";
    public const string BUY_MORE_ENERGY = "BuyMoreEnergy";
    public const string INVITE_TO_DISCORD = "InviteToDiscord";
    public const string UNLOCK_WORLD_SLOT_BY_ADS = "UnlockWorldSlotByAds";
    public const string THEATRE = "Theatre";
}

/// <summary>
/// The value and the identifier differ in case: nameof(BURNING) gives BURNING, while the constant
/// holds Burning.
/// </summary>
public static class MaterialNames
{
    public const string BURNING = "Burning";
}
