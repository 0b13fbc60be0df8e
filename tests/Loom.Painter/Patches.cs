using System.Numerics;
using Loom.Drawing;

static class Patches
{
    /// <summary>How many values <see cref="TileLook.Cover"/> can have: 0 for no plant, and 15 plants of the far view.</summary>
    public const int Covers = 16;

    /// <summary>Round patches of all kinds of ground in the sea, with marks, plants and shadows.</summary>
    public static TileLook[] Make(int size, GroundKind[] kinds, Random random)
    {
        var looks = new TileLook[size * size];
        for (int patch = 0; patch < size * size / 128; patch++)
        {
            var middle = new Vector2(random.Next(size), random.Next(size));
            int radius = random.Next(16);
            byte kind = (byte)random.Next(kinds.Length);
            for (int i = 0; i < looks.Length; i++)
                if (Vector2.Distance(middle, new(i % size, i / size)) <= radius) looks[i] = new(kind);
        }
        for (int i = 0; i < looks.Length; i++)
            if (kinds[looks[i].Kind].Sort != GroundSort.Sea)
                looks[i] = looks[i] with
                {
                    Mark = (byte)(random.Next(9) == 0 ? random.Next(8) : 0),
                    Cover = (byte)(random.Next(9) == 0 ? random.Next(Covers) : 0),
                    ShadowTile = random.Next(9) == 0,
                };
        return looks;
    }
}
