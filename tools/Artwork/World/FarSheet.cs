namespace Artwork.World;

/// <summary>
/// Small stamps for the world from far away, 2 to 3 pixels a tile, named like the things that they stand for. Woods and mountains have
/// none: they belong to the ground there.
/// </summary>
public static class FarSheet
{
    static readonly (string Name, string[] Stamps)[] things =
    [
        ("wheat", ["field"]), ("human-main-hut", ["hall0", "hall", "castle"]), ("human-hut", ["house1", "house0", "house2"]),
        ("human-warehouse", ["barn0", "barn1"]), ("human-archer-tower", ["tower0", "tower1"]), ("human-barrack", ["barrack0"]),
        ("human-laboratory", ["lab0"]), ("human-mine", ["mine0"]), ("human-sawmill", ["saw0"]), ("human-quarry", ["quarry0"]),
        ("human-quarry/turned", ["quarry0-turned"]),
        ("shipyard", ["yard0"]), ("zombie-house", ["crypt"]), ("volcano", ["volcano0"]), ("wooden-wall", ["wall0"]),
        ("wooden-pier", ["pier0"]), ("fishing-boat", ["boat0"]), ("fire", ["flame0", "flame1"]),
    ];

    // The colour of the dot that stands for each unit in the far view
    static readonly (string Name, char Color)[] units =
    [
        ("human", '3'), ("human-warrior", '3'), ("human-archer", '3'), ("human-heavy-warrior", '3'), ("zombie", 'Z'),
        ("chicken", 'W'), ("pig", 'Q'), ("sheep", 'W'), ("wolf", 'T'), ("bear", 'c'), ("acid-slime", 'B'), ("ancient-cockroach", 'b'),
    ];

    static readonly string[] halved = ["human-", "shipyard", "zombie-house", "volcano", "wooden-", "wheat"];

    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var grids = Grid.Load("far.txt");
        var atlas = new Atlas("far", 256);
        foreach (var (name, stamps) in things)
            for (int i = 0; i < stamps.Length; i++) atlas.AddStanding($"{name}/{i}", grids[stamps[i]].Draw());
        foreach (var (name, color) in units) atlas.Add(name + "/0", Dot(color, isArmed: name.StartsWith("human-")), 2, 1);
        AddHalves(atlas, grids);
        for (int i = 0; i < 8; i++) atlas.Add($"cloud/{i}", Effects.Cloud(7 + i * i * 2 / 5, i + 61), pivotY: 0);
        return atlas;
    }

    // Soldiers are taller, and their helmets shine
    static Canvas Dot(char color, bool isArmed) => (isArmed ? new Canvas(2, 3).Fill(0, 0, 2, 1, 'U').Fill(0, 1, 2, 2, color)
        : new Canvas(2, 2).Fill(0, 0, 2, 2, color)).Outlined();

    // In the middle distance buildings are shown at half size; units are too small for that and have stamps of their own
    static void AddHalves(Atlas atlas, Dictionary<string, Grid> grids)
    {
        var buildings = new Atlas("buildings", 0);
        BuildingSprites.AddTo(buildings);
        NatureSprites.AddTo(buildings);
        bool isSeen(AtlasSprite s) => s.Canvas.Width > 1 && !s.Name.Contains("ruin") && !s.Name.Contains("/fall/")
            && halved.Any(s.Name.StartsWith);
        foreach (var sprite in buildings.Sprites.Where(isSeen))
            atlas.Add("half/" + sprite.Name, sprite.Canvas.Halved('a'), sprite.PivotX / 2, sprite.PivotY / 2);
        foreach (var (name, _) in units) atlas.AddStanding($"half/{name}/0", grids["half-" + name].Draw());
        atlas.AddStanding("half/fishing-boat/0", grids["half-boat"].Draw());
        atlas.AddStanding("half/dead/0", grids["half-dead"].Draw());
        atlas.AddStanding("half/fallen/0", grids["half-fallen"].Draw());
    }
}
