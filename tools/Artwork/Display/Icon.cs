namespace Artwork.Display;

/// <summary>A little island with a palm and a pig: the icon of the program on the desktop, in the task bar and in its title bar.</summary>
static class Icon
{
    const int Size = 32;

    public static void Draw()
    {
        var large = Picture();
        var small = Picture().Halved('K');
        large.Scaled(2).Save(Files.Assets("sprites", "icon.png"));
        SaveForWindows(Files.Assets("sprites", "icon.ico"), [small, large, small.Scaled(3), large.Scaled(2), large.Scaled(8)]);
    }

    static Canvas Picture()
    {
        // Deep water with round corners, so that it stands on any background
        var picture = new Canvas(Size, Size).Paint((x, y, _) =>
            Math.Min(x, Size - 1 - x) + Math.Min(y, Size - 1 - y) < 3 ? Pixel.Clear : Palette.Of('2'));
        picture.Stamp(Logo.Island(Size, Size, new(Size / 2.0 - 0.5, 24), new(17, 10)), 0, 0);
        picture = picture.Paint((x, y, color) => Math.Min(x, Size - 1 - x) + Math.Min(y, Size - 1 - y) < 3 ? Pixel.Clear : color);
        Logo.Populate(picture, [("palm/0", 14, 25), ("pig/walk-side/0", 22, 28)]);
        return picture;
    }

    /// <summary>Writes all sizes into one .ico file, as Windows needs it for a program.</summary>
    static void SaveForWindows(string file, Canvas[] sizes)
    {
        using var writer = new BinaryWriter(File.Create(file));
        foreach (int number in new[] { 0, 1, sizes.Length }) writer.Write((short)number);
        int place = 6 + 16 * sizes.Length;
        foreach (var size in sizes)
        {
            // A width of 256 is written as 0
            foreach (int number in new[] { size.Width, size.Height, 0, 0 }) writer.Write((byte)number);
            writer.Write((short)1);
            writer.Write((short)32);
            writer.Write(Length(size));
            writer.Write(place);
            place += Length(size);
        }
        foreach (var size in sizes)
        {
            // The height includes the mask, which stays empty because the colours have an alpha channel
            foreach (int number in new[] { 40, size.Width, size.Height * 2, 1 | 32 << 16, 0, 0, 0, 0, 0, 0 }) writer.Write(number);
            for (int y = size.Height - 1; y >= 0; y--)
                for (int x = 0; x < size.Width; x++)
                    foreach (byte part in new[] { size[x, y].B, size[x, y].G, size[x, y].R, size[x, y].A }) writer.Write(part);
            writer.Write(new byte[Mask(size)]);
        }
    }

    static int Length(Canvas size) => 40 + size.Width * size.Height * 4 + Mask(size);

    // One bit per pixel, with rows padded to 4 bytes
    static int Mask(Canvas size) => (size.Width + 31) / 32 * 4 * size.Height;
}
