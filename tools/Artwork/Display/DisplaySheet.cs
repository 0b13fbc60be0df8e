namespace Artwork.Display;

/// <summary>Draws panels, buttons and signs, and an icon for each tool.</summary>
public static class DisplaySheet
{
    static readonly string[] patches = ["panel", "slot", "slot-on", "tab", "tab-on", "tip", "button", "button-pressed", "button-good", "field", "bar", "bar-fill"];

    static readonly string[] signs =
    [
        "coin", "menu", "bolt", "tab-land", "tab-life", "tab-nature", "tab-boom", "tab-info", "up", "brush", "bomb", "glass", "knob", "lock", "close", "check", "prohibited",
        "arrow-left", "disk", "folder", "globe", "gear", "speaker", "warning",
    ];

    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var grids = Grid.Load("ui.txt", "widgets.txt", "icons.txt", "trees.txt", "plants.txt", "motifs.txt");
        var atlas = new Atlas("ui", 512);
        foreach (string name in patches) atlas.AddPatch(name, grids[name].Draw());
        foreach (string name in signs) atlas.Add(name, grids[name].Draw(), 0);
        atlas.Add("arrow-right", grids["arrow-left"].Draw().Mirrored(), 0);
        ToolIcons.AddTo(atlas, grids);
        atlas.Add("logo", Logo.Draw(), 0);
        return atlas;
    }
}
