using System.Numerics;
using Loom.Drawing;
using Loom.Raylib;

/// <summary>Looks whether the colours of high rock tell of each tile if it is bare or under snow, also where mountains stand.</summary>
sealed class Rocks(RaylibHost host, string shaders)
{
    const double Enough = 97;
    const int Size = 96;

    readonly byte bare = KindOf(shaders, "rock"), snowy = KindOf(shaders, "snow-on-rock");

    public static int Check(RaylibHost host, string shaders)
    {
        var rocks = new Rocks(host, shaders);
        int faults = rocks.Check("Painted patches", rocks.Patches());
        foreach (uint seed in (ReadOnlySpan<uint>)[1, 2, 4, 6]) faults += rocks.Check($"World {seed}", Truth.World(seed));
        return faults;
    }

    static byte KindOf(string shaders, string name) => (byte)Array.FindIndex(GroundKind.Read(shaders), kind => kind.Name == name);

    /// <summary>Round patches of snow on bare rock in the west, and of bare rock in snow in the east, from 1 to 8 tiles wide.</summary>
    byte[,] Patches()
    {
        const int apart = 12;
        byte[,] map = new byte[Size, Size];
        for (int x = 0; x < Size; x++)
            for (int y = 0; y < Size; y++)
            {
                float wide = y / apart + 1, away = Vector2.Distance(new(x % apart, y % apart), new(apart / 2 + wide % 2 / 2));
                map[x, y] = x < Size / 2 == away < wide / 2 ? snowy : bare;
            }
        return map;
    }

    int Check(string what, byte[,] map)
    {
        int faults = 0;
        foreach (int pixelsPerTile in (ReadOnlySpan<int>)[16, 8])
        {
            var (bareShare, snowyShare) = Measure(map, pixelsPerTile);
            if (bareShare >= Enough && snowyShare >= Enough) continue;
            Console.WriteLine($"{what}, {pixelsPerTile} pixels a tile: only {bareShare:0.0} % of the bare rock and {snowyShare:0.0} % of the "
                + "snowy rock show their own colours");
            faults++;
        }
        return faults;
    }

    // The shares of bare and of snowy tiles that show their own colours, in percent
    (double Bare, double Snowy) Measure(byte[,] map, int pixelsPerTile)
    {
        int width = map.GetLength(0), height = map.GetLength(1);
        using var ground = host.CreateGround(width, height, shaders);
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++) ground.Set(x, y, new(map[x, y]));
        var (all, right) = (new int[2], new int[2]);
        int columns = host.ScreenSize.x / pixelsPerTile, rows = host.ScreenSize.y / pixelsPerTile;
        for (int left = 0; left < width; left += columns)
            for (int top = 0; top < height; top += rows)
            {
                var tiles = from x in Enumerable.Range(left, Math.Min(columns, width - left))
                            from row in Enumerable.Range(top, Math.Min(rows, height - top))
                            let kind = map[x, height - 1 - row]
                            where kind == bare || kind == snowy
                            select (X: x - left, Y: row - top, IsSnowy: kind == snowy);
                if (!tiles.Any()) continue;
                // The north-west corner of the first tile lies in that of the screen
                var center = new Vector2(left, height - 1 - top) - new Vector2(0.5f, -0.5f)
                    + new Vector2(host.ScreenSize.x, -host.ScreenSize.y) / 2 / pixelsPerTile;
                var picture = new Picture(host, ground, center, pixelsPerTile);
                foreach (var (x, y, isSnowy) in tiles)
                {
                    all[isSnowy ? 1 : 0]++;
                    if (Shows(picture, x * pixelsPerTile, y * pixelsPerTile, pixelsPerTile, isSnowy)) right[isSnowy ? 1 : 0]++;
                }
            }
        return (100.0 * right[0] / Math.Max(1, all[0]), 100.0 * right[1] / Math.Max(1, all[1]));
    }

    // Whether more than half of its middle, which is a quarter as wide as the tile, has such colours
    static bool Shows(Picture picture, int left, int top, int size, bool isSnowy)
    {
        int wide = size / 4, from = (size - wide) / 2, count = 0;
        for (int x = left + from; x < left + from + wide; x++)
            for (int y = top + from; y < top + from + wide; y++)
            {
                var (red, blue) = picture.RedAndBlue(x, y);
                // Snow is white or clearly blue, rock a bluish grey; a hill is brown
                bool isSnow = red > 200 || blue - red > 33, isRock = !isSnow && blue - red > 8;
                if (isSnowy ? isSnow : isRock) count++;
            }
        return count * 2 > wide * wide;
    }
}
