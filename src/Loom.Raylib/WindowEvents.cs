using System.Runtime.InteropServices;
using Raylib_cs;

namespace Loom.Raylib;

/// <summary>
/// Hooks for what the window library doesn't tell: where exactly each button of the mouse went down and up and the wheel was turned, and
/// that Windows logs the player off or shuts down. Then Windows ends the program as soon as the window has answered, so whatever has to be
/// saved must be saved by then.
/// </summary>
static class WindowEvents
{
    const int WindowProcedure = -4, ButtonPress = 4, ButtonRelease = 5;
    const uint EndSession = 0x16, Timer = 0x113, MouseWheel = 0x20a;
    const uint MenuOpened = 0x211, MenuClosed = 0x212, MoveBegun = 0x231, MoveEnded = 0x232;
    const int FrameTimer = 1, TimerMilliseconds = 10;
    const float WheelStep = 120;

    delegate nint Procedure(nint window, uint message, nint first, nint second);
    delegate int Reader(nint display, nint read, nint sent);

    // The functions that the system calls. It knows only their addresses, so without this list the garbage collector would free them
    static readonly List<Delegate> own = [];

    /// <param name="goOn">
    /// Called again and again while the player moves or resizes the window or has its menu open. Meanwhile, Windows doesn't return from
    /// reading events.
    /// </param>
    public static void WatchWindows(nint window, RaylibInput input, Action ended, Action goOn)
    {
        nint former = 0;
        Procedure procedure = (of, message, first, second) =>
        {
            var place = new Vector2((short)second, (short)(second >> 16));
            if (ButtonOf(message) is var (button, isDown)) input.TellButton(button, isDown, place);
            // Only the message of the wheel has the place on the screen, not in the window
            else if (message == MouseWheel) input.TellWheel((short)(first >> 16) / WheelStep, place - Raylib_cs.Raylib.GetWindowPosition());
            else if (message == EndSession && first != 0) ended();
            else if (message is MoveBegun or MenuOpened) SetTimer(of, FrameTimer, TimerMilliseconds, 0);
            else if (message is MoveEnded or MenuClosed) KillTimer(of, FrameTimer);
            else if (message == Timer && first == FrameTimer) goOn();
            return CallWindowProc(former, of, message, first, second);
        };
        own.Add(procedure);
        former = SetWindowLongPtr(window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(procedure));
        input.IsTold = true;
    }

    static (MouseButton Button, bool IsDown)? ButtonOf(uint message) => message switch
    {
        0x201 => (MouseButton.Left, true),
        0x202 => (MouseButton.Left, false),
        0x204 => (MouseButton.Right, true),
        0x205 => (MouseButton.Right, false),
        0x207 => (MouseButton.Middle, true),
        0x208 => (MouseButton.Middle, false),
        _ => null,
    };

    /// <summary>Takes part in reading the events that the X server sends to the present window.</summary>
    public static void WatchX(RaylibInput input)
    {
        nint display = GetCurrentDisplay();
        if (display == 0) return;
        input.IsTold = true;
        foreach (int kind in (ReadOnlySpan<int>)[ButtonPress, ButtonRelease])
        {
            Reader? former = null;
            Reader reader = (from, read, sent) =>
            {
                // The event as the X server sends it: the button is in byte 1, and its place in the window begins at byte 24
                int button = Marshal.ReadByte(sent, 1);
                var place = new Vector2(Marshal.ReadInt16(sent, 24), Marshal.ReadInt16(sent, 26));
                if (button is 1 or 2 or 3)
                    input.TellButton(button switch { 1 => MouseButton.Left, 2 => MouseButton.Middle, _ => MouseButton.Right },
                        kind == ButtonPress, place);
                // A step of the wheel is a press of a button, too
                else if (button is 4 or 5 && kind == ButtonPress) input.TellWheel(button == 4 ? 1 : -1, place);
                return former!(from, read, sent);
            };
            own.Add(reader);
            former = Marshal.GetDelegateForFunctionPointer<Reader>(
                SetWireToEvent(display, kind, Marshal.GetFunctionPointerForDelegate(reader)));
        }
    }

    [DllImport("user32", EntryPoint = "SetWindowLongPtrW")]
    static extern nint SetWindowLongPtr(nint window, int index, nint value);

    [DllImport("user32", EntryPoint = "CallWindowProcW")]
    static extern nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);

    [DllImport("user32")]
    static extern nint SetTimer(nint window, nint timer, uint milliseconds, nint procedure);

    [DllImport("user32")]
    static extern int KillTimer(nint window, nint timer);

    [DllImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    static extern nint GetCurrentDisplay();

    [DllImport("libX11.so.6", EntryPoint = "XESetWireToEvent")]
    static extern nint SetWireToEvent(nint display, int kind, nint reader);
}
