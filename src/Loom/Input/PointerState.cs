namespace Loom.Input;

public enum PointerPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen, or the mouse while one of its buttons is down. Positions are pixels from the lower left.</summary>
public readonly record struct PointerState(int Id, Vector2 Position, Vector2 Delta, PointerPhase Phase);

public enum Key { None, Escape, Enter, Backspace, Delete, Tab, Space, Left, Right, Up, Down, Home, End, Plus, Minus, F1, F2,
    F3, F11, H, J, P }
