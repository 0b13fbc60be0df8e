/*
 * Puts three buttons into the upper right corner, with a menu under one of them, and turns clicks
 * into windows. SettingButtonController connects the parts: the menu button switches the menu on
 * and off, the other two open their windows directly, and more energy or a completed era starts an
 * effect in the view. The handlers are initialized from the outside in, each passing a part of its
 * view to the next: controller, MenuPanelHandler, MainPanelHandler. A click on an entry travels
 * back through OnClick, which closes the menu, and then opens the window.
 */
using Loom.Frames;
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The menu button in the corner, and the menu that hangs under it.</summary>
public sealed class SettingButtonView : UiView
{
    readonly Tweens tweens;
    /// <summary>
    /// Where the slot machine button rests. Hops are measured from here and not from its current
    /// position, or a hop that is cut short by the next one would leave the button too high for
    /// good.
    /// </summary>
    readonly Vector2 slotMachinePlace;
    readonly EraGlitter technologiesGlitter;
    Tween hop;

    public SettingButtonView(Skin skin, Tweens tweens)
    {
        this.tweens = tweens;
        SlotMachineButton =
            Add(new SignButton(skin, "slots")
            {
                Anchor = Anchor.TopRight, Position = Px(-38, -6), Size = Px(27, 27), Name = "[MenuView] Button - SlotMachine"
            });
        slotMachinePlace = SlotMachineButton.Position;
        // The buttons are 27 wide with gaps of 4. Counted from the right edge, the menu button
        // takes 7 to 34, the slot machine 38 to 65 and this one 69 to 96.
        TechnologiesButton =
            Add(new SignButton(skin, "technology")
            {
                Anchor = Anchor.TopRight, Position = Px(-69, -6), Size = Px(27, 27), Name = "[MenuView] Button - Technologies"
            });
        technologiesGlitter = TechnologiesButton.Add(new EraGlitter(tweens));
        MenuView = Add(new MenuView(skin) { Anchor = Anchor.TopRight, Position = Px(-7, -6), Size = Px(120, 27) });
        // The button is a child of the menu, so that a press on it doesn't count as a press elsewhere, which would close the menu
        SettingButton =
            MenuView.Add(new SignButton(skin, "menu")
            {
                Anchor = Anchor.TopRight, Size = Px(27, 27), Name = "[MenuView] Button - Menu", IsSwitch = true
            });
    }

    public MenuView MenuView { get; }
    [AudioEvent] public Button SettingButton { get; }
    [AudioEvent] public Button TechnologiesButton { get; }
    [AudioEvent] public Button SlotMachineButton { get; }

    /// <summary>Shows that an era was completed, for players who have already closed the window of technologies.</summary>
    public void CelebrateEra() => technologiesGlitter.Play();

    /// <summary>Draws attention to the slot machine, where new energy can be spent.</summary>
    public void HopSlotMachineButton()
    {
        // Two hops at once would both write the position, so the earlier one ends first.
        hop.Kill();
        // The sine makes three arches, and 1 - t lowers them: the button is 5 art pixels up at t =
        // 1/6, 3 at 1/2 and 1 at 5/6. From t = 1 on the offset is exactly 0, so it ends at its
        // resting place. The easing is linear because the formula already holds the whole shape.
        hop = tweens.Start(0.7f, t => SlotMachineButton.Position = slotMachinePlace + new Vector2(0,
            t < 1 ? Px(6) * (1 - t) * MathF.Abs(MathF.Sin(t * 3 * MathF.PI)) : 0)).SetEase(Ease.Linear);
    }
}

public sealed class MenuView : UiNode
{
    /// <summary>
    /// The panel begins 30 below the top, 3 under the button of 27, and stays hidden until
    /// MenuPanelHandler enables it.
    /// </summary>
    public MenuView(Skin skin) =>
        MainPanelView = Add(new MainPanelView(skin) { Anchor = Anchor.TopRight, Position = Px(0, -30), IsActive = false });

    public MainPanelView MainPanelView { get; }
}

public sealed class MainPanelView : Column
{
    public MainPanelView(Skin skin) : base(skin["panel"])
    {
        Padding = Px(9);
        Spacing = Px(3);
        Catches = true;
        CreateWorldButton = add("NewGame", "new-world");
        SaveOrLoadWorldButton = add("Worlds", "worlds");
        StoreButton = add("Store", "store");
        SettingButton = add("Settings", "gear");

        TextButton add(string name, string sign)
        {
            var button = Add(new TextButton(skin) { Size = Px(122, 26), Name = "[MenuView] Button - " + name });
            // The box spans 5 to 27 for every sign, which leaves 7 before the text at 34.
            button.Add(new UiNode { Anchor = Anchor.Left, Position = Px(5, 0), Size = Px(22, 22) }).Add(new Picture(skin[sign]));
            // All texts begin at the same place
            button.Label.Anchor = Anchor.Left;
            button.Label.Position = Px(34, 0);
            return button;
        }
    }

    /// <summary>
    /// The event names are independent of the node names passed to add: this button is "NewGame"
    /// there and "CreateWorld" here.
    /// </summary>
    [AudioEvent, AnalyticViewEvent(WindowNames.GAME_HUD, "CreateWorld")] public TextButton CreateWorldButton { get; }
    [AudioEvent, AnalyticViewEvent(WindowNames.GAME_HUD, "SaveOrLoadWorld")] public TextButton SaveOrLoadWorldButton { get; }
    [AudioEvent, AnalyticViewEvent(WindowNames.GAME_HUD, "Store")] public TextButton StoreButton { get; }
    [AudioEvent, AnalyticViewEvent(WindowNames.GAME_HUD, "Settings")] public TextButton SettingButton { get; }
    [Localization("text.new_world")] public Label CreateWorldText => CreateWorldButton.Label;
    [Localization("text.save_load")] public Label SaveOrLoadWorldText => SaveOrLoadWorldButton.Label;
    [Localization("purchase.store")] public Label StoreText => StoreButton.Label;
    [Localization("setting.title")] public Label SettingText => SettingButton.Label;
}

public sealed class SettingButtonController(SettingButtonView view, IMenuPanelHandler menu, IBackButtonHandler backButton,
    IBalanceState balance, SignalBus signalBus) : UiController<SettingButtonView>(view), IInitializable
{
    public void Initialize()
    {
        menu.Initialize(View.MenuView, EWindowLayer.Local);
        // Reads the state at each click instead of keeping its own, since the menu also closes by
        // itself, after a click on an entry or a press elsewhere.
        View.SettingButton.OnClickAsObservable().Subscribe(_ => menu.Enable = !menu.Enable);
        View.TechnologiesButton.OnClickAsObservable().Subscribe(_ => signalBus.OpenWindow<TechnologiesWindow>(EWindowLayer.Local));
        View.SlotMachineButton.OnClickAsObservable().Subscribe(_ => signalBus.OpenWindow<SlotMachineWindow>(EWindowLayer.Local));
        // Pairwise needs two values, so the first one never causes a hop. A change from 5 to 8
        // does, one from 8 to 3 doesn't. Balance and bus come from outside the view, so these
        // subscriptions are kept in Subscriptions to end with the controller.
        balance.Energy.Pairwise().Where(energy => energy.Current > energy.Previous)
            .Subscribe(_ => View.HopSlotMachineButton()).AddTo(Subscriptions);
        signalBus.Subscribe<SignalEraCompleted>(_ => View.CelebrateEra()).AddTo(Subscriptions);
    }

    protected override void OnHasFocus(bool inFocus)
    {
        if (inFocus) backButton.OnFocus();
        else backButton.OnUnfocus();
    }
}

public interface IMenuPanelHandler : IDeselectablePanelHandler<MenuView>, IEnablablePanel;

/// <summary>The menu closes when one of its buttons is pressed, or when the player taps elsewhere.</summary>
public sealed class MenuPanelHandler(Pointers pointers, FrameProviders frames, Tweens tweens, IMainPanelHandler mainPanel)
    : ADeselectablePanelHandler<MenuView>(pointers, frames, tweens), IMenuPanelHandler
{
    /// <summary>
    /// Just the list of entries is shown and hidden. With the whole MenuView, the menu button,
    /// which is its child, would vanish too.
    /// </summary>
    protected override UiNode Panel => View.MainPanelView;

    public override void Initialize(MenuView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        mainPanel.Initialize(view.MainPanelView, layer);
        mainPanel.OnClick.Subscribe(_ => Enable = false);
    }
}

public interface IMainPanelHandler : IPanelHandler<MainPanelView>
{
    /// <summary>Fires when one of the buttons is clicked, before its window opens.</summary>
    Observable<Unit> OnClick { get; }
}

/// <summary>Each button of the menu leads to a window.</summary>
public sealed class MainPanelHandler(SignalBus signalBus, IUiReflectionManager reflection) : APanelHandler<MainPanelView>, IMainPanelHandler
{
    /// <summary>
    /// Stays private, so that others can listen to clicks through OnClick but can't fire it.
    /// </summary>
    readonly Subject<Unit> onClick = new();

    public Observable<Unit> OnClick => onClick;

    public override void Initialize(MainPanelView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        reflection.Reflect(view);
        // Each pass has its own window variable, so every click handler keeps the name from its
        // own row.
        foreach (var (button, window) in (ReadOnlySpan<(TextButton, string)>)
        [
            (view.CreateWorldButton, WindowNames.CREATE_WOLD), (view.SaveOrLoadWorldButton, WindowNames.SELECT_WORLD),
            (view.StoreButton, WindowNames.STORE), (view.SettingButton, WindowNames.SETTING),
        ]) button.OnClickAsObservable().Subscribe(_ =>
        {
            // Subscribers run within this call, so the menu is already closed when the window
            // opens.
            onClick.OnNext(Unit.Default);
            signalBus.OpenWindow(window, layer);
        });
    }
}
