using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

static class Textures
{
    /// <summary>A texture of a single colour, or a blank one to be filled later.</summary>
    public static Texture2D New(int width, int height, Raylib_cs.Color color = default)
    {
        var image = GenImageColor(width, height, color);
        var texture = LoadTextureFromImage(image);
        UnloadImage(image);
        return texture;
    }
}
