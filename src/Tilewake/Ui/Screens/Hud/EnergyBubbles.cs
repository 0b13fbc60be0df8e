using Loom.Frames;
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Progression;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The button of a bubble. A click on it may slip, and it remembers where and when that was.</summary>
sealed class BubbleButton(Skin skin) : Button(skin["bubble"]), IPointerHandler
{
    int IPointerHandler.Slip => DailyEnergyView.ClickSlip;

    /// <summary>The last click on it, unless it was pressed by code.</summary>
    public PointerEvent? Click { get; set; }

    void IPointerHandler.OnPointerClick(in PointerEvent pointer)
    {
        Click = pointer;
        OnPointerClick(pointer);
    }
}

/// <summary>
/// A bubble of energy over a unit. It can be collected while the unit is in view; else it waits, pale, at the edge of the screen.
/// </summary>
public sealed class BubbleItemView : UiNode, ILinkable, IDespawnable, IDailyEnergyPositionListener, IScreenOverlayListener,
    IScreenOverlayRemovedListener
{
    const int Drops = 14;
    const float SprayTime = 0.45f, FadeTime = 0.2f, OutOfSight = 0.5f, Breath = 2 * Art;

    // How long the place of a bubble that is gone still takes clicks, so that they don't use the tool: a hand may be on its way to a bubble
    // that vanishes, and may click twice on one that it collects
    const float VanishedTime = 0.5f, CollectedTime = 0.9f;

    // How far from its middle a bubble takes clicks, and how far from that of its tail: a little farther than it is seen, since it swings
    // slowly and rises under the mouse
    const float Reach = 18 * Art, TailReach = 6 * Art;

    // A bubble also takes clicks where it was a moment ago, if that place isn't farther away than this from where it is now. While it can
    // be collected, they must be nearer to its middle there. Other clicks are for the map
    const float Farthest = 16 * Art, PastReach = 11 * Art;

    // How far a second click may be from the first one. It is short, since the unit may be close to the tail
    const float SecondReach = 8 * Art;

    // From the point over which it floats to its middle and to that of its tail
    static readonly Vector2 toMiddle = Px(0, 24), toTail = Px(0, 6);

    static readonly Vector2 nowhere = new(float.PositiveInfinity);

    /// <summary>For how many frames it takes clicks where it was: a hand may need half a second from seeing a bubble to a click.</summary>
    public const int Memory = Clock.FramesPerSecond / 2;

    // Where it could be collected in each of these frames
    readonly Vector2[] places = new Vector2[Memory];

    readonly Tweens tweens;
    readonly Clock clock;
    readonly BubbleButton button;
    readonly Picture tail;
    Tween end, fade;
    Action? despawn;
    DailyEnergyEntity? bubble;
    long linked;
    float sprayed = 1;
    bool isCollected;

    public BubbleItemView(Skin skin, Tweens tweens, Clock clock)
    {
        this.tweens = tweens;
        this.clock = clock;
        IsFree = true;
        Anchor = Anchor.BottomLeft;
        Pivot = new(0.5f, 0);
        Size = Px(36, 40);
        button = Add(new BubbleButton(skin)
        {
            Anchor = Anchor.Top, Size = Px(32, 32), Travel = 0, Name = "[BubbleItemView] Button - Bubble"
        });
        // The tail's open end joins the bubble
        tail = BubbleButton.Add(new Picture(skin["bubble-tail"]) { Anchor = Anchor.Bottom, Position = Px(0, -4) });
        BubbleButton.OnClickAsObservable().Subscribe(_ => Collect());
    }

    public Button BubbleButton => button;

    public void SetDespawn(Action despawn) => this.despawn = despawn;

    public void Link(IEntity entity, IContext context)
    {
        bubble = (DailyEnergyEntity)entity;
        isCollected = false;
        // The last world may have ended before this view despawned by itself
        end.Kill();
        sprayed = 1;
        Array.Fill(places, nowhere);
        linked = clock.Frame;
        button.Click = null;
        SetVisible(true);
        bubble.AddDailyEnergyPositionListener(this);
        bubble.AddScreenOverlayListener(this);
        bubble.AddScreenOverlayRemovedListener(this);
        fade.Kill();
        tail.Opacity = bubble.isScreenOverlay ? 1 : 0;
        BubbleButton.Opacity = bubble.isScreenOverlay ? 1 : OutOfSight;
        if (bubble.hasPosition) OnPosition(bubble, bubble.position.Value);
        tweens.To(0, 1, 0.35f, value => BubbleButton.Scale = value).SetEase(Ease.OutBack);
    }

    public void Unlink()
    {
        if (bubble is null) return;
        if (bubble.isEnabled)
        {
            bubble.RemoveDailyEnergyPositionListener(this);
            bubble.RemoveScreenOverlayListener(this);
            bubble.RemoveScreenOverlayRemovedListener(this);
        }
        bubble = null;
        if (!isCollected) DespawnAfter(tweens.Wait(VanishedTime));
    }

    void SetVisible(bool value) => BubbleButton.IsActive = value;

    void DespawnAfter(Tween tween)
    {
        SetVisible(false);
        end = tween.OnComplete(() => despawn?.Invoke());
    }

    public void OnPosition(DailyEnergyEntity entity, Vector2 value)
    {
        PlaceAt(value);
        places[clock.Frame % places.Length] = entity.isScreenOverlay ? value : nowhere;
        BubbleButton.Interactable = entity.isScreenOverlay;
        Scale = entity.isScreenOverlay ? 1 : 0.7f;
        float rise = BubbleButton.IsHovered && entity.isScreenOverlay ? Px(2) : 0;
        BubbleButton.Position = new(0, rise + Breath * MathF.Sin((float)clock.Time * 2.5f + entity.uid.Value.GetHashCode()));
    }

    public void OnScreenOverlay(DailyEnergyEntity entity) => FadeTail(1);
    public void OnScreenOverlayRemoved(DailyEnergyEntity entity) => FadeTail(0);

    // A pale bubble isn't a button but a signpost: a triangle points from it towards its unit
    void DrawSignpost(UiPainter painter)
    {
        if (Parent is not DailyEnergyView { RectTransform.Rect: var view }) return;
        var middle = BubbleButton.Rect.center;
        var way = middle - view.center;
        var edge = view.size / 2 - Px(36, 36);
        var side = new Vector2(Math.Abs(way.X) >= edge.X ? MathF.Sign(way.X) : 0, Math.Abs(way.Y) >= edge.Y ? MathF.Sign(way.Y) : 0);
        if (side == Vector2.Zero) return;
        float away = Px(27) + Px(2) * MathF.Sin((float)clock.UnscaledTime * 5);
        DrawTriangle(painter, middle + Vector2.Normalize(side) * away, side);
    }

    // White with a dark rim; its tip points to an edge or into a corner of the screen
    static void DrawTriangle(UiPainter painter, Vector2 tip, Vector2 side)
    {
        bool isCorner = side.X != 0 && side.Y != 0;
        Vector2 along = isCorner ? side with { Y = 0 } : side, across = isCorner ? side with { X = 0 } : new(-side.Y, side.X);
        fill(Skin.Ink, rim: 0, rows: isCorner ? 11 : 8);
        fill(Color.white, rim: isCorner ? 1 : 2, rows: isCorner ? 7 : 5);

        void fill(Color color, int rim, int rows)
        {
            for (int row = 0; row < rows; row++)
            {
                // In a corner the tip is a right angle, and the rows behind it become shorter; at an edge they become wider
                var (from, to) = isCorner ? (rim, rim + rows - row) : (-row - 0.5f, row + 0.5f);
                Vector2 start = behindTip(rim + row, from), end = behindTip(rim + row + 1, to);
                var low = Vector2.Min(start, end);
                var high = Vector2.Max(start, end);
                painter.Draw(null, painter.ToScreen(Rect.FromBounds(low.X, low.Y, high.X, high.Y)), color);
            }
        }

        Vector2 behindTip(float behind, float beside) => tip - along * Px(behind) - across * Px(beside);
    }

    void FadeTail(float opacity)
    {
        fade.Kill();
        fade = tweens.Together(
            tweens.Fade(tail, opacity, FadeTime),
            tweens.Fade(BubbleButton, Math.Max(opacity, OutOfSight), FadeTime));
    }

    /// <summary>Whether a click on this point is meant for the bubble: it can be collected there, or could be a moment ago.</summary>
    /// <param name="hasZoomed">Whether a step of the wheel has just moved the bubble.</param>
    public bool WasAt(Vector2 point, bool hasZoomed)
    {
        if ((!button.IsActive || button.Interactable) && takes(PivotPoint, Reach)) return true;
        // A second click comes where the first one was, which may be beside the bubble
        if (isCollected && button.Click is { } first && isNear(Root!.ToUnits(first.Position), SecondReach)) return true;
        float pastReach = button.IsActive ? PastReach : Reach;
        foreach (var place in places)
            if ((hasZoomed || Vector2.Distance(place, PivotPoint) <= Farthest) && takes(place, pastReach)) return true;
        return false;

        bool isNear(Vector2 place, float reach) => Vector2.Distance(place, point) <= reach;
        // Under the tail stands the unit, which can be clicked as soon as the bubble is collected
        bool takes(Vector2 place, float reach) => isNear(place + toMiddle, reach) || !isCollected && isNear(place + toTail, TailReach);
    }

    void Collect()
    {
        if (bubble is not { isScreenOverlay: true, isDestroyed: false } || isCollected) return;
        // That press began on another bubble, for which this view was used before
        if (button.Click?.Age > clock.Frame - linked) return;
        isCollected = true;
        bubble.isCollected = true;
        DespawnAfter(tweens.Together(tweens.To(0, 1, SprayTime, value => sprayed = value), tweens.Wait(CollectedTime)));
    }

    protected override void Draw(UiPainter painter)
    {
        if (bubble is { isScreenOverlay: false } && !isCollected) DrawSignpost(painter);
        if (sprayed >= 1) return;
        var middle = BubbleButton.Rect.center;
        for (int i = 0; i < Drops; i++)
        {
            float angle = i * MathF.Tau / Drops;
            float way = Px(10 + 16 * sprayed + i % 3 * 5 * sprayed), size = Px(i % 2 == 0 ? 3 : 2);
            var place = middle + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * way - new Vector2(0, Px(14) * sprayed * sprayed);
            var color = i % 3 == 0 ? Skin.Gold : Color.FromBytes(0xa6, 0xe5, 0xec);
            painter.Draw(null, painter.ToScreen(new(place, new(size))), color.WithAlpha(1 - sprayed * sprayed));
        }
    }
}

/// <summary>The layer of the bubbles, between the buttons above and the tools below.</summary>
public sealed class DailyEnergyView : UiView, IDailyEnergyViewRectTransformHolder, IScrollHandler, IPointerHandler, IDragHandler
{
    /// <summary>
    /// How far a click on a bubble may slip, in art pixels: a little more than half its width. A press that slips farther drags the map.
    /// </summary>
    public const int ClickSlip = 20;

    const float Above = 30 * Art, Below = 100 * Art;

    // In draw mode a press that rests for more frames than this where no bubble is any more is a stroke, not a click
    const int LongPress = 12;

    readonly Clock clock;
    readonly DrawView map;
    readonly Pointers pointers;
    readonly IBrushService brushes;

    // The last step of the wheel, and whether there was no other shortly before
    (Vector2 Place, long Frame, bool IsSingle) wheel = (default, -BubbleItemView.Memory, true);

    // The bubble that was under the pointer when the wheel began to turn. It gets the clicks there while the pointer rests
    Button? aimed;

    bool dragsMap;

    public DailyEnergyView(Skin skin, Tweens tweens, Clock clock, DrawView map, Pointers pointers, IBrushService brushes)
    {
        this.clock = clock;
        this.map = map;
        this.pointers = pointers;
        this.brushes = brushes;
        map.Markers.Add(this);
        RectTransform = Add(new UiNode { Anchor = Anchor.Fill, Position = new(0, (Below - Above) / 2), Size = new(0, -Above - Below) });
        DailyEnergyViewCollection = new(this, () => new(skin, tweens, clock));
        map.Wheel.Subscribe(turn => OnZoom(turn.Position)).AddTo(this);
    }

    public UiNode RectTransform { get; }
    public UiDespawnablePooledCollection<BubbleItemView> DailyEnergyViewCollection { get; }

    bool HasZoomed => clock.Frame - wheel.Frame < BubbleItemView.Memory;

    // Whether the pointer is still where it was when the wheel turned. Meanwhile the map and the bubbles have moved away from under it
    bool Rests(Vector2 place) => HasZoomed && Pointers.IsNear(wheel.Place, place, this);

    void OnZoom(Vector2 place)
    {
        if (!Rests(place)) aimed = pointers.Raycast(place) is [BubbleButton { Interactable: true } button, ..] ? button : null;
        wheel = (place, clock.Frame, !HasZoomed);
    }

    /// <summary>
    /// A hand aims where it saw a bubble, and may click twice. So where no bubble is now, a click goes to one that was there a moment ago.
    /// If that is gone or pale by now, this view takes the click and does nothing, so that the tool isn't used. A drag still reaches the
    /// map.
    /// </summary>
    protected override UiNode? FindHit(Vector2 point)
    {
        if (aimed is not null && Rests(Root!.ToScreen(point))) return aimed is { IsActive: true, Interactable: true } ? aimed : this;
        UiNode? hit = null;
        for (int i = 0; i < DailyEnergyViewCollection.Count; i++)
        {
            var bubble = DailyEnergyViewCollection[i];
            if (!bubble.WasAt(point, HasZoomed && wheel.IsSingle)) continue;
            if (bubble.BubbleButton is { IsActive: true, Interactable: true } button) return button;
            hit = this;
        }
        return hit;
    }

    /// <summary>Also forgets bubbles that are gone. Where they were, a click is meant for the new world.</summary>
    public void ForgetBubbles()
    {
        aimed = null;
        DailyEnergyViewCollection.Clear();
    }

    public int Slip => ClickSlip;

    public bool DragsAtOnce(in PointerEvent press) =>
        brushes.IsDrawModeActive && !press.IsSpent && press.Age > LongPress && pointers.Raycast(press.Start) is not [Button, ..];

    /// <summary>Lets the wheel zoom the map over a bubble too.</summary>
    public void OnScroll(Vector2 position, float steps) => map.OnScroll(position, steps);

    /// <summary>Passes a drag that begins on a bubble to the map, unless the tutorial keeps the map from being touched.</summary>
    public void OnBeginDrag(in PointerEvent pointer)
    {
        dragsMap = pointers.Raycast(pointer.Start).Contains(map);
        if (dragsMap) map.OnPointerDown(pointer with { Position = pointer.Start, Delta = Vector2.Zero, IsSpent = false });
    }

    public void OnDrag(in PointerEvent pointer)
    {
        if (dragsMap) map.OnDrag(pointer);
    }

    public void OnEndDrag(in PointerEvent pointer)
    {
        if (dragsMap) map.OnPointerUp(pointer);
    }
}

public sealed class DailyEnergyController(DailyEnergyView view)
    : UiController<DailyEnergyView>(view), IDailyEnergyObjectViewFactory, IResetable
{
    public ILinkable Create() => View.DailyEnergyViewCollection.Create();

    public void Reset() => View.ForgetBubbles();
}

/// <summary>An amount that rises from where something was won, and fades.</summary>
public sealed class PopUpValueTextItemView : Row, IDespawnable
{
    const float TIME_MOVING = 3, DELAY_BEFORE_FADING = 1.5f, TIME_FADING = 0.5f, STARTING_Y_OFFSET = 55, LENGTH_TRAJECTORY = 150;

    readonly Label valueText;
    Action? despawn;

    public PopUpValueTextItemView(Skin skin)
    {
        Anchor = Anchor.BottomLeft;
        Pivot = new(0.5f, 0);
        IsFree = true;
        Spacing = Px(4);
        BlocksRaycasts = false;
        valueText = Add(new Label { Color = Skin.Gold, Outline = Skin.Ink, Zoom = 2 });
        Add(new Picture(skin["bolt"]) { Zoom = 2 });
    }

    public void SetDespawn(Action despawn) => this.despawn = despawn;

    public void PopUp(Tweens tweens, int amount, Vector2 position)
    {
        valueText.Text = "+" + amount;
        Opacity = 1;
        PlaceAt(position + new Vector2(0, STARTING_Y_OFFSET));
        tweens.Together(
            tweens.Move(this, Position + new Vector2(0, STARTING_Y_OFFSET + LENGTH_TRAJECTORY), TIME_MOVING),
            tweens.Fade(this, 0, TIME_FADING).SetDelay(DELAY_BEFORE_FADING)).OnComplete(() => despawn?.Invoke());
    }
}

public sealed class PopUpValueTextView : UiView
{
    readonly Tweens tweens;

    public PopUpValueTextView(Skin skin, Tweens tweens)
    {
        this.tweens = tweens;
        PopUpValueTextViewCollection = new(this, () => new(skin));
    }

    public UiDespawnablePooledCollection<PopUpValueTextItemView> PopUpValueTextViewCollection { get; }

    public void ShowPopUpText(int amount, Vector2 position) =>
        PopUpValueTextViewCollection.Create().PopUp(tweens, amount, position);
}

public sealed class PopUpValueTextController(PopUpValueTextView view, SignalBus signalBus)
    : UiController<PopUpValueTextView>(view), IInitializable
{
    public void Initialize() =>
        signalBus.Subscribe<SignalShowPopUpValueText>(signal => View.ShowPopUpText(signal.Amount, signal.Position)).AddTo(Subscriptions);
}
