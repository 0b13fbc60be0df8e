using Loom.Motion;
using Loom.Ui;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>Tutorial windows lie over all others and hide none of them.</summary>
public abstract class ATutorialWindow(string name, IUiController controller) : WindowBase(name, controller), IPopUp, INoneHidden;

public sealed class TutorialBackgroundWindow(TutorialBackgroundController controller)
    : ATutorialWindow(WindowNames.TUTORIAL_BACKGROUND, controller);

public sealed class TutorialBackgroundController(TutorialBackgroundView view) : UiController<TutorialBackgroundView>(view)
{
    protected override void OnHide() => View.HideMask();
}

/// <summary>Darkens the screen except for a round light on the node that the player should look at.</summary>
public sealed class TutorialBackgroundView : UiView
{
    // The light fades in three steps towards the edge of the mask
    static readonly float[] rings = [0.32f, 0.6f, 1];
    const float Darkness = 0.19f, OpeningTime = 0.45f, Opened = 4;

    readonly Tweens tweens;
    float opening = 1;

    public TutorialBackgroundView(Skin skin, Tweens tweens)
    {
        this.tweens = tweens;
        BackgroundButton = Add(new Button { Margin = 0, Name = "[TutorialBackgroundView] Button - Background" });
        MaskImageRect = Add(new UiNode { IsActive = false });
        OutlineImageRect = Add(new Picture(skin["frame-hovered"]) { IsActive = false });
    }

    /// <summary>Lies over the whole screen, so nothing beneath can be touched by accident.</summary>
    public Button BackgroundButton { get; }

    public UiNode MaskImageRect { get; }
    public Picture OutlineImageRect { get; }

    /// <param name="size">Diameter of the light with its faded edge, in units.</param>
    public void ShowMask(UiNode target, float size)
    {
        MaskImageRect.Size = new(size);
        MaskImageRect.PlaceAt(target.Rect.center);
        // The frame has corners, so it is only shown round buttons that have corners too
        OutlineImageRect.IsActive = target is Button { Look.Normal: { } face } && face.Border != default;
        // A part that hangs below the button, such as a price, is framed with it
        var area = target.Rect;
        float foot = target.Children.Where(part => part.IsActive).Select(part => part.Rect.y).Append(area.y).Min();
        area = Rect.FromBounds(area.x, foot, area.xMax, area.yMax);
        OutlineImageRect.Size = area.size + Px(6, 6);
        OutlineImageRect.PlaceAt(area.center);
        if (MaskImageRect.IsActive) return;
        MaskImageRect.IsActive = true;
        tweens.To(Opened, 1, OpeningTime, value => opening = value);
    }

    public void HideMask() => MaskImageRect.IsActive = OutlineImageRect.IsActive = false;

    protected override void Draw(UiPainter painter)
    {
        var shade = Skin.Ink.WithAlpha(Darkness);
        foreach (float ring in rings)
        {
            if (MaskImageRect.IsActive) DrawAround(painter, MaskImageRect.Rect.center, MaskImageRect.Size.X / 2 * ring * opening, shade);
            else painter.Draw(null, painter.ToScreen(Rect), shade);
        }
    }

    // Fills everything outside a circle of art pixels, with as few rectangles as possible
    void DrawAround(UiPainter painter, Vector2 center, float radius, Color color)
    {
        void fill(float left, float bottom, float right, float top)
        {
            if (right > left && top > bottom) painter.Draw(null, painter.ToScreen(Rect.FromBounds(left, bottom, right, top)), color);
        }
        float middle = MathF.Round(center.X / Art), foot = MathF.Round(center.Y / Art), rows = MathF.Round(radius / Art);
        fill(Rect.x, Rect.y, Rect.xMax, (foot - rows) * Art);
        fill(Rect.x, (foot + rows) * Art, Rect.xMax, Rect.yMax);
        float half(float row) => MathF.Round(MathF.Sqrt(rows * rows - (row + 0.5f) * (row + 0.5f)));
        for (float from = -rows, to; from < rows; from = to)
        {
            for (to = from + 1; to < rows && half(to) == half(from);) to++;
            fill(Rect.x, (foot + from) * Art, (middle - half(from)) * Art, (foot + to) * Art);
            fill((middle + half(from)) * Art, (foot + from) * Art, Rect.xMax, (foot + to) * Art);
        }
    }
}
