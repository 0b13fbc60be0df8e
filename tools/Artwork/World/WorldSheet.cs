namespace Artwork.World;

/// <summary>Draws what stands and moves in the world.</summary>
public static class WorldSheet
{
    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var atlas = new Atlas("world", 1024);
        NatureSprites.AddTo(atlas);
        UnitSprites.AddTo(atlas);
        AddOthers(atlas, Grid.Load("buildings.txt", "effects.txt"));
        return atlas;
    }

    static void AddOthers(Atlas atlas, Dictionary<string, Grid> grids)
    {
        foreach (var (name, variants) in things)
            for (int i = 0; i < variants.Length; i++) atlas.Add($"{name}/{i}", grids[variants[i]].Draw(), pivotY: 1);
        for (int i = 0; i < 10; i++) atlas.Add($"shadow/{i}", Canvas.Shadow(i + 3));
        atlas.Add("fire/0", grids["fire0"].Draw(), pivotY: 1);
        atlas.Add("fire/1", grids["fire1"].Draw(), pivotY: 1);
        atlas.Add("fire/2", grids["fire0"].Draw().Mirrored(), pivotY: 1);
    }

    // Sprite name, grids in the order of their variants or frames
    static readonly (string Name, string[] Grids)[] things =
    [
        ("human-main-hut", ["main-hut"]), ("human-hut", ["hut"]), ("human-warehouse", ["warehouse"]), ("human-archer-tower", ["tower"]),
        ("wooden-wall", ["wall", "wall-post"]), ("wooden-pier", ["pier", "pier-post"]), ("well", ["well"]),
    ];
}
