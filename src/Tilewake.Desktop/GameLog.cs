using System.Collections.Concurrent;
using Serilog;
using Tilewake.Debugging;
using Tilewake.Persistence;
using Tilewake.Services;
using Tilewake.Wiring;

/// <summary>Where the lines of the log go: to a file in the data folder, to the console and to the log server.</summary>
static class GameLog
{
    /// <param name="isDebug">Whether the console for developers shows them, too.</param>
    public static void Open(string dataFolder, bool isDebug)
    {
        var told = new ConcurrentDictionary<string, bool>();
        Log.Logger = new LoggerConfiguration()
            .MinimumLevel.Debug()
            .Filter.ByExcluding(_ => Rehearsal.IsRunning)
            // CrashChecker needs every error, also repeated ones that the other outputs leave out: it notes errors anew for each world
            .WriteTo.Sink(CrashChecker.Sink)
            .WriteTo.Logger(log => log
                // An error in one frame usually comes back in every frame, so each is logged only once
                .Filter.ByExcluding(entry =>
                    entry.Exception is { } e && !told.TryAdd($"{entry.MessageTemplate} {e.GetType()} {e.StackTrace}", true))
                .WriteTo.Sink(GelfLogger.Sink)
                .WriteTo.Conditional(_ => isDebug, to => to.Sink(LogConsole.Sink))
                .WriteTo.Console(Serilog.Events.LogEventLevel.Information)
                .WriteTo.File(Path.Combine(dataFolder, "log", "tilewake.log"), rollingInterval: RollingInterval.Day,
                    retainedFileCountLimit: 7, shared: true))
            .CreateLogger();
        // Exceptions on other threads are caught nowhere else
        AppDomain.CurrentDomain.UnhandledException += (_, fault) =>
        {
            Log.Fatal(fault.ExceptionObject as Exception, "[Program] The game ended");
            Close();
        };
    }

    // Writing the last lines may fail on a full disk
    public static void Close()
    {
        try { Log.CloseAndFlush(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
