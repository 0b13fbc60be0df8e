/*
 * Holds the steps that LoadingProcessor runs in turn. Each does its work in Do and then calls
 * complete, which starts the next step from within that call; a step that never calls it ends the
 * chain, and one that calls it twice would start a step too early. Some complete at once, others
 * when a scene operation, a number of frames or a dialog has finished. RequestReviewProcess and
 * LaunchReviewProcess work as a pair: the second reads the answer the first has stored, so it must
 * be given the same instance that was queued.
 */
using Autofac;
using Loom.Frames;
using Loom.Scenes;
using Loom.Signals;
using R3;
using Serilog;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Loading;

/// <summary>
/// Completes right after the request, without waiting for a picture that shows the window.
/// </summary>
public sealed class OpenWindowProcess<TWindow>(SignalBus signalBus, EWindowLayer layer) : IProcess where TWindow : IWindow
{
    public void Do(Action complete)
    {
        signalBus.OpenWindow<TWindow>(layer);
        complete();
    }
}

/// <summary>Closes a window, also when another opened above it meanwhile.</summary>
public sealed class CloseWindowProcess<TWindow>(SignalBus signalBus, EWindowLayer layer) : IProcess where TWindow : IWindow
{
    public void Do(Action complete)
    {
        signalBus.CloseWindow<TWindow>(layer);
        complete();
    }
}

/// <summary>Loads or unloads a scene, and waits until that is done.</summary>
public abstract class ASceneProcess(Func<SceneOperation> begin) : IProcess, IProgressable
{
    SceneOperation? operation;

    /// <summary>
    /// A step that has not begun counts as 0 in the average: with the load at 1 and the unload
    /// still waiting, the total is 0.5.
    /// </summary>
    public float Progress => operation?.Progress ?? 0;

    public void Do(Action complete)
    {
        operation = begin();
        operation.Completed += complete;
    }
}

/// <summary>
/// The scene manager is called through a delegate, so loading begins when the step's turn comes and
/// not when the queue is built.
/// </summary>
public sealed class LoadingProcess(SceneManager scenes, string sceneName) : ASceneProcess(() => scenes.Load(sceneName));

public sealed class UnloadProcess(SceneManager scenes, string sceneName) : ASceneProcess(() => scenes.Unload(sceneName));

/// <summary>Lets some frames pass between two scenes. They don't count in the progress.</summary>
public sealed class WaitSceneProcess(SceneManager scenes, int frames) : IProcess
{
    public void Do(Action complete) => scenes.Wait(frames).Completed += complete;
}

public sealed class SetActiveSceneProcess(SceneManager scenes, string sceneName) : IProcess
{
    public void Do(Action complete)
    {
        scenes.SetActive(sceneName);
        complete();
    }
}

public sealed class RunContextProcess(SceneManager scenes, string contextName) : IProcess
{
    public void Do(Action complete)
    {
        // Throwing leaves complete uncalled, so the steps behind this one don't run without their
        // context.
        if (!scenes.RunContext(contextName))
            throw new InvalidOperationException("[RunContextProcess] Cannot find context with name: " + contextName);
        complete();
    }
}

public sealed class WaitFrame(FrameProviders frames, int count) : IProcess
{
    /// <summary>
    /// The timer fires once, after the given number of update frames, so complete is called once.
    /// </summary>
    public void Do(Action complete) => Observable.TimerFrame(count, frames.Update).Subscribe(_ => complete());
}

/// <summary>Asks for the player's consent where it is needed. A dialog that cannot be loaded does not hold up the game.</summary>
public sealed class ConsentDialogProcess(IConsentDialogService consent, Action quit) : IProcess
{
    public void Do(Action complete)
    {
        // A load failure, an exception and the player's answer can each lead on; the flag lets
        // only the first of them call complete.
        bool isDone = false;
        void goOn()
        {
            if (isDone) return;
            isDone = true;
            complete();
        }
        void goOnWithout(object fault)
        {
            Log.Warning("[ConsentDialogProcess] The consent dialog could not be loaded: {Fault}", fault);
            goOn();
        }
        // Subscribed before LoadDialog is called, so that a failure reported during that call is
        // heard too.
        consent.OnConsentLoadFailed.Take(1).Subscribe(goOnWithout);
        try
        {
            // The dialog is shown only after loading has answered. Consent continues the chain; a
            // refusal quits and leaves complete uncalled.
            consent.LoadDialog().Take(1).Subscribe(_ => consent.ShowDialog().Take(1).Subscribe(given =>
            {
                if (given) goOn();
                else quit();
            }));
        }
        catch (Exception e) { goOnWithout(e); }
    }
}

public sealed class RequestReviewProcess(IAppReviewService review) : IProcess
{
    /// <summary>
    /// Null stands for no answer yet and is filtered out below. The property repeats its current
    /// value to new subscribers, so a step that subscribes long after the answer still gets it.
    /// </summary>
    readonly ReactiveProperty<ERequestReviewStatus?> status = new(null);

    /// <summary>The answer of the request, as soon as there is one.</summary>
    public Observable<ERequestReviewStatus> OnRequestReviewStatus => status.Where(s => s.HasValue).Select(s => s!.Value);

    public void Do(Action complete)
    {
        if (review.NeedAppReview) review.RequestReview().Subscribe(answer =>
        {
            AnalyticsEvents.AppReview("request", answer);
            status.Value = answer;
        });
        // Loading goes on without the answer, which may arrive during later steps.
        complete();
    }
}

public sealed class LaunchReviewProcess(RequestReviewProcess request, IAppReviewService review) : IProcess
{
    public void Do(Action complete)
    {
        // Without a need for a review no request was sent and no answer would come, so waiting for
        // one would hold the chain here.
        if (!review.NeedAppReview)
        {
            complete();
            return;
        }
        request.OnRequestReviewStatus.Take(1).Subscribe(status =>
        {
            if (status == ERequestReviewStatus.Success)
            {
                Log.Information("[LaunchReviewProcess] LaunchReview");
                review.LaunchReview().Subscribe(answer => AnalyticsEvents.AppReview("launch", answer));
            }
            // Reached with any status, and without waiting for the launched review to end.
            complete();
        });
    }
}

/// <summary>Resets the world of a scene. Not in use.</summary>
public sealed class ResetBootstrapProcess(ILifetimeScope container) : IProcess
{
    public void Do(Action complete)
    {
        // Resolved only when the step runs, so the container need not provide the bootstrap when
        // the queue is built.
        container.Resolve<IBootstrap>().Reset();
        complete();
    }
}

/// <summary>Pauses the game of a scene. Not in use.</summary>
public sealed class StopBootstrapProcess(ILifetimeScope container) : IProcess
{
    public void Do(Action complete)
    {
        container.Resolve<IBootstrap>().Pause(true);
        complete();
    }
}
