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

string data = args.SkipWhile(a => a != "--data").Skip(1).FirstOrDefault() ?? GameOptions.DefaultDataFolder;
bool isDebug = args.Contains("--debug");
var told = new ConcurrentDictionary<string, bool>();
Log.Logger = new LoggerConfiguration()
    .MinimumLevel.Debug()
    // It hears of each error, also of one that the log tells only once: another world may run meanwhile
    .WriteTo.Sink(CrashChecker.Sink)
    .WriteTo.Logger(log => log
        // What breaks in one frame breaks in the next: once is enough
        .Filter.ByExcluding(entry => entry.Exception is { } e && !told.TryAdd($"{entry.MessageTemplate} {e.GetType()} {e.StackTrace}", true))
        .WriteTo.Sink(GelfLogger.Sink)
        .WriteTo.Conditional(_ => isDebug, to => to.Sink(LogConsole.Sink))
        .WriteTo.Console(Serilog.Events.LogEventLevel.Information)
        .WriteTo.File(Path.Combine(data, "log", "tilewake.log"), rollingInterval: RollingInterval.Day, retainedFileCountLimit: 7, shared: true))
    .CreateLogger();
// On other threads nothing else catches it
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
    using var host = new RaylibHost("Tilewake", 1280, 720, Path.Combine(options.AssetsFolder, "sprites", "icon.png"));
    // Whoever is logged out or presses Ctrl+C loses no more than someone who closes the window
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
        // Who has closed the window wants no other one
        if (fault != "") Tell(host, fault);
        return 1;
    }
    finally { foreach (var signal in signals) signal.Dispose(); }
}
catch (Exception e)
{
    Log.Fatal(e, "[Program] There is no window to play in");
    if (OperatingSystem.IsWindows())
        MessageBox(0, "Tilewake could not open its window. It needs a graphics card with OpenGL 3.3; a newer driver may help.", "Tilewake", 0x10);
    return 1;
}
finally { CloseLog(); }

void Tell(RaylibHost host, string key, params string[] values)
{
    var loop = new FrameLoop();
    try { _ = new Notice(host, loop, options, key, values); }
    catch (Exception e)
    {
        Log.Error(e, "[Program] The notice {Key} cannot be shown", key);
        host.Tell("Files of Tilewake are missing or damaged. Please install it again.");
        return;
    }
    host.Run(loop);
}

// The last lines may find no space on the disk
static void CloseLog()
{
    try { Log.CloseAndFlush(); }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
}

[DllImport("user32", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
static extern int MessageBox(nint owner, string text, string title, uint kind);
