/*
 * Turns each drawing call into a target rectangle and a function from a point to a colour, which
 * Paint calls for the middle of each pixel inside both target and clip. Lay blends the result into
 * the picture or, between BeginShadows and EndShadows, gathers it in a second buffer that
 * EndShadows lays over the picture. Both buffers start with the lowest row.
 */
namespace Loom.Drawing;

/// <summary>A software renderer, which draws into memory pixel by pixel: what a game looks like where there is no graphics card.</summary>
public sealed class PixelCanvas(int width, int height) : ICanvas
{
    readonly Color[] picture = new Color[width * height], shadows = new Color[width * height];
    readonly Stack<Rect> clips = new();
    bool isShadow;

    public Vector2Int Size => new(width, height);

    public Color this[int x, int y] => picture[x + y * width];

    public void Draw(Sprite sprite, Rect target, Color tint, bool flipped = false, Material? material = null) =>
        Draw(sprite.Texture, sprite.Area, target, tint * (material?.Tint ?? Color.white), flipped, material?.Flash ?? Color.clear,
            material?.Cloth ?? Color.clear);

    public void Draw(Texture texture, Rect source, Rect target, Color tint) =>
        Draw(texture, source, target, tint, isFlipped: false, Color.clear, Color.clear);

    void Draw(Texture texture, Rect source, Rect target, Color tint, bool isFlipped, Color cover, Color cloth) => Paint(target, place =>
    {
        var at = (place - target.position) / target.size;
        // Texture rows count from the top, so y is taken from yMax: with source rows 0 to 3 and a
        // target 4 pixels high, the lowest middle has at.Y 0.125, and 4 - 0.5 gives row 3.
        int x = (int)(source.x + (isFlipped ? 1 - at.X : at.X) * source.width), y = (int)(source.yMax - at.Y * source.height);
        int i = (x + y * texture.Width) * 4;
        var texel = Color.FromBytes(texture.Pixels[i], texture.Pixels[i + 1], texture.Pixels[i + 2], texture.Pixels[i + 3]);
        if (cloth.a > 0 && texel == Material.ClothLight) texel = cloth;
        if (cloth.a > 0 && texel == Material.ClothShade) texel = Material.Shade(cloth);
        texel *= tint;
        // The flash takes on the texel's alpha, so transparent parts of a sprite stay transparent.
        return Color.Lerp(texel, cover.WithAlpha(texel.a), cover.a);
    });

    public void Fill(Rect target, Color color) => Paint(target, _ => color);

    public void Line(Vector2 start, Vector2 end, float width, Color color)
    {
        var margin = new Vector2(width / 2);
        var low = Vector2.Min(start, end) - margin;
        var high = Vector2.Max(start, end) + margin;
        var along = end - start;
        Paint(Rect.FromBounds(low.X, low.Y, high.X, high.Y), place =>
        {
            // The lower limit prevents a division by zero when start and end are the same; a dot
            // is drawn then.
            float way = Math.Clamp(Vector2.Dot(place - start, along) / Math.Max(along.LengthSquared(), 1e-6f), 0, 1);
            return Vector2.Distance(place, start + along * way) <= width / 2 ? color : Color.clear;
        });
    }

    void Paint(Rect target, Func<Vector2, Color> colorAt)
    {
        // The top clip is enough: PushClip has already cut it to the outer clips and the canvas,
        // which keeps the index below in range.
        var seen = target.Intersect(clips.TryPeek(out var clip) ? clip : new(0, 0, width, height));
        // A pixel belongs to whatever covers its middle
        for (int y = (int)MathF.Ceiling(seen.y - 0.5f); y < seen.yMax - 0.5f; y++)
            for (int x = (int)MathF.Ceiling(seen.x - 0.5f); x < seen.xMax - 0.5f; x++)
                Lay(ref (isShadow ? shadows : picture)[x + y * width], colorAt(new(x + 0.5f, y + 0.5f)));
    }

    /// <summary>
    /// Half-opaque white on opaque black gives a grey of 0.5 with alpha 1.
    /// </summary>
    void Lay(ref Color below, Color color) => below = isShadow
        ? color.a > below.a ? color : below
        : Color.Lerp(below, color, color.a).WithAlpha(Math.Max(below.a, color.a));

    public void PushClip(Rect area) => clips.Push((clips.TryPeek(out var outer) ? outer : new Rect(0, 0, width, height)).Intersect(area));

    public void PopClip() => clips.Pop();

    public void BeginShadows()
    {
        Array.Clear(shadows);
        isShadow = true;
    }

    public void EndShadows()
    {
        // Must come before the loop, since Lay reads it to choose blending.
        isShadow = false;
        for (int i = 0; i < picture.Length; i++) Lay(ref picture[i], shadows[i]);
    }
}
