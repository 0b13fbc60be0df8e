using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Lightning lights the whole land, and the night comes back at once.</summary>
public sealed class SkyFlash(ITimeProvider timeProvider)
{
    const float Seconds = 0.3f, Strength = 0.35f;

    float began = float.MinValue;

    /// <summary>Strokes that follow close upon each other are one light: nothing flickers.</summary>
    public void Light()
    {
        if (timeProvider.UnscaledTime - began > 2 * Seconds) began = timeProvider.UnscaledTime;
    }

    public void Draw(ICanvas canvas)
    {
        float left = 1 - (timeProvider.UnscaledTime - began) / Seconds;
        if (left is > 0 and <= 1) canvas.Fill(new(0, 0, canvas.Size.x, canvas.Size.y), Color.white.WithAlpha(left * Strength));
    }
}
