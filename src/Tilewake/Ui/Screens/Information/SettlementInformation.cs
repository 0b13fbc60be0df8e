using Loom.Ui;
using R3;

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

    public static string IconOf(EItemType type) =>
        type == EItemType.Meat ? "meat"
            : "item" + string.Concat(type.ToString().Select(c => char.IsUpper(c) ? $"-{char.ToLowerInvariant(c)}" : $"{c}"));
}

public sealed class SettlementInformationView : DialogView
{
    public SettlementInformationView(Skin skin) : base(skin, 250)
    {
        CloseButton.Name = "[SettlementInformationView] Button - Close";
        var grid = Sheet.Add(new Grid { Cell = Px(102, 14), Spacing = Px(18, 2), Columns = 2 });
        (PopulationLabel, PopulationCountText) = Pair(grid);
        (BornLabel, BornText) = Pair(grid);
        (BuildingsLabel, BuildingsText) = Pair(grid);
        (DeathsLabel, DeathsText) = Pair(grid);
        (AreaLabel, AreaText) = Pair(grid);
        (InfectedLabel, InfectedText) = Pair(grid);
        var more = Sheet.Add(new Column { Spacing = Px(2) });
        (VillageLabel, VillageAgeText) = Line(more);
        (LeaderLabel, LeaderText) = Line(more);
        StoresLabel = Sheet.Add(new Label { Color = Skin.Wood });
        ResourcesLabel = Sheet.Add(new Label());
        var goods = Sheet.Add(new Grid { Cell = Px(50, 18), Spacing = Px(4, 2), Columns = 4 });
        Resources = new(goods, () => new ItemInformationView(skin));
    }

    static (Label, Label) Pair(UiNode parent)
    {
        var cell = parent.Add(new UiNode());
        return (cell.Add(new Label { Anchor = Anchor.Left, Color = Skin.Wood }), cell.Add(new Label { Anchor = Anchor.Right }));
    }

    static (Label, Label) Line(UiNode parent)
    {
        var line = parent.Add(new Row { Spacing = Px(6) });
        return (line.Add(new Label { Color = Skin.Wood }), line.Add(new Label()));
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
public sealed class SettlementInformationController(SettlementInformationView view, ClosableHandler closable,
    BackgroundClosableHandler backgroundClosable, InputContext input, SettlementContext settlements, ISettlementService service,
    IItemService items, FrameLoop loop) : UiController<SettlementInformationView>(view), IInitializable, IDisposable
{
    IDisposable hook = Disposable.Empty;

    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Local);
        backgroundClosable.Initialize(View, EWindowLayer.Local);
    }

    protected override void OnShow()
    {
        Write();
        hook = loop.Add(FramePhase.Update, Write);
    }

    protected override void OnHide() => hook.Dispose();

    void Write()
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

    public void Dispose() => hook.Dispose();
}
