namespace Loom.Frames;

/// <summary>The parts of one simulation frame, in the order in which they run.</summary>
public enum FramePhase
{
    /// <summary>Input becomes pointer events, pointer events reach the interface.</summary>
    Input,
    /// <summary>Actions that wait for the next frame, timers, tweens, particles.</summary>
    Update,
    /// <summary>Every system of the game.</summary>
    Tick,
    /// <summary>A test that plays the game takes its step.</summary>
    Scenario,
    /// <summary>Gestures on the map, then late and cleanup systems.</summary>
    Late,
    /// <summary>The interface finds its sizes.</summary>
    Layout,
    /// <summary>Actions that wait for the end of the frame, auto-save.</summary>
    EndOfFrame,
}
