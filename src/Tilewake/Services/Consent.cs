/*
 * Puts the question for consent behind one interface, with a variant that answers yes a frame
 * later and one that drives an ad network's dialog. In the second, Initialize loads the dialog
 * once the network is initialized, LoadDialog joins that load or starts a new one, and ShowDialog
 * opens the dialog. Its results come through the shared subjects loaded, failed and confirmed, so
 * callers have to listen for them.
 */
using Loom.Frames;
using R3;
using Serilog;

namespace Tilewake.Services;

public interface IConsentDialogService
{
    Observable<Unit> LoadDialog();

    /// <summary>Whether consent was given.</summary>
    Observable<bool> ShowDialog();

    /// <summary>
    /// Fires with the reason of a failed load. The observable of LoadDialog stays silent then, so a
    /// caller that waits for it has to watch this one too.
    /// </summary>
    Observable<string> OnConsentLoadFailed { get; }
}

/// <summary>For stores where no consent is needed: the answer is always yes.</summary>
public sealed class DummyConsentDialogService(FrameProviders frames) : IConsentDialogService
{
    public Observable<Unit> LoadDialog() => Observable.NextFrame(frames.Update);
    public Observable<bool> ShowDialog() => Observable.NextFrame(frames.Update).Select(_ => true);
    public Observable<string> OnConsentLoadFailed => Observable.Never<string>();
}

public enum EConsentStatus { Unknown, Denied, DoNotTrack, PotentialWhitelist, Consented }

/// <summary>
/// The dialog of an ad network that asks players whether it may track them. A publisher who uses such a network registers it.
/// </summary>
public interface IConsentSdk
{
    bool IsInitialized { get; }
    Observable<Unit> OnInitialized { get; }
    bool ShouldShowConsentDialog { get; }
    EConsentStatus CurrentConsentStatus { get; }
    bool IsConsentDialogReady { get; }

    void LoadConsentDialog();
    Observable<Unit> OnConsentDialogLoaded { get; }

    /// <summary>Fires with the reason.</summary>
    Observable<string> OnConsentDialogFailed { get; }

    void ShowConsentDialog();
    Observable<Unit> OnConsentDialogDismissed { get; }
}

/// <summary>Loads the network's dialog in advance, so that it is ready when the game shows it.</summary>
public sealed class SdkConsentDialogService(IConsentSdk sdk, FrameProviders frames) : IConsentDialogService, IDisposable
{
    readonly Subject<Unit> loaded = new();
    readonly Subject<string> failed = new();
    readonly Subject<bool> confirmed = new();
    IDisposable initializing = Disposable.Empty, loading = Disposable.Empty, showing = Disposable.Empty;
    bool isLoading;

    /// <summary>
    /// A player who has denied consent is asked again even if the network doesn't require it:
    /// Denied alone gives true, while DoNotTrack with ShouldShowConsentDialog false gives false.
    /// </summary>
    bool IsNeeded => sdk.ShouldShowConsentDialog || sdk.CurrentConsentStatus == EConsentStatus.Denied;

    public Observable<string> OnConsentLoadFailed => failed;

    public void Initialize()
    {
        if (sdk.IsInitialized) Prepare();
        else initializing = sdk.OnInitialized.Take(1).Subscribe(_ => Prepare());
    }

    void Prepare()
    {
        Say($"Consent status: {sdk.CurrentConsentStatus}");
        if (!IsNeeded) return;
        // LoadDialog may have come here before OnInitialized fires. Without this, two pairs of
        // subscriptions would report the same load twice.
        loading.Dispose();
        loading = Disposable.Combine(
            sdk.OnConsentDialogLoaded.Subscribe(_ =>
            {
                Say("OnConsentDialogLoadedEvent");
                EndLoading();
                loaded.OnNext(default);
            }),
            sdk.OnConsentDialogFailed.Subscribe(reason =>
            {
                Log.Error("[SdkConsentDialogService] OnConsentDialogFailedEvent {Reason:l}", reason);
                // Comes before OnNext, so that a listener that calls LoadDialog in response finds
                // isLoading false and can start a new load.
                EndLoading();
                failed.OnNext(reason);
            }));
        // Set before the call, because the network may answer within it. Set afterwards, it would
        // overwrite the false from EndLoading, and LoadDialog would not retry.
        isLoading = true;
        sdk.LoadConsentDialog();
    }

    /// <summary>
    /// Either outcome drops both subscriptions, so one load gives one result.
    /// </summary>
    void EndLoading()
    {
        isLoading = false;
        loading.Dispose();
    }

    public Observable<Unit> LoadDialog()
    {
        if (!IsNeeded || sdk.IsConsentDialogReady)
        {
            Say("Consent not needed or dialog loaded");
            // A Subject doesn't replay, and the caller can subscribe only after this method has
            // returned, so the signal waits for the next frame.
            Observable.NextFrame(frames.Update).Subscribe(loaded.OnNext);
        }
        else if (!isLoading)
        {
            Say("Dialog not load, retry load");
            Prepare();
        }
        // If a load is already running, nothing new is started and the caller hears the result of
        // that one.
        return loaded;
    }

    public Observable<bool> ShowDialog()
    {
        if (IsNeeded)
        {
            Say("Show consent dialog");
            // Drops the wait of an earlier call, so that one dismissal gives one answer.
            showing.Dispose();
            // The answer is known one frame after the dialog has closed
            showing = sdk.OnConsentDialogDismissed.Take(1).SelectMany(_ => Observable.NextFrame(frames.Update)).Subscribe(_ =>
            {
                Say($"NewStatus: {sdk.CurrentConsentStatus}");
                Say($"ShouldShowConsentDialog: {sdk.ShouldShowConsentDialog}");
                // Only Consented counts as yes; Unknown, DoNotTrack and PotentialWhitelist give
                // false, just as Denied does.
                confirmed.OnNext(sdk.CurrentConsentStatus == EConsentStatus.Consented);
            });
            sdk.ShowConsentDialog();
        }
        else
        {
            Say("Consent dialog not needed");
            Observable.NextFrame(frames.Update).Subscribe(_ => confirmed.OnNext(true));
        }
        return confirmed;
    }

    static void Say(string message) => Log.Information("[SdkConsentDialogService] {Message:l}", message);

    /// <summary>
    /// The fields start as Disposable.Empty, so this works at whatever stage the service is.
    /// </summary>
    public void Dispose() => Disposable.Combine(initializing, loading, showing).Dispose();
}
