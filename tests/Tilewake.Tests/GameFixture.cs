using Loom.Frames;
using Serilog;
using Serilog.Core;
using Serilog.Events;

namespace Tilewake.Tests;

/// <summary>The whole game without a window, on a data folder of its own. An error in its log is a failure of the test.</summary>
public sealed class GameFixture : IDisposable
{
    sealed class Errors : ILogEventSink
    {
        public readonly List<string> Lines = [];

        public void Emit(LogEvent entry)
        {
            if (entry.Level >= LogEventLevel.Error) Lines.Add($"{entry.RenderMessage()}\n{entry.Exception}");
        }
    }

    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
    readonly Errors errors = new();

    public GameFixture(uint seed = 1)
    {
        Log.Logger = new LoggerConfiguration().WriteTo.Sink(errors).CreateLogger();
        Host = new HeadlessHost();
        Game = new Game(Host, new GameOptions(folder, seed));
        Game.Start();
    }

    public HeadlessHost Host { get; }
    public Game Game { get; }

    public GameFixture Enter()
    {
        bool isReady = Game.StepUntil(() => Game.IsReady || errors.Lines.Count > 0);
        Assert.Empty(errors.Lines);
        Assert.True(isReady, "The game did not come out of its loading screen");
        return this;
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(folder, recursive: true);
        Log.Logger = Logger.None;
        Assert.Empty(errors.Lines);
    }
}
