using R3;

namespace Tilewake.Services;

public interface IConsentDialogService
{
    Observable<Unit> LoadDialog();

    /// <summary>Whether consent was given.</summary>
    Observable<bool> ShowDialog();

    Observable<string> OnConsentLoadFailed { get; }
}

/// <summary>On the desktop nothing needs consent.</summary>
public sealed class DummyConsentDialogService(FrameProviders frames) : IConsentDialogService
{
    public Observable<Unit> LoadDialog() => Observable.NextFrame(frames.Update);
    public Observable<bool> ShowDialog() => Observable.NextFrame(frames.Update).Select(_ => true);
    public Observable<string> OnConsentLoadFailed => Observable.Never<string>();
}
