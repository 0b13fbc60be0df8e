using Loom.Drawing;
using Tilewake.Living;

namespace Tilewake.Presentation;

/// <summary>The pictures of all units by what they are and do. Who has no picture for something shows his walk from the side.</summary>
public sealed class UnitSprites(Assets assets, IUnitSettingsDatabase settings)
{
    readonly Dictionary<(string Look, int Level, string Action), Sprite[]> frames = [];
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
            AnimationKeys.DEATH or AnimationKeys.DEATH_IDLE => Find(look, level, "dead"),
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
        if (frames.TryGetValue((look, level, action), out var found)) return found;
        string name = $"{look.Replace("{level}", level.ToString())}/{action}";
        found = assets.World.Has(name + "/0") || action == "walk-side" ? assets.World.Variants(name) : Find(look, level, "walk-side");
        // Between two steps the feet are side by side
        if (action.Contains("walk", StringComparison.Ordinal) && found is [var stand, var left, var right])
            found = [stand, left, stand, right];
        // A blow takes its time to begin, and the weapon stays down after it
        if (action == "attack" && found is [var raised, var half, var struck])
            found = [raised, raised, half, struck, struck, struck, struck];
        return frames[(look, level, action)] = found;
    }

    readonly Sprite[] ripple = assets.World.Variants("ripple"), wideRipple = assets.World.Variants("ripple-wide");

    /// <summary>The rings in the water around a swimmer.</summary>
    public Sprite[] Ripple(Sprite[] swimmer) => swimmer[0].Size.x > 12 ? wideRipple : ripple;

    Sprite[] Standing(Sprite[] walk)
    {
        if (!standing.TryGetValue(walk, out var first)) standing.Add(walk, first = walk[..1]);
        return first;
    }

    /// <summary>What stands for it in the far view: one stamp for all looks and levels of its kind.</summary>
    public Sprite Far(EObjectType type) => assets.Far[settings.Get(type).Looks[0].Split('/')[0] + "/0"];

    /// <summary>The same from half way, where the dead lie on the ground.</summary>
    public Sprite Half(GameEntity unit) => unit.isDead ? assets.Far["half/dead/0"] : assets.Half(Far(unit.objectType.Value))!;

    /// <summary>Its portrait: it looks at the player, wherever it looks in the world.</summary>
    public Sprite Icon(GameEntity unit) => Find(Look(unit), unit.level.Index, "walk-down")[0];
}
