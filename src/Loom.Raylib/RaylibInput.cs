using Loom.Input;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Turns mouse and keyboard into an input frame. The left button is finger 0; the right and the middle one drag the map.</summary>
sealed class RaylibInput
{
    /// <summary>Buttons that do the same: as long as one of them is down the others do nothing.</summary>
    sealed class Press(List<PointerState> events)
    {
        MouseButton? button;

        public bool IsDown => button is not null;

        public void Tell(MouseButton told, bool isDown, Vector2 place, bool bringsToFront)
        {
            if (button is { } held ? held != told : !isDown) return;
            button = isDown ? told : null;
            events.Add(new(0, place, isDown ? PointerPhase.Began : PointerPhase.Ended) { BringsToFront = bringsToFront });
        }

        public void Cancel(Vector2 place)
        {
            if (IsDown) events.Add(new(0, place, PointerPhase.Canceled));
            button = null;
        }
    }

    static readonly (KeyboardKey From, Key To)[] keys =
        [.. Enum.GetValues<Key>().Where(key => key != Key.Other).Select(key => (Enum.TryParse<KeyboardKey>($"{key}", out var from) ? from
            : throw new InvalidOperationException($"No key is called {key}: see the names of {typeof(KeyboardKey)}"), key))];

    // The system may report the press that brings the window to the front up to 0.04 seconds after the window has got the focus. A real
    // click soon after it must count, since the focus also comes without a press
    const double Return = 0.05;

    readonly InputFrame frame;
    readonly List<PointerState> waiting = [];
    readonly Press finger, drag;
    bool isFocused, isInFront, wantsFocus;
    double focusedSince;
    float wheel;

    public RaylibInput(InputFrame frame)
    {
        this.frame = frame;
        finger = new(waiting);
        drag = new(frame.Drags);
    }

    /// <summary>
    /// Whether <see cref="WindowEvents"/> reports the events of the mouse. Otherwise the window library is asked before each picture
    /// (polling).
    /// </summary>
    public bool IsTold { get; set; }

    /// <summary>Reports that a button went down or up, and where: by the next picture the pointer may be elsewhere.</summary>
    /// <param name="place">In pixels from the upper left.</param>
    public void TellButton(MouseButton button, bool isDown, Vector2 place)
    {
        wantsFocus |= isDown && !isFocused;
        (button == MouseButton.Left ? finger : drag).Tell(button, isDown, Upright(place), isDown && !isInFront);
    }

    /// <summary>Reports that the wheel was turned. Touchpads and fine wheels report many parts of a step.</summary>
    /// <param name="place">In pixels from the upper left.</param>
    public void TellWheel(float steps, Vector2 place)
    {
        if (!isFocused) return;
        wheel += steps;
        frame.Turn(Upright(place), MathF.Truncate(wheel));
        wheel %= 1;
    }

    static Vector2 Upright(Vector2 place) => place with { Y = GetScreenHeight() - place.Y };

    /// <summary>Adds what happened since the last picture; several pictures may pass before the game takes a step.</summary>
    public void Read()
    {
        if (!IsTold) Poll();
        var mouse = frame.Mouse = Upright(GetMousePosition());
        bool wasFocused = isFocused;
        isFocused = IsWindowFocused();
        if (!wasFocused || !isFocused) focusedSince = GetTime();
        isInFront = GetTime() - focusedSince > Return;
        frame.HasMouse = isFocused && IsCursorOnScreen();
        if (wasFocused && !isFocused)
        {
            finger.Cancel(mouse);
            drag.Cancel(mouse);
        }
        // Without a window manager a press doesn't give the window the focus, so that no click would ever count
        wantsFocus &= !isFocused;
        if (wantsFocus && !finger.IsDown && !drag.IsDown)
        {
            wantsFocus = false;
            SetWindowFocused();
        }
        if (drag.IsDown) frame.Drags.Add(new(0, mouse, PointerPhase.Moved));

        frame.Held.Clear();
        foreach (var (from, to) in keys)
            if (IsKeyDown(from)) frame.Held.Add(to);
        // The queue also holds keys that were pressed and released since the last picture
        for (int key = GetKeyPressed(); key != 0; key = GetKeyPressed())
            frame.Pressed.Add(Array.Find(keys, known => (int)known.From == key).To);
    }

    void Poll()
    {
        var place = GetMousePosition();
        foreach (var button in (ReadOnlySpan<MouseButton>)[MouseButton.Left, MouseButton.Right, MouseButton.Middle])
        {
            if (IsMouseButtonPressed(button)) TellButton(button, true, place);
            if (IsMouseButtonReleased(button)) TellButton(button, false, place);
        }
        TellWheel(GetMouseWheelMove(), place);
    }

    /// <summary>Gives the game one event of the finger per step: a quick click is a press in one step and a release in the next.</summary>
    public void Step()
    {
        if (waiting.Count > 0)
        {
            frame.Pointers.Add(waiting[0]);
            waiting.RemoveAt(0);
        }
        else if (finger.IsDown) frame.Pointers.Add(new(0, frame.Mouse, PointerPhase.Moved));
    }
}
