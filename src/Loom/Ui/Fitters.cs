using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>Spreads the cells of a grid evenly over the room there is for them. Not in use.</summary>
public sealed class AdaptiveGridSpacingLayout : UiNode
{
    readonly Subject<Vector2> onSpacingChange = new();

    public AdaptiveGridSpacingLayout(Grid gridLayoutGroup)
    {
        Add(gridLayoutGroup);
        onSpacingChange.AddTo(this);
        OnRectTransformChangeRectAsObservable().Subscribe(rect =>
        {
            var left = rect.size - gridLayoutGroup.Padding.Size - gridLayoutGroup.Cell * new Vector2(ColumnCount, RowsCount);
            var spacing = new Vector2(Vertical ? left.X / ColumnCount : 0, Horizontal ? left.Y / RowsCount : 0);
            if (spacing == gridLayoutGroup.Spacing) return;
            gridLayoutGroup.Spacing = spacing;
            onSpacingChange.OnNext(spacing);
        });
    }

    public int ColumnCount { get; init; } = 1;
    public int RowsCount { get; init; } = 1;

    /// <summary>Whether its rows are spread.</summary>
    public bool Horizontal { get; init; }

    /// <summary>Whether its columns are spread.</summary>
    public bool Vertical { get; init; }

    public Observable<Vector2> OnSpacingChange => onSpacingChange;
}

public enum EAspectMode { None, WidthControlsHeight, HeightControlsWidth }

/// <summary>A frame that keeps its aspect ratio: one side comes from its content, and the other from that one. Not in use.</summary>
public sealed class VolumeRatioFitter(Sprite? patch = null) : Panel(patch)
{
    public EAspectMode AspectMode { get; set => Change(ref field, value); }

    /// <summary>How much larger than its content it is.</summary>
    public float SizeCoeff { get; init; } = 1;

    /// <summary>The controlled side, divided by the other.</summary>
    public float AspectRatio { get; set => Change(ref field, value); } = 1;

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        var size = base.Measure(room);
        return AspectMode switch
        {
            EAspectMode.WidthControlsHeight => new Vector2(1 / AspectRatio, 1) * size.X * SizeCoeff,
            EAspectMode.HeightControlsWidth => new Vector2(1, 1 / AspectRatio) * size.Y * SizeCoeff,
            _ => size,
        };
    }
}

/// <summary>Lies where another node lies, wherever that goes, and is as large. Not in use.</summary>
public sealed class RectRepeaterBehaviour : UiNode
{
    IDisposable following = Disposable.Empty;

    public UiNode? TargetRect
    {
        get;
        set
        {
            following.Dispose();
            field = value;
            if (value is null) return;
            following = value.OnRectTransformChangeRectAsObservable().Subscribe(Follow);
            Follow(value.Rect);
        }
    }

    void Follow(Rect target)
    {
        Size = target.size;
        PlaceAt(target.position + target.size * Pivot);
    }

    public override void Dispose()
    {
        following.Dispose();
        base.Dispose();
    }
}
