/*
 * Guards the component tables and event systems of the contexts against losing entries or changing
 * order, and checks a unique flag and the text form of an entity. The tests read the lookups and
 * contexts directly, without a running game.
 */
namespace Tilewake.Tests.Entities;

public class ComponentTableTests
{
    [Fact]
    public void No_context_has_lost_components_or_events()
    {
        (int Components, int Events)[] sizes =
        [
            (GameComponentsLookup.TotalComponents, new GameEventSystems(new Contexts()).Systems.Count),
            (SettlementComponentsLookup.TotalComponents, new SettlementEventSystems(new Contexts()).Systems.Count),
            (DailyEnergyComponentsLookup.TotalComponents, new DailyEnergyEventSystems(new Contexts()).Systems.Count),
            (WorldComponentsLookup.TotalComponents, new WorldEventSystems(new Contexts()).Systems.Count),
            (InputComponentsLookup.TotalComponents, new InputEventSystems(new Contexts()).Systems.Count),
            (EffectComponentsLookup.TotalComponents, new EffectEventSystems(new Contexts()).Systems.Count),
            (TutorialComponentsLookup.TotalComponents, new TutorialEventSystems(new Contexts()).Systems.Count),
            (ItemComponentsLookup.TotalComponents, new ItemEventSystems(new Contexts()).Systems.Count),
        ];
        (int Components, int Events)[] least = [(115, 37), (42, 16), (17, 6), (16, 7), (12, 1), (10, 2), (10, 1), (9, 4)];
        // Zip pairs by position and stops at the shorter array, so both must keep the same order
        // and a new context needs an entry in each. The numbers are lower bounds: (116, 37) passes
        // against (115, 37), but (114, 40) fails.
        Assert.All(sizes.Zip(least), context => Assert.True(
            context.First.Components >= context.Second.Components && context.First.Events >= context.Second.Events, $"{context}"));
    }

    /// <summary>
    /// Samples from the start to near the end of the table: a component put in or taken out before
    /// one of them shifts its index and fails here.
    /// </summary>
    [Theory]
    [InlineData(0, "AccuracyListener")]
    [InlineData(11, "Destroyed")]
    [InlineData(38, "MovingToGameEntity")]
    [InlineData(74, "Health")]
    [InlineData(93, "GameOwnerListener")]
    [InlineData(113, "SwimmingRemovedListener")]
    public void Game_components_keep_their_places(int index, string name) => Assert.Equal(name, GameComponentsLookup.componentNames[index]);

    [Fact]
    public void The_unique_flag_of_the_world_is_not_the_one_that_settlements_share()
    {
        var world = new WorldContext { isLoaded = true };
        // Setting the flag is enough to create the one entity that carries it.
        Assert.Same(world.loadedEntity, Assert.Single(world.GetEntities()));
        Assert.False(typeof(ILoadedEntity).IsAssignableFrom(typeof(WorldEntity)));
    }

    [Fact]
    public void An_entity_is_printed_with_all_it_holds()
    {
        var pig = new GameContext().CreateEntity();
        pig.isUnit = true;
        pig.AddHealth(10);
        pig.AddName("Oink");
        pig.AddPlanedBuilding(EObjectType.HumanHut, new(2, 3), 1);
        // The parts do not follow the order in which they were added: the unit flag was set first
        // but comes after the name, which is shown without its text.
        Assert.Equal("GameEntity_0(Name, PlanedBuilding: HumanHut, 1, (2, 3), IsUnit, Health: 10)", pig.ToString());
    }
}
