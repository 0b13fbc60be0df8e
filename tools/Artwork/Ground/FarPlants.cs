namespace Artwork.Ground;

/// <summary>
/// The plants of the far view, which stand on the ground's picture. A column for each plant; three sizes, each without and with snow.
/// </summary>
public static class FarPlants
{
    const int Cell = 16, Sizes = 3;

    public const int Height = 2 * Sizes * Cell;

    // In the order of the covers in PlantCover: the sprite of the near view, and the smallest stamp
    static readonly (string Near, string Least)[] plants =
    [
        ("tree/0", "tree0"), ("tree/4", "pine0"), ("tree/6", "tree-autumn"), ("palm/1", "palm0"), ("cactus/0", "cactus0"),
        ("bush/0", "bush0"), ("straw/0", "straw0"),
    ];

    public static Canvas Draw()
    {
        var atlas = new Atlas("plants", 0);
        NatureSprites.AddTo(atlas);
        var near = atlas.Sprites.ToDictionary(sprite => sprite.Name, sprite => sprite.Canvas);
        var least = Grid.Load("far.txt");
        var sheet = new Canvas((plants.Length + 1) * Cell, Height);
        for (int i = 0; i < plants.Length; i++)
            for (int snow = 0; snow < 2; snow++)
            {
                var (name, small) = plants[i];
                var plant = snow == 1 && near.TryGetValue(name + "/snow", out var white) ? white : near[name];
                Canvas[] sizes = [Small(plant, 2), Small(plant, 2.5), least[snow == 1 ? small + "-snow" : small].Draw()];
                for (int size = 0; size < Sizes; size++) Stand(sheet, sizes[size], i + 1, 2 * size + snow);
            }
        return sheet;
    }

    // Of the outline only the shaded side is left
    static Canvas Small(Canvas plant, double times)
    {
        var small = plant.Shrunk(times, plant[plant.Width / 2, 0] == 'D' ? 'D' : 'l');
        bool isLit(int x, int y) => (small[x, y] == 'l' || small[x, y] == 'D') && small.IsClear(x, y - 1);
        return small.Copy().Paint((x, y, color) => isLit(x, y) ? Pixel.Clear : color).Trimmed();
    }

    // On the lowest row but one of its cell, with a shadow at its foot
    static void Stand(Canvas sheet, Canvas plant, int column, int row)
    {
        int foot = (row + 1) * Cell - 1, middle = column * Cell + Cell / 2, reach = Math.Max(1, plant.Width / 3);
        for (int x = -reach; x <= reach; x++) sheet[middle + x, foot] = new(34, 28, 53, 80);
        sheet.Stamp(plant, middle - plant.Width / 2, foot - plant.Height);
    }
}
