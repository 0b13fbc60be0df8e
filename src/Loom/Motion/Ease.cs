namespace Loom.Motion;

/// <summary>How a movement speeds up and slows down: "In" begins gently, "Out" ends gently, "Back" goes a little beyond.</summary>
public enum Ease { Linear, InQuad, OutQuad, InOutQuad, OutCubic, InBack, OutBack }

public static class Easing
{
    /// <summary>Where a movement is at a time; both run from 0 to 1.</summary>
    public static float Apply(this Ease ease, float t) => ease switch
    {
        Ease.InQuad => t * t,
        Ease.OutQuad => 1 - (1 - t) * (1 - t),
        Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Ease.OutCubic => 1 - (1 - t) * (1 - t) * (1 - t),
        Ease.InBack => t * t * (2.70158f * t - 1.70158f),
        Ease.OutBack => 1 - Ease.InBack.Apply(1 - t),
        _ => t,
    };
}
