namespace Loom.Drawing;

public static class NinePatch
{
    /// <summary>
    /// Fills a target with a sprite: corners as they are, edges and middle repeated by whole art pixels. Where there is no room for both
    /// corners they are cut.
    /// </summary>
    /// <param name="scale">Screen pixels per art pixel.</param>
    public static void DrawPatch(this ICanvas canvas, Sprite sprite, Rect target, float scale, Color tint)
    {
        var area = sprite.Area;
        var border = sprite.Border;
        for (var row = new Strip(area.y, area.height, border.top, border.bottom, target.height, scale); row.Next();)
            for (var column = new Strip(area.x, area.width, border.left, border.right, target.width, scale); column.Next();)
                canvas.Draw(sprite.Texture, new(column.Source, row.Source, column.SourceSize, row.SourceSize),
                    new(target.x + column.At, target.yMax - row.At - row.Size, column.Size, row.Size), tint);
    }

    /// <summary>Goes along one side of a patch, strip by strip: the near border, the middle as often as it fits, the far border.</summary>
    struct Strip(int source, int length, int near, int far, float size, float scale)
    {
        readonly int middle = Math.Max(1, length - near - far);
        readonly float nearEnd = size >= (near + far) * scale ? near * scale : MathF.Floor(size / scale * near / (near + far)) * scale;

        public float At { get; private set; }
        public float Size { get; private set; }
        public float Source { get; private set; }
        public float SourceSize { get; private set; }

        public bool Next()
        {
            At += Size;
            float farStart = Math.Max(nearEnd, size - far * scale);
            bool isMiddle = At >= nearEnd && At < farStart;
            // A middle of one art pixel is stretched: it looks the same as when it is repeated, and is drawn at once
            bool isStretched = isMiddle && middle == 1;
            if (isMiddle)
            {
                Source = source + near;
                Size = isStretched ? farStart - At : Math.Min(middle * scale, farStart - At);
            }
            else if (At < nearEnd)
            {
                Source = source;
                Size = nearEnd;
            }
            else
            {
                Size = size - At;
                Source = source + length - Size / scale;
            }
            SourceSize = isStretched ? 1 : Size / scale;
            return Size > 0;
        }
    }
}
