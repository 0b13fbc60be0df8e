using Loom.Ui;
using Tilewake.Presentation;

namespace Tilewake.Progression;

/// <summary>The part of the display in which bubbles may float.</summary>
public interface IDailyEnergyViewRectTransformHolder
{
    UiNode RectTransform { get; }
}

/// <summary>Where bubbles belong. Points are units of the display.</summary>
public interface IDailyEnergyService
{
    Vector2 GetMarkerScreenPosition(Vector2 worldPosition);

    /// <summary>Whether a bubble that stands there shows as a whole.</summary>
    bool IsScreenOverlayPoint(Vector2 point);
    Vector2 ClampScreenPoint(Vector2 point);
}

public sealed class DailyEnergyService(ISceneCamera camera, IDailyEnergyViewRectTransformHolder area, UiRoot root) : IDailyEnergyService
{
    // Over the head
    const float PointOffset = 1.1f;

    /// <summary>What a bubble covers, counted from the point on which it stands.</summary>
    public static readonly Rect MarkerRect = new(-65, 0, 130, 130);

    Rect Allowed
    {
        get
        {
            var all = area.RectTransform.Rect;
            return Rect.FromBounds(all.x - MarkerRect.x, all.y - MarkerRect.y, all.xMax - MarkerRect.xMax, all.yMax - MarkerRect.yMax);
        }
    }

    public Vector2 GetMarkerScreenPosition(Vector2 worldPosition) =>
        root.ToUnits(camera.WorldToScreenPoint(worldPosition + new Vector2(0, PointOffset)));
    public bool IsScreenOverlayPoint(Vector2 point) => Allowed.Contains(point);
    public Vector2 ClampScreenPoint(Vector2 point) =>
        Vector2.Clamp(point, Allowed.position, Allowed.position + Vector2.Max(Allowed.size, Vector2.Zero));
}
