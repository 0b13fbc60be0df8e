using Loom.Drawing;
using Loom.Frames;
using Loom.Motion;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>
/// One cell of the tool grid: a switch with the picture of a tool, a lock over it while a technology is missing, or nothing.
/// </summary>
public sealed class ToolItemView : Slot
{
    const float SpringTime = 1.1f;

    static readonly Vector2 badgePlace = Px(-2, 2);

    readonly Look open, locked, empty;
    readonly Picture icon, badge;
    readonly Tweens tweens;
    Tween spring;

    public ToolItemView(Skin skin, ToggleGroup group, Tweens tweens) : base(skin)
    {
        open = Look;
        locked = skin["slot-off"];
        empty = skin["slot-empty"];
        Group = group;
        this.tweens = tweens;
        icon = Add(new Picture());
        badge = Add(new Picture(skin["lock"]) { Anchor = Anchor.BottomRight });
        UnlockButton = Add(new Button { Margin = 0, IsActive = false });
        Clear();
    }

    public EToolType? ToolType { get; set; }

    [AudioEvent] public Toggle Switch => this;
    [AudioEvent] public Button UnlockButton { get; }

    /// <summary>Whether a lock is visible on the cell.</summary>
    public bool HasLock => badge.IsActive;

    public void SetIcon(Sprite sprite)
    {
        icon.Sprite = sprite;
        icon.IsActive = true;
        Interactable = true;
    }

    public void SetLocked(ELockType lockType)
    {
        spring.Kill();
        UnlockButton.IsActive = lockType != ELockType.None;
        ShowLock(lockType);
    }

    void ShowLock(ELockType lockType)
    {
        icon.Color = lockType == ELockType.None ? Color.white : Skin.Locked;
        badge.IsActive = lockType == ELockType.Technology;
        badge.Position = badgePlace;
        badge.Scale = badge.Opacity = icon.Scale = 1;
        Look = lockType == ELockType.None ? open : locked;
    }

    /// <summary>Looks locked until <see cref="SpringLock"/>, though it can be used already.</summary>
    public void KeepLock()
    {
        SetLocked(ELockType.None);
        ShowLock(ELockType.Technology);
    }

    /// <summary>The lock jumps off, and the tool hops for joy.</summary>
    public void SpringLock()
    {
        SetLocked(ELockType.None);
        badge.IsActive = true;
        spring = tweens.Start(SpringTime, t =>
        {
            float way = Ease.OutQuad.Apply(t);
            // The lock must not rise above the upper row, since the panel is clipped there
            badge.Position = badgePlace + Px(-6 * way, 13 * way);
            badge.Scale = 1 + 0.6f * way;
            badge.Opacity = 1 - t * t;
            icon.Scale = 1 + 0.5f * MathF.Abs(MathF.Sin(2 * MathF.PI * t)) * (1 - t);
        }).SetEase(Ease.Linear).SetUnscaled().OnComplete(() => ShowLock(ELockType.None));
    }

    public void Clear()
    {
        SetIsOn(false);
        SetLocked(ELockType.None);
        ToolType = null;
        Look = empty;
        icon.IsActive = false;
        Interactable = false;
    }
}

public sealed class UiToolPooledCollection(UiNode collectionRoot, Func<ToolItemView> template)
    : UiPooledCollection<ToolItemView>(collectionRoot, template)
{
    protected override void OnDespawn(ToolItemView view) => view.Clear();
}

/// <summary>The panel at the lower edge: tabs on top, two rows of tools, or the figures of the world.</summary>
public sealed class ToolPanelView : UiView
{
    public const float Cell = 27 * Art, Gap = Art, BrushWidth = 44 * Art, PanelHeight = 73 * Art, Bottom = 4 * Art;

    // Wide enough for 13 columns of tools; on a narrow screen there are fewer columns and more pages
    public const float WidestPanel = (13 * 28 + 66) * Art;

    readonly UiNode panel;
    readonly Picture mouth;
    readonly HudTabElement[] tabs;

    public ToolPanelView(Skin skin, Tweens tweens, FrameLoop loop)
    {
        panel = Add(
            new UiNode
            {
                Anchor = Anchor.AlongBottom, Position = new(0, Bottom), Size = new(Px(-16), PanelHeight),
                MaxSize = new(WidestPanel, PanelHeight)
            });
        HorizontalTabs =
            panel.Add(
                new HorizontalTabs(skin["tab-on"], loop)
                {
                    Anchor = Anchor.AlongTop, Position = Px(0, 15),
                    Size = new(Px(-16), HorizontalTabs.Height), SelectImageMoveSpeed = 16, StartSelectButton = 2,
                    // All tabs keep their width when one is chosen
                    SelectButtonScale = 1
                });
        tabs =
        [
            .. new[]
            {
                ("tab-land", nameof(EToolCategory.Landscape)), ("tab-life", nameof(EToolCategory.Unit)),
                ("tab-nature", nameof(EToolCategory.NaturePhenomena)), ("tab-boom", nameof(EToolCategory.Destroy)), ("tab-info", "Info"),
            }.Select(tab => new HudTabElement(skin, tab.Item1, $"[ToolPanelView] Button - {tab.Item2}TabItemView", tweens)),
        ];
        HorizontalTabs.AddTabs(tabs);
        HorizontalTabs.Moved += Rearrange;

        panel.Add(new Picture(skin["panel"]) { Margin = 0, Catches = true });
        // Covers the panel's edge under the chosen tab, so that both look like one piece
        mouth = panel.Add(new Picture { Color = Skin.Paper });

        ToolsContainer = panel.Add(new UiNode { Margin = 0 });
        // An empty place for the brush; the real one lies over it while the chosen tool uses a brush
        ToolsContainer.Add(new Picture(skin["slot"])
        {
            Anchor = Anchor.BottomLeft, Position = Px(8, 9), Size = new(BrushWidth, PanelHeight - Px(17)), Opacity = 0.5f
        }).Add(new Picture(skin["brush"]) { Opacity = 0.5f });
        ToolGrid = new Grid { Cell = new(Cell, Cell), Spacing = new(Gap, Gap), Rows = 2 };
        var previous = new SignButton(skin, "arrow-left", "slot") { Anchor = Anchor.Left, Position = Px(50, 0), Size = Px(14, 20) };
        var next = new SignButton(skin, "arrow-right", "slot") { Anchor = Anchor.Right, Position = Px(6, 0), Size = Px(14, 20) };
        ToolScrollPages = ToolsContainer.Add(new ScrollPages(ToolGrid, tweens, loop)
        {
            Anchor = Anchor.Fill with { Pivot = Vector2.Zero }, Position = Px(59, 9), Size = Px(-67, -18), PrevButton = previous,
            NextButton = next,
        });
        ToolsContainer.Add(previous);
        ToolsContainer.Add(next);
        ToolPooledCollection = new(ToolGrid, () => new ToolItemView(skin, ToolToggleGroup, tweens));
        MainInfoView = panel.Add(new MainInfoView(skin) { Margin = 0, IsActive = false });
        ToolHint = panel.Add(new SocialHintPanelView(skin) { Pivot = new(0.5f, 0), IsActive = false });
    }

    public HorizontalTabs HorizontalTabs { get; }
    public UiNode ToolsContainer { get; }
    public Grid ToolGrid { get; }
    public ScrollPages ToolScrollPages { get; }
    public ToggleGroup ToolToggleGroup { get; } = new() { AllowsNone = true };
    public UiToolPooledCollection ToolPooledCollection { get; }
    public MainInfoView MainInfoView { get; }

    /// <summary>The name of the tool under the pointer.</summary>
    public SocialHintPanelView ToolHint { get; }

    [AudioEvent] public Button? NextButton => ToolScrollPages.NextButton;
    [AudioEvent] public Button? PrevButton => ToolScrollPages.PrevButton;
    [Localization("tab.landscape")] public Label LandscapeText => tabs[0].Label;
    [Localization("tab.unit")] public Label UnitText => tabs[1].Label;
    [Localization("tab.nature")] public Label NatureText => tabs[2].Label;
    [Localization("tab.destroy")] public Label DestroyText => tabs[3].Label;
    [Localization("tab.info")] public Label InfoText => tabs[4].Label;
    [AudioEvent] public Button LandscapeTab => HorizontalTabs.Elements[0];
    [AudioEvent] public Button UnitTab => HorizontalTabs.Elements[1];
    [AudioEvent] public Button NatureTab => HorizontalTabs.Elements[2];
    [AudioEvent] public Button DestroyTab => HorizontalTabs.Elements[3];
    [AudioEvent] public Button InfoTab => HorizontalTabs.Elements[4];

    public void SetToolPanelActive(bool isActive)
    {
        ToolsContainer.IsActive = isActive;
        MainInfoView.IsActive = !isActive;
    }

    protected override void ArrangeChildren()
    {
        bool hasRoom = Array.TrueForAll(tabs, static tab => tab.HasRoom);
        foreach (var tab in tabs) tab.ShowsName = hasRoom;
        base.ArrangeChildren();
        var open = HorizontalTabs.Selection;
        mouth.Arrange(new(open.x + Art, panel.Rect.yMax - 6 * Art, open.width - 2 * Art, 6 * Art));
    }
}
