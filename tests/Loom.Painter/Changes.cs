using System.Numerics;
using Loom.Drawing;
using Loom.Raylib;

/// <summary>
/// Changes a world tile by tile, with a picture after each change, as a player sees it. Then it must look as after a restart, when all of
/// it is painted at once.
/// </summary>
static class Changes
{
    const int Size = 96, Count = 150;

    public static int Check(RaylibHost host, string shaders)
    {
        var kinds = GroundKind.Read(shaders);
        int faults = 0;
        foreach (float pixelsPerTile in (ReadOnlySpan<float>)[16, 12.2f, 10.3f, 5.3f, 2])
        {
            using IGround changed = host.CreateGround(Size, Size, shaders), anew = host.CreateGround(Size, Size, shaders);
            var center = new Vector2(Size / 2 + 0.3f);
            Picture show(IGround ground) => new(host, ground, center, pixelsPerTile, timeStep: 0);

            var random = new Random(1);
            var looks = Patches.Make(Size, kinds, random);
            for (int i = 0; i < looks.Length; i++) changed.Set(i % Size, i / Size, looks[i]);
            show(changed);
            for (int change = 0; change < Count; change++)
            {
                // Near the middle of the map, which is in the picture at every zoom
                int x = Size / 2 + random.Next(-24, 24), y = Size / 2 + random.Next(-16, 16), i = x + y * Size;
                looks[i] = change % 4 == 0 ? looks[i] with { Cover = (byte)random.Next(Patches.Covers), ShadowTile = !looks[i].ShadowTile }
                    : new((byte)random.Next(kinds.Length));
                changed.Set(x, y, looks[i]);
                show(changed);
            }
            for (int i = 0; i < looks.Length; i++) anew.Set(i % Size, i / Size, looks[i]);
            int other = show(changed).CountOther(show(anew));
            if (other == 0) continue;
            Console.WriteLine($"With {pixelsPerTile} pixels a tile, {other} pixels look different after a restart");
            faults++;
        }
        return faults;
    }
}
