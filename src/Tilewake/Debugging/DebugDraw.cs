/*
 * Shows developers what goes on in the world: the paths of units, the zones of buildings and the
 * work of each brain. DebugDraw converts world points to screen points and draws on the canvas
 * that its frame loop hook last received. The systems walk their entity groups, call its methods,
 * and stop at once while IsHidden is set.
 */
using Loom.Drawing;
using Loom.Frames;
using R3;
using Tilewake.Frame;
using Tilewake.Presentation;

namespace Tilewake.Debugging;

/// <summary>Draws lines and texts over the world, for developers.</summary>
public sealed class DebugDraw(FrameLoop loop, SceneCamera camera, Assets assets) : IInitializable, IDisposable
{
    /// <summary>
    /// Screen measures: the thickness of a line, and the factor by which the font is enlarged.
    /// </summary>
    const float Width = 2, Letters = 2;

    IDisposable hook = Disposable.Empty;
    /// <summary>
    /// Null until the first drawing, and until then Line and Text do nothing.
    /// </summary>
    ICanvas? canvas;

    /// <summary>
    /// Only the systems check this; Line, Frame and Text draw regardless.
    /// </summary>
    public bool IsHidden { get; set; }

    // Gets the canvas before everything else is drawn
    public void Initialize() => hook = loop.AddDrawing((canvas, _) => this.canvas = canvas, int.MinValue);

    public void Line(Vector2 from, Vector2 to, Color color) =>
        canvas?.Line(camera.SeenToScreenPoint(from), camera.SeenToScreenPoint(to), Width, color);

    /// <summary>Draws a frame around a thing that covers these tiles.</summary>
    public void Frame(RectPoints tiles, Color color)
    {
        // The size becomes a Vector2 before it is halved, so an odd size keeps its fraction: 3
        // tiles reach 1.5 to each side of the middle.
        Vector2 low = tiles.center - ConstantValues.TileOffset - (Vector2)tiles.size / 2, high = low + tiles.size;
        Vector2 left = new(low.X, high.Y), right = new(high.X, low.Y);
        Line(low, left, color);
        Line(left, high, color);
        Line(high, right, color);
        Line(right, low, color);
    }

    /// <param name="line">The line number, counted downwards from the point.</param>
    public void Text(Vector2 at, int line, string text)
    {
        if (canvas is null) return;
        var corner = camera.SeenToScreenPoint(at) - new Vector2(0, (line + 1) * assets.Font.LineHeight * Letters);
        // Only the corner is tested: a text that begins on the screen and runs past its edge is
        // still drawn.
        if (!new Rect(0, 0, canvas.Size.x, canvas.Size.y).Contains(corner)) return;
        // Whole pixels keep the letters of the pixel font even.
        corner = new(MathF.Round(corner.X), MathF.Round(corner.Y));
        // The ground begins one font pixel left of the text and is two wider than it, which leaves
        // one on each side.
        canvas.Fill(
            new(corner.X - Letters, corner.Y - Letters, (assets.Font.Measure(text) + 2) * Letters, assets.Font.LineHeight * Letters),
            Color.black.WithAlpha(0.5f));
        assets.Font.Draw(canvas, text, corner + new Vector2(0, assets.Font.Baseline * Letters), Letters, Color.white);
    }

    public void Dispose() => hook.Dispose();
}

/// <summary>Draws the paths and end points of all units.</summary>
public sealed class DebugPathSystem(GameContext game, DebugDraw draw) : IGizmoSystem
{
    static readonly Color way = new(0, 1, 1), end = new(1, 0, 0);

    readonly Group<GameEntity> walking = game.GetGroup(GameMatcher.AllOf(GameMatcher.Path, GameMatcher.Position));

    public void Gizmo()
    {
        if (draw.IsHidden) return;
        foreach (var entity in walking)
        {
            // The next point is the last one in the list
            var from = entity.position.Value;
            for (int i = entity.path.Path.Count - 1; i >= 0; i--)
            {
                var to = entity.path.Path[i].ToVector2();
                draw.Line(from, to, way);
                from = to;
            }
            // Comes after the path, so that a unit without an end point still shows its way.
            if (!entity.hasMoveEndPoint) continue;
            var point = entity.moveEndPoint.Value;
            // The two lines form a cross that reaches 0.25 from the end point in each direction.
            var size = new Vector2(0.25f);
            draw.Line(point - size, point + size, end);
            draw.Line(point + size with { X = -size.X }, point - size with { X = -size.X }, end);
        }
    }
}

/// <summary>Draws for each building the ground that belongs to its settlement, and the area on which nothing else may be built.</summary>
[DebugSystem]
public sealed class DebugDrawBuildingZoneSystem(SettlementContext context, DebugDraw draw) : IGizmoSystem
{
    static readonly Color ground = new(0, 1, 0), occupied = new(1, 1, 0);

    readonly Group<SettlementEntity> settlements = context.GetGroup(SettlementMatcher.AllOf(SettlementMatcher.Uid, SettlementMatcher.Grid));

    public void Gizmo()
    {
        if (draw.IsHidden) return;
        foreach (var settlement in settlements)
            foreach (var zone in settlement.grid.Value)
            {
                // The occupied area comes second, so its yellow covers the green where both
                // borders meet.
                draw.Frame(zone.SettlementArea, ground);
                draw.Frame(zone.OccupiedArea, occupied);
            }
    }
}

/// <summary>Writes what each unit is doing.</summary>
[DebugSystem]
public sealed class DebugBrainSystem(GameContext game, DebugDraw draw) : IGuiSystem
{
    readonly Group<GameEntity> thinking = game.GetGroup(GameMatcher.AllOf(GameMatcher.Brain, GameMatcher.Position));

    public void Gui()
    {
        if (draw.IsHidden) return;
        foreach (var entity in thinking)
        {
            // A stopped brain has no current work to show.
            if (entity.brain.Value.IsStopped) continue;
            draw.Text(entity.position.Value, 0, entity.brain.Value.WorkName);
            draw.Text(entity.position.Value, 1, entity.hasCurrentAnimation ? entity.currentAnimation.Value : "None");
        }
    }
}
