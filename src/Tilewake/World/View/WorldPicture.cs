/*
 * Registers a drawing with the frame loop and paints the world anew at each call. Draw paints the
 * ground, and if a tile is large enough on the screen, DrawStanding collects crags and flames from
 * the tiles and sprites from WorldSprites into one list. The list is sorted by foot and drawn,
 * shadows before sprites. The brush frame and the signs come on top at every zoom.
 */
using Loom.Drawing;

namespace Tilewake.World;

/// <summary>Draws the world: the ground, then shadows, then all that stands, from north to south. From far away only the ground is left.</summary>
public sealed class WorldPicture(FrameLoop loop, Assets assets, TileMapView ground, IMap map, SceneCamera camera, WorldSprites sprites, WorldSigns signs, BrushFrame brushFrame,
    ITimeProvider timeProvider)
    : IInitializable, IDisposable
{
    /// <summary>
    /// Art pixels along the side of a tile.
    /// </summary>
    const int Art = 16;

    /// <summary>
    /// Foot is counted in tiles, but Offset in art pixels: it is added after the foot is multiplied
    /// by Art.
    /// </summary>
    readonly record struct Standing(Sprite Sprite, Vector2 Foot, Vector2 Offset, Color Tint, Material? Material, bool IsFlipped, float Scale, bool HasShadow) : IComparable<Standing>
    {
        /// <summary>
        /// The larger y comes first, so things further south are painted over those behind them. In
        /// a row it goes from west to east.
        /// </summary>
        public int CompareTo(Standing other) => Foot.Y != other.Foot.Y ? other.Foot.Y.CompareTo(Foot.Y) : Foot.X.CompareTo(other.Foot.X);
    }

    readonly Sprite[] crags = assets.World.Variants("crag"), snowyCrags = assets.World.Variants("crag-snow"), flames = assets.World.Variants("fire"), shadows = assets.World.Variants("shadow");
    readonly List<Standing> standing = [];
    readonly List<int> found = [];
    /// <summary>
    /// Empty until Initialize, so Dispose works even if that was never called.
    /// </summary>
    IDisposable hook = R3.Disposable.Empty;

    public void Initialize() => hook = loop.AddDrawing(Draw);

    void Draw(ICanvas canvas, float blend)
    {
        // Without a map there is no size from which the ground could be created.
        if (map.RectPoints.IsEmpty()) return;
        camera.Blend(blend, canvas.Size);
        ground.Ground.Draw(canvas, camera.SeenPosition, camera.PixelsPerTile, timeProvider.UnscaledTime);
        // Below 16 pixels a tile, the whole-number zoom in DrawStanding would be 0.
        if (camera.PixelsPerTile >= Art) DrawStanding(canvas);
        brushFrame.Draw(canvas);
        signs.Draw(canvas, camera.WorldToScreenPoint);
    }

    void DrawStanding(ICanvas canvas)
    {
        // Rounded down to a whole number, so art pixels stay equally large: 40 pixels a tile give
        // zoom 2.
        int zoom = (int)(camera.PixelsPerTile / Art);
        standing.Clear();
        // The view in tiles plus a margin. It is widest in the south, because sprites rise from
        // their foot and can reach into the picture from below. A canvas 1280 wide at 32 pixels a
        // tile shows 20 tiles to each side, so 22 are searched.
        var seen = Rect.FromBounds(camera.SeenPosition.X - canvas.Size.x / 2f / camera.PixelsPerTile - 2, camera.SeenPosition.Y - canvas.Size.y / 2f / camera.PixelsPerTile - 4,
            camera.SeenPosition.X + canvas.Size.x / 2f / camera.PixelsPerTile + 2, camera.SeenPosition.Y + canvas.Size.y / 2f / camera.PixelsPerTile + 1);
        AddTiles(seen);
        found.Clear();
        sprites.Find(seen, found);
        foreach (int id in found)
        {
            ref var sprite = ref sprites[id];
            if (sprite.Sprite is { } look && sprite.Scale > 0 && seen.Contains(sprite.Position))
                standing.Add(new(look, sprite.Position, sprite.Offset, sprite.Tint, sprite.Material, sprite.IsFlipped, sprite.Scale, HasShadow: true));
        }
        standing.Sort();

        // On the same whole pixels as the ground
        var center = (camera.SeenPosition + new Vector2(0.5f)) * Art;
        float left = MathF.Floor(center.X * zoom - canvas.Size.x / 2f + 0.5f), bottom = MathF.Floor(center.Y * zoom - canvas.Size.y / 2f + 0.5f);
        // Rounds to art pixels before zooming, so things move in steps of zoom screen pixels. The
        // foot is 4 art pixels below the middle of the tile: for y 10 without offset, 168 - 4 =
        // 164, or 328 at zoom 2, less bottom.
        Vector2 place(in Standing thing) =>
            new(MathF.Round((thing.Foot.X + 0.5f) * Art + thing.Offset.X) * zoom - left, MathF.Round((thing.Foot.Y + 0.5f) * Art - 4 + thing.Offset.Y) * zoom - bottom);

        // All shadows go first, so none falls over a sprite.
        foreach (var thing in standing)
        {
            if (!thing.HasShadow) continue;
            // Wider sprites get a later shadow: width 16 at scale 1 gives 6 - 3 = 3, width 8 gives
            // 0. The clamp keeps the index within the array.
            var shadow = shadows[Math.Clamp((int)(thing.Sprite.Size.x * 0.42f * thing.Scale) - 3, 0, shadows.Length - 1)];
            DrawAt(canvas, shadow, place(thing) + new Vector2(zoom, -zoom * (shadow.Size.y / 2)), zoom, Color.white);
        }
        foreach (var thing in standing) DrawAt(canvas, thing.Sprite, place(thing), zoom * thing.Scale, thing.Tint, thing.IsFlipped, thing.Material);
    }

    /// <summary>
    /// Puts the sprite's pivot on the foot, so scaling leaves the foot in place: pivot 8 at zoom 2
    /// starts 16 pixels to the left.
    /// </summary>
    static void DrawAt(ICanvas canvas, Sprite sprite, Vector2 foot, float zoom, Color tint, bool isFlipped = false, Material? material = null) =>
        canvas.Draw(sprite, new(foot.X - sprite.Pivot.X * zoom, foot.Y - sprite.Pivot.Y * zoom, sprite.Size.x * zoom, sprite.Size.y * zoom), tint, isFlipped, material);

    // Crags and flames belong to no entity: they follow from the tiles
    void AddTiles(Rect seen)
    {
        // Casting cuts off fractions, so one more column and row are taken, and the intersection
        // keeps to tiles of the map.
        var area = RectPoints.IntersectUnsafe(map.RectPoints, new((int)seen.x, (int)seen.y, (int)seen.width + 1, (int)seen.height + 1));
        int frame = (int)(timeProvider.Time / 0.12f);
        for (int i = 0; i < area.Points; i++)
        {
            var tile = area[i];
            uint chance = Chance(tile);
            // Chance shifts both the frame and the place, so neighbouring fires don't flicker in
            // step. With chance 100 the flame is moved by about -0.39 and 0.17 tiles.
            if (map.Fires.Has(tile) && map.Fires.Get(tile) > 0)
                standing.Add(new(flames[(frame + chance) % flames.Length], (Vector2)tile + new Vector2(chance % 9 / 9f - 0.5f, chance / 9 % 7 / 7f - 0.4f), default, Color.white, null, false, 1, false));
            var type = map.TileTypes.Get(tile);
            if (type is ETileType.Rock or ETileType.SnowRock && IsCrag(tile, chance))
                standing.Add(new((type == ETileType.Rock ? crags : snowyCrags)[chance / 64 % crags.Length], tile, default, Color.white, null, false, 1, true));
        }
    }

    static uint Chance(Vector2Short tile)
    {
        // Computed from the position alone, so crags and flames needn't be stored. Tile (3, 2) has
        // index 131075; x must stay below 65536 for indices to differ.
        var generator = RandomGenerator.FromIndex(7, (uint)(tile.x + tile.y * 65536));
        return generator.Next(1 << 20);
    }

    // In the middle of rock, and never two side by side
    bool IsCrag(Vector2Short tile, uint chance)
    {
        for (int y = -1; y <= 1; y++)
            for (int x = -1; x <= 1; x++)
            {
                if (x == 0 && y == 0) continue;
                var next = tile + new Vector2Short(x, y);
                // All eight neighbours must be rock within the map, so tiles at its edge get no
                // crag. Only those to the left and right compete by chance: of 300, 700, 500 in a
                // row, only 700 can carry one.
                if (!map.RectPoints.Contains(next) || map.TileTypes.Get(next) is not (ETileType.Rock or ETileType.SnowRock) || y == 0 && Chance(next) > chance) return false;
            }
        return true;
    }

    public void Dispose() => hook.Dispose();
}
