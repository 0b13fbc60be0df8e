/*
 * Turns the stream of states from an ad manager into an observable for the one caller that waits
 * for an ad. Initialize subscribes to the states and starts the manager; a Preload requested
 * earlier is held back by DelayedAction until the manager reports that it is ready. From then on
 * OnState drives the cycle: a loaded ad opens if a caller waits, and a closed or failed one
 * answers the caller and leads to the next load.
 */
using Loom.Frames;
using R3;

namespace Tilewake.Services;

/// <summary>An action that can be requested before it is possible: then <see cref="InvokeIfWait"/> runs it later.</summary>
public sealed class DelayedAction(Action action)
{
    /// <summary>
    /// A flag and not a counter: several early requests lead to one run.
    /// </summary>
    bool isWaitInvoke;

    public void Wait() => isWaitInvoke = true;

    public void InvokeIfWait()
    {
        if (!isWaitInvoke) return;
        // Cleared before the call, so that a Wait made by the action itself isn't lost.
        isWaitInvoke = false;
        action();
    }
}

/// <summary>
/// Keeps one ad loaded, and shows it for one caller at a time. After a failure it loads again after 1, 2, 4 seconds and so on
/// (exponential backoff). Without a manager it does nothing.
/// </summary>
public abstract class AAdFormatWrapper : IDisposable
{
    readonly IAdManagerBase? manager;
    /// <summary>
    /// Null exactly when the manager is null in the derived wrappers, which Initialize relies on.
    /// </summary>
    readonly Observable<EAdVideoState>? states;
    readonly FrameProviders frames;
    readonly DelayedAction preload;
    Observer<Unit>? caller;
    /// <summary>
    /// isWaitPreload is true from the request to load until Loaded or Fail, and bars a second
    /// request meanwhile.
    /// </summary>
    bool isWaitPreload, isInitialized;
    int retryAttempt;
    IDisposable stateChanges = Disposable.Empty, retry = Disposable.Empty;

    protected AAdFormatWrapper(IAdManagerBase? manager, Observable<EAdVideoState>? states, FrameProviders frames)
    {
        this.manager = manager;
        this.states = states;
        this.frames = frames;
        preload = new(Preload);
    }

    protected bool IsLoaded { get; private set; }
    protected bool IsOpen { get; private set; }

    string Name => GetType().Name;

    protected virtual void Report(string message) { }

    public void Initialize()
    {
        if (manager is null) return;
        // Both subscriptions must come before manager.Initialize, because a Subject doesn't repeat
        // events to late subscribers.
        stateChanges = states!.Subscribe(OnState);
        manager.OnInitialized.Take(1).Subscribe(_ =>
        {
            isInitialized = true;
            preload.InvokeIfWait();
        });
        manager.Initialize();
        Report("Initialize");
    }

    protected void Preload()
    {
        // Without a manager this stays false, so the manager is never dereferenced below.
        if (!isInitialized)
        {
            preload.Wait();
            return;
        }
        if (isWaitPreload) return;
        Report("Preload video");
        // Otherwise a retry still pending could start another load after this one has ended.
        retry.Dispose();
        isWaitPreload = true;
        manager!.Preload();
    }

    /// <summary>Shows the ad now, or as soon as it is loaded. Empty if another caller is waiting already.</summary>
    protected Observable<Unit> PreloadAndShow()
    {
        if (caller is not null) return Observable.Empty<Unit>();
        if (IsLoaded) return Show();
        Report("Preload and show");
        Preload();
        return Callback();
    }

    protected Observable<Unit> Show()
    {
        if (!IsLoaded || caller is not null) return Observable.Empty<Unit>();
        Report("Video showed");
        Open();
        return Callback();
    }

    void Open()
    {
        manager!.Show();
        Report("InternalShow");
    }

    // A caller that unsubscribes isn't waiting any more
    Observable<Unit> Callback() => Observable.Create<Unit>(observer =>
    {
        // Checked again because this body runs on subscription: two callers may both have got an
        // observable before either subscribed.
        if (caller is not null)
        {
            observer.OnCompleted(Result.Failure(new InvalidOperationException($"[{Name}] Previous callback event not disposed")));
            return Disposable.Empty;
        }
        caller = observer;
        return Disposable.Create(() =>
        {
            // A completion handler may subscribe anew before the old subscription is disposed; the
            // comparison keeps that new caller.
            if (caller == observer) caller = null;
        });
    });

    void Dismiss(Result result)
    {
        // Cleared before the caller is told, so that its handler can request another ad at once.
        var waiting = caller;
        caller = null;
        waiting?.OnCompleted(result);
    }

    void Refuse(string fault) => Dismiss(Result.Failure(new InvalidOperationException($"[{Name}] {fault}")));

    void OnState(EAdVideoState state)
    {
        Report($"VideoState {state}");
        // Reads as Open || (IsOpen && (None, Loaded or Complete)): those three keep the value,
        // while Fail, OpenFail and Close end it. AdService suspends its time limit while this is
        // true.
        IsOpen = state == EAdVideoState.Open || IsOpen && state is EAdVideoState.None or EAdVideoState.Loaded or EAdVideoState.Complete;
        switch (state)
        {
            case EAdVideoState.None or EAdVideoState.Open:
                break;
            case EAdVideoState.Fail:
                // With isWaitPreload still set, the retry's Preload would return without loading.
                IsLoaded = isWaitPreload = false;
                retry.Dispose();
                // The exponent is read before it grows: the first failure waits 2^0 = 1 second,
                // the fifth in a row 2^4 = 16.
                retry = Observable.Timer(TimeSpan.FromSeconds(Math.Pow(2, retryAttempt++)), frames.Timers).Subscribe(_ => Preload());
                Report("Fail load");
                Refuse("Fail load");
                break;
            case EAdVideoState.Loaded:
                IsLoaded = true;
                isWaitPreload = false;
                retryAttempt = 0;
                Report(caller is null ? "Video loaded without wait" : "Video loaded with wait");
                if (caller is not null) Open();
                break;
            case EAdVideoState.OpenFail:
                IsLoaded = false;
                Preload();
                Refuse("Open fail");
                break;
            case EAdVideoState.Close:
                IsLoaded = false;
                Preload();
                // Success only means closed. A video closed early completes without a value, so
                // AdService doesn't call onComplete.
                Dismiss(Result.Success);
                break;
            case EAdVideoState.Complete:
                caller?.OnNext(default);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, null);
        }
    }

    public void Dispose()
    {
        caller = null;
        stateChanges.Dispose();
        retry.Dispose();
    }
}
