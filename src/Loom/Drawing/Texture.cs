using StbImageSharp;

namespace Loom.Drawing;

/// <summary>
/// A picture of red, green, blue and opacity bytes (RGBA), its first row on top. It lives in memory; a host with a graphics card takes it
/// there when it is first drawn, and again when <see cref="Version"/> has grown.
/// </summary>
public sealed class Texture
{
    readonly string? file;
    byte[]? pixels;

    public Texture(string name, int width, int height)
    {
        Name = name;
        Width = width;
        Height = height;
        pixels = new byte[width * height * 4];
    }

    Texture(string file, ImageInfo info)
    {
        this.file = file;
        Name = Path.GetFileName(file);
        Width = info.Width;
        Height = info.Height;
    }

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }
    public int Version { get; private set; }

    /// <summary>The host's own object for this picture, such as its texture on the graphics card.</summary>
    public object? Handle { get; set; }

    public byte[] Pixels => pixels ??= ImageResult.FromMemory(File.ReadAllBytes(file!), ColorComponents.RedGreenBlueAlpha).Data;

    public static Texture Load(string file)
    {
        using var stream = File.OpenRead(file);
        return new Texture(file, ImageInfo.FromStream(stream) ?? throw new InvalidDataException($"[Texture] Not a picture: {file}"));
    }

    /// <summary>Frees the pixels if they can be read from the file again.</summary>
    public void Release()
    {
        if (file is not null) pixels = null;
    }

    /// <summary>Says that <see cref="Pixels"/> were changed.</summary>
    public void Touch() => Version++;
}
