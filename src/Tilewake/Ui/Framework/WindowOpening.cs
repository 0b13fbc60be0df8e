/*
 * Listens for shown windows on one layer and tweens the scale of each Column directly under their
 * views from Start to 1.
 */
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>When a window opens, its sheet grows to full size.</summary>
public sealed class WindowOpening(SignalBus signalBus, Tweens tweens, EWindowLayer layer) : IInitializable, IDisposable
{
    const float Time = 0.14f, Start = 0.9f;

    IDisposable subscription = Disposable.Empty;

    public void Initialize() => subscription = signalBus.Subscribe<SignalShowWindow>(signal =>
    {
        // The list of controllers belongs to WindowBase and not to IWindow, so any other window
        // opens without the growth.
        if (signal.Window is not WindowBase window) return;
        foreach (var view in window.Controllers.Select(controller => controller.UiView).OfType<UiNode>())
            foreach (var sheet in view.Children.OfType<Column>())
                tweens.To(Start, 1, Time, scale => sheet.Scale = scale).SetEase(Ease.OutCubic).SetUnscaled();
    }, layer);

    public void Dispose() => subscription.Dispose();
}
