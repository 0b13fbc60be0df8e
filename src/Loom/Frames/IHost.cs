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
    /// Asked when the player closes the window, unless it is minimised; false keeps it open. Whatever else ends the game doesn't ask.
    /// </summary>
    Func<bool>? MayClose { set; }
}
