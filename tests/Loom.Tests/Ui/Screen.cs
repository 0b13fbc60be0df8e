/*
 * Drives a user interface in tests. Events gather in Input until Step passes them to the layers in
 * Pointers and then lays out Root. Other layers from NewLayer get pointer input too, but only Root
 * is laid out and drawn here.
 */
using Loom.Drawing;
using Loom.Input;
using Loom.Ui;

namespace Loom.Tests.Ui;

/// <summary>A user interface with its own screen and a mouse.</summary>
public sealed class Screen
{
    /// <summary>
    /// Loaded on first use and shared by all screens. Lazy also keeps an exception, so one failed
    /// load fails every later use.
    /// </summary>
    static readonly Lazy<(PixelFont Font, Skin Skin)> assets = new(() =>
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "sprites");
        return (PixelFont.Load(Path.Combine(folder, "font.json")), new Skin(SpriteAtlas.Load(Path.Combine(folder, "ui.json"))));
    });

    public Screen(int width = 1280, int height = 720)
    {
        Size = new(width, height);
        Root = NewLayer(0);
    }

    public static Skin Skin => assets.Value.Skin;
    public Vector2Int Size { get; }
    public Pointers Pointers { get; } = new();
    public InputFrame Input { get; } = new();
    public UiRoot Root { get; }

    public UiRoot NewLayer(int order)
    {
        var root = new UiRoot(assets.Value.Font) { Order = order };
        Pointers.AddLayer(root);
        return root;
    }

    public void Step()
    {
        Pointers.Run(Input);
        // Cleared after the run, or the next step would deliver the same events again.
        Input.Clear();
        Root.Layout(Size);
    }

    public PixelCanvas Draw()
    {
        // Shows changes made since the last step, without handling input.
        Root.Layout(Size);
        var canvas = new PixelCanvas(Size.x, Size.y);
        Root.Draw(canvas);
        return canvas;
    }

    /// <summary>Sends one mouse event at a point, given in units.</summary>
    public void Touch(Vector2 point, PointerPhase phase)
    {
        Root.Layout(Size);
        Input.Pointers.Add(new(0, Root.ToScreen(point), phase));
        Step();
    }

    public void Touch(UiNode node, PointerPhase phase)
    {
        // The centre is read from Rect, which may be out of date before this.
        Root.Layout(Size);
        Touch(node.Rect.center, phase);
    }

    public void Click(UiNode node)
    {
        Touch(node, PointerPhase.Began);
        // Finds the centre anew, so the release follows a node that the press has moved.
        Touch(node, PointerPhase.Ended);
    }

    /// <summary>Waits, so that the next click is not the second half of a double click.</summary>
    public void Rest()
    {
        for (int i = 0; i < 12; i++) Step();
    }

    public void Hover(Vector2 point)
    {
        Root.Layout(Size);
        Input.HasMouse = true;
        Input.Mouse = Root.ToScreen(point);
        Step();
    }
}
