using Loom.Motion;
using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Progression;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>One technology: its picture with a lock, with its price once it can be learned, or with a tick once it is learned.</summary>
public sealed class TechnologyItemView : Button
{
    /// <summary>The colour of the rim of learned technologies, and of the lines to those that are no longer locked.</summary>
    public static readonly Color Lit = new(0.35f, 0.95f, 0.9f);

    readonly Picture iconImage, openedOutline, learnedOutline, lockImage, completedImage, cover, goldenFrame, ring;
    readonly Row coinPanel;
    readonly Label coinText;

    public TechnologyItemView(Skin skin) : base(skin["slot"])
    {
        Travel = 0;
        Lift = 1;
        iconImage = Add(new Picture());
        Add(new Picture(skin["frame"]) { Margin = 0 });
        openedOutline = Add(new Picture(skin["frame-hovered"]) { Margin = 0 });
        learnedOutline = Add(new Picture(skin["frame-hovered"]) { Margin = 0, Color = Lit });
        goldenFrame = Add(new Picture(skin["frame-hovered"]) { Margin = 0, Opacity = 0 });
        cover = Add(new Picture { Margin = Px(1), Opacity = 0 });
        lockImage = Add(new Picture(skin["lock"]) { Anchor = Anchor.BottomRight, Position = Px(3, -3) });
        completedImage = Add(new Picture(skin["check"]) { Anchor = Anchor.BottomRight, Position = Px(3, -3) });
        coinPanel = Add(new Row(skin["tip"])
        {
            Anchor = new(new(0.5f, 0), new(0.5f, 0), new(0.5f, 0.5f)), Padding = (Px(4), Px(2)), Spacing = Px(2)
        });
        coinPanel.Add(new Picture(skin["coin-small"]));
        coinText = coinPanel.Add(new Label());
        ring = Add(new Picture(skin["frame-hovered"]) { Margin = 0, Opacity = 0 });
    }

    public PreviewData Data { get; private set; }

    /// <summary>How far the price reaches below the lower edge of the picture.</summary>
    public float PriceOverhang => coinPanel.Measure().Y / 2;

    /// <summary>When the technology lights up in the celebration of its era.</summary>
    public float LightTime { get; set; }

    public void SetData(PreviewData data)
    {
        Data = data;
        iconImage.Sprite = data.Icon;
        coinText.Text = data.Price.ToString();
        SetState(data.State);
    }

    void SetState(ETechnologyState state)
    {
        iconImage.Color = state == ETechnologyState.Closed ? Skin.Locked : Color.white;
        lockImage.IsActive = state == ETechnologyState.Closed;
        openedOutline.IsActive = coinPanel.IsActive = state == ETechnologyState.Opened;
        learnedOutline.IsActive = completedImage.IsActive = state == ETechnologyState.Learned;
    }

    /// <summary>Dark until <see cref="LightTime"/>, then a flash, then gold until the celebration ends.</summary>
    public void ShowCelebration(float time)
    {
        float age = time - LightTime, flash = EraCelebration.Flash(age, 0.45f);
        float together = EraCelebration.Flash(time - EraCelebration.LastChord, 0.5f);
        Scale = 1 + 0.16f * flash + 0.06f * together;
        cover.Color = age < 0 ? Skin.Ink : Color.white;
        cover.Opacity = age < 0 ? 0.5f * Math.Min(1, time / 0.1f) : Math.Max(flash, 0.4f * together);
        goldenFrame.Opacity = age < 0 ? 0 : EraCelebration.Shine(time);
        ring.Opacity = flash;
        ring.Scale = 1.5f - 0.5f * flash;
    }
}

/// <summary>
/// The line from a technology to one that depends on it: dotted while that one is locked, else solid with a bar at its beginning.
/// </summary>
public sealed class TechnologyConnectionItemView : UiNode
{
    const float LightRun = 0.24f;

    readonly Skin skin;
    readonly Lines line, light;
    readonly Picture arrow, tail;
    TechnologyItemView? from, to;

    public TechnologyConnectionItemView(Skin skin)
    {
        this.skin = skin;
        Anchor = Anchor.Fill;
        line = Add(new Lines { Anchor = Anchor.Fill, Width = 2 });
        light = Add(new Lines { Anchor = Anchor.Fill, Width = 4, Color = EraCelebration.Ember, EndColor = Skin.Gold });
        tail = Add(new Picture { Anchor = new(new(0, 0), new(0, 0), new(0.5f, 0.5f)), Color = Skin.Ink });
        tail.Add(new Picture { Margin = Px(1), Color = TechnologyItemView.Lit });
        arrow = Add(new Picture { Anchor = new(new(0, 0), new(0, 0), new(0.5f, 0.5f)) });
    }

    /// <summary>Draws the line: straight down, straight sideways, or down and then sideways.</summary>
    public void Connect(TechnologyItemView from, TechnologyItemView to)
    {
        this.from = from;
        this.to = to;
        var parent = from.Position;
        var child = to.Position;
        var half = from.Size / 2;
        var state = to.Data.State;
        bool isBeside = parent.X != child.X;
        float side = MathF.Sign(child.X - parent.X);
        var end = isBeside ? child - new Vector2(side * (half.X + Px(4)), 0) : child + new Vector2(0, half.Y + Px(4));
        line.Points.Clear();
        line.Points.Add(parent.Y == child.Y ? parent + new Vector2(side * half.X, 0) : parent - new Vector2(0, half.Y));
        if (isBeside && parent.Y != child.Y) line.Points.Add(new(parent.X, child.Y));
        line.Points.Add(end);
        bool isOpen = state != ETechnologyState.Closed;
        line.Color = isOpen ? TechnologyItemView.Lit : Skin.PaperShade;
        line.EndColor = isOpen ? Skin.Good : null;
        line.Dash = isOpen ? 0 : 3;
        // The bar lies across the beginning of the line
        tail.IsActive = isOpen;
        tail.Position = line.Points[0];
        tail.Size = parent.Y == child.Y ? Px(4, 10) : Px(10, 4);
        arrow.Sprite = skin[!isBeside ? "arrow-down" : side > 0 ? "arrow-right" : "arrow-left"];
        arrow.Position = end;
        arrow.Opacity = isOpen ? 1 : 0.5f;
    }

    /// <summary>A light runs along the line and arrives when the technology at its end lights up.</summary>
    public void ShowCelebration(float time)
    {
        light.Points.Clear();
        light.Opacity = EraCelebration.Shine(time);
        if (from is null || to is null || light.Opacity == 0) return;
        float start = Math.Max(from.LightTime, to.LightTime - LightRun);
        if (time <= start) return;
        float rest = Math.Min(1, (time - start) / (to.LightTime - start)) * line.Points.Zip(line.Points.Skip(1), Vector2.Distance).Sum();
        light.Points.Add(line.Points[0]);
        for (int i = 1; i < line.Points.Count && rest > 0; i++)
        {
            var corner = line.Points[i - 1];
            var next = line.Points[i];
            float length = Vector2.Distance(corner, next);
            light.Points.Add(Vector2.Lerp(corner, next, Math.Min(1, rest / length)));
            rest -= length;
        }
    }
}

/// <summary>The tree of one era on a page of fixed places.</summary>
public sealed class TechnologyTreeView : UiNode
{
    public const int ColumnsCount = 5, RowsCount = 4;

    // Leaves room for the hint below the tree, except on a low screen
    const float LargestRow = 56 * Art;

    static readonly Vector2 itemSize = Px(44, 38);

    readonly Subject<TechnologyId> clicks = new();
    readonly UiPooledCollection<TechnologyConnectionItemView> connections;
    Tween celebration;

    public TechnologyTreeView(Skin skin)
    {
        connections = new(Add(new UiNode { Anchor = Anchor.Fill, BlocksRaycasts = false }), () => new(skin));
        var items = Add(new UiNode { Anchor = Anchor.Fill });
        TechnologyItemViewList = new(items, () => new(skin) { Size = itemSize, Anchor = new(new(0, 0), new(0, 0), new(0.5f, 0.5f)) });
        for (int i = 0; i < RowsCount * ColumnsCount; i++)
        {
            var item = TechnologyItemViewList.Create();
            item.IsActive = false;
            // On a low screen its price reaches down to the technology below, so that one must be drawn first
            item.SetSiblingIndex(0);
            item.OnClickAsObservable().Subscribe(_ => clicks.OnNext(item.Data.Type));
        }
    }

    public UiListCollection<TechnologyItemView> TechnologyItemViewList { get; }
    public Observable<TechnologyId> OnClick => clicks;

    /// <summary>Spreads the places over a page of this size.</summary>
    public void Fit(Vector2 size)
    {
        Size = size;
        float width = size.X / ColumnsCount, height = Math.Min(LargestRow, size.Y / RowsCount);
        // How far the middles of the first and the last row are from the upper edge. Below the last row there is room for its prices
        float first = height / 2 - Px(3);
        float last = Math.Min(first + (RowsCount - 1) * height, size.Y - itemSize.Y / 2 - TechnologyItemViewList[0].PriceOverhang);
        for (int i = 0; i < TechnologyItemViewList.Count; i++)
        {
            float x = (i % ColumnsCount + 0.5f) * width, y = size.Y - float.Lerp(first, last, i / ColumnsCount / (RowsCount - 1f));
            TechnologyItemViewList[i].Position = new(MathF.Round(x / Art) * Art, MathF.Round(y / Art) * Art);
        }
        UpdateConnections();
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
                connections.Create().Connect(parent, GetTechnologyView(target));
    }

    /// <summary>Lights up one technology after the other, each after those that lead to it.</summary>
    public void Celebrate(Tweens tweens)
    {
        var items = TechnologyItemViewList.Where(item => item.IsActive).ToList();
        var depths = items.ToDictionary(item => item.Data.Position, _ => 0);
        // Each round corrects the depths one level further down the tree (relaxation, as in the Bellman-Ford algorithm)
        foreach (var _ in items)
            foreach (var item in items)
                foreach (var target in item.Data.Targets)
                    depths[target] = Math.Max(depths[target], depths[item.Data.Position] + 1);
        int index = 0;
        foreach (var item in items.OrderBy(item => depths[item.Data.Position]))
            item.LightTime = EraCelebration.LightTime(index++, items.Count);
        celebration.Kill();
        celebration = EraCelebration.Start(tweens, time =>
        {
            foreach (var item in items) item.ShowCelebration(time);
            foreach (var connection in connections) connection.ShowCelebration(time);
        });
    }

    public override void Dispose()
    {
        clicks.Dispose();
        base.Dispose();
    }
}
