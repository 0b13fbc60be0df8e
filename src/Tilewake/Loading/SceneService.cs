using Loom.Frames;
using Loom.Scenes;
using Loom.Signals;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Loading;

/// <summary>Loads the game after the start of the program, behind the loading window.</summary>
public sealed class SceneService(
    SignalBus signalBus, SceneManager scenes, FrameProviders frames, IConsentDialogService consent, IAppReviewService review, IHost host)
    : ISceneService
{
    // After so many frames of the game a new picture was surely shown: when a frame took long, up to four more run before the next picture
    // is drawn
    const int UntilSeen = 5;

    public IProgressable? Current { get; private set; }

    public IProgressable LoadGameFromSplash()
    {
        var request = new RequestReviewProcess(review);
        var processor = new LoadingProcessor();
        Current = processor;
        processor
            .AddProcess(new OpenWindowProcess<LoadingWindow>(signalBus, EWindowLayer.Project))
            .AddProcess(request)
            .AddProcess(new LoadingProcess(scenes, SceneNames.Game))
            .AddProcess(new SetActiveSceneProcess(scenes, SceneNames.Game))
            .AddProcess(new UnloadProcess(scenes, SceneNames.Splash))
            // The world is made in one long frame. Until it ends, the last picture stays on the screen, so it must show the full bar
            .AddProcess(new WaitSceneProcess(scenes, UntilSeen))
            .AddProcess(new RunContextProcess(scenes, SceneNames.GameContext))
            .AddProcess(new WaitFrame(frames, 5))
            .AddProcess(new ConsentDialogProcess(consent, host.Quit))
            .AddProcess(new CloseWindowProcess<LoadingWindow>(signalBus, EWindowLayer.Project))
            .AddProcess(new LaunchReviewProcess(request, review));
        return processor.DoProcess();
    }
}

public static class SceneNames
{
    public const string Splash = "Splash";
    public const string Game = "Game";
    public const string SplashContext = "SplashContext";
    public const string GameContext = "GameContext";
}

/// <summary>The only class in the empty first scene: it starts to load the game.</summary>
public sealed class SplashWindowManager(ISceneService sceneService) : IInitializable
{
    public void Initialize() => sceneService.LoadGameFromSplash();
}
