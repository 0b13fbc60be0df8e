using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>The flash of a lightning that lights up the whole land for a moment.</summary>
public sealed class SkyFlash(ITimeProvider timeProvider, FlashLimit limit)
{
    const float Seconds = 0.3f, Strength = 0.35f;

    float began = float.MinValue;

    public void Light()
    {
        if (limit.Allows(default, float.MaxValue)) began = timeProvider.UnscaledTime;
    }

    public void Draw(ICanvas canvas)
    {
        float left = 1 - (timeProvider.UnscaledTime - began) / Seconds;
        if (left is > 0 and <= 1) canvas.Fill(new(0, 0, canvas.Size.x, canvas.Size.y), Color.white.WithAlpha(left * Strength));
    }
}
