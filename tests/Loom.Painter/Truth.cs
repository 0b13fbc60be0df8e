using System.Numerics;
using Loom.Drawing;
using Loom.Raylib;
using Tilewake.Foundation;
using Tilewake.Wiring;
using Tilewake.World;

/// <summary>
/// Looks whether tiles show their own kind of ground in their middle. A second pass of its own paints each pixel in the number of the kind
/// that the first pass has found there.
/// </summary>
sealed class Truth : IDisposable
{
    const int Near = 16, Gap = 4, Widest = 12;
    const string Paint = "void main() { finalColor = vec4(vec3(texelFetch(texture0, ivec2(gl_FragCoord.xy), 0).r), 1.0); }";

    // What is painted on what
    static readonly (string Ground, string[] Patches)[] pairs =
    [
        ("meadow", ["sand", "forest-floor", "soil", "snow-on-soil", "shallow-water", "hill", "road", "garden-bed"]),
        ("forest-floor", ["meadow", "forest-soil", "snow-on-soil", "hill"]),
        ("sand", ["meadow", "snow-on-sand", "shallow-water", "ice"]),
        ("snow-on-soil", ["meadow", "soil"]),
        ("hill", ["snow-on-hill", "forest-floor", "yellow-lava"]),
        ("ocean", ["meadow", "sand", "acid", "dry-ocean"]),
    ];

    readonly RaylibHost host;
    readonly DirectoryInfo shaders;
    readonly string[] names;

    public Truth(RaylibHost host, string folder)
    {
        this.host = host;
        shaders = Folders.Copy(folder);
        foreach (string pass in (ReadOnlySpan<string>)["near-paint.fs", "far-paint.fs"]) File.WriteAllText(Path.Combine(shaders.FullName, pass), Paint);
        names = [.. GroundKind.Read(folder).Select(kind => kind.Name)];
    }

    public static int Check(RaylibHost host, string shaders)
    {
        using var truth = new Truth(host, shaders);
        int faults = 0;
        void measure(string what, byte[,] map)
        {
            foreach (int pixelsPerTile in (ReadOnlySpan<int>)[16, 8])
            {
                double share = truth.Measure(map, pixelsPerTile);
                if (share >= 99) continue;
                Console.WriteLine($"{what}, {pixelsPerTile} pixels a tile: only {share:0.0} % of the tiles at borders show their own kind of ground");
                faults++;
            }
        }
        measure("Painted patches", truth.Patches());
        measure("A new world", World(seed: 1));
        return faults;
    }

    byte KindOf(string name) => (byte)Array.IndexOf(names, name);

    /// <summary>Round patches from 1 to 12 tiles wide, a row for each pair of kinds.</summary>
    public byte[,] Patches()
    {
        const int high = Widest + 2 * Gap;
        var rows = pairs.SelectMany(pair => pair.Patches.Select(patch => (Ground: KindOf(pair.Ground), Patch: KindOf(patch)))).ToList();
        byte[,] map = new byte[Widest * (Widest + 1) / 2 + Gap * (Widest + 1), rows.Count * high];
        for (int row = 0; row < rows.Count; row++)
        {
            int left = Gap;
            for (int x = 0; x < map.GetLength(0); x++)
                for (int y = 0; y < high; y++) map[x, row * high + y] = rows[row].Ground;
            for (int wide = 1; wide <= Widest; left += wide++ + Gap)
                for (int x = 0; x < wide; x++)
                    for (int y = 0; y < wide; y++)
                        if (Vector2.Distance(new(x, y), new((wide - 1) / 2f)) < wide / 2f - 0.2f) map[left + x, row * high + Gap + y] = rows[row].Patch;
        }
        return map;
    }

    /// <summary>The kinds of ground of a new world.</summary>
    public static byte[,] World(uint seed)
    {
        using var world = new LoneWorld(seed);
        var types = world.Get<IMap>().TileTypes;
        var tiles = world.Get<ITileDatabase>();
        var size = world.Get<IMap>().RectPoints;
        byte[,] map = new byte[size.width, size.height];
        for (int x = 0; x < size.width; x++)
            for (int y = 0; y < size.height; y++) map[x, y] = tiles.GetLook(types.Get(new Vector2Short(x, y)));
        return map;
    }

    /// <summary>Of the tiles beside another kind, the share that shows its own, in percent.</summary>
    public double Measure(byte[,] map, int pixelsPerTile)
    {
        int width = map.GetLength(0), height = map.GetLength(1), all = 0, right = 0;
        using var ground = host.CreateGround(width, height, shaders.FullName);
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++) ground.Set(x, y, new(map[x, y]));
        var screen = host.ScreenSize;
        int columns = screen.x / pixelsPerTile, rows = screen.y / pixelsPerTile;
        for (int left = 0; left < width; left += columns)
            for (int top = 0; top < height; top += rows)
            {
                // The north-west corner of this tile lies in that of the screen
                var center = new Vector2(left - 0.5f + screen.x / 2f / pixelsPerTile, height - 0.5f - top - screen.y / 2f / pixelsPerTile);
                var picture = new Picture(host, ground, center, pixelsPerTile);
                for (int x = left; x < Math.Min(width, left + columns); x++)
                    for (int row = top; row < Math.Min(height, top + rows); row++)
                    {
                        int y = height - 1 - row;
                        if (!IsBorder(map, x, y)) continue;
                        all++;
                        if (IsRight(picture, (x - left) * pixelsPerTile, (row - top) * pixelsPerTile, pixelsPerTile, map[x, y])) right++;
                        else Report?.Invoke(x, y);
                    }
            }
        return 100.0 * right / all;
    }

    public Action<int, int>? Report { get; set; }

    public void Areas(byte[,] map)
    {
        int width = map.GetLength(0), height = map.GetLength(1);
        using var ground = host.CreateGround(width, height, shaders.FullName);
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++) ground.Set(x, y, new(map[x, y]));
        var screen = host.ScreenSize;
        const int high = Widest + 2 * Gap;
        var ratios = new List<double>[Widest + 1];
        var shifts = new List<double>[Widest + 1];
        for (int i = 0; i <= Widest; i++) { ratios[i] = []; shifts[i] = []; }
        for (int row = 0; row < height / high; row++)
            for (int part = 0; part < 2; part++)
            {
                int first = part == 0 ? 1 : 9, left = Gap;
                for (int wide = 1; wide < first; wide++) left += wide + Gap;
                int x0 = left - 2, top = height - (row + 1) * high;
                var center = new Vector2(x0 - 0.5f + screen.x / 32f, height - 0.5f - top - screen.y / 32f);
                var picture = new Picture(host, ground, center, 16);
                for (int wide = first; wide <= (part == 0 ? 8 : 12); left += wide++ + Gap)
                {
                    byte kind = map[left + wide / 2, row * high + Gap + wide / 2];
                    int tiles = 0, pixels = 0;
                    double tx = 0, ty = 0, px = 0, py = 0;
                    for (int x = left - 2; x < left + wide + 2; x++)
                        for (int y = Gap - 2; y < Gap + wide + 2; y++)
                            if (map[x, row * high + y] == kind) { tiles++; tx += x - x0; ty += high - 1 - y; }
                    for (int x = (left - 2 - x0) * 16; x < (left + wide + 2 - x0) * 16; x++)
                        for (int y = (high - Gap - wide - 2) * 16; y < (high - Gap + 2) * 16; y++)
                            if ((picture[x, y] & 31) == kind) { pixels++; px += x; py += y; }
                    ratios[wide].Add(pixels / 256.0 / tiles);
                    shifts[wide].Add(Vector2.Distance(new((float)(tx / tiles + 0.5), (float)(ty / tiles + 0.5)),
                        new((float)((px / pixels + 0.5) / 16), (float)((py / pixels + 0.5) / 16))));
                }
            }
        for (int i = 1; i <= Widest; i++)
            Console.WriteLine($"{i,2} wide: area {ratios[i].Min():0.00} {ratios[i].Average():0.00} {ratios[i].Max():0.00} shift {shifts[i].Average():0.00} {shifts[i].Max():0.00}");
    }

    static bool IsBorder(byte[,] map, int x, int y)
    {
        for (int a = Math.Max(0, x - 1); a <= Math.Min(map.GetLength(0) - 1, x + 1); a++)
            for (int b = Math.Max(0, y - 1); b <= Math.Min(map.GetLength(1) - 1, y + 1); b++)
                if (map[a, b] != map[x, y]) return true;
        return false;
    }

    // Its middle is a quarter as wide as the tile
    static bool IsRight(Picture picture, int left, int top, int size, byte kind)
    {
        int wide = Math.Max(1, size / 4), from = (size - wide) / 2;
        for (int x = 0; x < wide; x++)
            for (int y = 0; y < wide; y++)
                if ((picture[left + from + x, top + from + y] & 31) != kind) return false;
        return true;
    }

    public void Dispose() => shaders.Delete(recursive: true);
}
