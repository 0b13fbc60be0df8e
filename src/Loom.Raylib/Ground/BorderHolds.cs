namespace Loom.Raylib.Ground;

/// <summary>
/// How strongly each tile holds its ground, from 0 to 255: where two kinds meet, their border lies nearer to the weaker tile. Rows count
/// from the north.
/// </summary>
sealed class BorderHolds
{
    /// <summary>
    /// How far away a changed tile changes the holds of others, in tiles. All of these must be found anew, or borders would lie elsewhere
    /// after a restart.
    /// </summary>
    public const int Reach = BorderShapes.Rim;

    const int Band = 64;                        // so many rows are found at once, so that the largest map needs little memory

    readonly int width, height, stride;
    // Land and kind of each tile, with a rim of sea around the map, which is 0 for both. "known" has the kinds for which the holds were
    // found last
    readonly byte[] lands, kinds, known, holds;
    readonly BorderShapes[] workers;            // each finds the holds of a band, in parallel

    /// <param name="isWild">Whether a kind or land is natural, not made by people. A land has the number of one of its kinds.</param>
    /// <param name="isRock">By kind: whether it carries mountains.</param>
    public BorderHolds(int width, int height, bool[] isWild, bool[] isRock)
    {
        this.width = width;
        this.height = height;
        stride = width + 2 * Reach;
        lands = new byte[stride * (height + 2 * Reach)];
        kinds = new byte[lands.Length];
        known = new byte[lands.Length];
        holds = new byte[width * height];
        workers = [.. Enumerable.Range(0, 4).Select(_ => new BorderShapes(lands, kinds, stride, isWild, isRock))];
    }

    public byte this[int x, int row] => holds[x + row * width];

    int IndexOf(int x, int row) => x + Reach + (row + Reach) * stride;

    public void Set(int x, int row, byte land, byte kind)
    {
        lands[IndexOf(x, row)] = land;
        kinds[IndexOf(x, row)] = kind;
    }

    /// <summary>
    /// Finds the holds around some tiles anew if the kind of one has changed, and returns the tiles whose holds may have changed.
    /// </summary>
    public Box Update(Box changed)
    {
        bool isChanged = false;
        for (int y = changed.Top; y < changed.Bottom; y++)
        {
            int row = IndexOf(changed.Left, y);
            ReadOnlySpan<byte> now = kinds.AsSpan(row, changed.Width);
            isChanged |= !now.SequenceEqual(known.AsSpan(row, changed.Width));
            now.CopyTo(known.AsSpan(row));
        }
        if (!isChanged) return default;
        var around = changed.Grow(Reach).Clip(new Box(0, 0, width, height));
        Find(around);
        return around;
    }

    void Find(Box box)
    {
        int bands = (box.Height + Band - 1) / Band;
        void find(int worker)
        {
            for (int top = box.Top + worker * Band; top < box.Bottom; top += workers.Length * Band)
                workers[worker].Find(box with { Top = top, Bottom = Math.Min(top + Band, box.Bottom) }, holds, width);
        }
        if (bands == 1) find(0);
        else Parallel.For(0, Math.Min(bands, workers.Length), find);
    }
}
