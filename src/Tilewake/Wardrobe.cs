using Loom.Drawing;

namespace Tilewake;

/// <param name="Walks">Its pictures are steps: who stands shows the first.</param>
public readonly record struct Costume(Sprite[] Frames, bool Walks);

/// <summary>All that the game has pictures of can play in the theatre.</summary>
public sealed class Wardrobe(Assets assets)
{
    readonly Dictionary<string, Costume> costumes = [];

    /// <returns>No pictures for what nobody has drawn.</returns>
    public Costume Find(string name)
    {
        if (!costumes.TryGetValue(name, out var costume)) costumes.Add(name, costume = Search(name));
        return costume;
    }

    Costume Search(string name)
    {
        // Between two steps the feet are side by side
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
