using Loom.Drawing;
using Tilewake.Living;

namespace Tilewake.Presentation;

/// <summary>
/// The sprites of all units by look, level and action. Where an action has none, those of a similar one are shown, or the walk from the
/// side.
/// </summary>
public sealed class UnitSprites(Assets assets, IUnitSettingsDatabase settings, GameContext game)
{
    // The order in which the pictures of an action are shown. Those of most work take a second in all and begin with the blow
    static readonly Dictionary<string, string> rhythms = new()
    {
        // Between two steps the feet are side by side
        ["walk"] = "0102",
        ["sail"] = "000111",
        ["rest"] = "000000000111111",
        // Starts slowly, and the weapon stays down after the blow
        ["attack"] = "0012222",
        ["graze"] = "0101000010100000",
        ["hammer"] = "2300001",
        ["chop"] = "2300001",
        ["reap"] = "1122200",
        ["pick"] = "0011222",
        ["dig"] = "1122000",
        ["pave"] = "0001212",
        ["sow"] = "0001122",
        ["eat"] = "0012121",
    };

    // By look, level and action. Three dictionaries with simple keys, since code for them exists already. For one with a key of all three,
    // the JIT would have to compile it when the first animal appears, and that would hold up the game
    readonly Dictionary<string, Dictionary<int, Dictionary<string, Sprite[]>>> frames = [];

    // By the direction in which the unit looks
    static readonly string[] walk = Sides("walk"), rest = Sides("rest"), walkLaden = Sides("carry/walk"), restLaden = Sides("carry/rest"),
        attack = Sides("attack");

    static string[] Sides(string action) => [action + "-down", action + "-up", action + "-side", action + "-side"];

    public Sprite[] Get(GameEntity unit, string animation)
    {
        bool isLaden = IsLaden(unit);
        int side = (int)(unit.hasLook ? unit.look.Value : ELookDirection.Right);
        return Find(Look(unit), unit.level.Index, animation switch
        {
            AnimationKeys.MOVING => (isLaden ? walkLaden : walk)[side],
            // The blow to the south would be hidden under the water, so a swimmer strikes to the side
            AnimationKeys.ATTACK => unit.isSwimming && side == (int)ELookDirection.Down ? "attack" : attack[side],
            AnimationKeys.INTERACTING => WorkOf(unit),
            AnimationKeys.DEATH => "fall",
            AnimationKeys.DEATH_IDLE => unit.isSwimming ? "afloat" : "dead",
            _ => (isLaden ? restLaden : rest)[side],
        });
    }

    /// <summary>The pictures of walking in a direction, wherever the unit looks in the simulation.</summary>
    public Sprite[] Walk(GameEntity unit, ELookDirection way) =>
        Find(Look(unit), unit.level.Index, (IsLaden(unit) ? walkLaden : walk)[(int)way]);

    /// <summary>The pictures of a unit that stands and faces the player.</summary>
    public Sprite[] Wait(GameEntity unit) =>
        Find(Look(unit), unit.level.Index, (IsLaden(unit) ? restLaden : rest)[(int)ELookDirection.Down]);

    static bool IsLaden(GameEntity unit) => unit is { hasUnitSpritePack: true, unitSpritePack.Value: ESpritePackType.Transfer };

    string WorkOf(GameEntity unit) => unit switch
    {
        { unitType.Value: not EUnitType.Humanoid } => "graze",
        { task.Value: ETaskType.GardenBedMaking } => "dig",
        { task.Value: ETaskType.WalkwayMaking } => "pave",
        { task.Value: not ETaskType.Harvesting } => "hammer",
        { hasAction: true, action.Value: EActionType.SettlementEat } => "eat",
        // What people harvest is always an entity, so a tile as target means that they plant something there
        { hasTarget: true, target.TargetType: ETargetType.Tile } => "sow",
        { hasTarget: true } when game.GetEntityWithUid(unit.target.Uid) is { isTree: false, isPlant: true } plant =>
            plant.objectType.Value == EObjectType.Bush ? "pick" : "reap",
        _ => "chop",
    };

    string Look(GameEntity unit)
    {
        string[] looks = settings.Get(unit.objectType.Value).Looks;
        return looks[unit.Variant(looks.Length)];
    }

    Sprite[] Find(string look, int level, string action)
    {
        if (!frames.TryGetValue(look, out var levels)) frames.Add(look, levels = []);
        if (!levels.TryGetValue(level, out var actions)) levels.Add(level, actions = []);
        if (!actions.TryGetValue(action, out var found)) actions.Add(action, found = Make(look, level, action));
        return found;
    }

    Sprite[] Make(string look, int level, string action)
    {
        string name = $"{look.Replace("{level}", level.ToString())}/{action}", kind = action.Split('/')[^1].Split('-')[0];
        if (!assets.World.Has(name + "/0") && action != "walk-side")
            return Find(look, level, Fallback(action, kind));
        var found = assets.World.Variants(name);
        // Only boats have two pictures of moving
        if (kind == "walk" && found.Length == 2) kind = "sail";
        if (rhythms.TryGetValue(kind, out string? rhythm)) found = InRhythm(found, rhythm);
        return action == "fall" ? [.. found, .. Find(look, level, "dead")] : found;
    }

    static string Fallback(string action, string kind) => action switch
    {
        "fall" or "afloat" => "dead",
        not "rest-side" when kind == "rest" => "rest-side",
        not "attack" when kind == "attack" => "attack",
        _ => "walk-side",
    };

    static Sprite[] InRhythm(Sprite[] pictures, string rhythm) => [.. rhythm.Select(picture => pictures[picture - '0'])];

    readonly Sprite[] ripple = assets.World.Variants("ripple"), wideRipple = assets.World.Variants("ripple-wide");

    /// <summary>The rings in the water around a swimmer.</summary>
    public Sprite[] Ripple(Sprite[] swimmer) => swimmer[0].Size.x > 12 ? wideRipple : ripple;

    /// <summary>The stamp for the far view: one for all looks and levels of a type.</summary>
    public Sprite Far(EObjectType type) => assets.Far[settings.Get(type).Looks[0].Split('/')[0] + "/0"];

    /// <summary>The small pictures for when the player has zoomed out only a little: the unit faces him, or lies there dead.</summary>
    public Sprite[]? Sizes(GameEntity unit) => assets.Sizes(unit.isDead ? Find(Look(unit), unit.level.Index, "dead")[0] : Icon(unit));

    /// <summary>The portrait of a unit: it faces the player, whatever direction it looks in the world.</summary>
    public Sprite Icon(GameEntity unit) => Find(Look(unit), unit.level.Index, "walk-down")[0];
}
