using Loom.Drawing;
using Loom.Frames;
using R3;

namespace Tilewake.Presentation;

public interface ISceneCamera
{
    /// <summary>Half the height of the picture in tiles.</summary>
    float Size { get; set; }
    Vector2 Position { get; set; }

    /// <summary>Screen pixels per tile. Up close this is a multiple of the art's pixels per tile, so that art pixels stay square.</summary>
    float PixelsPerTile { get; }

    /// <summary>An offset that is added to the position while the camera shakes.</summary>
    Vector2 Shake { get; set; }

    /// <summary>How many tiles it may shake to each side. Up close that is less, since every tile is larger there.</summary>
    float FarthestShake { get; }

    /// <summary>Moves the world under the camera, that is, the camera the other way.</summary>
    void Translate(Vector2 translation);

    Vector2 ScreenToWorldPoint(Vector2 screen);
    Vector2 WorldToScreenPoint(Vector2 world);

    /// <summary>The present size at once, then every change.</summary>
    Observable<float> OnSize();
}

public sealed class SceneCamera(IHost host, FrameLoop loop) : ISceneCamera, IInitializable, IDisposable
{
    /// <summary>The size in which each world is first seen.</summary>
    public const float StartSize = 25;

    // As a part of the height of the picture
    const float MostShake = 1 / 120f;

    readonly ReactiveProperty<float> size = new(StartSize);
    Vector2 before;
    IDisposable hook = Disposable.Empty;

    public void Initialize() => hook = loop.Add(FramePhase.Input, () => before = Position, -100);

    public float Size
    {
        get => size.Value;
        set
        {
            if (Math.Abs(value - size.Value) >= 0.0001f) size.Value = Math.Max(1, value);
        }
    }

    public Vector2 Position { get; set; }
    public Vector2 Shake { get; set; }
    public float FarthestShake => host.ScreenSize.y * MostShake / PixelsPerTile;

    /// <summary>Whether the camera has moved so far in one frame that the picture shows another place.</summary>
    public bool HasJumped { get; private set; }

    /// <summary>The position from which the picture is drawn, interpolated between the last two frames.</summary>
    public Vector2 SeenPosition { get; private set; }

    public float PixelsPerTile
    {
        get
        {
            float exact = host.ScreenSize.y / (2 * Size);
            // Rounds up rather than down, because small people are hard to see. A world never begins in the far view, even in a low window
            if (exact < (float)FarSizes.Begin && Size > StartSize) return exact;
            return Math.Max(1, MathF.Round(exact / IGround.ArtPixels + 0.2f)) * IGround.ArtPixels;
        }
    }

    /// <summary>Whether things are drawn with their real sprites, not with the stamps of the far view.</summary>
    public bool IsNear => PixelsPerTile >= IGround.ArtPixels;

    /// <summary>The part of the world in the picture.</summary>
    public Rect SeenArea
    {
        get
        {
            var size = (Vector2)host.ScreenSize / PixelsPerTile;
            return new(SeenPosition.X - size.X / 2, SeenPosition.Y - size.Y / 2, size.X, size.Y);
        }
    }

    internal void Blend(float blend, Vector2Int screen)
    {
        // A jump of the camera is not interpolated
        HasJumped = Vector2.Distance(before, Position) * PixelsPerTile > screen.x / 2f;
        SeenPosition = (HasJumped ? Position : Vector2.Lerp(before, Position, blend)) + Shake;
    }

    public void Translate(Vector2 translation) => Position -= translation;

    public Vector2 ScreenToWorldPoint(Vector2 screen) => Position + (screen - (Vector2)host.ScreenSize / 2) / PixelsPerTile;
    public Vector2 WorldToScreenPoint(Vector2 world) => (world - Position) * PixelsPerTile + (Vector2)host.ScreenSize / 2;

    /// <summary>Where a world point is in the picture that is drawn at the moment.</summary>
    public Vector2 SeenToScreenPoint(Vector2 world) => (world - SeenPosition) * PixelsPerTile + (Vector2)host.ScreenSize / 2;

    /// <summary>The same, but rounded so that the art pixels of a thing lie on those of the ground.</summary>
    public Vector2 SeenToArtPixel(Vector2 world)
    {
        int zoom = Math.Max(1, (int)(PixelsPerTile / IGround.ArtPixels));
        // Rounded in the same way as the ground, whose rows are counted from the north
        var corner = SeenToScreenPoint(new(-0.5f));
        var pixel = (world + new Vector2(0.5f)) * PixelsPerTile / zoom;
        return new(MathF.Ceiling(corner.X - 0.5f) + MathF.Floor(pixel.X + 0.5f) * zoom,
            MathF.Floor(corner.Y + 0.5f) + MathF.Floor(pixel.Y + 0.5f) * zoom);
    }

    public Observable<float> OnSize() => size;

    public void Dispose()
    {
        hook.Dispose();
        size.Dispose();
    }
}
