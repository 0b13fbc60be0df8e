using System.Runtime.InteropServices;
using Loom.Frames;
using Loom.Raylib;
using Serilog;
using Tilewake;
using Tilewake.Ui.Screens;

/// <summary>Tells the player why the game doesn't run.</summary>
static class FaultNotice
{
    /// <summary>Shows a text of the game, found by its key, in the game's window.</summary>
    public static void Show(RaylibHost host, GameOptions options, string key, params string[] values)
    {
        var loop = new FrameLoop();
        try { _ = new Notice(host, loop, options, key, values); }
        catch (Exception e)
        {
            Log.Error(e, "[Program] The notice {Key} could not be shown", key);
            host.Tell("Files of Tilewake are missing or damaged. Please install it again.");
            return;
        }
        host.Run(loop);
    }

    /// <summary>For a window that couldn't be opened: writes to the log, and on Windows also shows a message box.</summary>
    public static void TellNoWindow(Exception fault)
    {
        Log.Fatal(fault, "[Program] The window could not be opened");
        if (!OperatingSystem.IsWindows()) return;
        // Windows also starts a program inside a zip file, but without the files beside it
        string reason = fault.GetBaseException() is DllNotFoundException
            ? "Files of Tilewake are missing. If it came in a zip file, unpack the whole folder first, and start it there."
            : "Tilewake could not open its window. It needs a graphics card with OpenGL 3.3; a newer driver may help.";
        MessageBox(0, reason, "Tilewake", 0x10);
    }

    [DllImport("user32", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
    static extern int MessageBox(nint owner, string text, string title, uint kind);
}
