namespace Artwork.World;

/// <summary>Draws what stands and moves in the world. Variants are only ever added: saved worlds hold their number.</summary>
public static class WorldSheet
{
    // Sprite name, grids in the order of their variants or frames
    static readonly (string Name, string[] Grids)[] things =
    [
        ("tree", ["oak1", "oak2", "oak3", "dark1", "pine1", "pine2", "autumn", "blossom", "pine1", "dark1", "oak1", "pine2", "oak2", "dark1", "oak3", "pine1"]),
        ("christmas-tree", ["pineSnow", "pine2"]),
        ("palm", ["palm"]),
        ("cactus", ["cactus"]),
        ("bush", ["bush1", "bushBerry", "bushFlower"]),
        ("wheat", ["sprout", "wheat"]),
        ("stump", ["stump"]), ("straw", ["straw"]),
        ("crag", ["crag1", "crag2", "crag-mini"]),
        ("crag-snow", ["crag-snow1", "crag-snow2", "crag-mini-snow"]),
        ("fire", ["fire0", "fire1", "fire2"]),
        ("burnt-tree", ["burnt"]),
        ("chicken", ["chicken"]), ("pig", ["pig"]), ("sheep", ["sheep"]), ("wolf", ["wolf"]), ("bear", ["bear"]),
        ("human-down", ["down0", "down1", "down2"]), ("human-right", ["right0", "right1"]), ("human-up", ["up0", "up1"]),
        ("zombie", ["zombie"]), ("acid-slime", ["slime"]), ("ancient-cockroach", ["cockroach"]),
        ("human-main-hut", ["main-hut"]), ("human-hut", ["hut"]), ("human-warehouse", ["warehouse"]), ("human-archer-tower", ["tower"]),
        ("wooden-wall", ["wall", "wall-post"]), ("wooden-pier", ["pier", "pier-post"]), ("fishing-boat", ["boat"]), ("well", ["well"]),
    ];

    const int Shadows = 10;

    public static void Draw()
    {
        var grids = Grid.Load("trees.txt", "plants.txt", "animals.txt", "people.txt", "buildings.txt", "effects.txt", "icons.txt");
        var atlas = new Atlas("world", 512);
        foreach (var (name, variants) in things)
            for (int i = 0; i < variants.Length; i++) atlas.Add($"{name}/{i}", grids[variants[i]].Draw(), pivotY: 1);
        for (int i = 0; i < Shadows; i++) atlas.Add($"shadow/{i}", Canvas.Shadow(i + 3), pivotY: 0);
        atlas.Write();
    }
}
