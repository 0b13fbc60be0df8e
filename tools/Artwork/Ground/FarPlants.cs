using System.Text.Json;
using Loom.Drawing;

namespace Artwork.Ground;

/// <summary>
/// The plants of the far view, which stand on the ground's picture. A column for each plant in the table, then one for each under snow,
/// and a row for each size.
/// </summary>
public static class FarPlants
{
    public const int Cell = 32, Sizes = 10;

    static readonly string[] plants = [.. JsonDocument.Parse(Files.Table("plants")).RootElement.GetProperty("far").EnumerateArray()
        .Select(plant => plant.GetProperty("sprite").GetString()!)];

    /// <summary>What the shader must know of the picture.</summary>
    public static string Constants => $"const int PLANTS = {plants.Length};            // {string.Join(", ", plants)}\n"
        + $"const int PLANT_SIZES = {Sizes}, PLANT_CELL = {Cell};\n"
        + $"const float FAR_BEGIN = {FarSizes.Begin}, PLANT_STEP = {FarSizes.Step};\n";

    public static Canvas Draw()
    {
        var atlas = new Atlas("plants", 0);
        NatureSprites.AddTo(atlas);
        var near = atlas.Sprites.ToDictionary(sprite => sprite.Name, sprite => sprite.Canvas);
        var least = Grid.Load("far.txt");
        var sheet = new Canvas((2 * plants.Length + 1) * Cell, Sizes * Cell);
        for (int i = 0; i < 2 * plants.Length; i++)
        {
            bool isSnowy = i >= plants.Length;
            string name = plants[i % plants.Length], look = isSnowy ? name + "/snow" : name;
            var plant = near.GetValueOrDefault(look) ?? near.GetValueOrDefault(name)
                ?? throw new InvalidDataException($"far in plants.json names {name}, but NatureSprites.cs draws no such plant");
            plant = WithoutSpecks(name, plant, isSnowy);
            for (int size = 0; size < Sizes; size++)
            {
                var small = Small(plant, FarSizes.Times(size));
                if (isSnowy) small = OnSnow(small);
                Stand(sheet, size == Sizes - 1 && least.TryGetValue(look, out var stamp) ? stamp.Draw() : small, i + 1, size);
            }
        }
        return sheet;
    }

    // Made smaller, marks and outline of a birch's trunk would be black and white blocks, and some of a pine's outline loose dark pixels
    static Canvas WithoutSpecks(string name, Canvas plant, bool isSnowy) => name switch
    {
        "tree/16" => plant.Recoloured("a.kU"),
        "tree/8" => SoftPine(plant, isSnowy ? 'V' : 'm'),
        _ => plant,
    };

    // A pine with a lighter edge on its sunny side. Under its branches only the trunk keeps its outline
    static Canvas SoftPine(Canvas pine, char edge)
    {
        const int halfTrunk = 3;
        int middle = pine.Width / 2;
        return pine.Copy().Paint((x, y, color) => color == Palette.Of('a') && Math.Abs(x - middle) > halfTrunk ? Pixel.Clear
            : color == Palette.Of('l') && x < middle ? edge : color);
    }

    static Canvas Small(Canvas plant, double times)
    {
        char outline = plant[plant.Width / 2, 0] == 'D' ? 'D' : 'l';
        // A plant less than half as large has hardly any outline, so its leaves must not have the colour of the forest floor
        if (times > 2) return plant.Recoloured("nm").Shrunk(times, outline).Trimmed();
        // Larger plants keep only the shaded side of their outline
        var small = plant.Shrunk(times, outline);
        bool isLit(int x, int y) => (small[x, y] == 'l' || small[x, y] == 'D') && small.IsClear(x, y - 1);
        return small.Copy().Paint((x, y, color) => isLit(x, y) ? Pixel.Clear : color).Trimmed();
    }

    /// <summary>Without an outline a white crown or roof would not be seen on snow.</summary>
    public static Canvas OnSnow(Canvas thing) => thing.Copy().Paint((x, y, color) =>
        color == Palette.Of('W') && (thing.IsClear(x, y - 1) || thing.IsClear(x - 1, y) || thing.IsClear(x + 1, y)) ? 'V' : color);

    // Puts a plant on the lowest row but one of its cell, with a shadow at its foot
    static void Stand(Canvas sheet, Canvas plant, int column, int row)
    {
        int ground = (row + 1) * Cell - 1, left = column * Cell + Cell / 2 - plant.Width / 2, reach = Math.Max(1, plant.Width / 3);
        int[] foot = [.. Enumerable.Range(0, plant.Width).Where(x => !plant.IsClear(x, plant.Height - 1))];
        int middle = left + (foot[0] + foot[^1] + 1) / 2;
        for (int x = Math.Max(left, middle - reach); x <= middle + reach; x++) sheet[x, ground] = new(34, 28, 53, 80);
        sheet.Stamp(plant, left, ground - plant.Height);
    }
}
