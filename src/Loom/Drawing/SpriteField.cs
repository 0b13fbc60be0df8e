using Loom.Frames;

namespace Loom.Drawing;

public enum Shadow : byte
{
    None,
    /// <summary>A flat ellipse at the foot, for people, beasts and trees.</summary>
    Round,
    /// <summary>Seen as a narrow rim below what lies on the ground, as wide as its picture.</summary>
    Lying,
    /// <summary>A strip to the south, for houses.</summary>
    Strip,
}

/// <summary>How one thing in the world looks at the moment.</summary>
public struct FieldSprite
{
    public Sprite? Sprite;

    /// <summary>Shown one after the other in place of <see cref="Sprite"/>, since the game time at which they began.</summary>
    public Sprite[]? Frames;
    public float FrameTime, Started;
    public Color Tint;
    public Material? Material;

    /// <summary>Art pixels that it is drawn away from its place, for shaking and hopping; its shadow stays.</summary>
    public Vector2 Offset;

    /// <summary>Art pixels that its top stands to the east of its foot.</summary>
    public int Lean;

    /// <summary>Art pixels of it that are under water or in the ground, and not seen.</summary>
    public int Sunk;

    /// <summary>
    /// Whether <see cref="Sunk"/> also counts in the far view. Houses don't rise and sink there: they appear and vanish at once.
    /// </summary>
    public bool IsSwimming;

    /// <summary>
    /// Usually all that stands farther south is drawn in front of a sprite. With a Depth, so is what stands up to so many art pixels north
    /// of its foot, such as people in a field of wheat.
    /// </summary>
    public int Depth;
    public float Scale;
    public bool IsFlipped;
    public Shadow Shadow;

    /// <summary>Higher layers lie over lower ones; within a layer, things farther south are in front.</summary>
    public byte Layer;

    /// <summary>Where its foot stands, in tiles.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The stamp that stands for it in the far view; without one it is not seen there.</summary>
    public Sprite? Far { get; internal init; }

    /// <summary>
    /// Shown in place of the stamp while the far view is still large (levels of detail): a picture for each of the first
    /// <see cref="FarSizes"/>.
    /// </summary>
    public Sprite[]? Sizes { get; internal init; }

    internal Vector2 Before;
    internal long MovedIn;
    internal int Next, Previous, Bucket;

    /// <summary>The picture that it shows at this time.</summary>
    public readonly Sprite? Look(double time) =>
        Frames is { Length: > 0 } frames ? frames[(int)(Math.Max(0, time - Started) / Math.Max(FrameTime, 0.01f)) % frames.Length] : Sprite;
}

/// <summary>
/// All that stands in a world of tiles, in one array and a grid of buckets (a spatial hash), so that only what the picture shows costs
/// anything (culling). It lies on the same whole art pixels as the ground.
/// </summary>
/// <param name="shadows">Round shadows, the smallest first.</param>
public sealed class SpriteField(Clock clock, Sprite[] shadows)
{
    /// <summary>How far south of the middle of its tile a thing stands, in tiles.</summary>
    public const float FootDrop = 0.25f;

    const int StripLength = 4, LyingRim = 2;
    const int Reach = 8;                    // tiles; no sprite is seen farther away from its foot
    const int BucketTiles = 16, Side = 64;  // the grid wraps round: what stands 1,024 tiles apart shares a bucket
    const int None = -1;

    /// <summary>How one picture sees the world: where its lower left corner is, and how large a tile and an art pixel are.</summary>
    readonly record struct View(Vector2 Corner, float TileArt, int Zoom, float Blend)
    {
        public bool IsFar => TileArt < IGround.ArtPixels;
        public int Size { get; } = FarSizes.At(TileArt);
    }

    // The first sprite of each bucket, whose Next leads to the others. The first half has the sprites that the far view shows, the second
    // half the others
    readonly int[] first = [.. Enumerable.Repeat(None, 2 * Side * Side)];
    readonly Stack<int> free = new();
    readonly List<int> passing = [];
    FieldSprite[] sprites = new FieldSprite[256];
    ulong[] seen = new ulong[256];          // sort keys of what the picture shows: layer, foot line, place in the array
    int count;

    public int Count => count - free.Count;

    public ref FieldSprite this[int id] => ref sprites[id];

    public int Add(Vector2 position, Sprite? sprite = null, Shadow shadow = Shadow.Round, Sprite? far = null, Sprite[]? sizes = null) =>
        Add(new()
        {
            Sprite = sprite, Position = position, Shadow = shadow, Far = far, Sizes = sizes, Tint = Color.white, Scale = 1, MovedIn = None,
        });

    /// <summary>Adds a sprite that looks exactly like another one.</summary>
    public int Copy(in FieldSprite sprite, Vector2 position) => Add(sprite with { Position = position, MovedIn = None });

    int Add(in FieldSprite sprite)
    {
        if (!free.TryPop(out int id))
        {
            if (count == sprites.Length) Array.Resize(ref sprites, count * 2);
            id = count++;
        }
        sprites[id] = sprite;
        Enter(id, BucketOf(sprites[id]));
        return id;
    }

    /// <summary>Shows something in the next picture only.</summary>
    /// <param name="offset">Art pixels that it is drawn away from its place.</param>
    /// <param name="depth">Art pixels north of its foot up to which others stand in front of it.</param>
    public void AddOnce(Vector2 position, Sprite? sprite, Vector2 offset = default, Shadow shadow = Shadow.None, Sprite? far = null,
        int depth = 0)
    {
        int id = Add(position, sprite, shadow, far);
        sprites[id].Offset = offset;
        sprites[id].Depth = depth;
        passing.Add(id);
    }

    /// <summary>
    /// Pictures between two frames show it on its way (interpolation), unless it goes a whole tile: nothing walks that far in one frame.
    /// </summary>
    public void Move(int id, Vector2 position)
    {
        ref var sprite = ref sprites[id];
        if (sprite.MovedIn != clock.Frame)
        {
            sprite.Before = sprite.Position;
            sprite.MovedIn = clock.Frame;
        }
        if (Vector2.DistanceSquared(sprite.Before, position) >= 1) sprite.Before = position;
        sprite.Position = position;
        int bucket = BucketOf(sprite);
        if (bucket == sprite.Bucket) return;
        Leave(id);
        Enter(id, bucket);
    }

    /// <summary>Changes the pictures that a sprite has in the far view.</summary>
    public void SetFar(int id, Sprite? far, Sprite[]? sizes = null)
    {
        Leave(id);
        sprites[id] = sprites[id] with { Far = far, Sizes = sizes };
        Enter(id, BucketOf(sprites[id]));
    }

    public void Remove(int id)
    {
        Leave(id);
        sprites[id] = default;
        free.Push(id);
    }

    static int BucketOf(in FieldSprite sprite)
    {
        var bucket = sprite.Position / BucketTiles;
        return Bucket((int)MathF.Floor(bucket.X), (int)MathF.Floor(bucket.Y), sprite.Far is not null || sprite.Sizes is not null);
    }

    static int Bucket(int x, int y, bool hasFar) => (x & Side - 1) + (y & Side - 1) * Side + (hasFar ? 0 : Side * Side);

    void Enter(int id, int bucket)
    {
        int next = first[bucket];
        if (next != None) sprites[next].Previous = id;
        sprites[id].Next = next;
        sprites[id].Previous = None;
        sprites[id].Bucket = bucket;
        first[bucket] = id;
    }

    void Leave(int id)
    {
        int next = sprites[id].Next;
        int previous = sprites[id].Previous;
        if (next != None) sprites[next].Previous = previous;
        if (previous != None) sprites[previous].Next = next;
        else first[sprites[id].Bucket] = next;
    }

    /// <param name="center">The world point in the middle of the canvas, the same as for <see cref="IGround.Draw"/>.</param>
    /// <param name="pixelsPerTile">
    /// The same as for <see cref="IGround.Draw"/>. Below <see cref="IGround.ArtPixels"/> sprites have their pictures of the far view.
    /// </param>
    /// <param name="blend">How far the picture is between the last two frames.</param>
    public void Draw(ICanvas canvas, Vector2 center, float pixelsPerTile, float blend)
    {
        int zoom = ZoomOf(pixelsPerTile);
        // Rounded as the ground is, whose rows count from the north. Otherwise sprites would stand a pixel beside their place
        double x = (center.X + 0.5) * pixelsPerTile - canvas.Size.x / 2.0, y = (center.Y + 0.5) * pixelsPerTile - canvas.Size.y / 2.0;
        var view = new View(new((float)Math.Floor(x + 0.5), (float)Math.Ceiling(y - 0.5)), pixelsPerTile / zoom, zoom, blend);
        int visible = Find(canvas.Size, center, view);
        var order = seen.AsSpan(0, visible);
        order.Sort();

        canvas.BeginShadows();
        foreach (ulong key in order) DrawShadow(canvas, sprites[(int)key], view);
        canvas.EndShadows();
        foreach (ulong key in order)
        {
            ref var sprite = ref sprites[(int)key];
            var look = Look(sprite, view)!;
            int steps = view.IsFar ? 0 : Math.Min(Math.Abs(sprite.Lean), look.Size.y - 1);
            for (int i = 0; i <= steps; i++)
            {
                // Sprites are never rotated: a leaning one is sheared, that is, drawn in shifted rows
                int from = look.Size.y * i / (steps + 1), to = look.Size.y * (i + 1) / (steps + 1);
                var part = steps == 0 ? look : look.Rows(from, to - from);
                var place = Place(sprite, part, view);
                canvas.Draw(part, place with { x = place.x + i * Math.Sign(sprite.Lean) * view.Zoom }, sprite.Tint, sprite.IsFlipped,
                    sprite.Material);
            }
        }

        foreach (int id in passing) Remove(id);
        passing.Clear();
    }

    /// <summary>Picking: the number of the sprite whose pixel is seen at a world point, or -1 if none covers it.</summary>
    /// <param name="pixelsPerTile">The same as for <see cref="Draw"/>.</param>
    public int At(Vector2 point, float pixelsPerTile)
    {
        // Looks through a canvas of one art pixel, which lies on the point
        float tileArt = pixelsPerTile / ZoomOf(pixelsPerTile);
        var corner = (point + new Vector2(0.5f)) * tileArt;
        var view = new View(new(MathF.Floor(corner.X), MathF.Floor(corner.Y)), tileArt, 1, 1);
        int visible = Find(new(1, 1), point, view);
        var order = seen.AsSpan(0, visible);
        order.Sort();
        for (int i = visible - 1; i >= 0; i--)
            if (Covers(sprites[(int)order[i]], view)) return (int)order[i];
        return None;
    }

    bool Covers(in FieldSprite sprite, in View view)
    {
        var look = Look(sprite, view)!;
        var place = Place(sprite, look, view);
        var pixel = (new Vector2(0.5f) - place.position) / place.size * (Vector2)look.Size;
        return look.Covers((int)MathF.Floor(sprite.IsFlipped ? look.Size.x - pixel.X : pixel.X), (int)MathF.Floor(pixel.Y));
    }

    static int ZoomOf(float pixelsPerTile) => Math.Max(1, (int)(pixelsPerTile / IGround.ArtPixels));

    // Fills "seen" with the sort keys of the visible sprites, and returns how many there are
    int Find(Vector2Int screen, Vector2 center, in View view)
    {
        // Sprites a little outside the canvas count, too, since their shadows reach into it
        int rim = 2 * StripLength * view.Zoom;
        var canvas = new Rect(-rim, -rim, screen.x + 2 * rim, screen.y + 2 * rim);
        var reach = (Vector2)screen / (2 * view.TileArt * view.Zoom) + new Vector2(Reach);
        int fromX = (int)MathF.Floor((center.X - reach.X) / BucketTiles), fromY = (int)MathF.Floor((center.Y - reach.Y) / BucketTiles);
        int toX = Math.Min((int)MathF.Floor((center.X + reach.X) / BucketTiles), fromX + Side - 1);
        int toY = Math.Min((int)MathF.Floor((center.Y + reach.Y) / BucketTiles), fromY + Side - 1);
        int visible = 0;
        for (int y = fromY; y <= toY; y++)
            for (int x = fromX; x <= toX; x++)
            {
                Collect(first[Bucket(x, y, hasFar: true)], canvas, view, ref visible);
                if (!view.IsFar) Collect(first[Bucket(x, y, hasFar: false)], canvas, view, ref visible);
            }
        return visible;
    }

    void Collect(int id, in Rect canvas, in View view, ref int visible)
    {
        for (; id != None; id = sprites[id].Next)
        {
            ref var sprite = ref sprites[id];
            if (sprite.Scale <= 0 || Look(sprite, view) is not { } look || !Place(sprite, look, view).Overlaps(canvas)) continue;
            if (visible == seen.Length) Array.Resize(ref seen, visible * 2);
            uint south = (uint)((1 << 23) - Foot(sprite, view).Y - DepthOf(sprite, look, view));
            seen[visible++] = (ulong)sprite.Layer << 56 | (ulong)south << 32 | (uint)id;
        }
    }

    // In the far view people in a field stand in front of all its wheat: they are so small that the ears would hide them
    static int DepthOf(in FieldSprite sprite, Sprite look, in View view) =>
        !view.IsFar || sprite.Depth == 0 ? sprite.Depth : HasSize(sprite, view) ? look.Size.y - (int)look.Pivot.Y : 0;

    // Whether the sprite has a picture of this size. Otherwise the far view shows its stamp
    static bool HasSize(in FieldSprite sprite, in View view) => view.Size < sprite.Sizes?.Length;

    Sprite? Look(in FieldSprite sprite, in View view)
    {
        var look = !view.IsFar ? sprite.Look(clock.Time) : HasSize(sprite, view) ? sprite.Sizes![view.Size] : sprite.Far;
        int sunk = SunkRows(sprite, view);
        if (look is null || sunk <= 0) return look;
        return sunk < look.Size.y ? look.Rows(sunk, look.Size.y - sunk) : null;
    }

    static int SunkRows(in FieldSprite sprite, in View view) => !view.IsFar ? sprite.Sunk
        : sprite.IsSwimming && HasSize(sprite, view) ? (int)MathF.Round(sprite.Sunk * view.TileArt / IGround.ArtPixels) : 0;

    // The art pixel on which the sprite stands
    Vector2 Foot(in FieldSprite sprite, in View view)
    {
        var place = sprite.MovedIn == clock.Frame ? Vector2.Lerp(sprite.Before, sprite.Position, view.Blend) : sprite.Position;
        return Round((place + new Vector2(0.5f, 0.5f - FootDrop)) * view.TileArt);
    }

    static Vector2 Round(Vector2 v) => new(MathF.Floor(v.X + 0.5f), MathF.Floor(v.Y + 0.5f));

    Rect Place(in FieldSprite sprite, Sprite look, in View view)
    {
        var offset = Round(sprite.Offset * view.TileArt / IGround.ArtPixels);
        offset.Y -= SunkRows(sprite, view);
        var foot = (Foot(sprite, view) + offset) * view.Zoom - view.Corner;
        float scale = view.Zoom * sprite.Scale, pivot = sprite.IsFlipped ? look.Size.x - 1 - look.Pivot.X : look.Pivot.X;
        return new(foot.X - pivot * scale, foot.Y - look.Pivot.Y * scale, look.Size.x * scale, look.Size.y * scale);
    }

    void DrawShadow(ICanvas canvas, in FieldSprite sprite, in View view)
    {
        if (sprite.Shadow == Shadow.None || view.IsFar) return;
        int zoom = view.Zoom;
        // While a plant sways in Frames, its shadow keeps the width of the resting Sprite
        var look = sprite.Sprite ?? sprite.Look(clock.Time)!;
        float width = look.Size.x * sprite.Scale;
        // One art pixel to the east, away from the light
        var foot = (Foot(sprite, view) + Vector2.UnitX) * zoom - view.Corner;
        if (sprite.Shadow == Shadow.Strip)
        {
            // The strip is the middle pixel of a round shadow, stretched
            var area = shadows[0].Area;
            var middle = new Rect(area.x + area.width / 2, area.y + area.height / 2, 1, 1);
            var strip = new Rect(foot.X - width / 2 * zoom, foot.Y - StripLength * zoom, width * zoom, StripLength * zoom);
            canvas.Draw(shadows[0].Texture, middle, strip, Color.white);
            return;
        }
        int size = 0;
        while (size < shadows.Length - 1 && shadows[size].Size.x < width * 0.84f) size++;
        var shadow = shadows[size];
        var place = foot - new Vector2(shadow.Pivot.X, shadow.Size.y / 2) * zoom;
        if (sprite.Shadow == Shadow.Lying)
        {
            float middle = look.Size.x / 2 - look.Pivot.X;
            place += new Vector2(sprite.IsFlipped ? -middle : middle, shadow.Size.y / 2 - LyingRim - look.Pivot.Y) * zoom;
        }
        canvas.Draw(shadow, new(place.X, place.Y, shadow.Size.x * zoom, shadow.Size.y * zoom), Color.white);
    }
}
