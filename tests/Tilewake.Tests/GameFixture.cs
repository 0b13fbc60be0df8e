using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using Serilog;
using Serilog.Core;
using Serilog.Events;

namespace Tilewake.Tests;

/// <summary>The whole game without a window. If it logs an error, the test fails.</summary>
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

    readonly string? ownFolder;
    readonly Errors errors = new();

    /// <param name="folder">The data folder of an earlier game; without it the game gets a new folder, which is deleted at the end.</param>
    /// <param name="enableTutorial">Whether the tutorial starts. Otherwise it counts as completed.</param>
    public GameFixture(uint seed = 1, string? folder = null, bool enableTutorial = false)
    {
        Folder = folder ?? (ownFolder = Directory.CreateTempSubdirectory("tilewake").FullName);
        if (!enableTutorial) File.WriteAllText(Path.Combine(Folder, "tutorial"), "{}");
        Log.Logger = new LoggerConfiguration().WriteTo.Sink(errors).CreateLogger();
        Host = new HeadlessHost();
        Game = new Game(Host, new GameOptions(Folder, seed));
        Game.Start();
    }

    public string Folder { get; }
    public HeadlessHost Host { get; }
    public Game Game { get; }

    public T Get<T>() where T : notnull => Game.Resolve<T>();

    public GameFixture Enter()
    {
        bool isReady = Game.StepUntil(() => Game.IsReady || errors.Lines.Count > 0);
        ExpectNoErrors();
        Assert.True(isReady, "The game did not come out of its loading screen");
        return this;
    }

    // Assert.Empty would shorten the errors in its message
    void ExpectNoErrors() => Assert.True(errors.Lines.Count == 0, string.Join('\n', errors.Lines.Distinct()));

    /// <summary>How all units fare, for the message of a failed test.</summary>
    public string TellUnits() => Game.Scene is null ? "The world is not there yet" : string.Join("; ",
        Get<GameContext>().GetEntities().Where(e => e is { isUnit: true, hasHunger: true }).Select(u => $"{u.objectType.Value} "
            + $"{(u.hasInside ? "inside" : $"at {u.position.Value}")}, health {u.health.Value}, hunger {u.hunger.Value}, "
            + (u.isDead ? "dead" : u.brain.Value.WorkName)));

    /// <summary>Accepts the errors logged so far, which the test has caused on purpose.</summary>
    public void ExpectError()
    {
        Assert.NotEmpty(errors.Lines);
        errors.Lines.Clear();
    }

    /// <summary>Presses the button of this name, as a player would.</summary>
    /// <returns>Whether it is there, shows and can be pressed.</returns>
    public bool Press(string name)
    {
        if (Get<UiRoot>().Find<Button>(name) is not { IsVisible: true, IsInteractable: true } button) return false;
        button.Press();
        return true;
    }

    /// <summary>Presses the left button at this place of the screen, and releases it in the next frame.</summary>
    public void Click(Vector2 place)
    {
        foreach (var phase in (ReadOnlySpan<PointerPhase>)[PointerPhase.Began, PointerPhase.Ended])
        {
            Host.Input.Pointers.Add(new(0, place, phase));
            Run(1);
        }
    }

    public void Run(int frames)
    {
        for (int i = 0; i < frames; i++) Game.Step();
    }

    public void Dispose()
    {
        Game.Dispose();
        if (ownFolder is not null) Directory.Delete(ownFolder, recursive: true);
        Log.Logger = Logger.None;
        ExpectNoErrors();
    }
}
