namespace Loom.Input;

public enum PointerPhase { Began, Moved, Ended, Canceled }

/// <summary>A finger on the screen, or the mouse while one of its buttons is down. Positions are pixels from the lower left.</summary>
public readonly record struct PointerState(int Id, Vector2 Position, PointerPhase Phase)
{
    /// <summary>Whether the press brought the window to the front.</summary>
    public bool BringsToFront { get; init; }
}

/// <summary>
/// The keys that do something of their own, and one value for all others. They must have the names that the window library gives them.
/// </summary>
public enum Key { Other, Escape, H, J, P }
