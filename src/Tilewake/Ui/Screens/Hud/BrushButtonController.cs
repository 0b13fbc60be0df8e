using Loom.Motion;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Screens;

public sealed class BrushButtonController(BrushButtonView view, IBrushService brushes, BrushSelectHandler select,
    BrushButtonsPanelAnimation panel, IToolService tools)
    : UiController<BrushButtonView>(view), IInitializable, IDisposable
{
    readonly List<IDisposable> subscriptions = [];

    public void Initialize()
    {
        select.Initialize(View, EWindowLayer.Local);
        panel.Initialize(View, EWindowLayer.Local);
        View.BrushToggle.OnValueChangedAsObservable().Subscribe(isOn => brushes.IsDrawModeActive = isOn);
        View.BrushButton.OnClickAsObservable().Subscribe(_ => panel.Enable = !panel.Enable);
        View.DisableDrawModeButton.OnClickAsObservable().Subscribe(_ => brushes.IsDrawModeActive = false);
        subscriptions.Add(brushes.OnDrawModeChange.Subscribe(isOn =>
        {
            View.BrushToggle.SetIsOn(isOn);
            View.DrawModeSign.IsActive = isOn;
        }));
        subscriptions.Add(tools.OnToolChange.Subscribe(OnToolChanged));
        OnToolChanged(null);
    }

    void OnToolChanged(EToolType? tool)
    {
        View.BrushPanelRect.IsActive = tool is { } type && tools.IsToolUseBrush(type);
        if (!View.BrushPanelRect.IsActive) panel.SetDefaultState();
    }

    public void Dispose() => subscriptions.ForEach(s => s.Dispose());
}

/// <summary>
/// Fills the panel of brushes, puts the chosen one into the player's hand, and shows the name of each new tool for a moment.
/// </summary>
public sealed class BrushSelectHandler(InputContext input, IBrushDatabase brushes, BrushIcons icons, IBrushSettings settings,
    IToolService tools, BrushButtonsPanelAnimation panel, Skin skin, IUiReflectionManager reflection, Tweens tweens)
    : APanelHandler<BrushButtonView>, IStartable, IDisposable
{
    readonly List<BrushItemView> items = [];
    IDisposable subscription = Disposable.Empty;
    Tween text;

    public override void Initialize(BrushButtonView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        foreach (var brush in brushes.Brushes.Where(b => b.Name != ConstantValues.BrushName.EARTHQUAKE))
            for (int size = 0; size < brush.Sizes.Count; size++)
            {
                var item = view.BrushGrid.Add(new BrushItemView(skin, icons[brush.Name, size], view.ToggleGroup, brush.Name, size));
                reflection.Reflect(item);
                item.OnValueChangedAsObservable().Subscribe(isOn => SetCurrentBrush(isOn, item));
                item.OnClickAsObservable().Subscribe(_ => panel.Enable = false);
                items.Add(item);
            }
        subscription = tools.OnToolChange.Subscribe(ShowName);
    }

    /// <summary>Each world begins with the same brush.</summary>
    public void Start()
    {
        var first = items.First(item => item.BrushName == settings.DefaultBrushName && item.BrushSize == settings.DefaultBrushSize);
        first.SetIsOn(true);
        SetCurrentBrush(true, first);
    }

    void SetCurrentBrush(bool isOn, BrushItemView item)
    {
        if (!isOn || input.IsCurrentBrush(item.BrushName, item.BrushSize)) return;
        View.SelectedBrushIcon.Sprite = icons[item.BrushName, item.BrushSize];
        input.ReplaceBrush(item.BrushName, item.BrushSize);
    }

    void ShowName(EToolType? tool)
    {
        text.Kill();
        var name = View.ToolNameText;
        if (tool is not { } type)
        {
            name.Opacity = 0;
            return;
        }
        name.Text = StringUtils.ToLocalizationPattern("tool.name." + type);
        text = tweens.Sequence(tweens.Fade(name, 1, 0.3f), tweens.Wait(2), tweens.Fade(name, 0, 0.3f));
    }

    public void Dispose() => subscription.Dispose();
}

/// <summary>Opens and closes the panel of brushes; a tap elsewhere closes it.</summary>
public sealed class BrushButtonsPanelAnimation(Pointers pointers, FrameProviders frames, Tweens tweens)
    : ADeselectablePanelHandler<BrushButtonView>(pointers, frames, tweens)
{
    protected override UiNode Panel => View.BrushPanel;
}
