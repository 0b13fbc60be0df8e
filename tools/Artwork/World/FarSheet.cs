using Loom.Drawing;

namespace Artwork.World;

/// <summary>
/// Pictures for the far view: small stamps for 2 to 3 pixels a tile, named like the things that they stand for, and larger pictures for the
/// turns of the wheel before that: "human-hut/1/0/far/0" is the largest. Woods and mountains have none: they belong to the ground there.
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

    // How many smaller pictures a building has. When the player zooms out farther, it is a stamp
    const int Sizes = 8;

    // The colours of lit windows, flags and the faces of guards
    const string Bright = "Y23j";

    const int Tile = (int)IGround.ArtPixels;

    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var grids = Grid.Load("far.txt");
        var atlas = new Atlas("far", 512);
        foreach (var (name, stamps) in things)
            for (int i = 0; i < stamps.Length; i++) atlas.AddStanding($"{name}/{i}", grids[stamps[i]].Draw());
        AddBuildings(atlas);
        FarUnits.AddTo(atlas);
        for (int i = 0; i < 8; i++) atlas.Add($"cloud/{i}", Effects.Cloud(7 + i * i * 2 / 5, i + 61), pivotY: 0);
        return atlas;
    }

    // Buildings, their ruins and fields have a size for each turn of the wheel, as plants have
    static void AddBuildings(Atlas atlas)
    {
        Atlas buildings = new("buildings", 0), nature = new("nature", 0);
        BuildingSprites.AddTo(buildings);
        NatureSprites.AddTo(nature);
        var fields = nature.Sprites.Where(s => s.Name.StartsWith("wheat") && !s.Name.Contains("/fall/"));
        var houses = buildings.Sprites.ToDictionary(s => s.Name, s => s.Canvas);
        for (int size = 0; size < Sizes; size++)
        {
            int tile = (int)Math.Ceiling(FarSizes.WidestTile(size));
            foreach (var field in fields) AddJoined(atlas, field, size, tile);
            foreach (var building in buildings.Sprites.Where(s => s.Canvas.Width > 1))
                if (building.Name.StartsWith("wooden-")) AddJoined(atlas, building, size, tile);
                else
                {
                    // A volcano gets smaller exactly as the map does, since smoke and lava come from the place of its crater on the map
                    double times = building.Name.StartsWith("volcano") ? (double)Tile / tile : FarSizes.Times(size);
                    // The same lines are left out as in the house without snow. Otherwise it would change its shape when snow falls on it
                    var house = houses[building.Name.Replace("/site", "").Replace("/snow", "")];
                    AddSmaller(atlas, building, house, size, times);
                }
        }
    }

    static void AddSmaller(Atlas atlas, AtlasSprite building, Canvas house, int size, double times)
    {
        var small = building.Canvas.WithoutLines(Round(house.Width / times), Round(house.Height / times), Bright, house);
        // As white as the ground, snow would look like a hole in the roof
        if (building.Name.EndsWith("/snow")) small = FarPlants.OnSnow(small).Recoloured("Wv");
        atlas.Add($"{building.Name}/far/{size}", small, Round(building.PivotX / times), Round(building.PivotY / times));
    }

    // Parts of walls, piers and fields are as wide as the widest tile, so that there is never a slit between two of them
    static void AddJoined(Atlas atlas, AtlasSprite part, int size, int tile)
    {
        double times = (double)Tile / tile;
        // The part is put on whole tiles, so that their edges lie between two pixels of the smaller picture, too
        const int column = 3 * Tile / 2, foot = 3 * Tile - Tile / 4;
        var tiles = new Canvas(3 * Tile, 4 * Tile).Stamp(part.Canvas, column - part.PivotX, foot + part.PivotY - part.Canvas.Height);
        // Piers need all of their tile, so that they are closed to the north, too
        bool hasFewer = times > 2 && !part.Name.StartsWith("wooden-pier");
        double down = hasFewer ? Tile / Math.Round(FarSizes.WidestTile(size)) : times;
        var small = hasFewer ? WithFewer(tiles.ShrunkByMean(2, 'a'), tile, down / 2) : tiles.ShrunkByMean(times, 'a');
        // The next part may begin on the last column or beside it. Half of the shadow there looks right in both cases
        small.Paint((x, _, color) => x == 2 * tile - 1 && color.A < 255 ? color with { A = (byte)(color.A / 2) } : color);
        // The pivot is the middle column of the tile, since the game mirrors some fields
        atlas.AddStep($"{part.Name}/far/{size}", small, (int)(column / times), 1 + Round(foot / down));
    }

    // Stakes and ears narrower than at half size would lose their colours, so the smallest tiles have fewer of them
    static Canvas WithFewer(Canvas half, int tile, double down)
    {
        const int side = Tile / 2;
        int left = (side - tile) / 2;
        var narrow = new Canvas(half.Width / side * tile, half.Height).Paint((x, y, _) => half[x / tile * side + left + x % tile, y]);
        // The dark green of stems counts as little as an outline, so that ripe wheat is golden
        return narrow.ShrunkByMean(1, down, 'n');
    }

    static int Round(double value) => (int)Math.Floor(value + 0.5);
}
