using System.Numerics;
using System.Text.RegularExpressions;
using Loom.Drawing;
using Loom.Raylib;

/// <summary>
/// Paints the same ground twice: as the game does, each piece by the cheapest shader that knows what is seen there, and all of it by shaders
/// that know everything. No pixel may differ.
/// </summary>
static class Pieces
{
    const int Size = 160;

    public static int Check(RaylibHost host, string shaders)
    {
        var everything = Folders.Copy(shaders);
        int faults = 0;
        try
        {
            MakeKnowEverything(everything.FullName);
            using IGround cheapest = host.CreateGround(Size, Size, shaders), full = host.CreateGround(Size, Size, everything.FullName);
            Cover([cheapest, full], GroundKind.Read(shaders));
            foreach (float pixelsPerTile in new[] { 16f, 8, 3, 1 })
                foreach (var center in new Vector2[] { new(80, 80), new(40.3f, 110.7f), new(5, 5) })
                {
                    Picture one = new(host, cheapest, center, pixelsPerTile), other = new(host, full, center, pixelsPerTile);
                    if (one.Pixels.AsSpan().SequenceEqual(other.Pixels)) continue;
                    Console.WriteLine($"At {center} with {pixelsPerTile} pixels a tile a shader lacks something that is seen there");
                    faults++;
                }
        }
        finally { everything.Delete(recursive: true); }
        return faults;
    }

    static void MakeKnowEverything(string shaders)
    {
        var constants = Directory.GetFiles(shaders, "*.fs").Concat(Directory.GetFiles(shaders, "*.glsl"))
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), "HAS_[A-Z]+")).Select(found => found.Value).Distinct();
        string first = Path.Combine(shaders, "palette.glsl");
        File.WriteAllText(first, string.Concat(constants.Select(name => $"#define {name} true\n")) + File.ReadAllText(first));
    }

    // Round patches of all kinds of ground in the sea, with marks, plants and shadows
    static void Cover(IGround[] grounds, GroundKind[] kinds)
    {
        var random = new Random(1);
        byte[] ground = new byte[Size * Size];
        for (int patch = 0; patch < 200; patch++)
        {
            var middle = new Vector2(random.Next(Size), random.Next(Size));
            int radius = random.Next(16);
            byte kind = (byte)random.Next(kinds.Length);
            for (int i = 0; i < ground.Length; i++)
                if (Vector2.Distance(middle, new(i % Size, i / Size)) <= radius) ground[i] = kind;
        }
        for (int i = 0; i < ground.Length; i++)
        {
            var look = new TileLook(ground[i]);
            if (kinds[ground[i]].Sort != GroundSort.Sea)
                look = look with
                {
                    Mark = (byte)(random.Next(9) == 0 ? random.Next(8) : 0), Cover = (byte)(random.Next(9) == 0 ? random.Next(8) : 0),
                    ShadowTile = random.Next(9) == 0,
                };
            foreach (var one in grounds) one.Set(i % Size, i / Size, look);
        }
    }
}
