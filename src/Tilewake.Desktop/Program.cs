using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Loom.Frames;
using Loom.Raylib;
using Serilog;
using Tilewake;
using Tilewake.Debugging;
using Tilewake.Foundation;
using Tilewake.Persistence;
using Tilewake.Services;
using Tilewake.Ui.Screens;
using Tilewake.Wiring;

string data = args.SkipWhile(a => a != "--data").Skip(1).FirstOrDefault() ?? GameOptions.DefaultDataFolder;
bool isDebug = args.Contains("--debug");
var told = new ConcurrentDictionary<string, bool>();
Log.Logger = new LoggerConfiguration()
    .MinimumLevel.Debug()
    .Filter.ByExcluding(_ => Rehearsal.IsRunning)
    // CrashChecker needs every error, also repeated ones that the other outputs leave out: another world may be running by then
    .WriteTo.Sink(CrashChecker.Sink)
    .WriteTo.Logger(log => log
        // An error in one frame usually comes back in every frame, so each is logged only once
        .Filter.ByExcluding(entry =>
            entry.Exception is { } e && !told.TryAdd($"{entry.MessageTemplate} {e.GetType()} {e.StackTrace}", true))
        .WriteTo.Sink(GelfLogger.Sink)
        .WriteTo.Conditional(_ => isDebug, to => to.Sink(LogConsole.Sink))
        .WriteTo.Console(Serilog.Events.LogEventLevel.Information)
        .WriteTo.File(Path.Combine(data, "log", "tilewake.log"), rollingInterval: RollingInterval.Day, retainedFileCountLimit: 7,
            shared: true))
    .CreateLogger();
// Exceptions on other threads are caught nowhere else
AppDomain.CurrentDomain.UnhandledException += (_, fault) =>
{
    Log.Fatal(fault.ExceptionObject as Exception, "[Program] The game ended");
    CloseLog();
};
var options = new GameOptions(data, (uint)Environment.TickCount)
{
    BuildType = isDebug ? EBuildType.Debug : EBuildType.Release,
};
try
{
    var rehearsal = Task.Run(Rehearsal.Run);
    using var host = new RaylibHost("Tilewake", 1280, 720, Path.Combine(options.AssetsFolder, "sprites", "icon.png"), failed: e =>
    {
        TellNoWindow(e);
        CloseLog();
        Environment.Exit(1);
    });
    // On Ctrl+C or logging out, quit as if the window had been closed, so that everything is saved
    void quit(PosixSignalContext context)
    {
        context.Cancel = true;
        host.Quit();
    }
    PosixSignalRegistration[] signals = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }
        .Select(signal => PosixSignalRegistration.Create(signal, quit))];
    string fault = "message.loading.failed";
    try
    {
        // If the rehearsal has failed, the game will meet the same fault and report it
        Task.WaitAny(rehearsal);
        using var game = new Game(host, options);
        game.Start();
        fault = "message.game.failed";
        host.SessionEnded = () =>
        {
            game.Dispose();
            CloseLog();
            Environment.Exit(0);
        };
        try { host.Run(game.Loop); }
        finally { host.SessionEnded = null; }
        fault = "";
        PersistantNativeAllocator.OnApplicationQuitting();
        return 0;
    }
    catch (DataFolderInUseException e)
    {
        Log.Warning("{Message}", e.Message);
        Tell(host, "message.already.running");
        return 0;
    }
    catch (DataFolderClosedException e)
    {
        Log.Warning("{Message}", e.Message);
        Tell(host, "message.folder.closed", data);
        return 1;
    }
    catch (Exception e)
    {
        Log.Fatal(e, "[Program] The game ended");
        // If the player has already closed the window, don't open another one for the notice
        if (fault != "") Tell(host, fault);
        return 1;
    }
    finally { foreach (var signal in signals) signal.Dispose(); }
}
catch (Exception e)
{
    TellNoWindow(e);
    return 1;
}
finally { CloseLog(); }

static void TellNoWindow(Exception fault)
{
    Log.Fatal(fault, "[Program] The window could not be opened");
    if (!OperatingSystem.IsWindows()) return;
    // Windows also starts a program inside a zip file, but without the files beside it
    string reason = fault.GetBaseException() is DllNotFoundException
        ? "Files of Tilewake are missing. If it came in a zip file, unpack the whole folder first, and start it there."
        : "Tilewake could not open its window. It needs a graphics card with OpenGL 3.3; a newer driver may help.";
    MessageBox(0, reason, "Tilewake", 0x10);
}

void Tell(RaylibHost host, string key, params string[] values)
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

// Writing the last lines may fail on a full disk
static void CloseLog()
{
    try { Log.CloseAndFlush(); }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
}

[DllImport("user32", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
static extern int MessageBox(nint owner, string text, string title, uint kind);
