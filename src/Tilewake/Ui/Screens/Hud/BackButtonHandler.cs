using Loom.Frames;
using Loom.Input;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public interface IBackButtonHandler
{
    void OnFocus();
    void OnUnfocus();
}

/// <summary>
/// Escape closes the open menu or panel, as a press elsewhere does. If nothing is open over the world, it asks whether to leave the game.
/// Whoever closes the window is only asked while the world isn't being saved, but then over everything that is open.
/// </summary>
public sealed class BackButtonHandler(SignalBus signalBus, FrameLoop loop, FrameProviders frames, IHost host, TutorialContext tutorial,
    IProgressService progress, Pointers pointers, IEnumerable<IWindowsController> layers) : IBackButtonHandler, IInitializable, IDisposable
{
    static readonly string Title = StringUtils.ToLocalizationPattern("text.exit"),
        Message = StringUtils.ToLocalizationPattern("message.exit.confirmation"),
        Unsaved = StringUtils.ToLocalizationPattern("message.exit.unsaved");

    IDisposable hook = Disposable.Empty;
    bool isAsking;

    public void Initialize() => host.MayClose = () =>
    {
        // Since the last save the disk may have filled up
        if (progress.IsKept) progress.SaveLast();
        if (progress.IsKept || isAsking) return true;
        isAsking = true;
        // Within a frame, so that the question finds its place before it is drawn
        Observable.NextFrame(frames.Update).Subscribe(_ =>
            signalBus.Fire(new SignalOpenErrorWindow(Title, Unsaved, Closed: () => isAsking = false, Confirmed: host.Quit)));
        return false;
    };

    public void OnFocus()
    {
        hook.Dispose();
        hook = loop.Add(FramePhase.Update, () =>
        {
            // Escape does nothing during the tutorial
            if (tutorial.stepEntity is null && host.Input.Pressed.Contains(Key.Escape) && !HasMessage && !pointers.Select(null))
                signalBus.Fire(new SignalOpenConfirmationWindow(Title, progress.IsKept ? Message : Unsaved, host.Quit));
        });
    }

    // Messages have a layer of their own, so the game window keeps its focus beneath them
    bool HasMessage => layers.Sum(layer => layer.Windows.Count) > 1;

    public void OnUnfocus() => hook.Dispose();

    public void Dispose()
    {
        host.MayClose = null;
        hook.Dispose();
    }
}
