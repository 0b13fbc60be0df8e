using Loom.Drawing;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Rings and drops on the surface of the water.</summary>
public sealed class WaterMarks(WorldParticles particles, IMapEntityHolder tiles, ITileLayersService layers,
    IBuildingTileService buildings)
{
    const int Drops = 12;

    // In tiles: how near to the land in the south the feet of a unit must be to count as on land. With a larger number, a unit in the
    // middle of the last tile of water would already be shown on land
    const float Shore = 0.24f;

    readonly Sprite[][] drops = particles.Sprites("spray").Singles();
    readonly Dictionary<(Sprite[] Ring, int From, int To, int Low), Sprite[]> parts = [];

    /// <summary>Throws up drops where something falls into the water.</summary>
    public void Splash(Vector2 place)
    {
        for (int i = 0; i < Drops; i++)
        {
            float side = (i + 0.5f) / Drops * 2 - 1, up = 2 + i * 5 % Drops * 0.2f;
            particles.Throw(drops[i % drops.Length], place + new Vector2(side * 0.5f, 0), new(side * 2, up));
        }
    }

    /// <summary>Whether a unit that is shown at this place has its feet in the water.</summary>
    public bool IsUnder(Vector2 place)
    {
        var tile = Vector2.Round(place - new Vector2(0, SpriteField.FootDrop + Shore));
        return tiles.GetEntityOrEmpty(new((int)tile.X, (int)tile.Y)) is { IsEmpty: false } ground && layers.IsWaterLayer(ground.tileType)
            && !IsPier(ground);
    }

    bool IsPier(MapEntity tile) => buildings.GetBuildingLayerMask(tile.tilePosition) != 0;

    /// <summary>The part of a ring around a unit that doesn't lie on land.</summary>
    public Sprite[] WithoutShore(Sprite[] ring, Vector2 place)
    {
        if (!IsUnder(place)) return [];
        const int tile = (int)IGround.ArtPixels;
        var size = ring[0].Size;
        int middle = (int)ring[0].Pivot.X;
        // Where the tile begins, as a column of the ring
        int west = middle - (int)((place.X + 0.5f - MathF.Round(place.X)) * tile);
        bool isWater(int column) => IsUnder(place + new Vector2((float)(column - middle) / tile, 0));
        int from = isWater(0) ? 0 : Math.Max(0, west);
        int to = isWater(size.x) ? size.x : Math.Min(size.x, west + tile);
        // With land to the south only the upper half of the ring is drawn, which marks the waterline on the body
        int low = IsUnder(place - new Vector2(0, 0.4f)) ? 0 : size.y / 2;
        if (low == 0 && to - from == size.x) return ring;
        return parts.TryGetValue((ring, from, to, low), out var part) ? part : parts[(ring, from, to, low)] = Cut(ring, from, to, low);
    }

    static Sprite[] Cut(Sprite[] ring, int from, int to, int low) =>
        [.. ring.Select(whole => whole.Columns(from, to - from).Rows(low, whole.Size.y - low))];
}
