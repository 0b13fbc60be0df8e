// Paints the same ground twice: as the game does, each piece by the cheapest shader that knows what is seen there, and all of it by shaders
// that know everything. Fails if a pixel differs. tests/window/ground.sh calls it with the folder of the shaders.
using System.Numerics;
using System.Text.Json;
using System.Text.RegularExpressions;
using Loom.Drawing;
using Loom.Frames;
using Loom.Raylib;
using Raylib_cs;

const int size = 160;
using var host = new RaylibHost("Loom.Painter", 800, 520) { PicturesPerSecond = 0 };
var everything = Directory.CreateTempSubdirectory("shaders");
int faults = 0;
try
{
    CopyKnowingEverything(args[0], everything.FullName);
    using IGround cheapest = host.CreateGround(size, size, args[0]), full = host.CreateGround(size, size, everything.FullName);
    Cover([cheapest, full], args[0]);
    foreach (float pixelsPerTile in new[] { 16f, 8, 3, 1 })
        foreach (var center in new Vector2[] { new(80, 80), new(40.3f, 110.7f), new(5, 5) })
        {
            if (Paint(cheapest, center, pixelsPerTile).AsSpan().SequenceEqual(Paint(full, center, pixelsPerTile))) continue;
            Console.WriteLine($"At {center} with {pixelsPerTile} pixels a tile a shader lacks something that is seen there");
            faults++;
        }
}
finally { everything.Delete(recursive: true); }
return faults;

static void CopyKnowingEverything(string from, string to)
{
    foreach (string file in Directory.GetFiles(from)) File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    var constants = Directory.GetFiles(from, "*.fs").Concat(Directory.GetFiles(from, "*.glsl"))
        .SelectMany(file => Regex.Matches(File.ReadAllText(file), "HAS_[A-Z]+")).Select(found => found.Value).Distinct();
    string first = Path.Combine(to, "palette.glsl");
    File.WriteAllText(first, string.Concat(constants.Select(name => $"#define {name} true\n")) + File.ReadAllText(first));
}

// Round patches of all kinds of ground in the sea, with marks, plants, shadows and melting snow
static void Cover(IGround[] grounds, string shaders)
{
    const int sea = 3;                                              // the first kinds are water
    using var kinds = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(shaders, "ground.json")));
    bool[] takesSnow = [.. kinds.RootElement.EnumerateArray().Select(kind => kind.GetProperty("snow").GetInt32() > 0)];
    var random = new Random(1);
    byte[] ground = new byte[size * size];
    for (int patch = 0; patch < 200; patch++)
    {
        var middle = new Vector2(random.Next(size), random.Next(size));
        int radius = random.Next(16);
        byte kind = (byte)random.Next(takesSnow.Length);
        for (int i = 0; i < ground.Length; i++)
            if (Vector2.Distance(middle, new(i % size, i / size)) <= radius) ground[i] = kind;
    }
    for (int i = 0; i < ground.Length; i++)
    {
        var look = new TileLook(ground[i]);
        if (ground[i] >= sea)
        {
            bool isMelting = takesSnow[ground[i]] && i / size / 20 % 3 == 0;
            look = look with
            {
                Mark = (byte)(random.Next(9) == 0 ? random.Next(8) : 0), Cover = (byte)(random.Next(9) == 0 ? random.Next(8) : 0),
                ShadowTile = random.Next(9) == 0, Snow = (byte)(isMelting ? random.Next(8) : 0),
            };
        }
        foreach (var one in grounds) one.Set(i % size, i / size, look);
    }
}

// What the window shows after the sea has moved everywhere
byte[] Paint(IGround ground, Vector2 center, float pixelsPerTile)
{
    byte[] seen = [];
    var loop = new FrameLoop();
    double time = 0;
    loop.AddDrawing((canvas, _) =>
    {
        ground.Draw(canvas, center, pixelsPerTile, time += 0.1);
        seen = Read();
    });
    for (int i = 0; i < 5; i++) host.Show(loop, 0);
    return seen;
}

static unsafe byte[] Read()
{
    Rlgl.DrawRenderBatchActive();
    var image = Raylib.LoadImageFromScreen();
    byte[] pixels = new Span<byte>(image.Data, image.Width * image.Height * 4).ToArray();
    Raylib.UnloadImage(image);
    return pixels;
}
