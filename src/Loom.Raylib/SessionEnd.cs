using System.Runtime.InteropServices;

namespace Loom.Raylib;

/// <summary>
/// Hears when Windows logs the player off or shuts down. It ends the program as soon as the window has answered, so whatever has to be
/// saved must be saved by then.
/// </summary>
static class SessionEnd
{
    const int WindowProcedure = -4;
    const uint EndSession = 0x16;

    delegate nint Procedure(nint window, uint message, nint isEnding, nint reason);

    // Windows keeps only its address
    static Procedure? own;

    public static void Watch(nint window, Action ended)
    {
        nint former = 0;
        own = (of, message, isEnding, reason) =>
        {
            if (message == EndSession && isEnding != 0) ended();
            return CallWindowProc(former, of, message, isEnding, reason);
        };
        former = SetWindowLongPtr(window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(own));
    }

    [DllImport("user32", EntryPoint = "SetWindowLongPtrW")]
    static extern nint SetWindowLongPtr(nint window, int index, nint value);

    [DllImport("user32", EntryPoint = "CallWindowProcW")]
    static extern nint CallWindowProc(nint procedure, nint window, uint message, nint isEnding, nint reason);
}
