using Loom.Drawing;

namespace Tilewake;

/// <param name="Walks">Whether the frames are steps. An actor that stands still shows the first one.</param>
public readonly record struct Costume(Sprite[] Frames, bool Walks);

/// <summary>
/// Finds the sprites for the actors in the plays that the game shows instead of ads. Any sprite of the game can be an actor.
/// </summary>
public sealed class Wardrobe(Assets assets)
{
    readonly Dictionary<string, Costume> costumes = [];

    /// <returns>A costume without frames if there is no sprite of this name.</returns>
    public Costume Find(string name)
    {
        if (!costumes.TryGetValue(name, out var costume)) costumes.Add(name, costume = Search(name));
        return costume;
    }

    Costume Search(string name)
    {
        // The frames of a walk. Between two steps the feet are side by side, so the standing frame comes twice
        if (assets.World.Has(name + "/walk-side/0"))
            return new(assets.World.Variants(name + "/walk-side") is [var stand, var left, var right] ? [stand, left, stand, right]
                : assets.World.Variants(name + "/walk-side"), true);
        foreach (var atlas in (ReadOnlySpan<SpriteAtlas>)[assets.Theatre, assets.World, assets.Skin.Atlas])
        {
            if (atlas.Has(name)) return new([atlas[name]], false);
            if (atlas.Has(name + "/0")) return new(atlas.Variants(name), false);
        }
        return new([], false);
    }
}
