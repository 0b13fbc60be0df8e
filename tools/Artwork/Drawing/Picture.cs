/*
 * Holds RGBA pixels row by row in one array, between loading an image file and saving a PNG. Fill
 * and Stamp change the picture itself and return it for chaining, while Scaled and UpsideDown
 * build a new one. These four go through the indexer, whose bounds check clips whatever reaches
 * over the edge.
 */
using StbImageSharp;
using StbImageWriteSharp;

namespace Artwork;

/// <summary>A picture of pixels, its first row on top.</summary>
public sealed class Picture(int width, int height)
{
    readonly Pixel[] pixels = new Pixel[width * height];

    public int Width => width;
    public int Height => height;

    public Pixel this[int x, int y]
    {
        get => x < 0 || y < 0 || x >= width || y >= height ? Pixel.Clear : pixels[x + y * width];
        set
        {
            if (x >= 0 && y >= 0 && x < width && y < height) pixels[x + y * width] = value;
        }
    }

    public static Picture Load(string file)
    {
        // Asking for four channels gives 4 bytes a pixel even if the file has no alpha; the steps
        // of i * 4 below rely on it.
        var image = ImageResult.FromMemory(File.ReadAllBytes(file), StbImageSharp.ColorComponents.RedGreenBlueAlpha);
        var picture = new Picture(image.Width, image.Height);
        for (int i = 0; i < picture.pixels.Length; i++) picture.pixels[i] = new(image.Data[i * 4], image.Data[i * 4 + 1], image.Data[i * 4 + 2], image.Data[i * 4 + 3]);
        return picture;
    }

    public Picture Fill(int x, int y, int w, int h, Pixel color)
    {
        for (int j = 0; j < h; j++)
            for (int i = 0; i < w; i++) this[x + i, y + j] = color;
        return this;
    }

    /// <summary>Lays another picture over this one; clear pixels let it through.</summary>
    public Picture Stamp(Picture other, int x, int y, bool flipped = false)
    {
        // A pixel with any alpha above 0 replaces the one below, without blending. Flipped reads
        // from the right: at width 8, i = 0 takes column 7.
        for (int j = 0; j < other.Height; j++)
            for (int i = 0; i < other.Width; i++)
                if (other[flipped ? other.Width - 1 - i : i, j] is { A: > 0 } color) this[x + i, y + j] = color;
        return this;
    }

    public Picture Scaled(int n)
    {
        var large = new Picture(width * n, height * n);
        // Integer division repeats each pixel n times both ways: with n = 3, columns 0 to 2 read
        // column 0.
        for (int y = 0; y < large.Height; y++)
            for (int x = 0; x < large.Width; x++) large[x, y] = this[x / n, y / n];
        return large;
    }

    public Picture UpsideDown()
    {
        var turned = new Picture(width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) turned[x, height - 1 - y] = this[x, y];
        return turned;
    }

    public void Save(string file)
    {
        var bytes = new byte[pixels.Length * 4];
        for (int i = 0; i < pixels.Length; i++) (bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2], bytes[i * 4 + 3]) = (pixels[i].R, pixels[i].G, pixels[i].B, pixels[i].A);
        // The path must include a folder, since CreateDirectory throws on an empty name.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        new ImageWriter().WritePng(bytes, width, height, StbImageWriteSharp.ColorComponents.RedGreenBlueAlpha, stream);
    }
}
