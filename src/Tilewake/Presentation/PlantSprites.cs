using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>How plants look in the wind, and where on their tiles they stand, so that a wood doesn't look like a chessboard.</summary>
public sealed class PlantSprites(Assets assets)
{
    public const float FrameTime = 0.35f, GrowTime = 0.18f;
    const string AutumnTree = "tree/6";

    // The height of one of the two rows of a field, in art pixels
    const int FieldRow = 7;

    // One character per frame: "~" sways, "." is calm. Two gusts in each round of the animation
    const string Gusts = ".....~~.........~.~~....";

    // The sprites of all firs. In the list of trees in tools/Artwork/World/NatureSprites.cs they are called pines
    static readonly HashSet<string> firs = ["tree/4", "tree/5", "tree/8", "tree/11", "tree/15", "tree/19"];

    readonly Dictionary<Sprite, Sprite[]?> swaying = [];
    readonly Dictionary<Sprite, Sprite[]> falling = [], thinning = [];
    readonly Sprite[][] leaves = assets.World.Variants("leaf").Singles();

    /// <summary>What a field looks like on the way from sprouts to ripe ears, which the simulation takes in one step.</summary>
    public Sprite[] Ripening { get; } = [assets.World["wheat/2"], assets.World["wheat/3"]];

    /// <summary>The branches of firs reach down to the ground.</summary>
    public static bool HasBareTrunk(GameEntity plant) =>
        plant.isTree && plant.objectType.Value != EObjectType.ChristmasTree && !firs.Contains(plant.sprite.Value!.Name);

    /// <summary>
    /// How far north of the plant's foot a unit may stand, in art pixels, and still be drawn in front of the plant. In a field of wheat
    /// only the ears south of a unit hide its legs.
    /// </summary>
    public static int Depth(GameEntity plant) => plant.objectType.Value == EObjectType.Wheat ? FieldRow : 0;

    /// <summary>The frames of a plant in the wind, or null if it doesn't move.</summary>
    public Sprite[]? InWind(Sprite? calm)
    {
        if (calm is null) return null;
        if (!swaying.TryGetValue(calm, out var frames)) swaying.Add(calm, frames = Sway(calm));
        return frames;
    }

    Sprite[]? Sway(Sprite calm)
    {
        string name = calm.Name + "/sway";
        return assets.World.Has(name) ? [.. Gusts.Select(c => c == '~' ? assets.World[name] : calm)] : null;
    }

    /// <summary>The pictures of the falling plant. Its snow comes off in the first ones.</summary>
    public Sprite[] Falling(Sprite standing)
    {
        if (falling.TryGetValue(standing, out var frames)) return frames;
        frames = assets.World.Variants(WithoutSnow(standing) + "/fall");
        for (int i = 0; assets.World.Has($"{standing.Name}/fall/{i}"); i++) frames[i] = assets.World[$"{standing.Name}/fall/{i}"];
        return falling[standing] = frames;
    }

    /// <summary>How the plant loses its leaves where it stands.</summary>
    public Sprite[] Thinning(Sprite standing)
    {
        if (thinning.TryGetValue(standing, out var frames)) return frames;
        bool isSnowy = assets.World.Has(standing.Name + "/thin/0");
        return thinning[standing] = assets.World.Variants((isSnowy ? standing.Name : WithoutSnow(standing)) + "/thin");
    }

    static string WithoutSnow(Sprite plant) =>
        plant.Name.EndsWith(SnowCover.Suffix, StringComparison.Ordinal) ? plant.Name[..^SnowCover.Suffix.Length] : plant.Name;

    /// <summary>In the far view only fields have a sprite: woods are painted on the ground there.</summary>
    public Sprite? Far(GameEntity plant) => plant.objectType.Value == EObjectType.Wheat ? assets.Far["wheat/0"] : null;

    /// <summary>When the wind animation of a plant starts, so that gusts run over the land from west to east.</summary>
    public static float WindReaches(GameEntity plant) =>
        (plant.position.Value.X * 0.13f + plant.position.Value.Y * 0.05f) % (Gusts.Length * FrameTime) - Gusts.Length * FrameTime;

    /// <summary>How far from the middle of its tile a plant stands. Fields stand in straight rows.</summary>
    public static Vector2 Place(GameEntity plant)
    {
        if (plant.objectType.Value == EObjectType.Wheat) return Vector2.Zero;
        uint chance = plant.Chance(EOwnChance.PlantPlace).Next(63);
        return new Vector2(chance % 9 - 4f, chance / 9 - 3f) / IGround.ArtPixels;
    }

    /// <summary>The falling leaf of a tree; sprite 7 blossoms.</summary>
    public Sprite[] Leaf(GameEntity tree) => leaves[tree.sprite.Value?.Name switch
    {
        AutumnTree => 1,
        "tree/7" => 2,
        _ => 0,
    }];
}
