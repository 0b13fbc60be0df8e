using System.Runtime.InteropServices;

namespace Loom.Raylib;

/// <summary>
/// Hears what the window library doesn't tell: every press of the left button, every turn of the wheel, and that Windows logs the player
/// off or shuts down. Then it ends the program as soon as the window has answered, so whatever has to be saved must be saved by then.
/// </summary>
static class WindowEvents
{
    const int WindowProcedure = -4, ButtonPress = 4;
    const uint EndSession = 0x16, LeftButtonDown = 0x201, MouseWheel = 0x20a;
    const float WheelStep = 120;

    delegate nint Procedure(nint window, uint message, nint first, nint second);
    delegate int Reader(nint display, nint read, nint sent);

    // The system keeps only its address
    static Delegate? own;

    public static void WatchWindows(nint window, Action pressed, Action<float> turned, Action ended)
    {
        nint former = 0;
        Procedure procedure = (of, message, first, second) =>
        {
            if (message == LeftButtonDown) pressed();
            else if (message == MouseWheel) turned((short)(first >> 16) / WheelStep);
            else if (message == EndSession && first != 0) ended();
            return CallWindowProc(former, of, message, first, second);
        };
        own = procedure;
        former = SetWindowLongPtr(window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    /// <summary>Takes part in reading the events that the X server sends to the present window.</summary>
    public static void WatchX(Action pressed)
    {
        nint display = GetCurrentDisplay();
        if (display == 0) return;
        Reader? former = null;
        Reader reader = (from, read, sent) =>
        {
            // The second byte is the button
            if (Marshal.ReadByte(sent, 1) == 1) pressed();
            return former!(from, read, sent);
        };
        own = reader;
        former = Marshal.GetDelegateForFunctionPointer<Reader>(
            SetWireToEvent(display, ButtonPress, Marshal.GetFunctionPointerForDelegate(reader)));
    }

    [DllImport("user32", EntryPoint = "SetWindowLongPtrW")]
    static extern nint SetWindowLongPtr(nint window, int index, nint value);

    [DllImport("user32", EntryPoint = "CallWindowProcW")]
    static extern nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);

    [DllImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    static extern nint GetCurrentDisplay();

    [DllImport("libX11.so.6", EntryPoint = "XESetWireToEvent")]
    static extern nint SetWireToEvent(nint display, int kind, nint reader);
}
