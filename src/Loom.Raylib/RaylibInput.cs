using Loom.Input;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Turns mouse and keyboard into an input frame. The left button is finger 0; the right and the middle one drag the map.</summary>
sealed class RaylibInput
{
    static readonly (KeyboardKey From, Key To)[] keys =
        [(KeyboardKey.Escape, Key.Escape), (KeyboardKey.H, Key.H), (KeyboardKey.J, Key.J), (KeyboardKey.P, Key.P)];

    readonly List<PointerState> waiting = [];
    Vector2 last;
    bool isDown, isTold, wasTold;
    float wheel;

    /// <summary>The left button was pressed. The window library looks once for each picture, and misses what is over by then.</summary>
    public void TellPress() => isTold = true;

    /// <summary>
    /// Adds a part of a step: touchpads and fine wheels tell many of them for each picture, of which the library keeps the last.
    /// </summary>
    public void TellWheel(float steps) => wheel += steps;

    /// <summary>Adds what happened since the last picture; several pictures may pass before the game takes a step.</summary>
    public void Read(InputFrame frame, int screenHeight)
    {
        var mouse = GetMousePosition();
        mouse.Y = screenHeight - mouse.Y;
        bool focused = IsWindowFocused();
        (frame.Mouse, frame.HasMouse) = (mouse, focused && IsCursorOnScreen());
        if (!OperatingSystem.IsWindows()) TellWheel(GetMouseWheelMove());
        if (!focused) wheel = 0;
        frame.Wheel += MathF.Truncate(wheel);
        wheel %= 1;
        // From where the button went down to where it came up
        if (frame.IsDragging && focused) frame.Drag += mouse - last;
        frame.IsDragging = focused && (IsMouseButtonDown(MouseButton.Right) || IsMouseButtonDown(MouseButton.Middle));
        last = mouse;

        // The library may see a press one picture after it was told, so only then it is clear that it missed it
        bool isSeen = IsMouseButtonPressed(MouseButton.Left);
        if (!isDown && focused && (isSeen || wasTold)) Press(mouse);
        (wasTold, isTold) = (isTold && !isSeen, false);
        if (isDown && !focused) Release(mouse, PointerPhase.Canceled);
        if (isDown && !IsMouseButtonDown(MouseButton.Left)) Release(mouse, PointerPhase.Ended);

        frame.Held.Clear();
        foreach (var (from, to) in keys)
            if (IsKeyDown(from)) frame.Held.Add(to);
        // The queue also holds keys that were pressed and released since the last picture
        for (int key = GetKeyPressed(); key != 0; key = GetKeyPressed())
            frame.Pressed.Add(Array.Find(keys, known => (int)known.From == key).To);
    }

    void Press(Vector2 mouse)
    {
        isDown = true;
        waiting.Add(new(0, mouse, PointerPhase.Began));
    }

    void Release(Vector2 mouse, PointerPhase phase)
    {
        isDown = false;
        waiting.Add(new(0, mouse, phase));
    }

    /// <summary>One event of the finger a step: a quick click is a press in one step and a release in the next.</summary>
    public void Step(InputFrame frame)
    {
        if (waiting.Count > 0)
        {
            frame.Pointers.Add(waiting[0]);
            waiting.RemoveAt(0);
        }
        else if (isDown) frame.Pointers.Add(new(0, last, PointerPhase.Moved));
    }
}
