using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how a house falls that the simulation removes: it sways, collapses in a cloud of dust, and its ruin stays for a while.
/// </summary>
public sealed class FallingHouses(SpriteField sprites, FallingSprites falling, Tweens tweens, BuildingDust dust, RemainsSystem remains,
    Assets assets)
{
    const float ShortestSway = 0.2f, LongestSway = 0.5f, FallTime = 0.4f, SwaysPerSecond = 5, RuinTime = 90;
    const float SinkTime = 0.7f, SinkDelay = 0.25f;

    RandomGenerator random = new(9);

    /// <param name="house">The sprite of the house as it is shown at the moment.</param>
    /// <param name="look">The sprite without snow; the ruin is found by its name.</param>
    public void Add(in FieldSprite house, Sprite look, Uid of)
    {
        var place = house.Position;
        var (isFlipped, shadow) = (house.IsFlipped, house.Shadow);
        if (falling.IsInBlast(place))
        {
            LeaveRuin(look, place, of, isFlipped, shadow);
            return;
        }
        var size = look.Size;
        float sway = random.Between(ShortestSway, LongestSway);
        int side = random.NextFloat() < 0.5f ? -1 : 1;
        dust.Fall(place, (Vector2)size / IGround.ArtPixels, sway, FallTime);
        float turns = sway * SwaysPerSecond * MathF.Tau;
        falling.Add(house, id =>
        {
            var swaying = tweens.Start(sway, t => sprites[id].Lean = (int)MathF.Round((1 + 2 * t) * MathF.Sin(t * turns) * side))
                .SetEase(Ease.Linear);
            var sinking = tweens.Start(FallTime, t =>
            {
                sprites[id].Sunk = (int)(size.y * t);
                sprites[id].Lean = (int)(4 * t) * side;
            }).SetEase(Ease.InQuad);
            return tweens.Sequence(swaying, tweens.Call(() => LeaveRuin(look, place, of, isFlipped, shadow)), sinking);
        });
    }

    /// <summary>The old house sinks into the ground behind the scaffold of a larger one.</summary>
    public void Sink(in FieldSprite house)
    {
        int from = house.Sunk, height = house.Sprite!.Size.y;
        falling.Add(house with { Depth = 1 }, id =>
        {
            // In the far view only the new house is shown
            sprites.SetFar(id, null);
            return tweens.Start(SinkTime, t => sprites[id].Sunk = (int)float.Lerp(from, height, t)).SetEase(Ease.InQuad)
                .SetDelay(SinkDelay);
        });
    }

    // The ruin is placed behind the falling house, so that it appears as the house sinks
    void LeaveRuin(Sprite house, Vector2 place, Uid of, bool isFlipped, Shadow shadow)
    {
        string ruin = house.Name + "/ruin";
        if (assets.World.Has(ruin + "/0")) remains.Leave(ruin, place + new Vector2(0, 0.07f), of, RuinTime, shadow, isFlipped);
    }
}
