/*
 * Ties one interface root to the pointers and the frame loop on construction; Dispose ends those
 * ties first and the root last.
 */
using Loom.Frames;
using Loom.Ui;

namespace Tilewake.Ui.Framework;

/// <summary>Handles touches, layout and drawing of one interface layer, until its scope is disposed.</summary>
public sealed class LayerHooks : IDisposable
{
    readonly UiRoot root;
    readonly Pointers pointers;
    readonly IDisposable layout, drawing;

    public LayerHooks(UiRoot root, Pointers pointers, FrameLoop loop, IHost host)
    {
        this.root = root;
        this.pointers = pointers;
        pointers.AddLayer(root);
        // Lays the root out at once, without waiting for the loop's next layout phase.
        root.Layout(host.ScreenSize);
        layout = loop.Add(FramePhase.Layout, () => root.Layout(host.ScreenSize), root.Order);
        // A root with order 2 is drawn at 102, but laid out at 2.
        drawing = loop.AddDrawing((canvas, _) => root.Draw(canvas), 100 + root.Order);
    }

    public void Dispose()
    {
        layout.Dispose();
        drawing.Dispose();
        pointers.RemoveLayer(root);
        root.Dispose();
    }
}
