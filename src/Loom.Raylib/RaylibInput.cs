using Loom.Input;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Turns mouse and keyboard into an input frame. The left button is finger 0; the right and the middle one drag the map.</summary>
sealed class RaylibInput
{
    static readonly (KeyboardKey From, Key To)[] keys =
    [
        (KeyboardKey.Escape, Key.Escape), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.KpEnter, Key.Enter),
        (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Tab, Key.Tab),
        (KeyboardKey.Space, Key.Space), (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Up, Key.Up),
        (KeyboardKey.Down, Key.Down), (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End), (KeyboardKey.KpAdd, Key.Plus),
        (KeyboardKey.Equal, Key.Plus), (KeyboardKey.KpSubtract, Key.Minus), (KeyboardKey.Minus, Key.Minus),
        (KeyboardKey.F1, Key.F1), (KeyboardKey.F2, Key.F2), (KeyboardKey.F3, Key.F3), (KeyboardKey.F11, Key.F11),
        (KeyboardKey.H, Key.H), (KeyboardKey.J, Key.J), (KeyboardKey.P, Key.P),
    ];

    readonly List<PointerState> waiting = [];
    Vector2 last, lastPressed;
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
        {
            if (IsKeyDown(from)) frame.Held.Add(to);
            if (Repeats(to) && IsKeyPressedRepeat(from)) frame.Pressed.Add(to);
        }
        // The queue also holds keys that were pressed and released since the last picture
        for (int key = GetKeyPressed(); key != 0; key = GetKeyPressed())
            foreach (var (from, to) in keys)
                if ((int)from == key) frame.Pressed.Add(to);
        for (int c = GetCharPressed(); c != 0; c = GetCharPressed())
            if (c < char.MaxValue) frame.Typed.Add((char)c);
    }

    // Keys that edit a text repeat while they are held; all others act once a press
    static bool Repeats(Key key) => key is Key.Backspace or Key.Delete or Key.Left or Key.Right or Key.Up or Key.Down;

    void Press(Vector2 mouse)
    {
        isDown = true;
        lastPressed = mouse;
        waiting.Add(new(0, mouse, Vector2.Zero, PointerPhase.Began));
    }

    void Release(Vector2 mouse, PointerPhase phase)
    {
        isDown = false;
        waiting.Add(new(0, mouse, mouse - lastPressed, phase));
    }

    /// <summary>One event of the finger a step: a quick click is a press in one step and a release in the next.</summary>
    public void Step(InputFrame frame)
    {
        if (waiting.Count > 0)
        {
            frame.Pointers.Add(waiting[0]);
            lastPressed = waiting[0].Position;
            waiting.RemoveAt(0);
        }
        else if (isDown)
        {
            var delta = last - lastPressed;
            frame.Pointers.Add(new(0, last, delta, delta == Vector2.Zero ? PointerPhase.Stationary : PointerPhase.Moved));
            lastPressed = last;
        }
    }
}
