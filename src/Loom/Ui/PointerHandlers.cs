namespace Loom.Ui;

/// <summary>What a pointer does to a node. Positions are screen pixels.</summary>
public readonly record struct PointerEvent(int Id, Vector2 Position, Vector2 Delta, Vector2 Start)
{
    /// <summary>
    /// Whether the press was broken off, for example because another program came to the front. It must not count as a click.
    /// </summary>
    public bool IsCanceled { get; init; }

    /// <summary>Whether the press already did something else: it closed a menu or the like, or brought the window to the front.</summary>
    public bool IsSpent { get; init; }

    /// <summary>Whether the press is the second half of a double click on the same node.</summary>
    public bool IsDoubleClick { get; init; }

    /// <summary>How many frames ago the press began.</summary>
    public int Age { get; init; }
}

/// <summary>A node that reacts to presses. Without an <see cref="OnPointerClick"/> of its own it does nothing on a click.</summary>
public interface IPointerHandler
{
    /// <summary>
    /// How far the pointer may slip during a click, in art pixels. A press that slips less is a click even if the node has moved away from
    /// it, and one that slips farther is a drag. With 0 a click must end on the node.
    /// </summary>
    int Slip => 0;

    void OnPointerDown(in PointerEvent pointer) { }
    void OnPointerUp(in PointerEvent pointer) { }
    void OnPointerClick(in PointerEvent pointer) { }
}

public interface IDragHandler
{
    /// <summary>
    /// Whether a press is a drag as soon as the finger moves or rests. Nodes that can also be clicked wait until it has moved farther than by
    /// trembling.
    /// </summary>
    bool DragsAtOnce(in PointerEvent press) => false;

    /// <summary>False leaves a drag in this direction to the nodes around it.</summary>
    bool TakesDrag(Vector2 way) => true;

    void OnBeginDrag(in PointerEvent pointer) { }
    void OnDrag(in PointerEvent pointer);
    void OnEndDrag(in PointerEvent pointer) { }
}

public interface IScrollHandler
{
    void OnScroll(Vector2 position, float steps);
}

/// <summary>Called when the mouse comes over the node and when it leaves.</summary>
public interface IHoverHandler
{
    void OnHover(bool isOver);
}

/// <summary>A node that is selected when it is pressed, and deselected when something else is.</summary>
public interface ISelectHandler
{
    void OnSelect() { }
    void OnDeselect() { }
}

/// <summary>May remove hits before any node gets an event.</summary>
public interface IHitFilter
{
    void Prune(List<UiNode> hits);

    /// <summary>Whether a node takes drags and the wheel. It may lie around a hit one, like a list around its buttons.</summary>
    bool CanMove(UiNode node) => true;
}
