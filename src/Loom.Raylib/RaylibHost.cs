using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using System.Runtime.InteropServices;
using Loom.Audio;
using Loom.Drawing;
using Loom.Frames;
using Loom.Input;
using Loom.Raylib.Ground;
using Raylib_cs;
using Serilog;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>A window with its graphics card, its input and the loudspeaker.</summary>
public sealed unsafe class RaylibHost : IHost, IDisposable
{
    const double Step = 1.0 / Clock.FramesPerSecond, LongestGap = 0.1;
    const int SomeGarbage = 16 << 10;
    const int TitleAndTaskBar = 80;

    static Action<Exception>? failed;

    readonly RaylibCanvas canvas;
    readonly RaylibSpeaker speaker;
    readonly RaylibInput input;
    bool quits;

    // In seconds: when the last picture was begun, and how much time the game has still to catch up (the accumulator of a fixed timestep)
    double last, behind;

    // Only set while EndDrawing runs: see GoOn. And the exception that was thrown meanwhile
    FrameLoop? waiting;
    ExceptionDispatchInfo? fault;

    /// <param name="failed">Called if the graphics card can't show a window. It must end the program, or the library would crash.</param>
    public RaylibHost(string title, int width, int height, string? icon = null, Action<Exception>? failed = null)
    {
        RaylibHost.failed = failed;
        bool hasManager = OpenWindow(title, width, height);
        FitToScreen(width, height, hasManager);
        if (icon is not null && File.Exists(icon)) SetIcon(icon);
        SetExitKey(KeyboardKey.Null);
        // Usually the screen sets the pace (vertical sync). Where it does not, this limit keeps the game from drawing as fast as it can
        int rate = GetMonitorRefreshRate(GetCurrentMonitor());
        PicturesPerSecond = rate > 60 ? rate + rate / 10 : 60;
        input = new(Input);
        if (OperatingSystem.IsLinux()) WindowEvents.WatchX(input);
        else if (OperatingSystem.IsWindows())
            WindowEvents.WatchWindows((nint)GetWindowHandle(), input, () => SessionEnded?.Invoke(), GoOn);
        canvas = new RaylibCanvas();
        speaker = new RaylibSpeaker();
        ScreenSize = canvas.Size = new(GetScreenWidth(), GetScreenHeight());
    }

    /// <returns>Whether there is a window manager: only that gives windows titles and makes them fill the screen.</returns>
    static bool OpenWindow(string title, int width, int height)
    {
        nint screen = OperatingSystem.IsLinux() ? OpenDisplay(null) : 0;
        string? display = Environment.GetEnvironmentVariable("DISPLAY");
        if (OperatingSystem.IsLinux() && screen == 0)
            throw new InvalidOperationException($"[RaylibHost] The screen {display} cannot be opened");
        SetTraceLogLevel(TraceLogLevel.Warning);
        SetTraceLogCallback(&OnLogged);
        // AlwaysRunWindow: without it a minimised game would stop, and neither save nor end when the system asks
        SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        InitWindow(width, height, title);
        SetTraceLogCallback(null);
        SetTraceLogLevel(TraceLogLevel.Error);
        // Asked through the connection that is open now, since the screen may refuse another one later
        bool hasManager = screen == 0 || GetSelectionOwner(screen, FindAtom(screen, "WM_S0", false)) != 0;
        // Closed only now that there is a window: an X server restarts when its last client leaves, and refuses new ones meanwhile
        if (screen != 0) CloseDisplay(screen);
        if (!IsWindowReady()) throw new InvalidOperationException("[RaylibHost] No window could be opened");
        return hasManager;
    }

    /// <summary>
    /// Makes the window as many times larger as fits on the screen beside title and task bar, or one and a half times if there is only room
    /// for that. If the screen is too small, the window fills it.
    /// </summary>
    static void FitToScreen(int width, int height, bool hasManager)
    {
        SetWindowMinSize(800, 520);
        int monitor = GetCurrentMonitor();
        Vector2Int screen = new(GetMonitorWidth(monitor), GetMonitorHeight(monitor));
        float times = Math.Min(screen.x / width, screen.y / (height + TitleAndTaskBar));
        if (times == 1 && screen.x > width * 1.5f && screen.y >= height * 1.5f + TitleAndTaskBar) times = 1.5f;
        if (times == 1) return;
        Vector2Int size = times > 1 ? new((int)(width * times), (int)(height * times))
            : new(Math.Min(width, screen.x), Math.Min(height, screen.y - (hasManager ? TitleAndTaskBar : 0)));
        var corner = GetMonitorPosition(monitor) + (Vector2)(screen - size) / 2;
        SetWindowSize(size.x, size.y);
        SetWindowPosition((int)corner.X, (int)corner.Y);
        // The window is too large for the screen: the task bar would cover its lower edge, and Windows might make it smaller without
        // telling the library, so that clicks would miss what is shown. When it is no longer maximised, it has the size set above, which
        // leaves its title in reach
        if (times == 0) MaximizeWindow();
    }

    static void SetIcon(string file)
    {
        var image = LoadImage(file);
        SetWindowIcon(image);
        UnloadImage(image);
    }

    // The window library logs an error of the graphics driver, and then crashes. This ends the program before, with a message
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnLogged(int level, sbyte* text, sbyte* values)
    {
        string message = Logging.GetLogMessage((nint)text, (nint)values);
        // Only errors of OpenGL lead to a crash. Others, such as those of a gamepad, do no harm
        if (message.StartsWith("GLFW: Error") && (message.Contains("GL: ") || message.Contains("GLX: ")))
            failed?.Invoke(new InvalidOperationException($"[RaylibHost] {message}"));
    }

    // Called before the window library, which would end the program without a message if there is no screen
    [DllImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    static extern nint OpenDisplay(string? name);

    [DllImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    static extern int CloseDisplay(nint display);

    [DllImport("libX11.so.6", EntryPoint = "XInternAtom")]
    static extern nint FindAtom(nint display, string name, bool onlyIfExists);

    [DllImport("libX11.so.6", EntryPoint = "XGetSelectionOwner")]
    static extern nint GetSelectionOwner(nint display, nint selection);

    public Vector2Int ScreenSize { get; private set; }
    public InputFrame Input { get; } = new();
    public ISpeaker Speaker => speaker;
    public bool IsRealTime => true;

    public IGround CreateGround(int width, int height, string shaders) => new GroundPainter(width, height, shaders);

    /// <summary>Upper limit of drawn pictures; 0 for no limit.</summary>
    public int PicturesPerSecond { set => SetTargetFPS(value); }

    /// <summary>Called when Windows logs the player off. Windows ends the program as soon as this has returned.</summary>
    public Action? SessionEnded { get; set; }

    public void OpenPage(string address) => WebPage.Open(address);
    public void Quit() => quits = true;
    public Action? Closing { get; set; }

    /// <summary>Steps the game 30 times a second and draws it as often as the screen wants, until the window is closed.</summary>
    public void Run(FrameLoop loop)
    {
        last = GetTime();
        behind = Step;
        fault = null;
        while (!quits && !(WindowShouldClose() && Closes()))
        {
            Advance(loop);
            waiting = loop;
            EndDrawing();
            waiting = null;
            fault?.Throw();
        }
        Log.Information("[RaylibHost] The window is closed");
    }

    /// <summary>Whether the game ends now that the player has closed the window.</summary>
    bool Closes()
    {
        if (Closing is null) return true;
        Closing();
        if (quits) return true;
        // The game asks something, but a window that is closed from the task bar may be minimised or lie behind others
        if (IsWindowMinimized()) RestoreWindow();
        SetWindowFocused();
        return false;
    }

    /// <summary>Takes the steps for which it is time, and paints the next picture.</summary>
    void Advance(FrameLoop loop)
    {
        double now = GetTime();
        behind += Math.Min(now - last, LongestGap);
        last = now;
        // A minimised window has the size 0
        if (!IsWindowMinimized()) ScreenSize = canvas.Size = new(GetScreenWidth(), GetScreenHeight());
        input.Read();
        bool hasStepped = behind >= Step;
        for (; behind >= Step && !quits; behind -= Step)
        {
            input.Step();
            loop.Step();
            Input.Clear();
        }
        // Garbage is collected in pictures without a step of the game, since these have time to spare
        if (!hasStepped) loop.Garbage.Collect(SomeGarbage);
        speaker.Update(IsWindowMinimized());
        Paint(loop, (float)(behind / Step));
    }

    /// <summary>
    /// Shows the next picture from within EndDrawing: Windows doesn't return from there while the player moves or resizes the window.
    /// </summary>
    void GoOn()
    {
        if (waiting is not { } loop) return;
        // Windows may call GoOn again while it runs
        waiting = null;
        try
        {
            Advance(loop);
            // EndDrawing without its last part, which would take away events that Windows waits for, such as the release of the button
            Rlgl.DrawRenderBatchActive();
            SwapScreenBuffer();
            waiting = loop;
        }
        // An exception can't pass through the code of Windows that called GoOn. Run throws it when EndDrawing has returned
        catch (Exception e) { fault = ExceptionDispatchInfo.Capture(e); }
    }

    /// <param name="blend">How far the picture is between the last two frames, from 0 to 1.</param>
    public void Show(FrameLoop loop, float blend)
    {
        Paint(loop, blend);
        EndDrawing();
    }

    void Paint(FrameLoop loop, float blend)
    {
        BeginDrawing();
        ClearBackground(Raylib_cs.Color.Black);
        canvas.Begin();
        if (!IsWindowMinimized()) loop.Draw(canvas, blend);
    }

    /// <summary>Shows a text in the library's own letters until something is pressed: for when those of the game cannot be read.</summary>
    public void Tell(string text)
    {
        EndShaderMode();
        while (!quits && !WindowShouldClose() && GetKeyPressed() == 0 && !IsMouseButtonPressed(MouseButton.Left))
        {
            BeginDrawing();
            ClearBackground(Raylib_cs.Color.Black);
            DrawText(text, 40, 40, 20, Raylib_cs.Color.White);
            EndDrawing();
        }
    }

    public void Dispose()
    {
        speaker.Dispose();
        canvas.Dispose();
        CloseWindow();
    }
}
