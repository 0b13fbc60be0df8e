namespace Loom.Input;

/// <summary>
/// All input since the last frame. A host fills it before each frame; a scenario fills it instead of the host.
/// The left mouse button is the finger 0.
/// </summary>
public sealed class InputFrame
{
    public List<PointerState> Pointers { get; } = [];

    /// <summary>Where the mouse is, pressed or not.</summary>
    public Vector2 Mouse { get; set; }

    public bool HasMouse { get; set; }

    /// <summary>Steps of the wheel, up is positive.</summary>
    public float Wheel { get; set; }

    /// <summary>How far the mouse went in this frame while its right or middle button was down, also when that came up meanwhile.</summary>
    public Vector2 Drag { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>Keys that went down in this frame.</summary>
    public List<Key> Pressed { get; } = [];

    /// <summary>Keys that are down, whenever they were pressed.</summary>
    public HashSet<Key> Held { get; } = [];

    public void Clear()
    {
        Pointers.Clear();
        Pressed.Clear();
        Wheel = 0;
        Drag = default;
    }
}
