using System.Numerics;
using Loom;
using Loom.Drawing;
using Loom.Raylib;

/// <summary>
/// Looks whether a plant of the far view is seen whole wherever it stands. It could be cut off, since the shader looks for plants only on
/// a few tiles around each pixel. The test replaces the shader's second pass by one that paints nothing but plants.
/// </summary>
static class Plants
{
    const int Size = 256, Apart = 4;
    const string Paint = "void main() { ivec2 p = ivec2(gl_FragCoord.xy); "
        + "finalColor = vec4(withPlants(vec3(0.0), p + origin, whole(texelFetch(texture0, p, 0).b)), 1.0); }";

    public static int Check(RaylibHost host, string folder)
    {
        var shaders = Folders.Copy(folder);
        int faults = 0;
        try
        {
            File.WriteAllText(Path.Combine(shaders.FullName, "far-paint.fs"), Paint);
            using var ground = host.CreateGround(Size, Size, shaders.FullName);
            byte meadow = (byte)Array.FindIndex(GroundKind.Read(folder), kind => kind.Name == "meadow");
            for (int y = 0; y < Size; y++)
                for (int x = 0; x < Size; x++)
                    ground.Set(x, y, new(meadow, Cover: (byte)(x % Apart + y % Apart == 0 ? CoverAt(x / Apart, y / Apart) : 0)));
            // Each step is a tenth of a turn of the wheel
            for (float pixelsPerTile = 13.6f; pixelsPerTile > 2.6f; pixelsPerTile /= 1.017f)
            {
                byte[] pixels = new Picture(host, ground, new(Size / 2), pixelsPerTile, timeStep: 0).Pixels;
                var counts = CountPixels(pixels, host.ScreenSize, pixelsPerTile);
                foreach (var plants in counts.GroupBy(plant => CoverAt(plant.Key.X, plant.Key.Y)))
                {
                    int least = plants.Min(plant => plant.Value), most = plants.Max(plant => plant.Value);
                    if (least == most) continue;
                    Console.WriteLine($"{pixelsPerTile:0.0} pixels a tile: some plants {plants.Key} have only {least} of {most} pixels");
                    faults++;
                    break;
                }
            }
        }
        finally { shaders.Delete(recursive: true); }
        return faults;
    }

    static int CoverAt(int column, int row) => 1 + (column + 3 * row) % (Patches.Covers - 1);

    // How many pixels each plant has. Plants at the edge of the picture are left out
    static Dictionary<(int X, int Y), int> CountPixels(byte[] pixels, Vector2Int screen, float pixelsPerTile)
    {
        var counts = new Dictionary<(int X, int Y), int>();
        var seen = (Vector2)screen / pixelsPerTile / 2 - new Vector2(Apart);
        for (int i = 0; i < pixels.Length / 4; i++)
        {
            if (pixels[4 * i] + pixels[4 * i + 1] + pixels[4 * i + 2] == 0) continue;
            var aside = (new Vector2(i % screen.x, i / screen.x) - (Vector2)screen / 2) / pixelsPerTile;
            var place = new Vector2(Size / 2 + aside.X, Size / 2 - aside.Y);
            // Plants are as high as they are wide, and stand on their tile
            var plant = ((int)MathF.Floor((place.X + 2) / Apart), (int)MathF.Floor((place.Y + 1) / Apart));
            var away = Vector2.Abs(new Vector2(plant.Item1, plant.Item2) * Apart - new Vector2(Size / 2));
            if (away.X < seen.X && away.Y < seen.Y) counts[plant] = counts.GetValueOrDefault(plant) + 1;
        }
        return counts;
    }
}
