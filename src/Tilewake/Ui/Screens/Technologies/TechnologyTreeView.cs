using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Progression;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>One technology: its picture, with a price while it can be learned, a lock before and a tick afterwards.</summary>
public sealed class TechnologyItemView : Button
{
    static readonly Color dark = new(0.6f, 0.56f, 0.64f);

    readonly Picture iconImage, openedOutline, learnedOutline, lockImage, completedImage;
    readonly Row coinPanel;
    readonly Label coinText;

    public TechnologyItemView(Skin skin) : base(skin["slot"])
    {
        Travel = 0;
        Lift = 1;
        IsActive = false;
        iconImage = Add(new Picture());
        Add(new Picture(skin["frame"]) { Margin = 0 });
        openedOutline = Add(new Picture(skin["frame-hovered"]) { Margin = 0 });
        learnedOutline = Add(new Picture(skin["frame-hovered"]) { Margin = 0, Color = new(0.35f, 0.95f, 0.9f) });
        lockImage = Add(new Picture(skin["lock"]) { Anchor = Anchor.BottomRight, Position = Px(3, -3) });
        completedImage = Add(new Picture(skin["check"]) { Anchor = Anchor.BottomRight, Position = Px(3, -3) });
        coinPanel = Add(new Row(skin["tip"]) { Anchor = new(new(0.5f, 0), new(0.5f, 0), new(0.5f, 0.5f)), Padding = (Px(4), Px(2)),
            Spacing = Px(2) });
        coinPanel.Add(new Picture(skin["coin-small"]));
        coinText = coinPanel.Add(new Label());
    }

    public PreviewData Data { get; private set; }

    public void SetData(PreviewData data)
    {
        Data = data;
        iconImage.Sprite = data.Icon;
        coinText.Text = data.Price.ToString();
        SetState(data.State);
    }

    void SetState(ETechnologyState state)
    {
        iconImage.Color = state == ETechnologyState.Closed ? dark : Color.white;
        lockImage.IsActive = state == ETechnologyState.Closed;
        openedOutline.IsActive = coinPanel.IsActive = state == ETechnologyState.Opened;
        learnedOutline.IsActive = completedImage.IsActive = state == ETechnologyState.Learned;
    }
}

/// <summary>From a technology to one that it leads to: a full line with a tail when that one is in reach, dots before.</summary>
public sealed class TechnologyConnectionItemView : UiNode
{
    static readonly Color tailColor = new(0.35f, 0.95f, 0.9f);

    readonly Skin skin;
    readonly Lines line;
    readonly Picture arrow, tail;

    public TechnologyConnectionItemView(Skin skin)
    {
        (this.skin, Anchor) = (skin, Anchor.Fill);
        line = Add(new Lines { Anchor = Anchor.Fill, Width = 2 });
        tail = Add(new Picture { Anchor = new(new(0, 0), new(0, 0), new(0.5f, 0.5f)), Color = Skin.Ink });
        tail.Add(new Picture { Margin = Px(1), Color = tailColor });
        arrow = Add(new Picture { Anchor = new(new(0, 0), new(0, 0), new(0.5f, 0.5f)) });
    }

    /// <summary>
    /// Straight down, straight sideways, or down and then sideways. Points are the middles of the two, counted from the lower left of the
    /// page.
    /// </summary>
    public void Connect(Vector2 parent, Vector2 child, Vector2 itemSize, ETechnologyState state)
    {
        var half = itemSize / 2;
        bool isBeside = parent.X != child.X;
        float side = MathF.Sign(child.X - parent.X);
        var end = isBeside ? child - new Vector2(side * (half.X + Px(4)), 0) : child + new Vector2(0, half.Y + Px(4));
        line.Points.Clear();
        line.Points.Add(parent.Y == child.Y ? parent + new Vector2(side * half.X, 0) : parent - new Vector2(0, half.Y));
        if (isBeside && parent.Y != child.Y) line.Points.Add(new(parent.X, child.Y));
        line.Points.Add(end);
        bool isOpen = state != ETechnologyState.Closed;
        (line.Color, line.EndColor, line.Dash) = isOpen ? (tailColor, Skin.Good, 0) : (Skin.PaperShade, (Color?)null, 3);
        // It lies across the beginning of the line
        tail.IsActive = isOpen;
        tail.Position = line.Points[0];
        tail.Size = parent.Y == child.Y ? Px(4, 10) : Px(10, 4);
        (arrow.Sprite, arrow.Position) = (skin[!isBeside ? "arrow-down" : side > 0 ? "arrow-right" : "arrow-left"], end);
        arrow.Opacity = isOpen ? 1 : 0.5f;
    }
}

/// <summary>The tree of one era on a page of fixed places.</summary>
public sealed class TechnologyTreeView : UiNode
{
    public const int ColumnsCount = 5, RowsCount = 4;

    const float HintRoom = 28 * Art;

    static readonly Vector2 itemSize = Px(44, 38);

    readonly Subject<TechnologyId> clicks = new();
    readonly UiPooledCollection<TechnologyConnectionItemView> connections;

    public TechnologyTreeView(Skin skin, Vector2 size)
    {
        Size = size;
        connections = new(Add(new UiNode { Anchor = Anchor.Fill, BlocksRaycasts = false }), () => new(skin));
        var items = Add(new UiNode { Anchor = Anchor.Fill });
        TechnologyItemViewList = new(items, () => new(skin) { Size = itemSize, Anchor = new(new(0, 0), new(0, 0), new(0.5f, 0.5f)) });
        for (int i = 0; i < RowsCount * ColumnsCount; i++)
        {
            var item = TechnologyItemViewList.Create();
            item.Position = CenterOf(new((short)(i % ColumnsCount), (short)(i / ColumnsCount)));
            item.OnClickAsObservable().Subscribe(_ => clicks.OnNext(item.Data.Type));
        }
    }

    public UiListCollection<TechnologyItemView> TechnologyItemViewList { get; }
    public Observable<TechnologyId> OnClick => clicks;

    Vector2 CenterOf(Vector2Short cell)
    {
        var pitch = new Vector2(Size.X / ColumnsCount, (Size.Y - HintRoom) / RowsCount);
        var center = new Vector2((cell.x + 0.5f) * pitch.X, Size.Y - (cell.y + 0.5f) * pitch.Y + Px(3));
        return new(MathF.Round(center.X / Art) * Art, MathF.Round(center.Y / Art) * Art);
    }

    public TechnologyItemView GetTechnologyView(Vector2Short position) => TechnologyItemViewList[position.x + ColumnsCount * position.y];

    public void ShowTree(PreviewData[] datas)
    {
        foreach (var item in TechnologyItemViewList) item.IsActive = false;
        foreach (var data in datas)
        {
            var item = GetTechnologyView(data.Position);
            item.SetData(data);
            item.IsActive = true;
        }
        UpdateConnections();
    }

    void UpdateConnections()
    {
        connections.Clear();
        foreach (var parent in TechnologyItemViewList.Where(item => item.IsActive))
            foreach (var target in parent.Data.Targets)
                connections.Create().Connect(CenterOf(parent.Data.Position), CenterOf(target), itemSize,
                    GetTechnologyView(target).Data.State);
    }

    public override void Dispose()
    {
        clicks.Dispose();
        base.Dispose();
    }
}
