using Loom.Drawing;
using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>
/// The light of a lightning or a large explosion on the whole land. <see cref="FlashLimit"/> keeps a pause for each place, but this light
/// reaches every place, so it has a pause of its own.
/// </summary>
public sealed class SkyFlash(ITimeProvider timeProvider)
{
    const float Seconds = 0.3f, Strength = 0.35f, Pause = 1.4f;

    float began = float.MinValue;

    public void Light()
    {
        if (timeProvider.UnscaledTime - began >= Pause) began = timeProvider.UnscaledTime;
    }

    public void Draw(ICanvas canvas)
    {
        float left = 1 - (timeProvider.UnscaledTime - began) / Seconds;
        if (left is > 0 and <= 1) canvas.Fill(new(0, 0, canvas.Size.x, canvas.Size.y), Color.white.WithAlpha(left * Strength));
    }
}
