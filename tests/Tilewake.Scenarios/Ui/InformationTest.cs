/*
 * Checks what the unit and settlement windows show while their subject changes, after they are
 * closed and after the subject is gone. The tests put the uid of a human or a village into the
 * InputContext, open a window through the SignalBus, change the entity and skip frames before they
 * read the view. One test goes the other way: it clicks on people in the scene and reads from the
 * InputContext who was selected.
 */
using R3;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>The windows about a human and his village always show the current values.</summary>
public sealed class InformationTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(24, ETileType.Plain);

    [Fact]
    public void Information_windows_show_current_values_until_their_subject_is_gone()
    {
        RunGame();
        Take(EToolType.Human);
        UseTool(MapCenter);
        // The list pattern matches only when there is exactly one settlement and it has exactly
        // one inhabitant, so Single and the index 0 below find their entity.
        WaitFor("A settler", () => Get<SettlementContext>().GetEntities() is [{ population.Value: 1 }], 2);
        var human = Get<GameContext>().GetEntities().Single(e => e.isUnit);
        var village = Get<SettlementContext>().GetEntities()[0];
        // The windows are opened without an argument, so the current unit and settlement must be
        // set first.
        Get<InputContext>().ReplaceCurentUnit(human.uid.Value);
        Get<InputContext>().ReplaceCurentSettlement(village.uid.Value);
        var signals = Get<Loom.Signals.SignalBus>();

        signals.OpenWindow<UnitInformationWindow>(EWindowLayer.Local);
        var unit = Get<UnitInformationView>();
        // Changed while the window is open: health 50 of 200 must fill a quarter of the bar, and a
        // dodge of 0.2 must read 20%.
        human.ReplaceMaxHealth(200);
        human.ReplaceHealth(50);
        human.ReplaceDodge(0.2f);
        SkipFrames(1);
        Assert.Equal(("50/200", 0.25f, "20%", village.name.Value),
            (unit.HealthText.Text, unit.HealthBar.Value, unit.DodgeLabel.Text, unit.HomeValue.Text));
        signals.BackWindow(EWindowLayer.Local);
        // A closed window no longer follows its subject: health is now 60, but the label keeps
        // 50/200 until the window is opened again.
        human.ReplaceHealth(60);
        SkipFrames(1);
        Assert.Equal("50/200", unit.HealthText.Text);

        signals.OpenWindow<SettlementInformationWindow>(EWindowLayer.Local);
        var stores = Get<SettlementInformationView>().ResourcesInformationView;
        var items = Get<IItemService>();
        // Emptying the stores first brings up the label for empty stores, and makes the stone
        // added later the only entry.
        items.RemoveAllItems(village.uid.Value);
        SkipFrames(2);
        Assert.Equal((0, true), (stores.ResourcesInformationCollection.Count, stores.ResourcesLabel.IsActive));
        items.AddItems(village.uid.Value, new ItemVo(EItemType.Stone, 2500));
        SkipFrames(2);
        Assert.Equal((1, false), (stores.ResourcesInformationCollection.Count, stores.ResourcesLabel.IsActive));
        // 2500 is shown as 3K, so the short form rounds up here and does not cut off to 2K.
        Assert.Contains(stores.Descendants().OfType<Loom.Ui.Label>(), label => label.IsVisible && label.Text == "3K");

        signals.BackWindow(EWindowLayer.Local);
        signals.OpenWindow<UnitInformationWindow>(EWindowLayer.Local);
        bool isGone = false;
        // Subscribed before the human is marked as destroyed, so that the event cannot be missed.
        using var end = human.OnDeadOrDestroyObservable().Subscribe(_ => isGone = true);
        human.isDestroyed = true;
        SkipFrames(3);
        // The window was opened again after the change to 60, and it keeps this last value when
        // the human is gone.
        Assert.Equal(("60/200", true), (unit.HealthText.Text, isGone));
        signals.BackWindow(EWindowLayer.Local);
    }

    /// <summary>
    /// In the simulation two people stand one behind the other, and the head of the front one covers a part of the other's tile.
    /// </summary>
    [Fact]
    public void Whoever_is_touched_is_selected_and_not_his_neighbour()
    {
        RunGame();
        GameEntity front = SpawnUnit(EObjectType.Human, new(10, 10)), back = SpawnUnit(EObjectType.Human, new(10, 11));
        SetBrainStopped(EObjectType.Human);
        Wait(1);
        Take(EToolType.SelectHuman);
        // The second value is a height above the unit's own position. The camera is centred on
        // that point, so a click in the middle of the screen touches it: front and back are each
        // touched 0.45 above their position, then the front one right at it.
        foreach (var (unit, part) in new[] { (front, 0.45f), (back, 0.45f), (front, 0) })
        {
            Get<ISceneCamera>().Position = unit.position.Value + unit.Lane() + new Vector2(0, part);
            Click(CenterScreen, 0.1f);
            Assert.Equal((unit.uid.Value, true), (Get<InputContext>().curentUnit.Value, Get<UnitInformationView>().IsShow));
            // The window is closed after each pass, so that IsShow in the next one proves a new
            // opening.
            Get<Loom.Signals.SignalBus>().BackWindow(EWindowLayer.Local);
            Wait(1);
        }
    }

    [Fact]
    public void A_village_whose_last_settler_has_died_shows_no_leader()
    {
        RunGame();
        var leader = SpawnUnit(EObjectType.Human, MapCenter);
        var village = CreateSettlement(leader);
        SkipFrames(2);
        PlaceBuilding(EObjectType.HumanHut, MapCenter + new Vector2Short(5, 0), settlement: village);
        SkipFrames(2);
        Get<InputContext>().ReplaceCurentSettlement(village.uid.Value);
        Get<Loom.Signals.SignalBus>().OpenWindow<SettlementInformationWindow>(EWindowLayer.Local);
        var view = Get<SettlementInformationView>();
        // The name must be there first, otherwise the empty text at the end would not show that
        // the open window has reacted to the death.
        Assert.Equal(leader.name.Value, view.LeaderText.Text);
        leader.isDestroyed = true;
        SkipFrames(3);
        Assert.Equal((false, 0, ""), (village.isDestroyed, village.population.Value, view.LeaderText.Text));
    }
}
