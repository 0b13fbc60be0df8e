using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>The ring in the water around one swimmer.</summary>
public sealed class SwimmerRing(SpriteField sprites, UnitSprites looks, WaterMarks water)
{
    const int None = -1;
    const float FrameTime = 0.4f;

    static readonly Vector2 inFront = new(0, 0.07f);

    int id = None;

    public bool IsShown => id != None;

    /// <summary>Shows it, or moves it to where the swimmer is now.</summary>
    /// <param name="place">Where the swimmer is shown.</param>
    /// <param name="standing">The place that says whether there is land beside it.</param>
    public void Show(Sprite[] swimmer, Vector2 place, Vector2 standing)
    {
        if (IsShown) sprites.Move(id, place - inFront);
        else
        {
            id = sprites.Add(place - inFront, shadow: Shadow.None);
            sprites[id].FrameTime = FrameTime;
        }
        sprites[id].Frames = water.WithoutShore(looks.Ripple(swimmer), standing);
    }

    public void Hide()
    {
        if (IsShown) sprites.Remove(id);
        id = None;
    }
}
