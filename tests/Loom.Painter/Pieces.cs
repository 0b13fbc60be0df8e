/*
 * Gives two grounds the same looks, one with the shaders as they are and one with a changed copy,
 * and compares a Picture of each byte by byte at every scale and centre. Check returns how many of
 * these 18 pairs differ. MakeKnowEverything has to change the copy before a ground is created from
 * it.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Loom.Drawing;
using Loom.Raylib;

/// <summary>
/// Paints the same ground twice: as the game does, each piece by the cheapest shader that knows what is seen there, and all of it by
/// shaders that know everything. No pixel may differ.
/// </summary>
static class Pieces
{
    const int Size = 160;

    public static int Check(RaylibHost host, string shaders)
    {
        var everything = Folders.Copy(shaders);
        int faults = 0;
        // Both grounds are disposed when the try block ends, so before the copied folder is
        // deleted.
        try
        {
            MakeKnowEverything(everything.FullName);
            using IGround cheapest = host.CreateGround(Size, Size, shaders), full = host.CreateGround(Size, Size, everything.FullName);
            var looks = Patches.Make(Size, GroundKind.Read(shaders), new Random(1));
            for (int i = 0; i < looks.Length; i++)
                foreach (var ground in (ReadOnlySpan<IGround>)[cheapest, full]) ground.Set(i % Size, i / Size, looks[i]);
            foreach (float pixelsPerTile in new[] { 16f, 12.2f, 10.3f, 8, 3, 1 })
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
        // The query is lazy and runs while Concat builds the new text. All files, palette.glsl
        // among them, are therefore read before WriteAllText opens that one for writing.
        var constants = Directory.GetFiles(shaders, "*.fs").Concat(Directory.GetFiles(shaders, "*.glsl"))
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), "HAS_[A-Z]+")).Select(found => found.Value).Distinct();
        string first = Path.Combine(shaders, "palette.glsl");
        File.WriteAllText(first, string.Concat(constants.Select(name => $"#define {name} true\n")) + File.ReadAllText(first));
    }
}
