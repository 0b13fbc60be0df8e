using Loom.Frames;
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>
/// When a window opens, its sheet grows to full size. When it opens or closes, nothing can be pressed for a moment. Otherwise the second
/// click of a double click would press what appears under the pointer, such as the button that confirms a purchase, or use a tool.
/// </summary>
public sealed class WindowOpening(SignalBus signalBus, Tweens tweens, Pointers pointers, Clock clock, EWindowLayer layer)
    : IInitializable, IHitFilter, IDisposable
{
    const float Time = 0.14f, Start = 0.9f, DoubleClick = 0.3f;

    IDisposable subscriptions = Disposable.Empty;
    double quietUntil;

    public void Initialize()
    {
        pointers.Filters.Add(this);
        subscriptions = Disposable.Combine(
            signalBus.Subscribe<SignalShowWindow>(signal =>
            {
                foreach (var sheet in SheetsOf(signal.Window))
                    tweens.To(Start, 1, Time, scale => sheet.Scale = scale).SetEase(Ease.OutCubic).SetUnscaled();
                Hush(signal.Window);
            }, layer),
            signalBus.Subscribe<SignalCloseWindow>(signal => Hush(signal.Window), layer));
    }

    static IEnumerable<Column> SheetsOf(IWindow window) => window is not WindowBase { Controllers: var controllers } ? []
        : controllers.Select(controller => controller.UiView).OfType<UiNode>().SelectMany(view => view.Children.OfType<Column>());

    // Messages of the tutorial have no buttons, and what they point at can be pressed at once
    void Hush(IWindow window)
    {
        if (SheetsOf(window).OfType<Sheet>().Any()) quietUntil = clock.UnscaledTime + DoubleClick;
    }

    public void Prune(List<UiNode> hits)
    {
        if (clock.UnscaledTime < quietUntil) hits.Clear();
    }

    public void Dispose()
    {
        subscriptions.Dispose();
        pointers.Filters.Remove(this);
    }
}
