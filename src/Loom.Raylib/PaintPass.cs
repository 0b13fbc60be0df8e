/*
 * Loads one ground shader, looks up the places of its values, and paints rectangles with it.
 * Prepare sets the numbers and Draw hands over the textures, so Prepare must run before a Draw
 * that needs a new area, scale or time. Dispose unloads the shader only; the textures stay with
 * whoever passed them in.
 */
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>One shader of the ground with the places of its values looked up once.</summary>
sealed class PaintPass : IDisposable
{
    readonly Shader shader;
    readonly int origin, mapSize, tilePixels, time, fresh;
    readonly (int Place, Texture2D Texture)[] textures;
    /// <summary>
    /// Filled anew by each Set, so that no array is allocated per value.
    /// </summary>
    readonly int[] pair = new int[2];

    public PaintPass(string name, string code, Texture2D ground, Texture2D far, Texture2D noise, Texture2D map, Texture2D summits)
    {
        shader = Shaders.Load(name, code);
        int place(string name) => GetShaderLocation(shader, name);
        origin = place("origin");
        mapSize = place("mapSize");
        tilePixels = place("tilePixels");
        time = place("time");
        fresh = place("fresh");
        (int Place, Texture2D)[] all =
        [
            (place("ground"), ground), (place("far"), far), (place("noise"), noise), (place("map"), map), (place("summits"), summits),
        ];
        // A place is -1 if the shader doesn't use that name. Such textures are left out here, so
        // shaders may use different ones.
        textures = [.. all.Where(texture => texture.Place >= 0)];
    }

    public void Prepare(PixelBox painted, int width, int height, float scale, bool isFresh, double seconds)
    {
        Set(origin, painted.Left, painted.Top);
        Set(mapSize, width, height);
        SetShaderValue(shader, tilePixels, scale, ShaderUniformDataType.Float);
        // The remainder is taken while the number is still a double, since a large float would
        // lose fractions: 7325.5 becomes 125.5.
        SetShaderValue(shader, time, (float)(seconds % 3600), ShaderUniformDataType.Float);
        SetShaderValue(shader, fresh, isFresh ? 1 : 0, ShaderUniformDataType.Int);
    }

    void Set(int place, int x, int y)
    {
        pair[0] = x;
        pair[1] = y;
        SetShaderValue(shader, place, pair, ShaderUniformDataType.IVec2);
    }

    public void Draw(Texture2D source, Rectangle target)
    {
        BeginShaderMode(shader);
        // The window library passes values to a shader only between these two calls
        foreach (var (place, texture) in textures) SetShaderValueTexture(shader, place, texture);
        DrawTexturePro(source, new Rectangle(0, 0, 1, 1), target, Vector2.Zero, 0, Raylib_cs.Color.White);
        EndShaderMode();
    }

    public void Dispose() => UnloadShader(shader);
}
