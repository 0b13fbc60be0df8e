using Loom.Audio;
using Loom.Drawing;
using Loom.Input;

namespace Loom.Frames;

/// <summary>What a game runs on: a window with a graphics card and a loudspeaker, or nothing but a clock.</summary>
public interface IHost
{
    Vector2Int ScreenSize { get; }
    InputFrame Input { get; }
    ISpeaker Speaker { get; }

    /// <summary>Whether a second of the game takes a second. Without a window it runs as fast as it can.</summary>
    bool IsRealTime { get; }

    /// <param name="shaders">The folder of the shaders and textures that paint it.</param>
    IGround CreateGround(int width, int height, string shaders);

    /// <summary>Shows a web page beside the game.</summary>
    void OpenPage(string address);

    void Quit();

    /// <summary>
    /// Called when the player closes the window, which then stays open until <see cref="Quit"/>. While this is null, the game ends at once.
    /// </summary>
    Action? Closing { set; }
}
