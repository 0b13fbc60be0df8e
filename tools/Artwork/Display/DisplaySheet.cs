/*
 * Builds the atlas of the user interface from grids in text files: Collect draws and adds every
 * sprite, and Draw also writes the result. Patches come in several colours, flat sprites are added
 * with or without an outline, and AddComposed puts pictures together from several parts. Other
 * classes then add to the same atlas. ToolIcons must run before EconomySigns, which looks up the
 * tool icons there.
 */
namespace Artwork.Display;

/// <summary>Draws panels, buttons and signs, and an icon for each tool.</summary>
public static class DisplaySheet
{
    // Nine-patches, each in one or more colours. The second text lists which palette letters of the grid are exchanged
    static readonly (string Grid, (string Name, string Recolour)[] Looks)[] patches =
    [
        ("panel", [("panel", "")]), ("window", [("window", "")]), ("title", [("title", "")]), ("tip", [("tip", "")]),
        ("frame", [("frame", ""), ("frame-hovered", "xYdFcF")]), ("line", [("line", "")]),
        ("slot", [("slot", ""), ("slot-hovered", "yzxY"), ("slot-pressed", "yxxdWz"), ("slot-off", "ysxrWt")]),
        ("slot-empty", [("slot-empty", "")]), ("slot-on", [("slot-on", "")]),
        ("tab", [("tab", ""), ("tab-hovered", "xYdY")]), ("tab-on", [("tab-on", "")]),
        ("button", [("button", ""), ("button-hovered", "xYbF"), ("button-off", "xtcsbraR"),
            ("button-good", "xqcpbnam"), ("button-good-hovered", "xYcpbFam"), ("button-bad", "xQcEbXaD"),
            ("button-bad-hovered", "xYcEbFaD")]),
        ("button-pressed", [("button-pressed", ""), ("button-good-pressed", "anbocp"), ("button-bad-pressed", "aDbXcE")]),
        ("field", [("field", "")]),
        ("bar", [("bar", "")]),
        ("bar-fill", [("bar-fill", ""), ("bar-fill-red", "qQpEoXnD"), ("bar-fill-yellow", "qCpYoYnF")]),
        ("scroll", [("scroll", "")]), ("thumb", [("thumb", ""), ("thumb-hovered", "zWdF"), ("thumb-pressed", "zxddxc")]),
    ];

    /// <summary>
    /// These are added just as drawn, while the signs below get an outline. In both lists a name is
    /// the key of the grid and also the name of the sprite, so a name without a grid throws.
    /// </summary>
    static readonly string[] small = ["coin", "menu", "bolt", "tab-land", "tab-life", "tab-nature", "tab-boom", "tab-info", "brush",
        "knob", "lock", "close", "check", "prohibited"];

    static readonly string[] signs =
    [
        "worlds", "store", "gear", "speaker", "plus", "age", "people", "deaths", "infected", "buildings", "heart", "meat", "news",
        "item-wheat", "item-wood", "item-wood-boards", "item-stone", "item-stone-block", "item-iron-ore",
        "item-iron-bar", "item-fish", "item-berry", "item-straw",
    ];

    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var grids = Grid.Load("ui.txt", "widgets.txt", "signs.txt", "icons.txt", "plants.txt", "economy.txt");
        var atlas = new Atlas("ui", 512);
        // The letters of a recolouring are read in pairs, old before new: "xYdFcF" turns x into Y,
        // and d and c into F. An empty text keeps the colours of the grid. One grid can thus give
        // several sprites, as "button" gives seven.
        foreach (var (grid, looks) in patches)
            foreach (var (name, recolour) in looks) atlas.AddPatch(name, grids[grid].Draw(recolour));
        foreach (string name in small) atlas.AddFlat(name, grids[name].Draw());
        foreach (string name in signs) atlas.AddFlat(name, grids[name].Draw().Outlined());
        AddComposed(atlas, grids);
        ToolIcons.AddTo(atlas, grids);
        EconomySigns.AddTo(atlas, grids);
        atlas.AddFlat("logo", Logo.Draw());
        TutorialPictures.AddTo(atlas);
        atlas.AddFlat("theatre", TheatreSheet.Poster());
        return atlas;
    }

    static void AddComposed(Atlas atlas, Dictionary<string, Grid> grids)
    {
        // The grid points to the left. The right arrow is mirrored before it gets its outline,
        // while the one that points down is the finished left arrow, turned.
        var arrow = grids["arrow"].Draw().Outlined();
        atlas.AddFlat("arrow-left", arrow);
        atlas.AddFlat("arrow-right", grids["arrow"].Draw().Mirrored().Outlined());
        atlas.AddFlat("arrow-down", arrow.Turned());
        atlas.AddFlat("knob-hovered", grids["knob"].Draw("xWzWdF"));
        atlas.AddFlat("knob-pressed", grids["knob"].Draw("zxyd"));
        // The plus is stamped last, so it covers the lower right of the globe from (9, 9) on.
        atlas.AddFlat("new-world", new Canvas(20, 20).Stamp(grids["globe"].Draw().Outlined(), 0, 0)
            .Stamp(grids["plus"].Draw("CCqCpYoF").Outlined(), 9, 9));
        // The second bubble overlaps the first and lies on top, because it is stamped later.
        atlas.AddFlat("language", new Canvas(24, 19).Stamp(Bubble("WvK", "A", isRight: false), 0, 0)
            .Stamp(Bubble("32W", "Я", isRight: true), 10, 5));
    }

    // The colours are paper, its shade and the ink
    static Canvas Bubble(string colors, string letter, bool isRight)
    {
        // Two overlapping rectangles give a sheet of 12 by 10 pixels without its four corners. The
        // shade covers its lowest row, and two pixels below it begin the tail.
        var bubble = new Canvas(12, 12).Fill(1, 0, 10, 10, colors[0]).Fill(0, 1, 12, 8, colors[0]).Fill(1, 9, 10, 1, colors[1])
            .Fill(isRight ? 8 : 2, 10, 2, 1, colors[1]);
        // The tip of the tail sits under the outer one of the two pixels above: 8 and 9 narrow to
        // 9 on the right, 2 and 3 to 2 on the left.
        bubble[isRight ? 9 : 2, 11] = colors[1];
        // Centres the letter: one 5 pixels wide starts at (12 - 5) / 2 = 3.
        Font.Write(letter, (x, y) => bubble[x + (12 - Font.Width(letter)) / 2, y + 1] = colors[2]);
        return bubble.Outlined();
    }
}
