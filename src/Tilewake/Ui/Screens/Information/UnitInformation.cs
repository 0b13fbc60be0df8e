/*
 * Shows a unit's picture, bars and figures. The view lays out empty controls, and the controller
 * hands the chosen unit to a set of AUnitPanelHandler objects, which write the values into the
 * view and follow their changes. Initialize must give the handlers their view before OnShow lets
 * them listen, since they write to it at once. The controller itself listens only for the unit's
 * destruction, and OnHide stops the handlers and removes that listener.
 */
using Loom.Ui;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class UnitInformationWindow(UnitInformationController controller) : WindowBase(WindowNames.UNIT_INFORMATION, controller);

public sealed class UnitInformationView : AInformationView
{
    public UnitInformationView(Skin skin) : base(skin)
    {
        var top = Sheet.Add(new Row { Spacing = Px(10) });
        // The outer picture is the frame. Add returns the child, so UnitIcon is the inner picture,
        // the one whose sprite and material the handlers change.
        UnitIcon = top.Add(new Picture(skin["field"]) { Size = Px(48, 48) }).Add(new Picture { Zoom = 2 });
        var bars = top.Add(new Column { Spacing = Px(6) });
        (HealthBar, HealthText) = addBar("heart", "red");
        (HungryBar, HungryText) = addBar("meat", "yellow");
        AddRule();
        var grid = AddFigures();
        (AgeLabel, AgeValue) = add();
        (DamageTitle, DamageLabel) = add();
        (LevelLabel, LevelValue) = add();
        (DefenceTitle, DefenceLabel) = add();
        (ExperienceLabel, ExperienceValue) = add();
        (SpeedTitle, SpeedLabel) = add();
        (KillsLabel, KillsValue) = add();
        (DodgeTitle, DodgeLabel) = add();
        (FriendsTitle, FriendsLabel) = add();
        (AccuracyTitle, AccuracyLabel) = add();
        AddRule();
        (HomeLabel, HomeValue) = AddWideFigure(Sheet);

        (Label, Label) add() => AddFigure(grid.Add(new UiNode()));
        (Slider, Label) addBar(string sign, string color)
        {
            var row = bars.Add(new Row { Spacing = Px(5) });
            row.Add(new UiNode { Size = Px(16, 16) }).Add(new Picture(skin[sign]));
            // The bar is added before the text, because tuple elements are evaluated from left to
            // right.
            return (row.Add(new ProgressBar(skin, color) { Size = Px(92, 13) }), row.Add(new Label { Size = Px(46, 0) }));
        }
    }

    public Picture UnitIcon { get; }
    public Slider HealthBar { get; }
    public Slider HungryBar { get; }
    public Label HealthText { get; }
    public Label HungryText { get; }
    public Label AgeValue { get; }
    public Label LevelValue { get; }
    public Label ExperienceValue { get; }
    public Label KillsValue { get; }
    public Label HomeValue { get; }
    /// <summary>
    /// From here to FriendsLabel, the name ending in Label is the value and its caption ends in
    /// Title. For age, level, experience, kills and home, the Label is the caption and the value
    /// ends in Value.
    /// </summary>
    public Label DamageLabel { get; }
    public Label DefenceLabel { get; }
    public Label SpeedLabel { get; }
    public Label DodgeLabel { get; }
    public Label AccuracyLabel { get; }
    public Label FriendsLabel { get; }

    [Localization("unit.age")] public Label AgeLabel { get; }
    [Localization("unit.level")] public Label LevelLabel { get; }
    [Localization("unit.experience")] public Label ExperienceLabel { get; }
    [Localization("unit.kills")] public Label KillsLabel { get; }
    [Localization("unit.home")] public Label HomeLabel { get; }
    [Localization("unit.damage")] public Label DamageTitle { get; }
    [Localization("unit.defence")] public Label DefenceTitle { get; }
    [Localization("unit.speed")] public Label SpeedTitle { get; }
    [Localization("unit.dodge")] public Label DodgeTitle { get; }
    [Localization("unit.accuracy")] public Label AccuracyTitle { get; }
    [Localization("unit.friends")] public Label FriendsTitle { get; }
}

/// <summary>Shows the chosen unit and updates its values. If the unit is destroyed, the last values stay.</summary>
public sealed class UnitInformationController(UnitInformationView view, DialogHandler dialog, InputContext input, GameContext game,
    IEnumerable<AUnitPanelHandler> handlers) : UiController<UnitInformationView>(view), IInitializable, IGameDestroyedListener
{
    /// <summary>
    /// Copied once, so that Initialize, OnShow and OnHide go through the same objects.
    /// </summary>
    readonly AUnitPanelHandler[] handlers = [.. handlers];
    GameEntity? shown;

    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        foreach (var handler in handlers) handler.Initialize(View, EWindowLayer.Local);
    }

    protected override void OnShow()
    {
        // If no existing unit is chosen, shown stays null and no handler starts, so the view keeps
        // what it held.
        if (!input.hasCurentUnit || game.GetEntityWithUid(input.curentUnit.Value) is not { isUnit: true, isDestroyed: false } unit) return;
        foreach (var handler in handlers) handler.Listen(unit);
        shown = unit;
        shown.AddGameDestroyedListener(this);
    }

    protected override void OnHide()
    {
        // Also runs when OnShow found no unit; a handler that follows nothing then does nothing.
        // The handlers let go of a destroyed unit here too, because OnDestroyed clears only shown.
        foreach (var handler in handlers) handler.Dispose();
        if (shown is { isEnabled: true, hasGameDestroyedListener: true }) shown.RemoveGameDestroyedListener(this);
        shown = null;
    }

    // Nothing to remove here: a destroyed unit drops its listeners by itself, and it is still calling the others
    public void OnDestroyed(GameEntity entity) => shown = null;
}
