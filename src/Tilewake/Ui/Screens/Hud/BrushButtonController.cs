/*
 * Runs the brush controls of the tool panel: the draw mode switch, the choice of brush and the
 * panel that opens over the button. BrushButtonController connects the buttons and initializes the
 * other two classes, BrushSelectHandler passes the choice to InputContext, and
 * BrushButtonsPanelAnimation holds the open state. The controller and the handler need the same
 * animation object, because only the controller initializes it. Initialize has to run before
 * Start, which searches the items made there.
 */
using Loom.Frames;
using Loom.Motion;
using Loom.Ui;
using R3;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class BrushButtonController(BrushButtonView view, IBrushService brushes, BrushSelectHandler select,
    BrushButtonsPanelAnimation panel, IToolService tools)
    : UiController<BrushButtonView>(view), IInitializable
{
    public void Initialize()
    {
        select.Initialize(View, EWindowLayer.Local);
        panel.Initialize(View.BrushSelectView, EWindowLayer.Local);
        // The service holds the mode. The toggle and the sign's button only write to it, and the
        // display follows OnDrawModeChange, so a change made elsewhere shows too.
        View.BrushToggle.OnValueChangedAsObservable().Subscribe(isOn => brushes.IsDrawModeActive = isOn);
        View.BrushButton.OnClickAsObservable().Subscribe(_ => panel.Enable = !panel.Enable);
        View.DisableDrawModeButton.OnClickAsObservable().Subscribe(_ => brushes.IsDrawModeActive = false);
        brushes.OnDrawModeChange.Subscribe(isOn =>
        {
            View.BrushToggle.SetIsOn(isOn);
            View.DrawModeSign.IsActive = isOn;
        }).AddTo(Subscriptions);
        tools.OnToolChange.Subscribe(OnToolChanged).AddTo(Subscriptions);
        // Begins as if no tool were chosen, with the selector hidden. It has to follow
        // panel.Initialize, since SetDefaultState uses the panel's view.
        OnToolChanged(null);
    }

    void OnToolChanged(EToolType? tool)
    {
        var selector = View.BrushSelectView.BrushPanelRect;
        selector.IsActive = tool is { } type && tools.IsToolUseBrush(type);
        // The open panel isn't a child of the selector, so hiding the selector alone would leave
        // it on the screen.
        if (!selector.IsActive) panel.SetDefaultState();
    }
}

/// <summary>
/// Fills the panel of brushes, applies the chosen brush, and shows the name of each newly chosen tool for a moment.
/// </summary>
public sealed class BrushSelectHandler(InputContext input, IBrushDatabase brushes, BrushIcons icons, IBrushSettings settings,
    IToolService tools, BrushButtonsPanelAnimation panel, Skin skin, IUiReflectionManager reflection, Tweens tweens)
    : APanelHandler<BrushButtonView>, IStartable, IDisposable
{
    /// <summary>
    /// Only these shapes get items, in the order of the database, not of this array. The default
    /// brush must be among them, or First in Start throws.
    /// </summary>
    static readonly string[] NeededBrushes =
        [ConstantValues.BrushName.CIRCLE, ConstantValues.BrushName.RECT, ConstantValues.BrushName.RHOMBUS, ConstantValues.BrushName.SPRAY];

    readonly List<BrushItemView> items = [];
    IDisposable subscription = Disposable.Empty;
    Tween text;

    public override void Initialize(BrushButtonView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        foreach (var brush in brushes.Brushes.Where(b => NeededBrushes.Contains(b.Name)))
        {
            var group = view.BrushSelectView.Groups.Create();
            // The size is an index into brush.Sizes; the same index picks the icon and the brush.
            for (int size = 0; size < brush.Sizes.Count; size++)
            {
                var item = new BrushItemView(skin, icons[brush.Name, size], view.BrushSelectView.ToggleGroup, brush.Name, size);
                group.AddBrush(item);
                reflection.Reflect(item);
                item.OnValueChangedAsObservable().Subscribe(isOn => SetCurrentBrush(isOn, item));
                // Tied to the click, not the value, so a tap on the brush already chosen closes
                // the panel too.
                item.OnClickAsObservable().Subscribe(_ => panel.Enable = false);
                items.Add(item);
            }
        }
        subscription = tools.OnToolChange.Subscribe(ShowName);
    }

    /// <summary>Each world begins with the same brush.</summary>
    public void Start()
    {
        var first = items.First(item => item.BrushName == settings.DefaultBrushName && item.BrushSize == settings.DefaultBrushSize);
        first.SetIsOn(true);
        // Makes the choice even if SetIsOn raises no change. If it does, IsCurrentBrush stops the
        // repeated call.
        SetCurrentBrush(true, first);
    }

    void SetCurrentBrush(bool isOn, BrushItemView item)
    {
        if (!isOn || input.IsCurrentBrush(item.BrushName, item.BrushSize)) return;
        View.BrushSelectView.SelectedBrushIcon.Sprite = icons[item.BrushName, item.BrushSize];
        input.ReplaceBrush(item.BrushName, item.BrushSize);
    }

    void ShowName(EToolType? tool)
    {
        // Otherwise the fade-out of the previous name could hide the new one.
        text.Kill();
        var name = View.ToolNameText;
        if (tool is not { } type)
        {
            name.Opacity = 0;
            return;
        }
        name.SetKey("tool.name." + type);
        text = tweens.Sequence(tweens.Fade(name, 1, 0.3f), tweens.Wait(2), tweens.Fade(name, 0, 0.3f));
    }

    public void Dispose() => subscription.Dispose();
}

/// <summary>
/// Opens and closes the panel of brushes: the chosen brush fades, a sheet grows out of its place, and all brushes appear on it. A tap
/// elsewhere closes it.
/// </summary>
public sealed class BrushButtonsPanelAnimation(Pointers pointers, FrameProviders frames, Tweens tweens)
    : APanelHandler<BrushSelectView>, IEnablablePanel, IDisposable
{
    const float Duration = 0.26f;

    // The parts of the time after which the sheet starts to grow, and has its full size
    const float Grows = 0.2f, Grown = 0.7f;

    IDisposable subscription = Disposable.Empty;
    Tween movement;
    /// <summary>
    /// The state asked for, which flips at once, while the animation follows.
    /// </summary>
    bool enable;

    // 0 when closed, 1 when open
    float opened;

    public bool Enable
    {
        get => enable;
        set
        {
            if (enable == value) return;
            enable = View.BrushPanel.BlocksRaycasts = value;
            // Selected on opening, so that a later press elsewhere counts as a deselection and
            // closes the panel.
            if (value) pointers.Select(View.BrushPanelRect);
            movement.Kill();
            // If the last movement was interrupted, less time is needed
            float end = value ? 1 : 0;
            // Closing from 0.4 takes 0.4 * 0.26 = 0.104. The tween is linear because Show eases
            // each phase itself.
            movement = tweens.To(opened, end, Math.Abs(end - opened) * Duration, Show).SetEase(Ease.Linear).SetUnscaled();
        }
    }

    public override void Initialize(BrushSelectView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        subscription = pointers.OnDeselectObjectAsObservable(view, () => Enable, frames).Subscribe(_ => Enable = false);
        // The sheet copies the panel's rect, so a new layout has to be applied even when nothing
        // is moving.
        view.BrushPanel.OnRectTransformChangeRectAsObservable().Subscribe(_ => Show(opened));
    }

    /// <summary>Closes the panel at once, without animation.</summary>
    public void SetDefaultState()
    {
        // Killed first, or the next step of a running movement would show the panel again.
        movement.Kill();
        enable = false;
        Show(0);
    }

    void Show(float value)
    {
        opened = value;
        // Eased progress within one phase, held between 0 and 1. At 0.45 the sheet is halfway from
        // 0.2 to 0.7, which OutQuad turns into 0.75; the icon is already gone and the brushes are
        // still invisible.
        float part(float from, float to) => Ease.OutQuad.Apply(Math.Clamp((value - from) / (to - from), 0, 1));
        View.SelectedBrushIcon.Opacity = 1 - part(0, Grows);
        View.BrushPanel.IsActive = value > 0;
        View.BrushPanel.Opacity = part(Grown, 1);
        var sheet = View.BrushPanelBackground;
        // BrushButtonView puts the icon into the brush button, so this is the button's rect.
        // Without that parent the line would throw.
        var closed = View.SelectedBrushIcon.Parent!.Rect;
        var open = View.BrushPanel.Rect;
        sheet.IsActive = value > Grows;
        // The sheet is placed relative to the view, so the view's own position is taken off.
        sheet.Position = Vector2.Lerp(closed.position, open.position, part(Grows, Grown)) - View.Rect.position;
        sheet.Size = Vector2.Lerp(closed.size, open.size, part(Grows, Grown));
    }

    public void Dispose() => subscription.Dispose();
}
