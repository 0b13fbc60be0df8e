using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>What is left on the ground for a while after something died or fell: stumps, charred trunks, bones.</summary>
public sealed class RemainsSystem(ITimeProvider timeProvider, IMap map, ITerrainDatabase terrain, SpriteField sprites,
    Assets assets)
    : IntervalExecuteSystem(timeProvider, 1), IResetable
{
    const int Most = 400;

    readonly record struct Rest(string Look, int Sprite, Uid Of, Vector2Short Tile, ETileType Ground, float Until);

    readonly List<Rest> left = [];

    /// <param name="of">The thing that has left the remains; it may still stand on the tile for a moment.</param>
    /// <param name="isFlipped">Whether the remains are mirrored; by default half of them are.</param>
    public void Leave(string look, Vector2 position, Uid of, float seconds, Shadow shadow = Shadow.Round, bool? isFlipped = null)
    {
        var tile = position.RoundVector2Short();
        if (left.Count == Most || !map.RectPoints.Contains(tile)) return;
        var variants = assets.World.Variants(look);
        var variant = variants[(int)of % variants.Length];
        int sprite = sprites.Add(position, variant, shadow, sizes: assets.Sizes(variant));
        sprites[sprite].IsFlipped = isFlipped ?? of.IsMirrored();
        left.Add(new(look, sprite, of, tile, map.TileTypes.Get(tile), timeProvider.Time + seconds));
    }

    /// <summary>The remains of this look that lie less than so many tiles away.</summary>
    public IEnumerable<FieldSprite> Near(string look, Vector2 place, float reach) =>
        from rest in left
        where rest.Look == look && Vector2.Distance(sprites[rest.Sprite].Position, place) < reach
        select sprites[rest.Sprite];

    /// <summary>Removes remains when their time is over, the ground has changed, or something else stands there.</summary>
    protected override void UpdateInterval()
    {
        for (int i = left.Count - 1; i >= 0; i--)
        {
            var rest = left[i];
            var stands = map.PlacedOnTile.Get(rest.Tile);
            if (timeProvider.Time < rest.Until && LiesOn(map.TileTypes.Get(rest.Tile), rest.Ground)
                && (stands == rest.Of || stands == Uid.Empty)) continue;
            sprites.Remove(rest.Sprite);
            left.RemoveAt(i);
        }
    }

    // Remains stay when grass or snow comes or goes below them
    bool LiesOn(ETileType now, ETileType before) => SoilOf(now) == SoilOf(before);

    ETileType SoilOf(ETileType ground)
    {
        var row = terrain.GetRow(ground);
        bool isCovered = row.Sets.Contains(ETileSet.Grass) || row.Sets.Contains(ETileSet.Snow);
        return isCovered ? row.On ?? ground : ground;
    }

    public void Reset()
    {
        foreach (var rest in left) sprites.Remove(rest.Sprite);
        left.Clear();
    }
}
