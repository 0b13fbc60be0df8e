/*
 * Shows the loading screen. The view builds the bar and the version label; the controller hands
 * the view to the loading handler and writes the version once.
 */
using Loom.Ui;
using Tilewake.Persistence;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class LoadingWindow(FullScreenController controller) : WindowBase(WindowNames.LOADING, controller);

public sealed class FullScreenController(FullScreenView view, ILoadingHandler loadingHandler, IAppVersionService version)
    : UiController<FullScreenView>(view), IInitializable
{
    public void Initialize()
    {
        loadingHandler.Initialize(View, EWindowLayer.Local);
        View.Version.Text = "v " + version.GetVersion();
    }
}

/// <summary>The game's logo on a night-blue background, and the loading bar.</summary>
public sealed class FullScreenView : UiView, ILoadingView
{
    public FullScreenView(Skin skin)
    {
        // Position and size are both multiplied by Art, so they scale together.
        LoadingSlider =
            new(skin["bar"], skin["bar-fill"]) { Anchor = new(0.5f, 0), Position = new(0, 90 * Art), Size = new(200 * Art, 13 * Art) };
        Version = new() { Anchor = new(1, 0), Position = new(-6 * Art, 4 * Art), Color = new(0.55f, 0.68f, 0.9f) };
        Catches = true;
        // Added first, so that the logo, the bar and the version lie over it. With a margin of 0
        // it fills the whole view.
        Add(new Picture { Margin = 0, Color = Skin.Night });
        Add(new Picture(skin["logo"]) { Position = new(0, 40 * Art), Zoom = 2 });
        Add(LoadingSlider);
        Add(Version);
    }

    public Slider LoadingSlider { get; }
    public Label Version { get; }
}
