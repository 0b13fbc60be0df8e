using Loom.Ui;

namespace Tilewake.Ui.Screens;

public sealed class UnitInformationWindow(UnitInformationController controller) : WindowBase(WindowNames.UNIT_INFORMATION, controller);

public sealed class UnitInformationView : AInformationView
{
    public UnitInformationView(Skin skin) : base(skin)
    {
        CloseButton.Name = "[UnitInformationView] Button - Close";
        var top = Sheet.Add(new Row { Spacing = Px(10) });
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

/// <summary>Shows the chosen unit as it is now, as long as it is there; what was written last stays when it is gone.</summary>
public sealed class UnitInformationController(UnitInformationView view, IClosableHandler closable,
    IBackgroundClosableHandler backgroundClosable, InputContext input, GameContext game, SettlementContext settlements, UnitSprites looks,
    FrameLoop loop) : AInformationController<UnitInformationView>(view, closable, backgroundClosable, loop)
{
    protected override void Write()
    {
        if (!input.hasCurentUnit || game.GetEntityWithUid(input.curentUnit.Value) is not { isUnit: true, isDestroyed: false } unit) return;
        View.TitleText.Text = unit.name.Value;
        View.UnitIcon.Sprite = looks.Icon(unit);
        View.UnitIcon.Material = unit.hasMaterial ? unit.material.Value : unit.hasDefaultMaterial ? unit.defaultMaterial.Value : null;
        Fill(View.HealthBar, View.HealthText, unit.health.Value, unit.maxHealth.Value);
        Fill(View.HungryBar, View.HungryText, unit.hunger.Value, unit.maxHunger.Value);
        View.AgeValue.Text = $"{unit.age.Value.Years}";
        View.LevelValue.Text = $"{unit.level.Index}";
        View.ExperienceValue.Text = $"{unit.experience.Value}/{unit.nextLevelExperience.Value}";
        View.KillsValue.Text = $"{unit.kills.Value}";
        View.HomeValue.Text = unit.hasSettlement && settlements.GetEntityWithUid(unit.settlement.Uid) is { hasName: true } settlement
            ? settlement.name.Value : "-";
        View.DamageLabel.Text = $"{unit.damage.Value}";
        View.DefenceLabel.Text = $"{unit.defence.Value}";
        View.SpeedLabel.Text = $"{unit.speed.Value:F0}";
        View.DodgeLabel.Text = $"{unit.dodge.Value * 100:F0}%";
        View.AccuracyLabel.Text = $"{unit.accuracy.Value * 100:F0}%";
        View.FriendsLabel.Text = $"{unit.friends.Value}";
    }

    static void Fill(Slider bar, Label text, int value, int most)
    {
        text.Text = $"{value}/{most}";
        bar.Value = Math.Clamp((float)value / Math.Max(1, most), 0, 1);
    }
}
