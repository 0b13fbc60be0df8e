using Loom.Raylib;
using Serilog;
using Tilewake;
using Tilewake.Persistence;

string data = args.SkipWhile(a => a != "--data").Skip(1).FirstOrDefault() ?? GameOptions.DefaultDataFolder;
Log.Logger = new LoggerConfiguration()
    .MinimumLevel.Debug()
    .WriteTo.Sink(CrashChecker.Sink)
    .WriteTo.Console(Serilog.Events.LogEventLevel.Information)
    .WriteTo.File(Path.Combine(data, "log", "tilewake.log"), rollingInterval: RollingInterval.Day, retainedFileCountLimit: 7)
    .CreateLogger();
try
{
    using var host = new RaylibHost("Tilewake", 1280, 720);
    using var game = new Game(host, new GameOptions(data, (uint)Environment.TickCount));
    game.Start();
    host.Run(game.Loop);
    return 0;
}
catch (Exception e)
{
    Log.Fatal(e, "[Program] The game ended");
    return 1;
}
finally
{
    Log.CloseAndFlush();
}
