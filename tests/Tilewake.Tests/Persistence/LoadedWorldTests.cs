/*
 * Checks what a running game makes of a world file: what it shows, what it repairs and what stays
 * as it was. The tests enter a game, then save it or build a state by hand, and load the bytes
 * into the same fixture. They let some frames pass before they look, so that the systems have
 * worked on the loaded entities. Uids outlive the loading, which is how a test finds its entities
 * again, whereas entity objects taken before must be looked up anew.
 */
using Tilewake.Ui.Screens;
using static Tilewake.Tests.Persistence.WorldFileTests;

namespace Tilewake.Tests.Persistence;

/// <summary>The state of a world after it was loaded from its file.</summary>
public sealed class LoadedWorldTests
{
    [Fact]
    public void The_figures_of_a_loaded_world_are_shown_once()
    {
        using var fixture = new GameFixture().Enter();
        WorldFileTests.Load(fixture, KeptFolderTests.Migrate(fixture, KeptFolderTests.World));
        fixture.Run(3);
        var info = fixture.Get<WorldContext>().infoEntity!;
        // The game was entered before the world was loaded, so the display had two occasions to
        // register. A second listener would mean that it used both.
        Assert.Single(info.worldAgeListener.value);
        Assert.Equal($"{info.buildings.Value}", fixture.Get<ToolPanelView>().MainInfoView.WorldInfoPanelView.BuildingsCountText.Text);
    }

    /// <summary>
    /// Saves the running game and decodes the result, so a state that can't be written or read back
    /// throws here.
    /// </summary>
    static GameState StateOf(GameFixture fixture) => GameStateByteConverter.FromBytes(Save(fixture));

    /// <summary>
    /// Each entry spoils a state that is whole otherwise, on a map 32 tiles wide. A field at x 30
    /// with a width of 3 ends at 33 and so lies partly outside, and a unit at x 32 is one tile
    /// beyond the last, 31. With int.MaxValue as a uid, there is no higher one left for the next
    /// entity.
    /// </summary>
    static readonly Dictionary<string, Action<GameState>> Faults = new()
    {
        ["A field beside the map"] = s => s.Settlements[0].GardenBed![0].Zone = new(40, 2, 3, 5),
        ["A field that is half on the map"] = s => s.Settlements[0].GardenBed![0].Zone = new(30, 2, 3, 5),
        ["A field as large as the land"] = s => s.Settlements[0].GardenBed![0].Zone = new(-16000, -16000, 32000, 32000),
        ["Curses on one settler"] = s => s.Effects.AddRange(Enumerable.Range(0, 9).Select(i =>
            new EffectState { Uid = (Uid)(8000 + i), Owner = s.Units[0].Uid, EffectType = EEffectType.Cursing, NextTick = 1 })),
        ["A house in a hurry"] = s => s.Effects.Add(
            new() { Uid = (Uid)8000, Owner = s.Buildings[0].Uid, EffectType = EEffectType.Accelerating }),
        ["A house on the rim"] = s => s.Buildings[0].Position = new(-1, 4),
        ["A house nowhere"] = s => s.Buildings[0].Position = new(float.NaN, 4),
        ["A skill that is not a number"] = s => s.Units[0].Accuracy = float.NaN,
        ["Settlers on the rim"] = s => s.Units.ForEach(unit => unit.Position = new(32, -1)),
        ["No time has passed"] = s =>
        {
            s.WorldState.Age = null;
            s.WorldState.Deaths = null;
        },
        ["A tower without end"] = s => s.Buildings[0].Level = 77,
        ["The last identity"] = s => s.Items[0].Uid = (Uid)int.MaxValue,
    };

    /// <summary>
    /// Only the names are handed to the theory, so each fault shows up as a test of its own, and
    /// the test looks up the action by its name.
    /// </summary>
    public static TheoryData<string> FaultNames => [.. Faults.Keys];

    [Theory]
    [MemberData(nameof(FaultNames))]
    public void Faulty_parts_of_a_loaded_world_are_removed_and_the_rest_stays(string fault)
    {
        // Must be in place before the fixture is entered, because the map is made then.
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var state = Full(32);
        Array.Fill(state.MapState.TileTypes, ETileType.Plain);
        // The fault goes into the state before it is encoded, so it reaches the game the way a
        // damaged file would.
        Faults[fault](state);
        Load(fixture, BytesOf(state));
        fixture.Run(60);
        // Holds also where age and deaths were null in the file, so loading has to fill them in.
        Assert.True(fixture.Get<WorldContext>().infoEntity is { hasAge: true, hasDeaths: true });
        // Two living units are expected for faults in the units as well: a skill that is NaN or a
        // place off the map must not cost the unit itself.
        Assert.Equal(2, fixture.Get<GameContext>().GetEntities().Count(e => e is { isUnit: true, maxHealth.Value: > 0 }));
        // Reading the state fails if a uid is used twice
        StateOf(fixture);
    }

    [Fact]
    public void A_village_goes_on_as_it_was_saved()
    {
        Mock.MapWithSize(64, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var game = fixture.Get<GameContext>();
        var villages = fixture.Get<ISettlementService>();
        var placement = fixture.Get<IBuildingPlacementService>();
        var settler = game.CreateUnit(EObjectType.Human, new(30, 30), 0);
        var home = villages.Create(settler.uid.Value).uid.Value;
        settler.ReplaceSettlement(home);
        for (int i = 0; i < 12; i++)
        {
            // A grid of four columns with 12 tiles between them: i = 5 gives column 1 and row 1,
            // so (18, 18), and the last hut stands at (42, 30), well inside the 64 tiles.
            var place = new Vector2Short(6 + i % 4 * 12, 6 + i / 4 * 12);
            placement.TryCreateBuilding(EObjectType.HumanHut, place, isCompleted: true, 0)!.ReplaceSettlement(home);
        }
        fixture.Run(3);
        fixture.Get<SettlementContext>().GetEntityWithUid(home)!.ReplaceAge(new(700, 0, 0));
        // Differs from the 650 expected after loading, so the test would notice if this day were
        // simply kept.
        fixture.Get<SettlementContext>().GetEntityWithUid(home)!.ReplaceLastRaid(600);
        // Peace is given in seconds and is cut to whole days here. Three times that plus 50 puts
        // the world 50 days behind the last multiple, as long as peace lasts more than 50 days.
        int peace = (int)(fixture.Get<IRaidDatabase>().Raids.Peace / AddWorldAgeSystem.SecondsPerDay);
        fixture.Get<WorldContext>().infoEntity!.ReplaceAge(new(3 * peace + 50, 0, 0));
        fixture.Get<IItemService>().AddItems(settler.uid.Value, new ItemVo(EItemType.Stone, 3));
        // Sorted by uid, because the order of the entities may be another one after loading.
        int[] looks() => [.. game.GetEntities().Where(e => e.isBuilding).OrderBy(e => (int)e.uid.Value).Select(e => e.spriteIndex.Value)];
        int[] before = looks();
        // If all huts looked alike, the comparison after loading would prove nothing.
        Assert.NotEqual(1, before.Distinct().Count());

        Load(fixture, Save(fixture));
        fixture.Run(3);
        Assert.Equal(before, looks());
        // The stones were given to the settler but are counted for his village, so his tie to it
        // must have survived too.
        Assert.Equal(3, fixture.Get<IItemService>().GetItemAmount(home, EItemType.Stone));
        // Raids aren't saved: the last one counts as 50 days ago, when the age of the world was a multiple of the peace
        Assert.Equal(700 - 50, fixture.Get<SettlementContext>().GetEntityWithUid(home)!.lastRaid.Age);

        // New villages don't get the colour of the loaded one
        int[] colours = [.. Enumerable.Range(0, fixture.Get<ISettlementColorsDatabase>().GetColors().Length - 1)
            .Select(_ => villages.Create(Uid.Empty).materialIndex.Value)];
        // One village fewer than there are colours was founded. With 5 colours the 4 new villages
        // must take exactly the 4 that the loaded one leaves free.
        Assert.DoesNotContain(fixture.Get<SettlementContext>().GetEntityWithUid(home)!.materialIndex.Value, colours);
        Assert.Equal(colours.Length, colours.Distinct().Count());
    }

    [Fact]
    public void A_hungry_village_does_not_spend_its_food_on_a_child_when_it_is_loaded()
    {
        Mock.MapWithSize(64, ETileType.Plain);
        Mock.Barren.Apply();
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var game = fixture.Get<GameContext>();
        var items = fixture.Get<IItemService>();
        var placement = fixture.Get<IBuildingPlacementService>();
        var home = fixture.Get<ISettlementService>().Create(Uid.Empty).uid.Value;
        for (int i = 0; i < 8; i++) game.CreateUnit(EObjectType.Human, new(26 + i, 25), 0).ReplaceSettlement(home);
        placement.TryCreateBuilding(EObjectType.HumanMainHut, new(30, 30), isCompleted: true, 0)!.ReplaceSettlement(home);
        for (int i = 0; i < 4; i++)
            placement.TryCreateBuilding(EObjectType.HumanHut, new(10 + i * 12, 40), isCompleted: true, 0)!.ReplaceSettlement(home);
        fixture.Run(200);
        // No frame runs between this and the saving, so the village first meets the wheat after it
        // was loaded.
        items.AddItems(home, new ItemVo(EItemType.Wheat, 30));
        Load(fixture, Save(fixture));
        fixture.Run(150);
        var village = fixture.Get<SettlementContext>().GetEntityWithUid(home)!;
        // There is still room for a child, so a lack of houses can't be the reason that none was
        // born.
        Assert.True(village.population.Value < village.maxPopulation.Value);
        // Both are needed: no birth was counted, and the 30 wheat weren't spent either.
        Assert.Equal((0, 30), (village.born.Value, items.GetItemAmount(home, EItemType.Wheat)));
    }

    [Fact]
    public void A_field_sown_while_the_game_saved_ripens_and_no_plant_is_refilled()
    {
        Mock.MapWithSize(16, ETileType.Plain);
        Mock.Barren.Apply();
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var items = fixture.Get<IItemService>();
        // Plants in row 8 and returns the uid, as the entity itself is replaced by loading.
        Uid plant(EObjectType type, int x)
        {
            Assert.True(fixture.Get<IPlantService>().PlacePlant(type, new(x, 8), out var planted));
            return planted!.uid.Value;
        }
        var (eaten, emptied) = (plant(EObjectType.Bush, 4), plant(EObjectType.Bush, 8));
        fixture.Run(2);
        // A bush bears 30, so 5 are left on this one and none on the next. Loading must not fill
        // up either of them.
        items.RemoveItems(eaten, new ItemVo(EItemType.Wheat, 25));
        items.RemoveItems(emptied, new ItemVo(EItemType.Wheat, 30));
        // The tile has to become a garden bed before wheat is sown on it. No frame runs from here
        // to the saving, so the wheat is saved in the state in which it was placed.
        fixture.Get<IMapService>().UpdateTileType(fixture.Get<IMapEntityHolder>().GetEntity(12, 8), ETileType.GardenBed);
        var sown = plant(EObjectType.Wheat, 12);
        Load(fixture, Save(fixture));
        fixture.Run(30);
        Assert.Equal([20, 5, 0], new[] { sown, eaten, emptied }.Select(uid => items.GetItemAmount(uid, EItemType.Wheat)));
        var game = fixture.Get<GameContext>();
        // The emptied bush is gone altogether, so its 0 above isn't that of a bush standing there
        // without fruit.
        Assert.Null(game.GetEntityWithUid(emptied));
        Assert.False(fixture.Get<IPlantService>().IsMature(game.GetEntityWithUid(sown)!));
    }
}
