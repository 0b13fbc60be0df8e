using Loom.Drawing;
using Loom.Ui;

namespace Tilewake.Ui.Screens;

/// <summary>Draws the shape of a brush as a small picture.</summary>
public sealed class BrushIcons(IBrushDatabase brushes)
{
    const int Size = 22;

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
        // Small brushes are shown larger than they are, large ones smaller
        float scale = Math.Min(3, (float)Size / Math.Max(brush.Width, brush.Height));
        int width = Math.Max(2, (int)(brush.Width * scale)), height = Math.Max(2, (int)(brush.Height * scale));
        var texture = new Texture(name, width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                if (brush.IsFilled((int)(x / scale), (int)((height - 1 - y) / scale))) (texture.Pixels[(x + y * width) * 4] , texture.Pixels[(x + y * width) * 4 + 3]) = (255, 255);
        for (int i = 0; i < texture.Pixels.Length; i += 4) (texture.Pixels[i + 1], texture.Pixels[i + 2]) = (texture.Pixels[i], texture.Pixels[i]);
        return new Sprite(name, texture, new(0, 0, width, height));
    }
}

/// <summary>One brush of the selection.</summary>
public sealed class BrushItemView : Toggle
{
    public BrushItemView(Skin skin, Sprite icon, ToggleGroup group, string brushName, int brushSize) : base(skin["slot"])
    {
        (On, Group, BrushName, BrushSize, Size) = (skin["slot-on"], group, brushName, brushSize, new(27 * Art, 27 * Art));
        Name = $"[BrushSelectView] BrushItemView - {brushName}_{brushSize}";
        Add(new Picture(icon) { Color = Skin.Wood });
    }

    public string BrushName { get; }
    public int BrushSize { get; }

    [AudioEvent] public Toggle Switch => this;
}

/// <summary>The brush in hand, the switch for drawing, and the panel with all brushes. All of it stands in the left part of the tool panel.</summary>
public sealed class BrushButtonView : UiView
{
    const float Left = 8 * Art, Height = 56 * Art;

    readonly UiNode place;

    public BrushButtonView(Skin skin)
    {
        place = Add(new UiNode { Anchor = new(0.5f, 0) });
        BrushPanelRect = place.Add(new UiNode { Anchor = Vector2.Zero, Position = new(Left, 9 * Art), Size = new(ToolPanelView.BrushWidth, Height) });
        BrushButton = BrushPanelRect.Add(new Button(skin["slot"])
        {
            AnchorMin = new(0, 1), AnchorMax = Vector2.One, Pivot = new(0.5f, 1), Size = new(0, 34 * Art), Name = "[BrushButtonView] Button - Brush",
        });
        SelectedBrushIcon = BrushButton.Add(new Picture { Color = Skin.Wood });
        BrushToggle = BrushPanelRect.Add(new Toggle(skin["slot"])
        {
            AnchorMin = Vector2.Zero, AnchorMax = new(1, 0), Pivot = new(0.5f, 0), Size = new(0, 21 * Art), On = skin["slot-on"], Name = "[BrushButtonView] Toggle - DrawMode",
        });
        BrushToggle.Add(new Picture(skin["brush"]));

        BrushPanel = place.Add(new Picture(skin["panel"]) { Anchor = Vector2.Zero, Position = new(0, 100 * Art), Size = new(132 * Art, 146 * Art), Catches = true, IsActive = false });
        TitleText = BrushPanel.Add(new Label { AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1), Pivot = new(0.5f, 1), Position = new(0, -7 * Art) });
        BrushGrid = BrushPanel.Add(new Grid { Cell = new(27 * Art, 27 * Art), Spacing = new(2 * Art, 2 * Art), Columns = 4, Position = new(0, -6 * Art) });

        ToolNameText = Add(new Label { Anchor = new(0.5f, 0), Position = new(0, 106 * Art), Color = Skin.Paper, Shadow = Skin.Ink, Zoom = 2, Opacity = 0 });
        DrawModeSign = Add(new Row { Patch = skin["tip"], Anchor = new(0.5f, 1), Position = new(0, -8 * Art), Padding = 5 * Art, IsActive = false });
        DrawModeText = DrawModeSign.Add(new Label());
        RectChanged += rect => place.Size = new(Math.Min((13 * 28 + 67) * Art, MathF.Floor((rect.width - 16 * Art) / (2 * Art)) * 2 * Art), ToolPanelView.PanelHeight);
        place.Position = new(0, ToolPanelView.Bottom);
    }

    [AudioEvent] public Toggle BrushToggle { get; }
    [AudioEvent] public Button BrushButton { get; }
    public Picture SelectedBrushIcon { get; }

    /// <summary>The closed selector, which shows only while the tool uses a brush.</summary>
    public UiNode BrushPanelRect { get; }

    /// <summary>The open selector.</summary>
    public Picture BrushPanel { get; }
    public Grid BrushGrid { get; }
    public ToggleGroup ToggleGroup { get; } = new();

    /// <summary>Says that the map is painted on now.</summary>
    public Row DrawModeSign { get; }

    [Localization("brush.title")] public Label TitleText { get; }
    [Localization("brush.draw_mode")] public Label DrawModeText { get; }
    [Localization("arg.one", dynamic: true)] public Label ToolNameText { get; }
}
