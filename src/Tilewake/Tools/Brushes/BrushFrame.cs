using Loom.Drawing;
using Loom.Frames;
using Loom.Ui;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.World;

namespace Tilewake.Tools;

/// <summary>
/// Shows on the map which area the brush covers: four corners around the tiles under the pointer. The sea is also drawn beyond the edge of
/// the map, so only this frame shows the player where the map ends.
/// </summary>
public sealed class BrushFrame(IHost host, Pointers pointers, ISceneCamera camera, IToolService tools, InputContext input,
    IBrushDatabase brushes, IMapMath math) : IWorldOverlay
{
    static readonly Color ink = Skin.Ink, light = Color.FromBytes(0xff, 0xfd, 0xf0);

    public void Draw(ICanvas canvas)
    {
        if (!host.Input.HasMouse || pointers.Hovered is not DrawView || tools.CurrentTool is not { } tool) return;
        var brush = tools.IsToolUseBrush(tool) && input.hasBrushName ? brushes.GetBrush(input.brushName.Value, input.brushSize.Value)
            : ConstantValues.OnePixelBrush;
        var tile = camera.ScreenToWorldPoint(host.Input.Mouse).RoundVector2Short();
        using var covered = ListPool<Vector2Short>.Instance.Obtain();
        math.GetTilePositions(tile, brush, covered.List);
        if (covered.List.Count == 0) return;
        var area = math.GetExecutionRect(math.LocalToWorldRect(tile, brush));
        var from = camera.WorldToScreenPoint(area.min - ConstantValues.TileOffset);
        var to = camera.WorldToScreenPoint(area.max + ConstantValues.TileOffset);
        int thick = Math.Max(2, canvas.Size.y / 360);
        var length = Vector2.Clamp((to - from) / 4, new(thick * 2), new(thick * 10));
        // The dark rim is drawn first, so that the frame is visible on snow too
        foreach (var (color, rim) in (ReadOnlySpan<(Color, int)>)[(ink, thick / 2), (light, 0)])
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(0, 0), (1, 0), (0, 1), (1, 1)])
            {
                var corner = new Vector2(MathF.Round(x == 0 ? from.X : to.X), MathF.Round(y == 0 ? from.Y : to.Y));
                var inwards = new Vector2(x == 0 ? 1 : -1, y == 0 ? 1 : -1);
                Fill(canvas, corner, corner + inwards * new Vector2(length.X, thick), rim, color);
                Fill(canvas, corner, corner + inwards * new Vector2(thick, length.Y), rim, color);
            }
    }

    static void Fill(ICanvas canvas, Vector2 corner, Vector2 opposite, int rim, Color color)
    {
        Vector2 low = Vector2.Min(corner, opposite), high = Vector2.Max(corner, opposite);
        canvas.Fill(Rect.FromBounds(low.X - rim, low.Y - rim, high.X + rim, high.Y + rim), color);
    }
}
