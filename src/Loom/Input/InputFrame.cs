namespace Loom.Input;

/// <summary>
/// All input since the last frame. A host fills it before each frame; a test that plays the game fills it instead of the host. The left
/// mouse button is the finger 0.
/// </summary>
public sealed class InputFrame
{
    public List<PointerState> Pointers { get; } = [];

    /// <summary>Where the mouse is, pressed or not.</summary>
    public Vector2 Mouse { get; set; }

    public bool HasMouse { get; set; }

    /// <summary>Where the wheel was turned, and by how many steps; up is positive.</summary>
    public List<(Vector2 Position, float Steps)> Turns { get; } = [];

    /// <summary>What the mouse did with its right or middle button, in the order in which it happened.</summary>
    public List<PointerState> Drags { get; } = [];

    /// <summary>Keys that went down in this frame.</summary>
    public List<Key> Pressed { get; } = [];

    /// <summary>Keys that are down, whenever they were pressed.</summary>
    public HashSet<Key> Held { get; } = [];

    /// <summary>Adds steps of the wheel to <see cref="Turns"/>. Those at the same place as the last ones are added to them.</summary>
    public void Turn(Vector2 position, float steps)
    {
        if (Turns is [.., var last] && last.Position == position)
        {
            steps += last.Steps;
            Turns.RemoveAt(Turns.Count - 1);
        }
        if (steps != 0) Turns.Add((position, steps));
    }

    public void Clear()
    {
        Pointers.Clear();
        Pressed.Clear();
        Turns.Clear();
        Drags.Clear();
    }
}
