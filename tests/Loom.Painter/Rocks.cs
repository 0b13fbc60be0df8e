using System.Numerics;
using Loom.Drawing;
using Loom.Raylib;

/// <summary>Looks whether the colours of high rock tell of each tile if it is bare or under snow, also where mountains stand.</summary>
sealed class Rocks(RaylibHost host, string shaders)
{
    const double Enough = 97;
    const int Size = 96;

    readonly byte bare = Find(shaders, "rock"), snowy = Find(shaders, "snow-on-rock");

    public static int Check(RaylibHost host, string shaders)
    {
        var rocks = new Rocks(host, shaders);
        int faults = rocks.Check("Painted patches", rocks.Patches());
        foreach (uint seed in (ReadOnlySpan<uint>)[1, 2, 4, 6]) faults += rocks.Check($"World {seed}", Truth.World(seed));
        return faults;
    }

    static byte Find(string shaders, string name) => (byte)Array.FindIndex(GroundKind.Read(shaders), kind => kind.Name == name);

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
        foreach (int size in (ReadOnlySpan<int>)[16, 8])
        {
            byte[,] seen = Picture.OfMap(host, shaders, map, size, KindOf);
            double ofBare = ShareOfTrue(map, bare, seen, size), ofSnowy = ShareOfTrue(map, snowy, seen, size);
            if (ofBare >= Enough && ofSnowy >= Enough) continue;
            Console.WriteLine($"{what}, {size} pixels a tile: only {ofBare:0.0} % of the bare rock and {ofSnowy:0.0} % of the snowy rock "
                + "show their own colours");
            faults++;
        }
        return faults;
    }

    // Snow is white or clearly blue, rock a bluish grey; hills are brown
    byte KindOf(byte red, byte blue) => red > 200 || blue - red > 33 ? snowy : blue - red > 8 ? bare : (byte)0;

    // How many percent of the tiles of this kind have its colours in most of their middle
    static double ShareOfTrue(byte[,] map, byte kind, byte[,] seen, int size)
    {
        int all = 0, right = 0, wide = size / 4, from = (size - wide) / 2;
        for (int x = 0; x < map.GetLength(0); x++)
            for (int y = 0; y < map.GetLength(1); y++)
            {
                if (map[x, y] != kind) continue;
                int own = 0;
                for (int i = 0; i < wide * wide; i++)
                    if (seen[x * size + from + i % wide, y * size + from + i / wide] == kind) own++;
                all++;
                if (own * 2 > wide * wide) right++;
            }
        return 100.0 * right / Math.Max(1, all);
    }
}
