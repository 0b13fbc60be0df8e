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
var options = new GameOptions(data, (uint)Environment.TickCount)
{
    BuildType = isDebug ? EBuildType.Debug : EBuildType.Release,
};
try
{
    using var host = new RaylibHost("Tilewake", 1280, 720);
    // Whoever is logged out or presses Ctrl+C loses no more than someone who closes the window
    void quit(PosixSignalContext context)
    {
        context.Cancel = true;
        host.Quit();
    }
    using var loggedOut = PosixSignalRegistration.Create(PosixSignal.SIGTERM, quit);
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, quit);
    try
    {
        using var game = new Game(host, options);
        game.Start();
        host.Run(game.Loop);
        PersistantNativeAllocator.OnApplicationQuitting();
        return 0;
    }
    catch (DataFolderInUseException e)
    {
        Log.Warning("{Message}", e.Message);
        Tell(host, "message.already.running");
        return 0;
    }
    catch (Exception e)
    {
        Log.Fatal(e, "[Program] The game ended");
        Tell(host, "message.loading.failed");
        return 1;
    }
}
catch (Exception e)
{
    Log.Fatal(e, "[Program] There is no window to play in");
    return 1;
}
finally
{
    Log.CloseAndFlush();
}

void Tell(RaylibHost host, string key)
{
    var loop = new FrameLoop();
    _ = new Notice(host, loop, options, key);
    host.Run(loop);
}
