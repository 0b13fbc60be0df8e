using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib.Ground;

/// <summary>A shader for one sort of ground, with the places of its uniforms looked up once.</summary>
sealed class PaintShader : IDisposable
{
    readonly Shader shader;
    readonly int origin, mapSize, tilePixels, time, fresh;
    readonly (int Place, Texture2D Texture)[] textures;
    readonly int[] pair = new int[2];

    /// <param name="sort">All that the ground can have where this shader paints it.</param>
    /// <param name="all">The textures under the names that they have in the shaders. The shader keeps those that it reads.</param>
    public PaintShader(string name, string code, Contents sort, (string Name, Texture2D Texture)[] all)
    {
        Sort = sort;
        shader = Shaders.Load(name, Constants(sort) + code);
        int place(string name) => GetShaderLocation(shader, name);
        origin = place("origin");
        mapSize = place("mapSize");
        tilePixels = place("tilePixels");
        time = place("time");
        fresh = place("fresh");
        textures = [.. all.Select(one => (Place: place(one.Name), one.Texture)).Where(one => one.Place >= 0)];
    }

    public Contents Sort { get; }

    /// <summary>The lines that tell a shader what the ground can have.</summary>
    public static string Constants(Contents sort)
    {
        var all = Enum.GetValues<Contents>().Where(one => one is not (Contents.None or Contents.All));
        string value(Contents one) => (sort & one) != 0 ? "true" : "false";
        string constant(Contents one) => $"const bool HAS_{one.ToString().ToUpperInvariant()} = {value(one)};\n";
        return string.Concat(all.Select(constant));
    }

    public void Prepare(Box painted, int width, int height, float scale, bool isFresh, double seconds)
    {
        Set(origin, painted.Left, painted.Top);
        Set(mapSize, width, height);
        SetShaderValue(shader, tilePixels, scale, ShaderUniformDataType.Float);
        SetShaderValue(shader, time, (float)(seconds % 3600), ShaderUniformDataType.Float);
        SetShaderValue(shader, fresh, isFresh ? 1 : 0, ShaderUniformDataType.Int);
    }

    void Set(int place, int x, int y)
    {
        pair[0] = x;
        pair[1] = y;
        SetShaderValue(shader, place, pair, ShaderUniformDataType.IVec2);
    }

    public void Begin()
    {
        BeginShaderMode(shader);
        // The window library passes textures to a shader only between BeginShaderMode and EndShaderMode
        foreach (var (place, texture) in textures) SetShaderValueTexture(shader, place, texture);
    }

    public void Dispose() => UnloadShader(shader);
}
