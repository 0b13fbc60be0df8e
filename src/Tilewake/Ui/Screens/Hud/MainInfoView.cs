/*
 * Shows six figures of the world in a grid of three columns, next to the social panel.
 * MainInfoPanelHandler gives each of the two child views to its own handler and then fits the
 * width of the grid. WorldInfoPanelHandler.Start registers for info, and OnInfo then adds the
 * handler as listener for each figure on the entity that it receives. From there on, every change
 * ends in one of the short On methods, which write the text of a label. They all go through View,
 * so Initialize has to run before the first of them is called.
 */
using Loom.Ui;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The figures of the world, and buttons to the game's pages on the web.</summary>
public sealed class MainInfoView : UiNode
{
    public MainInfoView(Skin skin)
    {
        // The size counts from that of the parent. Beginning 8 from the left, a width of -47 set
        // by Fit leaves 39 free on the right for the social panel, and -16 leaves 8.
        WorldInfoPanelView = Add(new WorldInfoPanelView(skin) { Anchor = Anchor.Fill with { Pivot = Vector2.Zero }, Position = Px(8, 8) });
        SocialPanelView = Add(new SocialPanelView(skin) { Anchor = Anchor.Right, Position = Px(-9, -1) });
        // HintPanelHandler.ShowHint reads the Root of a note to keep it on the screen, so the note
        // must hang in the tree.
        Add(SocialPanelView.SocialHintPanelView);
    }

    public WorldInfoPanelView WorldInfoPanelView { get; }
    public SocialPanelView SocialPanelView { get; }

    /// <summary>Without web pages, the figures get the whole width.</summary>
    public void Fit() => WorldInfoPanelView.Size = Px(SocialPanelView.IsActive ? -47 : -16, -16);
}

public interface IMainInfoPanelHandler : IPanelHandler<MainInfoView>;

public sealed class MainInfoPanelHandler(IWorldInfoPanelHandler worldInfo, ISocialPanelHandler social)
    : APanelHandler<MainInfoView>, IMainInfoPanelHandler
{
    public override void Initialize(MainInfoView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        worldInfo.Initialize(view.WorldInfoPanelView, layer);
        social.Initialize(view.SocialPanelView, layer);
        // Comes after social.Initialize, since Fit reads whether the social panel is active. The
        // width is worked out just once here and doesn't follow a later change of IsActive.
        view.Fit();
    }
}

/// <summary>The six figures of the world.</summary>
public sealed class WorldInfoPanelView : UiNode
{
    /// <summary>
    /// The position in this list is also the index in titles and values, so a new order here needs
    /// the same order in the properties below.
    /// </summary>
    static readonly string[] signs = ["age", "people", "tab-life", "buildings", "deaths", "infected"];

    // An age needs more room than a number, so the first column is the widest
    static readonly int[] widths = [146, 104, 116];

    readonly Label[] titles = new Label[signs.Length], values = new Label[signs.Length];

    public WorldInfoPanelView(Skin skin)
    {
        var row = Add(new Row { Margin = 0, Spacing = Px(6) });
        Column[] columns =
            [.. widths.Select(width => row.Add(new Column { Size = Px(width, 0), Grow = 1, Stretches = true, Spacing = Px(4) }))];
        for (int i = 0; i < titles.Length; i++)
        {
            // Fills the grid row by row: indices 0 to 2 are the upper row, and index 4 (deaths)
            // goes to column 4 % 3 = 1, under the people.
            var place = columns[i % columns.Length].Add(new Picture(skin["slot"]) { Size = Px(0, 25) });
            // The box spans 4 to 20 whatever the size of the picture, so each title can begin at
            // 24.
            place.Add(new UiNode { Anchor = Anchor.Left, Position = Px(4, 0), Size = Px(16, 16) }).Add(new Picture(skin[signs[i]]));
            titles[i] = place.Add(new Label { Anchor = Anchor.Left, Position = Px(24, 0) });
            values[i] = place.Add(new Label { Anchor = Anchor.Right, Position = Px(-6, 0), Color = Skin.Good });
        }
    }

    [Localization("info.age")] public Label AgeTitle => titles[0];
    [Localization("info.population")] public Label PopulationTitle => titles[1];
    [Localization("info.animals")] public Label AnimalsTitle => titles[2];
    [Localization("info.buildings")] public Label BuildingsTitle => titles[3];
    [Localization("info.deaths")] public Label DeathsTitle => titles[4];
    [Localization("info.infected")] public Label InfectedTitle => titles[5];

    /// <summary>
    /// The one value made of words: OnAge gives it a pattern to localize, while the others get
    /// plain digits and need no attribute.
    /// </summary>
    [Localization("age.years_months", dynamic: true)] public Label WorldAgeText => values[0];
    public Label WorldPopulationText => values[1];
    public Label AnimalsCountText => values[2];
    public Label BuildingsCountText => values[3];
    public Label TotalDeathsText => values[4];
    public Label InfectedCountText => values[5];
}

public interface IWorldInfoPanelHandler : IPanelHandler<WorldInfoPanelView>;

/// <summary>Shows the figures of the world as they change.</summary>
public sealed class WorldInfoPanelHandler(WorldContext world, IUiReflectionManager reflection)
    : APanelHandler<WorldInfoPanelView>, IWorldInfoPanelHandler, IStartable, IInfoListener, IWorldAgeListener, IWorldPopulationListener,
    IAnimalsListener, IWorldInfectedListener, IWorldDeathsListener, IWorldBuildingsListener
{
    public override void Initialize(WorldInfoPanelView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        reflection.Reflect(view);
    }

    /// <summary>
    /// The new entity just carries the listener. The one that holds the figures comes as the
    /// argument of OnInfo.
    /// </summary>
    public void Start() => world.CreateEntity().AddInfoListener(this);

    public void OnInfo(WorldEntity entity)
    {
        entity.AddWorldAgeListener(this);
        entity.AddWorldPopulationListener(this);
        entity.AddAnimalsListener(this);
        entity.AddWorldInfectedListener(this);
        entity.AddWorldDeathsListener(this);
        entity.AddWorldBuildingsListener(this);
        // Listeners hear of later changes, so values that are already there are written at once. A
        // figure that isn't set yet is skipped, and its label waits for the first change.
        if (entity.hasAge) OnAge(entity, entity.age.Value);
        if (entity.hasPopulation) OnPopulation(entity, entity.population.Value);
        if (entity.hasAnimals) OnAnimals(entity, entity.animals.Value);
        if (entity.hasInfected) OnInfected(entity, entity.infected.Value);
        if (entity.hasDeaths) OnDeaths(entity, entity.deaths.Value);
        if (entity.hasBuildings) OnBuildings(entity, entity.buildings.Value);
    }

    public void OnAge(WorldEntity entity, AgeDate value) => View.WorldAgeText.Text = StringUtils.ToLocalizationPattern(value);
    public void OnPopulation(WorldEntity entity, int value) => View.WorldPopulationText.Text = value.ToString();
    public void OnAnimals(WorldEntity entity, int value) => View.AnimalsCountText.Text = value.ToString();
    public void OnInfected(WorldEntity entity, int value) => View.InfectedCountText.Text = value.ToString();
    public void OnDeaths(WorldEntity entity, int value) => View.TotalDeathsText.Text = value.ToString();
    public void OnBuildings(WorldEntity entity, int value) => View.BuildingsCountText.Text = value.ToString();
}
