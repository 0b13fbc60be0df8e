using Loom.Ui;

namespace Tilewake.Ui.Screens;

public sealed class SettlementInformationWindow(SettlementInformationController controller)
    : WindowBase(WindowNames.SETTLEMENT_INFORMATION, controller);

/// <summary>One kind of goods with its picture.</summary>
public sealed class ItemInformationView : Row
{
    readonly Picture image;
    readonly Label count;
    readonly Skin skin;

    public ItemInformationView(Skin skin)
    {
        this.skin = skin;
        Spacing = Px(4);
        image = Add(new UiNode { Size = Px(16, 16) }).Add(new Picture());
        count = Add(new Label());
    }

    public void Show(ItemVo item)
    {
        image.Sprite = skin[IconOf(item.type)];
        count.Text = item.amount.ToStringWithSuffix();
    }

    public static string IconOf(EItemType type) => type == EItemType.Meat ? "meat" : "item-" + Assets.NameOf(type);
}

public sealed class SettlementInformationView : AInformationView
{
    public SettlementInformationView(Skin skin) : base(skin)
    {
        CloseButton.Name = "[SettlementInformationView] Button - Close";
        var more = Sheet.Add(new Column { Spacing = Px(2) });
        (LeaderLabel, LeaderText) = AddWideFigure(more);
        (VillageLabel, VillageAgeText) = AddWideFigure(more);
        AddRule();
        var grid = AddFigures();
        (PopulationLabel, PopulationCountText) = add();
        (BornLabel, BornText) = add();
        (BuildingsLabel, BuildingsText) = add();
        (DeathsLabel, DeathsText) = add();
        (AreaLabel, AreaText) = add();
        (InfectedLabel, InfectedText) = add();
        AddRule();
        (StoresLabel, ResourcesLabel) = AddWideFigure(Sheet);
        var goods = Sheet.Add(new Grid { Cell = Px(52, 18), Spacing = Px(4, 2), Columns = 4 });
        Resources = new(goods, () => new ItemInformationView(skin));

        (Label, Label) add() => AddFigure(grid.Add(new UiNode()));
    }

    public Label PopulationCountText { get; }
    public Label BuildingsText { get; }
    public Label AreaText { get; }
    public Label BornText { get; }
    public Label DeathsText { get; }
    public Label InfectedText { get; }
    public Label VillageAgeText { get; }
    public Label LeaderText { get; }
    public UiListCollection<ItemInformationView> Resources { get; }

    [Localization("settlement.population")] public Label PopulationLabel { get; }
    [Localization("settlement.buildings")] public Label BuildingsLabel { get; }
    [Localization("settlement.area")] public Label AreaLabel { get; }
    [Localization("settlement.born")] public Label BornLabel { get; }
    [Localization("settlement.deaths")] public Label DeathsLabel { get; }
    [Localization("settlement.infected")] public Label InfectedLabel { get; }
    [Localization("settlement.village")] public Label VillageLabel { get; }
    [Localization("settlement.leader")] public Label LeaderLabel { get; }
    [Localization("settlement.stores")] public Label StoresLabel { get; }

    /// <summary>Stands where the goods would be when there are none.</summary>
    [Localization("settlement.resources")] public Label ResourcesLabel { get; }
}

/// <summary>Shows the chosen settlement as it is now; what was written last stays when it is gone.</summary>
public sealed class SettlementInformationController(SettlementInformationView view, IClosableHandler closable,
    IBackgroundClosableHandler backgroundClosable, InputContext input, SettlementContext settlements, ISettlementService service,
    IItemService items, FrameLoop loop) : AInformationController<SettlementInformationView>(view, closable, backgroundClosable, loop)
{
    protected override void Write()
    {
        if (!input.hasCurentSettlement
            || settlements.GetEntityWithUid(input.curentSettlement.Value) is not { hasArea: true, isDestroyed: false } settlement) return;
        View.TitleText.Text = settlement.name.Value;
        View.PopulationCountText.Text = $"{settlement.population.Value}/{settlement.maxPopulation.Value}";
        View.BuildingsText.Text = settlement.buildings.Value.ToStringWithSuffix();
        View.AreaText.Text = settlement.area.Value.ToStringWithSuffix();
        View.BornText.Text = $"{settlement.born.Value}";
        View.DeathsText.Text = $"{settlement.deaths.Value}";
        View.InfectedText.Text = settlement.infected.Value.ToStringWithSuffix();
        View.VillageAgeText.Text = settlement.age.Value.ToYearMonthString();
        View.LeaderText.Text = service.GetLeaderName(settlement.uid.Value);
        WriteItems(items.GetItems(settlement.uid.Value));
    }

    void WriteItems(List<ItemVo> stock)
    {
        stock.RemoveAll(item => item.amount < 1);
        stock.Sort((a, b) => a.type.CompareTo(b.type));
        while (View.Resources.Count > stock.Count) View.Resources.Remove(View.Resources[^1]);
        while (View.Resources.Count < stock.Count) View.Resources.Create();
        for (int i = 0; i < stock.Count; i++) View.Resources[i].Show(stock[i]);
        View.ResourcesLabel.IsActive = stock.Count == 0;
    }
}
