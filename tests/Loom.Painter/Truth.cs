using System.Numerics;
using Loom.Drawing;
using Loom.Raylib;
using Tilewake.Foundation;
using Tilewake.Wiring;
using Tilewake.World;

/// <summary>
/// Looks whether tiles show their own kind of ground in their middle, whether painted patches keep their place and size, and whether rock
/// keeps its shape when snow comes or goes. The test replaces the shader's second pass by one that paints no colours: each pixel gets the
/// number of the kind that the first pass has found there.
/// </summary>
sealed class Truth : IDisposable
{
    const double Enough = 99;                                       // percent
    const int Gap = 4, Widest = 12, Row = Widest + 2 * Gap;
    const string Paint = "void main() { finalColor = vec4(vec3(texelFetch(texture0, ivec2(gl_FragCoord.xy), 0).r), 1.0); }";

    // What is painted on what. Kinds that are not named here are painted on a meadow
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
    readonly GroundKind[] kinds;

    public Truth(RaylibHost host, string folder)
    {
        this.host = host;
        kinds = GroundKind.Read(folder);
        shaders = Folders.Copy(folder);
        foreach (string pass in (ReadOnlySpan<string>)["near-paint.fs", "far-paint.fs"])
            File.WriteAllText(Path.Combine(shaders.FullName, pass), Paint);
    }

    public static int Check(RaylibHost host, string shaders)
    {
        using var truth = new Truth(host, shaders);
        int faults = 0;
        void check(string what, byte[,] map, Func<byte[,], string?> alsoNear)
        {
            foreach (int size in (ReadOnlySpan<int>)[16, 8])
            {
                byte[,] seen = Picture.OfMap(host, truth.shaders.FullName, map, size, KindOf);
                double share = truth.ShareOfTrue(map, seen, size);
                string? fault = share < Enough ? $"only {share:0.0} % of the tiles at borders show their own kind"
                    : size == 16 ? alsoNear(seen) : null;
                if (fault is null) continue;
                Console.WriteLine($"{what}, {size} pixels a tile: {fault}");
                faults++;
            }
        }
        byte[,] patches = truth.Patches();
        check("Painted patches", patches, seen => truth.FindMoved(patches, seen));
        for (uint seed = 1; seed <= 2; seed++)
        {
            byte[,] world = World(seed);
            check($"World {seed}", world, seen => truth.FindReshaped(world, seen));
        }
        return faults;
    }

    static byte KindOf(byte red, byte blue) => (byte)(red & 31);

    // The column of the map in which the patches of this width begin
    static int LeftOf(int wide) => Gap + (wide - 1) * wide / 2 + (wide - 1) * Gap;

    /// <summary>Round patches from 1 to 12 tiles wide, a row for each pair of kinds.</summary>
    public byte[,] Patches()
    {
        byte kindOf(string name) => (byte)Array.FindIndex(kinds, kind => kind.Name == name);
        var rows = pairs.SelectMany(pair => pair.Patches.Select(patch => (Ground: kindOf(pair.Ground), Patch: kindOf(patch)))).ToList();
        var others = kinds.Where(kind => !kind.HasMountains && !Array.Exists(pairs, pair => pair.Patches.Contains(kind.Name)));
        rows.AddRange(others.Select(kind => (kindOf("meadow"), kindOf(kind.Name))));
        byte[,] map = new byte[LeftOf(Widest + 1), rows.Count * Row];
        for (int x = 0; x < map.GetLength(0); x++)
            for (int y = 0; y < map.GetLength(1); y++) map[x, y] = rows[y / Row].Ground;
        for (int row = 0; row < rows.Count; row++)
            for (int wide = 1; wide <= Widest; wide++)
                for (int x = 0; x < wide; x++)
                    for (int y = 0; y < wide; y++)
                        if (Vector2.Distance(new(x, y), new((wide - 1) / 2f)) < wide / 2f - 0.2f)
                            map[LeftOf(wide) + x, row * Row + Gap + y] = rows[row].Patch;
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

    // How many percent of the tiles beside another kind show their own kind. Tiles with mountains are left to Rocks
    double ShareOfTrue(byte[,] map, byte[,] seen, int size)
    {
        int all = 0, right = 0;
        for (int x = 0; x < map.GetLength(0); x++)
            for (int y = 0; y < map.GetLength(1); y++)
            {
                if (kinds[map[x, y]].HasMountains || !IsAtBorder(map, x, y)) continue;
                all++;
                if (IsTrue(map[x, y], seen, x * size, y * size, size)) right++;
            }
        return 100.0 * right / all;
    }

    static bool IsAtBorder(byte[,] map, int x, int y)
    {
        for (int a = Math.Max(0, x - 1); a <= Math.Min(map.GetLength(0) - 1, x + 1); a++)
            for (int b = Math.Max(0, y - 1); b <= Math.Min(map.GetLength(1) - 1, y + 1); b++)
                if (map[a, b] != map[x, y]) return true;
        return false;
    }

    // Whether the middle of a tile, a quarter of its width, shows this kind alone
    static bool IsTrue(byte kind, byte[,] seen, int left, int bottom, int size)
    {
        int wide = size / 4, from = (size - wide) / 2;
        for (int x = 0; x < wide; x++)
            for (int y = 0; y < wide; y++)
                if (seen[left + from + x, bottom + from + y] != kind) return false;
        return true;
    }

    // Says which patch is seen in another place than its own, or much larger or smaller than it is
    string? FindMoved(byte[,] map, byte[,] seen)
    {
        for (int row = 0; row < map.GetLength(1) / Row; row++)
            for (int wide = 1; wide <= Widest; wide++)
            {
                int left = LeftOf(wide) - Gap / 2, bottom = row * Row + Gap / 2, side = wide + Gap;
                byte kind = map[LeftOf(wide) + wide / 2, row * Row + Gap + wide / 2];
                var (area, middle) = Find(map, kind, left, bottom, side, 1);
                var (seenArea, seenMiddle) = Find(seen, kind, left, bottom, side, 16);
                float part = seenArea / area, shift = Vector2.Distance(middle, seenMiddle);
                if (part is < 0.7f or > 1.4f || shift > 0.2f)
                    return $"{kinds[kind].Name} {wide} tiles wide is shown {part:0.00} times as large and {shift:0.00} tiles aside";
            }
        return null;
    }

    // Says whether the edge of rock lies elsewhere after snow has come and gone on half of its tiles
    string? FindReshaped(byte[,] map, byte[,] seen)
    {
        byte[] rocks = [.. Enumerable.Range(0, kinds.Length).Where(kind => kinds[kind].HasMountains).Select(kind => (byte)kind)];
        var random = new Random(1);
        byte[,] later = (byte[,])map.Clone();
        for (int x = 0; x < map.GetLength(0); x++)
            for (int y = 0; y < map.GetLength(1); y++)
                if (kinds[map[x, y]].HasMountains) later[x, y] = rocks[random.Next(rocks.Length)];
        byte[,] seenLater = Picture.OfMap(host, shaders.FullName, later, 16, KindOf);
        int other = 0;
        for (int x = 0; x < seen.GetLength(0); x++)
            for (int y = 0; y < seen.GetLength(1); y++)
                if (kinds[seen[x, y]].HasMountains != kinds[seenLater[x, y]].HasMountains) other++;
        return other == 0 ? null : $"snow changes the shape of rock at {other} pixels";
    }

    // How many tiles a kind covers in a square of the map, and where their middle lies
    static (float Area, Vector2 Middle) Find(byte[,] map, byte kind, int left, int bottom, int side, int size)
    {
        int count = 0;
        var sum = Vector2.Zero;
        for (int x = 0; x < side * size; x++)
            for (int y = 0; y < side * size; y++)
            {
                if (map[left * size + x, bottom * size + y] != kind) continue;
                count++;
                sum += new Vector2(x + 0.5f, y + 0.5f) / size;
            }
        return ((float)count / (size * size), sum / count);
    }

    public void Dispose() => shaders.Delete(recursive: true);
}
