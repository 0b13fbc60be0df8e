namespace Loom.Input;

public enum PointerPhase { Began, Moved, Ended, Canceled }

/// <summary>A finger on the screen, or the mouse while one of its buttons is down. Positions are pixels from the lower left.</summary>
public readonly record struct PointerState(int Id, Vector2 Position, PointerPhase Phase)
{
    /// <summary>The press brought the window to the front.</summary>
    public bool BringsToFront { get; init; }
}

/// <summary>The keys that do something of their own, and all others. The window finds them by these names.</summary>
public enum Key { Other, Escape, H, J, P }
