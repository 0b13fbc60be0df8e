using Loom.Drawing;
using Loom.Ui;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>Draws the shape of a brush as a small picture.</summary>
public sealed class BrushIcons(IBrushDatabase brushes)
{
    const int Largest = 23;

    readonly Dictionary<(string, int), Sprite> icons = [];

    public Sprite this[string name, int size]
    {
        get
        {
            if (icons.TryGetValue((name, size), out var icon)) return icon;
            icon = Draw($"{name}_{size}", brushes.GetBrush(name, size));
            icons.Add((name, size), icon);
            return icon;
        }
    }

    static Sprite Draw(string name, Brush brush)
    {
        // Small brushes are shown larger than they are, large ones smaller; each still looks larger than the one before it
        float length = Math.Max(brush.Width, brush.Height), scale = Math.Min(3, Math.Min(Largest, 4.6f * MathF.Sqrt(length)) / length);
        if (scale > 1.75f) scale = MathF.Round(scale);
        int width = Math.Max(2, (int)(brush.Width * scale)), height = Math.Max(2, (int)(brush.Height * scale));
        var texture = new Texture(name, width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                if (brush.IsFilled((int)((x + 0.5f) / scale), (int)((height - 0.5f - y) / scale)))
                    texture.Pixels.AsSpan((x + y * width) * 4, 4).Fill(255);
        return new Sprite(texture);
    }
}

/// <summary>One brush of the selection.</summary>
public sealed class BrushItemView : Slot
{
    public BrushItemView(Skin skin, Sprite icon, ToggleGroup group, string brushName, int brushSize) : base(skin)
    {
        Group = group;
        BrushName = brushName;
        BrushSize = brushSize;
        Name = $"[BrushSelectView] BrushItemView - {brushName}_{brushSize}";
        Add(new Picture(icon) { Color = Skin.Wood });
    }

    public string BrushName { get; }
    public int BrushSize { get; }

    [AudioEvent] public Toggle Switch => this;
}

/// <summary>The sizes of one shape.</summary>
public sealed class BrushGroupItemView : Row
{
    public BrushGroupItemView() => Spacing = Px(2);

    public void AddBrush(BrushItemView item) => Add(item).Size = Px(27, 27);
}

/// <summary>The switch for the draw mode and the chosen brush, in the left part of the tool panel.</summary>
public sealed class BrushButtonView : UiView
{
    public BrushButtonView(Skin skin)
    {
        // As wide as the tool panel, and as high as the open selector reaches. On a low screen it ends further down, so that the coins
        // don't cover the title of the selector
        BrushSelectView = Add(new BrushSelectView(skin)
        {
            Anchor = Anchor.Fill with { Pivot = new(0.5f, 0) }, Position = new(0, ToolPanelView.Bottom),
            Size = new(Px(-16), Px(-24) - ToolPanelView.Bottom), MaxSize = new(ToolPanelView.WidestPanel, Px(244)),
        });
        // The button is a child of the selector, so that a press on it doesn't count as a press elsewhere, which would close the selector
        BrushButton = BrushSelectView.BrushPanelRect.Add(
            new Button(skin.States("slot"))
            {
                Anchor = Anchor.AlongTop, Size = Px(0, 34), Name = "[BrushButtonView] Button - Brush", IsSwitch = true
            });
        BrushButton.Add(BrushSelectView.SelectedBrushIcon);
        BrushToggle = BrushSelectView.BrushPanelRect.Add(
            new Slot(skin) { Anchor = Anchor.AlongBottom, Size = Px(0, 21), Name = "[BrushButtonView] Toggle - DrawMode" });
        BrushToggle.Add(new Picture(skin["brush"]));

        ToolNameText =
            Add(new DynamicLocalizableTextView
            {
                Anchor = Anchor.Bottom, Position = Px(0, 106), Color = Skin.Paper, Outline = Skin.Ink, Zoom = 2, Opacity = 0
            });
        DrawModeSign = Add(new Row(skin["tip"])
        {
            Anchor = Anchor.Top, Position = Px(0, -8), Padding = new(Px(7), Px(4), Px(4), Px(4)),
            Spacing = Px(6), Catches = true, IsActive = false
        });
        DrawModeText = DrawModeSign.Add(new Label());
        DisableDrawModeButton = DrawModeSign.Add(
            new SignButton(skin, "close", "slot") { Size = Px(17, 17), Name = "[BrushSelectView] Button - DisableDrawMode" });
    }

    public BrushSelectView BrushSelectView { get; }
    [AudioEvent] public Toggle BrushToggle { get; }
    [AudioEvent] public Button BrushButton { get; }

    /// <summary>Shown while the draw mode is on.</summary>
    public Row DrawModeSign { get; }
    [AudioEvent] public Button DisableDrawModeButton { get; }

    [Localization("brush.title")] public Label TitleText => BrushSelectView.TitleText;
    [Localization("brush.draw_mode")] public Label DrawModeText { get; }
    [Localization("arg.one", dynamic: true)] public DynamicLocalizableTextView ToolNameText { get; }
}

/// <summary>Shows the chosen brush, and when it is open all others.</summary>
public sealed class BrushSelectView : UiNode
{
    public BrushSelectView(Skin skin)
    {
        BrushPanelRect = Add(new UiNode { Anchor = Anchor.BottomLeft, Position = Px(8, 9), Size = new(ToolPanelView.BrushWidth, Px(56)) });
        // Covers the empty slot that ToolPanelView draws for the brush. Otherwise it would be seen in the gap between the buttons
        BrushPanelRect.Add(new Picture { Margin = 0, Color = Skin.Paper });
        BrushPanelBackground = Add(new Picture(skin["panel"]) { Anchor = Anchor.BottomLeft, IsActive = false });
        BrushPanel = Add(new Column
        {
            Anchor = Anchor.TopLeft, Padding = (Px(9), Px(8)), Spacing = Px(2), Catches = true, IsActive = false
        });
        TitleText = BrushPanel.Add(new Label());
        Groups = new(BrushPanel, () => new());
    }

    public Picture SelectedBrushIcon { get; } = new() { Color = Skin.Wood };

    /// <summary>The closed selector, which shows only while the tool uses a brush.</summary>
    public UiNode BrushPanelRect { get; }

    /// <summary>The open selector, and the sheet behind it, which grows out of the button.</summary>
    public Column BrushPanel { get; }
    public Picture BrushPanelBackground { get; }
    public UiListCollection<BrushGroupItemView> Groups { get; }
    public ToggleGroup ToggleGroup { get; } = new();
    public Label TitleText { get; }
}
