using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using R3;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public interface IBackButtonHandler
{
    void OnFocus();
    void OnUnfocus();
}

/// <summary>
/// Escape closes the open menu or panel, as a press elsewhere does. If nothing is open over the world, it asks whether to leave the game.
/// </summary>
public sealed class BackButtonHandler(FrameLoop loop, IHost host, TutorialContext tutorial, Pointers pointers, ExitHandler exit,
    IEnumerable<IWindowsController> layers) : IBackButtonHandler, IDisposable
{
    IDisposable hook = Disposable.Empty;

    public void OnFocus()
    {
        hook.Dispose();
        hook = loop.Add(FramePhase.Update, () =>
        {
            // Escape does nothing during the tutorial
            if (tutorial.stepEntity is null && host.Input.Pressed.Contains(Key.Escape) && !HasMessage && !pointers.Select(null)) exit.Ask();
        });
    }

    // Messages have a layer of their own, so the game window keeps its focus beneath them
    bool HasMessage => layers.Sum(layer => layer.Windows.Count) > 1;

    public void OnUnfocus() => hook.Dispose();

    public void Dispose() => OnUnfocus();
}
