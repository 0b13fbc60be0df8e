using Loom.Drawing;
using Tilewake.Living;

namespace Tilewake.Presentation;

/// <summary>The sprites of all units by look, level and action. Where an action has none, the walk from the side is shown.</summary>
public sealed class UnitSprites(Assets assets, IUnitSettingsDatabase settings)
{
    // By look, level and action. A key of all three would be compiled only when the first animal appears, and hold up the game
    readonly Dictionary<string, Dictionary<int, Dictionary<string, Sprite[]>>> frames = [];
    readonly Dictionary<Sprite[], Sprite[]> standing = [];

    public Sprite[] Get(GameEntity unit, string animation)
    {
        string look = Look(unit);
        bool isLaden = unit is { hasUnitSpritePack: true, unitSpritePack.Value: ESpritePackType.Transfer };
        string side = unit switch
        {
            { hasLook: true, look.Value: ELookDirection.Up } => isLaden ? "carry/walk-up" : "walk-up",
            { hasLook: true, look.Value: ELookDirection.Down } => isLaden ? "carry/walk-down" : "walk-down",
            _ => isLaden ? "carry/walk-side" : "walk-side",
        };
        int level = unit.level.Index;
        return animation switch
        {
            AnimationKeys.MOVING => Find(look, level, side),
            AnimationKeys.ATTACK => Find(look, level, "attack"),
            AnimationKeys.INTERACTING => Find(look, level, unit is { hasTask: true, task.Value: ETaskType.Harvesting } ? "chop" : "hammer"),
            AnimationKeys.DEATH => Find(look, level, "fall"),
            AnimationKeys.DEATH_IDLE => Find(look, level, "dead"),
            _ => Standing(Find(look, level, side)),
        };
    }

    string Look(GameEntity unit)
    {
        string[] looks = settings.Get(unit.objectType.Value).Looks;
        return looks[unit.Variant(looks.Length)];
    }

    Sprite[] Find(string look, int level, string action)
    {
        if (!frames.TryGetValue(look, out var levels)) frames.Add(look, levels = []);
        if (!levels.TryGetValue(level, out var actions)) levels.Add(level, actions = []);
        if (actions.TryGetValue(action, out var found)) return found;
        string name = $"{look.Replace("{level}", level.ToString())}/{action}";
        found = assets.World.Has(name + "/0") || action == "walk-side" ? assets.World.Variants(name)
            : Find(look, level, action == "fall" ? "dead" : "walk-side");
        // Puts a frame with the feet side by side between two steps
        if (action.Contains("walk", StringComparison.Ordinal) && found is [var stand, var left, var right])
            found = [stand, left, stand, right];
        if (action == "fall") found = [.. found, .. Find(look, level, "dead")];
        // An attack starts slowly, and the weapon stays down after the blow
        if (action == "attack" && found is [var raised, var half, var struck])
            found = [raised, raised, half, struck, struck, struck, struck];
        return actions[action] = found;
    }

    readonly Sprite[] ripple = assets.World.Variants("ripple"), wideRipple = assets.World.Variants("ripple-wide");

    /// <summary>The rings in the water around a swimmer.</summary>
    public Sprite[] Ripple(Sprite[] swimmer) => swimmer[0].Size.x > 12 ? wideRipple : ripple;

    Sprite[] Standing(Sprite[] walk)
    {
        if (!standing.TryGetValue(walk, out var first)) standing.Add(walk, first = walk[..1]);
        return first;
    }

    /// <summary>The stamp for the far view: one for all looks and levels of a type.</summary>
    public Sprite Far(EObjectType type) => assets.Far[settings.Get(type).Looks[0].Split('/')[0] + "/0"];

    /// <summary>The stamp for the middle distance; dead units lie on the ground there.</summary>
    public Sprite Half(GameEntity unit) => unit.isDead ? assets.Far["half/dead/0"] : assets.Half(Far(unit.objectType.Value))!;

    /// <summary>The portrait of a unit: it faces the player, whatever direction it looks in the world.</summary>
    public Sprite Icon(GameEntity unit) => Find(Look(unit), unit.level.Index, "walk-down")[0];
}
