using Loom.Drawing;
using Loom.Frames;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>One tab of a row. A chosen tab can have another width.</summary>
public abstract class AHorizontalTabElement(Look look) : Button(look)
{
    protected float SelectSize { get; private set; }
    protected float UnselectSize { get; private set; }

    /// <summary>The present width: during a change it lies between <see cref="SelectSize"/> and <see cref="UnselectSize"/>.</summary>
    public abstract float Width { get; }

    /// <summary>Raised at each step of a change.</summary>
    public event Action? Moved;

    protected void Move() => Moved?.Invoke();

    /// <summary>The background of the tab. The row draws it, since it lies under the sheet that marks the chosen tab.</summary>
    public Sprite? Frame => Face;

    public void ConfigureSize(float selectSize, float unselectSize)
    {
        SelectSize = selectSize;
        UnselectSize = unselectSize;
    }

    /// <summary>Starts the change to the new look; <see cref="SetSelected"/> and <see cref="SetUnselected"/> change it at once.</summary>
    public virtual void OnSelected() => SetSelected();
    public virtual void OnUnselected() => SetUnselected();

    public abstract void SetSelected();
    public abstract void SetUnselected();
    public virtual void SetButtonFirst() { }
    public virtual void SetButtonLast() { }

    /// <summary>Acts like a click, even while a window covers the tab.</summary>
    public void Choose() => OnClick();

    protected override void Draw(UiPainter painter) { }
}

/// <summary>
/// A row of tabs that fills its width. The chosen one is wider than the others, and a sheet slides under it from the one before.
/// </summary>
public sealed class HorizontalTabs : UiNode
{
    public const float Height = 24 * Art;

    const float Lift = 2 * Art, Gap = 2 * Art, Overlap = 4 * Art, Near = 0.1f;

    readonly List<AHorizontalTabElement> elements = [];
    readonly Picture selectionImage;
    readonly IDisposable update;
    readonly Clock clock;
    float laidOut, selectedWidth, slide;

    public HorizontalTabs(Sprite selectionImage, FrameLoop loop)
    {
        this.selectionImage = Add(new Picture(selectionImage));
        clock = loop.Clock;
        update = loop.Add(FramePhase.Late, Slide);
    }

    public IReadOnlyList<AHorizontalTabElement> Elements => elements;

    /// <summary>
    /// With 1 all tabs are equally wide. With 1.5 the chosen tab is wider than each of the others by half of this equal width. The others
    /// become narrower, so the row stays as wide as it is.
    /// </summary>
    public float SelectButtonScale { get; init; } = 1.5f;

    /// <summary>Speed of the sheet: the part of the remaining distance that it covers, per second (exponential smoothing).</summary>
    public float SelectImageMoveSpeed { get; init; } = 5;

    /// <summary>Counted from one.</summary>
    public int StartSelectButton { get; init; } = 1;

    public int Selected { get; private set; } = -1;

    /// <summary>Raised when the tabs or the sheet have moved, so the row needs a new layout.</summary>
    public event Action? Moved;

    /// <summary>The area of the sheet that marks the chosen tab.</summary>
    public Rect Selection => selectionImage.Rect;

    public void AddTabs(IEnumerable<AHorizontalTabElement> tabs)
    {
        foreach (var tab in tabs)
        {
            int index = elements.Count;
            elements.Add(Add(tab));
            tab.Moved += () => Moved?.Invoke();
            tab.OnClickAsObservable().Where(_ => index != Selected).Subscribe(_ => SetSelected(index));
        }
        elements[0].SetButtonFirst();
        elements[^1].SetButtonLast();
    }

    /// <summary>Chooses the start tab without animation, but with the effects of a click.</summary>
    public void Initialize()
    {
        Selected = Math.Clamp(StartSelectButton, 1, elements.Count) - 1;
        SetDirty();
        elements[Selected].Choose();
    }

    /// <summary>All tabs get their widths and final looks with the next layout.</summary>
    public void SetDirty()
    {
        laidOut = 0;
        Invalidate();
    }

    void SetSelected(int index)
    {
        if (Selected >= 0) elements[Selected].OnUnselected();
        Selected = index;
        elements[index].OnSelected();
    }

    void Slide()
    {
        if (Selected < 0 || laidOut == 0) return;
        float way = elements[Selected].Rect.center.X - Rect.x - slide;
        if (Math.Abs(way) < Near) return;
        slide += way * Math.Min(1, SelectImageMoveSpeed * clock.UnscaledDeltaTime);
        Moved?.Invoke();
    }

    void LayOut()
    {
        laidOut = Rect.width;
        float share = laidOut / elements.Count, difference = share * (SelectButtonScale - 1) / elements.Count;
        selectedWidth = share + difference * (elements.Count - 1);
        for (int i = 0; i < elements.Count; i++)
        {
            elements[i].ConfigureSize(selectedWidth, share - difference);
            if (i == Selected) elements[i].SetSelected();
            else elements[i].SetUnselected();
        }
        slide = Selected * (share - difference) + selectedWidth / 2;
    }

    protected override void ArrangeChildren()
    {
        if (Rect.width != laidOut) LayOut();
        float x = Rect.x;
        foreach (var tab in elements)
        {
            tab.Arrange(Place(x, tab.Width, Rect.y));
            x += tab.Width;
        }
        selectionImage.IsActive = Selected >= 0;
        // The sheet reaches over the edges of the neighbours
        selectionImage.Arrange(Place(Rect.x + slide - selectedWidth / 2 - Overlap, selectedWidth + 2 * Overlap, Rect.y + Lift));
    }

    // Edges are rounded to art pixels, so that all gaps have the same width
    static Rect Place(float x, float width, float y) =>
        Rect.FromBounds(MathF.Round(x / Art) * Art + Gap / 2, y, MathF.Round((x + width) / Art) * Art - Gap / 2, y + Height);

    protected override void Draw(UiPainter painter)
    {
        foreach (var tab in elements) painter.Draw(tab.Frame, painter.ToScreen(tab.Rect), Color.white);
    }

    public override void Dispose()
    {
        update.Dispose();
        base.Dispose();
    }
}
