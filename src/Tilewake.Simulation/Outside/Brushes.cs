using R3;

namespace Tilewake.Outside;

public sealed record BrushVo(string Name, IReadOnlyList<Brush> Sizes);

public interface IBrushDatabase
{
    IReadOnlyList<BrushVo> Brushes { get; }
    Brush GetBrush(string name, int size);
}

public interface IBrushService
{
    /// <summary>True while dragging on the map paints instead of moving the map.</summary>
    bool IsDrawModeActive { get; set; }

    Observable<bool> OnDrawModeChange { get; }

    /// <summary>Where a brush lies round the touched tile: odd sizes centred, even ones a tile further down and left.</summary>
    RectPoints GetBrushRect(Brush brush) => new(-(brush.Width / 2), -(brush.Height / 2), brush.Width, brush.Height);

    /// <summary>The same rectangle on the map; it may reach beyond the edges.</summary>
    RectPoints GetBrushWorldRect(Vector2Short position, Brush brush) => RectPoints.Moved(GetBrushRect(brush), position);
}
