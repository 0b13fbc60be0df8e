using Loom.Ui;
using Tilewake.Presentation;

namespace Tilewake.Progression;

/// <summary>The part of the screen in which the bubbles with energy may float.</summary>
public interface IDailyEnergyViewRectTransformHolder
{
    UiNode RectTransform { get; }
}

/// <summary>Calculates the places of the bubbles with energy, in units of the interface (see <see cref="UiRoot"/>).</summary>
public interface IDailyEnergyService
{
    Vector2 GetMarkerScreenPosition(Vector2 worldPosition);

    /// <summary>Whether a bubble at this point is completely visible.</summary>
    bool IsScreenOverlayPoint(Vector2 point);
    Vector2 ClampScreenPoint(Vector2 point);
}

public sealed class DailyEnergyService(ISceneCamera camera, IDailyEnergyViewRectTransformHolder area, UiRoot root) : IDailyEnergyService
{
    // Places the bubble above the unit's head
    const float PointOffset = 1.1f;

    /// <summary>The area of a bubble, relative to the point at the middle of its lower edge.</summary>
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
