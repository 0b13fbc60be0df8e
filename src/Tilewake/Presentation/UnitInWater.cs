using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>Shows that a unit is in the water: its lower part is hidden, and a ring on the surface goes with it.</summary>
sealed class UnitInWater(SpriteField sprites, UnitSprites looks, WaterMarks water)
{
    const int None = -1;
    const float FrameTime = 0.4f;

    // In art pixels: how much of a swimmer is under water, and how much is seen even of a small one
    const int Depth = 4, LeastSeen = 3;

    // The ring lies a little further south than the unit, so that it is drawn in front of it
    static readonly Vector2 inFront = new(0, 0.07f);

    int ring = None;

    /// <summary>
    /// Whether the unit is shown in the water. At the shore or at its work it may be shown on land, though it swims in the simulation.
    /// </summary>
    public bool IsShown => ring != None;

    /// <summary>Moves the ring to where the unit is shown now, and removes it where that is on land.</summary>
    /// <param name="place">Where the unit is shown.</param>
    /// <param name="standing">The place that decides whether a living unit is shown in the water or on land.</param>
    /// <param name="swims">Whether a living unit swims. One that doesn't has no ring, even if it is shown beyond the shore.</param>
    /// <returns>Whether the unit has gone into the water or come out of it.</returns>
    public bool Update(GameEntity unit, string animation, Vector2 place, Vector2 standing, bool swims)
    {
        bool wasShown = IsShown;
        if (unit.isDead ? unit.isSwimming : swims && water.IsUnder(standing)) Show(looks.Get(unit, animation), place, standing);
        else Hide();
        return IsShown != wasShown;
    }

    void Show(Sprite[] unit, Vector2 place, Vector2 standing)
    {
        if (IsShown) sprites.Move(ring, place - inFront);
        else
        {
            ring = sprites.Add(place - inFront, shadow: Shadow.None);
            sprites[ring].FrameTime = FrameTime;
        }
        sprites[ring].Frames = water.WithoutShore(looks.Ripple(unit), standing);
    }

    public void Hide()
    {
        if (IsShown) sprites.Remove(ring);
        ring = None;
    }

    /// <summary>Hides the part of a swimmer that is under water. A dead unit floats, so all of its picture is seen.</summary>
    /// <param name="look">The first picture of its animation.</param>
    public void Sink(ref FieldSprite body, Sprite look, bool isDead)
    {
        body.IsSwimming = IsShown && !isDead;
        body.Sunk = body.IsSwimming ? Math.Min(Depth, look.Size.y - LeastSeen) : 0;
    }
}
