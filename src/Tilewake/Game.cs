using Autofac;
using Loom.Frames;
using Loom.Motion;
using Loom.Scenes;
using Loom.Signals;
using Loom.Ui;
using R3;
using Serilog;
using Tilewake.Frame;
using Tilewake.Loading;
using Tilewake.Messages;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Wiring;

namespace Tilewake;

/// <summary>
/// The whole game on a host. Its services are in two scopes of dependency injection: that of the project lives as long as this object, and
/// within it that of the game scene lives as long as the scene. The owner of the object steps the loop: a window does it 30 times a second,
/// a test as fast as it can.
/// </summary>
public sealed class Game : IDisposable
{
    readonly IHost host;
    readonly GameOptions options;
    readonly SceneManager scenes;
    readonly SignalBus signals = new();
    readonly Pointers pointers = new();
    readonly Assets assets;
    readonly IContainer project;
    readonly IReadOnlyCollection<IInitializable> begun;
    readonly DataFolderLock folderLock;

    public Game(IHost host, GameOptions options)
    {
        this.host = host;
        this.options = options;
        assets = new Assets(options.AssetsFolder);
        folderLock = new DataFolderLock(options.DataFolder);
        Frames = new FrameProviders(Loop);
        scenes = new SceneManager(Loop);
        scenes.Define(new Scene(SceneNames.Splash, () => [], SceneNames.SplashContext, ComposeSplash, RunsAtOnce: true));
        // How many milliseconds each frame waits for the assets. Without a window no pictures are needed meanwhile, so one frame waits for
        // all
        int frameTime = host.IsRealTime ? 10 : Timeout.Infinite;
        scenes.Define(new Scene(SceneNames.Game, () => assets.Load(frameTime), SceneNames.GameContext, ComposeGame));
        Loop.Add(FramePhase.Input, () => pointers.Run(host.Input));
        try
        {
            project = ComposeProject();
            begun = project.Start([]);
        }
        catch
        {
            if (project is null) ConnectLogServer();
            project?.Dispose();
            folderLock.Dispose();
            throw;
        }
        // After this message the program ends, since no game was loaded
        scenes.Failed += _ => signals.Fire(ErrorTexts.LoadingFailed with { Closed = host.Quit });
    }

    public FrameLoop Loop { get; } = new();
    public FrameProviders Frames { get; }

    /// <summary>The scope of the game scene while there is one.</summary>
    public ILifetimeScope? Scene { get; private set; }

    /// <summary>Whether loading is finished and the player can begin.</summary>
    public bool IsReady => Scene is not null && project.Resolve<IWindowsController>().Windows.Count == 0;

    public T Resolve<T>() where T : notnull => (Scene ?? project).Resolve<T>();

    /// <summary>Opens the loading screen. The rest happens while the loop is stepped.</summary>
    public void Start() => scenes.Load(SceneNames.Splash);

    /// <summary>Steps until the condition is true.</summary>
    /// <returns>False if it isn't true after <paramref name="seconds"/> of game time.</returns>
    public bool StepUntil(Func<bool> condition, float seconds = 30)
    {
        for (int i = 0; i < seconds * Clock.FramesPerSecond; i++)
        {
            if (condition()) return true;
            Step();
            // Without this, the game would run much faster than the disk can write
            if (i % Clock.FramesPerSecond == 0) project.Resolve<FileWriter>().Flush();
        }
        return condition();
    }

    /// <summary>Runs one frame with the host's input, which is empty afterwards.</summary>
    public void Step()
    {
        Loop.Step();
        host.Input.Clear();
    }

    IContainer ComposeProject()
    {
        var builder = new ContainerBuilder();
        builder.RegisterInstance(host).As<IHost>().ExternallyOwned();
        builder.RegisterInstance(assets).As<IAssets>().ExternallyOwned();
        builder.RegisterInstance(scenes).ExternallyOwned();
        builder.BindFromSubstitutions(host.Input, options, assets, Loop, Loop.Clock, Frames, pointers, signals);
        builder.Single<Tweens>();
        AddLayer(builder, 10);
        builder.RegisterModule(new ProjectInstaller(options, assets, signals));
        return builder.Build();
    }

    /// <summary>Connects the log server if the project scope could not be built, so that it still gets the error.</summary>
    void ConnectLogServer()
    {
        using var writer = new FileWriter(Loop, host);
        using var files = new DataFiles(options, writer, signals, Loop);
        _ = new GelfLogger(new RemoteLogAddress(assets), new PersistancePlayerPrefsManager(files), options, host);
    }

    void AddLayer(ContainerBuilder builder, int order)
    {
        var root = new UiRoot(assets.Font) { Order = order };
        builder.RegisterInstance(root);
        builder.RegisterInstance(new LayerHooks(root, pointers, Loop, host));
    }

    IDisposable ComposeSplash()
    {
        var scope = project.BeginLifetimeScope(SceneNames.Splash, builder => builder.Single<SplashWindowManager>());
        scope.Start(begun);
        return scope;
    }

    IDisposable ComposeGame()
    {
        Loop.Clock.Restart();
        var bus = new SignalBus(signals);
        Scene = project.BeginLifetimeScope(SceneNames.Game, builder =>
        {
            builder.RegisterInstance(bus);
            AddLayer(builder, 0);
            builder.RegisterModule(new GameInstaller(bus, project.Resolve<IBuildSetting>().BuildType != EBuildType.Release));
        });
        try { Scene.Start(begun); }
        catch
        {
            EndScene();
            throw;
        }
        return Disposable.Create(() =>
        {
            try { Resolve<IProgressService>().SaveLast(); }
            finally { EndScene(); }
        });
    }

    void EndScene()
    {
        var scope = Scene;
        Scene = null;
        scope?.Dispose();
    }

    /// <summary>Saves the world and ends the game. Another one can start in the same process.</summary>
    public void Dispose()
    {
        scenes.Dispose();
        project.Dispose();
        folderLock.Dispose();
        Log.Information("[Game] Ended");
    }
}
