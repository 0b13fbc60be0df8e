using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

static class Shaders
{
    const string Version = "#version 330\n";

    /// <summary>
    /// Throws if the graphics card refuses the shader, which ends the start of the game: without it the picture would be wrong in ways that
    /// nobody can explain.
    /// </summary>
    public static Shader Load(string name, string pixels, string? corners = null)
    {
        // The window library logs the error message of the graphics card as a warning
        SetTraceLogLevel(TraceLogLevel.Warning);
        var shader = LoadShaderFromMemory(corners is null ? null : Version + corners, Version + pixels);
        SetTraceLogLevel(TraceLogLevel.Error);
        return IsShaderValid(shader) ? shader
            : throw new InvalidOperationException($"[Shaders] The graphics card does not take the shader {name}; it needs OpenGL 3.3");
    }
}
