/*
 * Builds the information window of a settlement and fills it from the settlement's entity. The
 * view only lays out the labels; the controller finds the chosen entity in OnShow, subscribes
 * itself to it and then calls its own listener methods once to fill the labels. From then on the
 * entity calls the same methods as its values change, until OnHide ends the subscriptions. The
 * field settlement, which OnDestroyed clears, tells OnHide whether there is still something to
 * unsubscribe from.
 */
using Loom.Ui;
using R3;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class SettlementInformationWindow(SettlementInformationController controller)
    : WindowBase(WindowNames.SETTLEMENT_INFORMATION, controller);

public sealed class SettlementInformationView : AInformationView
{
    public SettlementInformationView(Skin skin, IItemIconsDatabase icons) : base(skin)
    {
        var more = Sheet.Add(new Column { Spacing = Px(2) });
        (LeaderLabel, LeaderText) = AddWideFigure(more);
        (VillageLabel, VillageAgeText) = AddWideFigure(more);
        AddRule();
        // Each add() puts a new node into the grid and makes the caption and the value in it, so
        // moving one of these lines moves its cell.
        var grid = AddFigures();
        (PopulationLabel, PopulationCountText) = add();
        (BornLabel, BornText) = add();
        (BuildingsLabel, BuildingsText) = add();
        (DeathsLabel, DeathsText) = add();
        (AreaLabel, AreaText) = add();
        (InfectedLabel, InfectedText) = add();
        AddRule();
        ResourcesInformationView = Sheet.Add(new ResourcesInformationView(icons));

        (Label, Label) add() => AddFigure(grid.Add(new UiNode()));
    }

    /// <summary>
    /// Apart from VillageAgeText, labels without a localization key get finished text from the
    /// controller, and those with a key are captions that it doesn't write.
    /// </summary>
    public Label PopulationCountText { get; }
    public Label BuildingsText { get; }
    public Label AreaText { get; }
    public Label BornText { get; }
    public Label DeathsText { get; }
    public Label InfectedText { get; }
    /// <summary>
    /// The controller writes a localization pattern here, not finished text, which is why this
    /// value has a key and is marked dynamic.
    /// </summary>
    [Localization("age.years_months", dynamic: true)] public Label VillageAgeText { get; }
    public Label LeaderText { get; }
    public ResourcesInformationView ResourcesInformationView { get; }

    [Localization("settlement.population")] public Label PopulationLabel { get; }
    [Localization("settlement.buildings")] public Label BuildingsLabel { get; }
    [Localization("settlement.area")] public Label AreaLabel { get; }
    [Localization("settlement.born")] public Label BornLabel { get; }
    [Localization("settlement.deaths")] public Label DeathsLabel { get; }
    [Localization("settlement.infected")] public Label InfectedLabel { get; }
    [Localization("settlement.village")] public Label VillageLabel { get; }
    [Localization("settlement.leader")] public Label LeaderLabel { get; }
}

/// <summary>Shows the chosen settlement and updates its values. If the settlement is destroyed, the last values stay.</summary>
public sealed class SettlementInformationController(SettlementInformationView view, DialogHandler dialog,
    SettlementResourceInformationHandler resources, InputContext input, SettlementContext settlements, GameContext game)
    : UiController<SettlementInformationView>(view), IInitializable, ISettlementNameListener, ISettlementDeathsListener, IBornListener,
      ISettlementPopulationListener, IMaxPopulationListener, IAreaListener, ISettlementBuildingsListener, ISettlementInfectedListener,
      ISettlementAgeListener, ILeaderListener, ISettlementDestroyedListener
{
    /// <summary>
    /// Null while nothing is shown, after a hide and once the settlement is destroyed. OnHide
    /// unsubscribes only if it is set.
    /// </summary>
    SettlementEntity? settlement;
    /// <summary>
    /// Not reset after disposal: settlement being null is what keeps a second hide from disposing
    /// it again.
    /// </summary>
    IDisposable listening = Disposable.Empty;

    public void Initialize()
    {
        resources.Initialize(View.ResourcesInformationView, EWindowLayer.Local);
        dialog.Initialize(View, EWindowLayer.Local);
    }

    protected override void OnShow()
    {
        // Without a chosen settlement, or with one that is missing, destroyed or has no area,
        // nothing is subscribed and the labels keep their content. The area is required because it
        // is read below for OnArea.
        if (!input.hasCurentSettlement
            || settlements.GetEntityWithUid(input.curentSettlement.Value) is not { hasArea: true, isDestroyed: false } found) return;
        settlement = found;
        listening = Disposable.Combine(
            EntityExtensions.Listen(this, found.AddSettlementNameListener, found.RemoveSettlementNameListener),
            EntityExtensions.Listen(this, found.AddSettlementDeathsListener, found.RemoveSettlementDeathsListener),
            EntityExtensions.Listen(this, found.AddBornListener, found.RemoveBornListener),
            EntityExtensions.Listen(this, found.AddSettlementPopulationListener, found.RemoveSettlementPopulationListener),
            EntityExtensions.Listen(this, found.AddMaxPopulationListener, found.RemoveMaxPopulationListener),
            EntityExtensions.Listen(this, found.AddAreaListener, found.RemoveAreaListener),
            EntityExtensions.Listen(this, found.AddSettlementBuildingsListener, found.RemoveSettlementBuildingsListener),
            EntityExtensions.Listen(this, found.AddSettlementInfectedListener, found.RemoveSettlementInfectedListener),
            EntityExtensions.Listen(this, found.AddSettlementAgeListener, found.RemoveSettlementAgeListener),
            EntityExtensions.Listen(this, found.AddLeaderListener, found.RemoveLeaderListener),
            EntityExtensions.Listen(this, found.AddSettlementDestroyedListener, found.RemoveSettlementDestroyedListener));
        // The maximum population and the leader have no line here, because OnPopulation writes
        // both.
        OnName(found, found.name.Value);
        OnDeaths(found, found.deaths.Value);
        OnBorn(found, found.born.Value);
        OnPopulation(found, found.population.Value);
        OnArea(found, found.area.Value);
        OnBuildings(found, found.buildings.Value);
        OnInfected(found, found.infected.Value);
        OnAge(found, found.age.Value);
        resources.OnShow();
    }

    protected override void OnHide()
    {
        // Runs even when OnShow returned early and didn't call resources.OnShow.
        resources.OnHide();
        // The check keeps Dispose from calling the Remove methods on an entity that is disabled or
        // has already lost its listeners.
        if (settlement is { isEnabled: true, hasSettlementDestroyedListener: true }) listening.Dispose();
        settlement = null;
    }

    // A destroyed settlement drops its listeners by itself
    public void OnDestroyed(SettlementEntity entity) => settlement = null;

    public void OnName(SettlementEntity entity, string value) => View.TitleText.Text = value;
    public void OnDeaths(SettlementEntity entity, int value) => View.DeathsText.Text = $"{value}";
    public void OnBorn(SettlementEntity entity, int value) => View.BornText.Text = $"{value}";
    /// <summary>
    /// A population of 12 with a maximum of 20 gives 12/20.
    /// </summary>
    public void OnPopulation(SettlementEntity entity, int value)
    {
        View.PopulationCountText.Text = $"{value}/{entity.maxPopulation.Value}";
        // When a leader dies without a successor, the component Leader is removed, which calls no listener. So his name is updated here
        OnLeader(entity, entity.hasLeader ? entity.leader.Uid : Uid.Empty);
    }

    /// <summary>
    /// The new maximum isn't used directly: OnPopulation reads it from the entity, so both numbers
    /// are written together.
    /// </summary>
    public void OnMaxPopulation(SettlementEntity entity, int value) => OnPopulation(entity, entity.population.Value);
    public void OnArea(SettlementEntity entity, int value) => View.AreaText.Text = value.ToStringWithSuffix();
    public void OnBuildings(SettlementEntity entity, int value) => View.BuildingsText.Text = value.ToStringWithSuffix();
    public void OnInfected(SettlementEntity entity, int value) => View.InfectedText.Text = value.ToStringWithSuffix();
    public void OnAge(SettlementEntity entity, AgeDate value) => View.VillageAgeText.Text = StringUtils.ToLocalizationPattern(value);
    /// <summary>
    /// If the uid leads to no entity, or to one without a name, the text is emptied, so the name of
    /// an earlier leader doesn't stay.
    /// </summary>
    public void OnLeader(SettlementEntity entity, Uid uid) =>
        View.LeaderText.Text = game.GetEntityWithUid(uid) is { hasName: true } leader ? leader.name.Value : "";
}
