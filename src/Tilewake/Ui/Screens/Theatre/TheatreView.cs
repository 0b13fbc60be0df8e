/*
 * Paints a film as it looks at the moment Time, which is set from outside and moves nothing by
 * itself. Draw first lets Fit find the scale and the corner of the picture, on which Put and the
 * other drawing methods rely to turn art pixels into screen pixels. It then paints from back to
 * front: meadow, stage with actors and curtain, booth, lamps, audience.
 */
using Loom.Drawing;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>
/// A theatre booth on a meadow at night, with its audience. Its art pixels have their own size, the largest at which everything fits.
/// </summary>
public sealed class TheatreView : UiView, IClosableView
{
    /// <summary>
    /// The stage opening starts at (Left, Bottom) and measures Wide by High; 20 + 184 + 20 = 224
    /// keeps it in the middle of the picture.
    /// </summary>
    const int Width = 224, Height = 132, Left = 20, Bottom = 24, Wide = 184, High = 82;
    const int Foot = 12, Lamps = 13, Seats = 11;
    const float CurtainTime = 1.1f, Gap = 10, FrameTime = 0.13f, Bow = 1.4f;

    readonly SpriteAtlas art;
    readonly Wardrobe wardrobe;
    readonly Sprite[] shadows, guests;
    readonly Sprite booth, curtain, night, lamp, lit, speech;
    readonly Panel board;
    Sprite? cloth;

    // Lower left corner of the picture on the screen, and screen pixels per art pixel
    Vector2 corner;
    int pixel;

    public TheatreView(Skin skin, Assets assets)
    {
        art = assets.Theatre;
        wardrobe = new(assets);
        shadows = assets.World.Variants("shadow");
        booth = art["booth"];
        curtain = art["curtain"];
        night = art["night"];
        lamp = art["lamp"];
        lit = art["lamp-lit"];
        speech = art["speech"];
        guests = art.Variants("guest");
        Catches = true;
        board = Add(new Panel(skin["title"]) { Anchor = Anchor.Bottom with { Pivot = new(0.5f) }, Padding = (Px(26), Px(6)) });
        Title = board.Add(new Label { Color = Skin.Paper, Align = Align.Center, Zoom = 2 });
        CloseButton = Add(new SignButton(skin, "close")
        {
            Anchor = Anchor.TopRight, Position = Px(-7, -6), Size = Px(27, 27), Name = "[TheatreView] Button - Close",
        });
    }

    [Localization("arg.one", dynamic: true)] public Label Title { get; }
    [AudioEvent] public Button CloseButton { get; }

    public Film? Film
    {
        get;
        set
        {
            field = value;
            cloth = value is null ? null : art["cloth/" + value.Cloth];
        }
    }

    /// <summary>Seconds since the play began.</summary>
    public float Time { get; set; }

    // The title hangs on the awning
    protected override void ArrangeChildren()
    {
        if (Root is { } root)
        {
            Fit(root.ToScreen(Rect.size));
            board.Position = new(0, root.ToUnits(corner + new Vector2(0, (Height - 6) * pixel)).Y);
        }
        base.ArrangeChildren();
    }

    void Fit(Vector2 screen)
    {
        // Only whole factors, so that all art pixels are equally large: 1920 x 1080 allows 8.57
        // and 8.18, which gives 8 and the corner (64, 12).
        pixel = Math.Max(1, (int)Math.Min(screen.X / Width, screen.Y / Height));
        // On a tall screen the booth stays at the bottom, with more sky above it
        corner = new(MathF.Floor((screen.X - Width * pixel) / 2), MathF.Floor(Math.Min((screen.Y - Height * pixel) / 2, Foot * pixel)));
    }

    protected override void Draw(UiPainter painter)
    {
        // With a film set, its cloth is set too, so the methods below need no check for null.
        if (Film is null) return;
        var canvas = painter.Canvas;
        var screen = (Vector2)canvas.Size;
        // This also takes back the trembling that the last frame added to the corner.
        Fit(screen);
        DrawMeadow(canvas, screen);
        // Follows the meadow, so the sky stays still while the booth moves by up to two whole art
        // pixels.
        corner.X += MathF.Round(2 * Film.Shake(Time) * MathF.Sin(Time * 50)) * pixel;
        var opening = new Rect(corner + new Vector2(Left, Bottom) * pixel, new Vector2(Wide, High) * pixel);
        canvas.PushClip(opening);
        DrawPlay(canvas, Film);
        DrawCurtain(canvas);
        canvas.PopClip();
        Put(canvas, booth, 0, 0);
        // The lamps show the progress: halfway, 6.5 > i holds for 0 to 6, so seven are lit.
        for (int i = 0; i < Lamps; i++)
            Put(canvas, Time / Film.Length * Lamps > i ? lit : lamp, Left + 8 + i * (Wide - 16) / (Lamps - 1), Bottom - 2);
        DrawCrowd(canvas);
    }

    void DrawMeadow(ICanvas canvas, Vector2 screen)
    {
        canvas.Fill(new(Vector2.Zero, screen), Skin.Ink);
        // Starts at or left of the screen's edge, in step with the corner: for a tile 300 wide and
        // a corner at 64, at -236.
        for (float x = corner.X % (night.Size.x * pixel) - night.Size.x * pixel; x < screen.X; x += night.Size.x * pixel)
            canvas.Draw(night, new(new(x, 0), (Vector2)night.Size * pixel), Color.white);
    }

    void DrawPlay(ICanvas canvas, Film film)
    {
        Put(canvas, cloth!, Left, Bottom);
        foreach (var actor in film.Cast) DrawActor(canvas, actor, film.Show(actor, Time));
        // A second pass, so that no actor covers a speech bubble.
        foreach (var actor in film.Cast)
            if (film.Show(actor, Time) is { Says: { } sign } now) DrawSpeech(canvas, now, wardrobe.Find(sign).Frames[0]);
    }

    void DrawActor(ICanvas canvas, FilmActor actor, in Appearance now)
    {
        if (wardrobe.Find(now.Look) is not { Frames.Length: > 0 } costume) return;
        // Walkers at rest keep their first frame. Others count from the time of their look: 0.5 s
        // / 0.13 s gives 3, which is frame 0 of three.
        int frame = costume.Walks && !now.IsMoving ? 0 : (int)((Time - now.Since) / FrameTime) % costume.Frames.Length;
        var sprite = costume.Frames[frame];
        float x = Left + MathF.Round(now.Place.X), y = Bottom + MathF.Round(now.Place.Y);
        // The string may rise beyond the stage, since the clip cuts it. A shadow stays on the
        // ground when its actor hops.
        if (actor.Hangs)
            canvas.Fill(new(corner + new Vector2(x, y) * pixel, new Vector2(1, Height) * pixel), Skin.Ink.WithAlpha(0.55f));
        else if (costume.Walks)
            Put(canvas, shadows[Math.Clamp(sprite.Size.x / 2 - 4, 0, shadows.Length - 1)], x, y - 1);
        Put(canvas, sprite, x, y + MathF.Round(now.Hop), now.IsLeft);
    }

    void DrawSpeech(ICanvas canvas, in Appearance now, Sprite sign)
    {
        float x = Left + MathF.Round(now.Place.X) + 4, y = Bottom + MathF.Round(now.Place.Y + now.Hop) + 1;
        // The height of the first frame serves for all, so the bubble does not bob with the
        // animation.
        if (wardrobe.Find(now.Look).Frames is [var speaker, ..]) y += speaker.Size.y;
        Put(canvas, speech, x, y);
        canvas.Draw(sign, new(corner + new Vector2(x + 1 - sign.Size.x / 2, y + 12 - sign.Size.y / 2) * pixel, (Vector2)sign.Size * pixel),
            Color.white);
    }

    void DrawCurtain(ICanvas canvas)
    {
        // The nearer end of the play counts, so one formula both opens and closes the curtain.
        float open = Math.Clamp(Math.Min(Time, Film!.Length - Time) / CurtainTime, 0, 1);
        // Eases in and out: at 0.55 s, open is 0.5 and each half has moved 41 of its 82 art
        // pixels.
        float way = MathF.Round((Wide / 2 - Gap) * open * open * (3 - 2 * open));
        Put(canvas, curtain, Left - way, Bottom);
        Put(canvas, curtain, Left + Wide / 2 + way, Bottom);
    }

    // The guests hardly move during the play, and jump for joy at the end
    void DrawCrowd(ICanvas canvas)
    {
        bool isOver = Time > Film!.Length - Bow;
        for (int i = 0; i < Seats; i++)
        {
            // The remainders scatter the guests the same way in each frame, and 1.9 per seat keeps
            // them from moving together.
            float x = 20 + i * (Width - 40) / (Seats - 1) + i * 7 % 5, beat = Time * (isOver ? 9 : 1.6f) + i * 1.9f;
            float y = 1 + i * 3 % 4 + (isOver ? MathF.Round(5 * MathF.Abs(MathF.Sin(beat))) : MathF.Sin(beat) > 0.8f ? 1 : 0);
            Put(canvas, guests[i % guests.Length], x, y);
        }
    }

    void Put(ICanvas canvas, Sprite sprite, float x, float y, bool flipped = false)
    {
        // The pivot lands on x, y. Mirroring it lets an actor turn on the spot: 20 wide with its
        // pivot at 5, a sprite starts at x - 5, or flipped at x - 15.
        var place = new Vector2(x - (flipped ? sprite.Size.x - sprite.Pivot.X : sprite.Pivot.X), y - sprite.Pivot.Y);
        canvas.Draw(sprite, new(corner + place * pixel, (Vector2)sprite.Size * pixel), Color.white, flipped);
    }
}
