using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

static class Shaders
{
    const string Version = "#version 330\n";

    /// <summary>
    /// Without it the picture would be wrong in some strange way, so a shader that the graphics card refuses ends the start.
    /// </summary>
    public static Shader Load(string name, string pixels, string? corners = null)
    {
        // The library tells the card's reason as a warning
        SetTraceLogLevel(TraceLogLevel.Warning);
        var shader = LoadShaderFromMemory(corners is null ? null : Version + corners, Version + pixels);
        SetTraceLogLevel(TraceLogLevel.Error);
        return IsShaderValid(shader) ? shader
            : throw new InvalidOperationException($"[Shaders] The graphics card does not take the shader {name}; it needs OpenGL 3.3");
    }
}
