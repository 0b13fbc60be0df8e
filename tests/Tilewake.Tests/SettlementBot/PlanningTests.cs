/*
 * Checks the bookkeeping and the arithmetic behind a village's plans, mostly on objects made by
 * hand without a running game. The reserve tests feed goods into a SettlementBotContext and watch
 * how they spread over the food reserve, the other reserves in order of their creation, and the
 * goods left over. Further tests cover when meals give way to a child, what a plan is worth, and
 * how settlements regard each other. The last one starts a world to compare the registered
 * planning processors with those that exist in the assembly.
 */
namespace Tilewake.Tests.SettlementBot;

public sealed class PlanningTests
{
    /// <summary>
    /// Fixed growth numbers, so that the wheat amounts in the meal test don't depend on the game's
    /// own database.
    /// </summary>
    sealed class Growing : IGrowthDatabase
    {
        public GrowthVo Growth { get; } = new(Full: 1, BeyondFields: 0, Food: 5, Seconds: 0, EachTile: 1);
    }

    static ItemVo Wood(int amount) => new(EItemType.Wood, amount);

    [Fact]
    public void The_oldest_reserve_gets_goods_first_and_a_removed_one_gives_them_back()
    {
        // The reserves are counted without a settlement, so null will do here; the meal test needs
        // a real one.
        var context = new SettlementBotContext(null!);
        context.ItemAdded(Wood(4));
        var hut = context.AddReserve([Wood(10)]);
        var tower = context.AddReserve([Wood(5)]);
        Assert.Equal((4, 6), (hut.GetReservedCount(EItemType.Wood), hut.GetRequiredCount(EItemType.Wood)));
        Assert.Equal(5, tower.GetRequiredCount(EItemType.Wood));
        // The hut lacks 6 and the tower 5. Both lacks are merged into a single entry of 11.
        Assert.Equal(new(EItemType.Wood, 11), Assert.Single(context.RequiredItems));

        context.ItemAdded(Wood(8));
        Assert.True(hut.IsSatisfied);
        // Of the 8 new logs 6 complete the hut and 2 are left for the tower, which now lacks 5 - 2
        // = 3.
        Assert.Equal(3, tower.GetRequiredCount(EItemType.Wood));

        context.RemoveReserve(tower);
        Assert.Empty(context.RequiredItems);
        Assert.Equal(Wood(2), Assert.Single(context.AvailableItems));
        // Used goods are spent: removing the hut afterwards returns nothing, so the 2 logs from
        // the tower remain the only ones available.
        hut.Use();
        context.RemoveReserve(hut);
        Assert.Equal(Wood(2), Assert.Single(context.AvailableItems));
    }

    [Fact]
    public void Food_is_served_first_and_to_the_last_grain()
    {
        var context = new SettlementBotContext(null!);
        context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems, new ItemVo(EItemType.Wheat, 30));
        var child = context.AddReserve([new(EItemType.Wheat, 15)]);
        context.ItemAdded(new(EItemType.Wheat, 35));
        // The food reserve takes 30 of the 35 first, which leaves 5 for the child: 15 - 5 = 10 are
        // missing.
        Assert.Equal(10, child.GetRequiredCount(EItemType.Wheat));
        Assert.Equal(20, context.FoodReserve.ConsumeReserved(new(EItemType.Wheat, 20)).amount);
        // Only 10 of the 30 are left after the first meal. A request for more gets what there is,
        // and then 0, but no error.
        Assert.Equal(10, context.FoodReserve.ConsumeReserved(new(EItemType.Wheat, 20)).amount);
        Assert.Equal(0, context.FoodReserve.ConsumeReserved(new(EItemType.Wheat, 20)).amount);
    }

    /// <summary>
    /// Each row has twelve people, so only the wheat and the share of soldiers decide.
    /// </summary>
    [Theory]
    [InlineData(10, 2, 40, false)]
    [InlineData(10, 2, 60, true)]
    [InlineData(4, 8, 40, true)]
    public void Meals_come_before_a_child_until_there_is_enough_or_few_feed_many_soldiers(int workers, int soldiers, int wheat,
        bool isChildFirst)
    {
        var game = new GameContext();
        var home = new SettlementContext().CreateEntity();
        home.AddUid((Uid)1);
        var people = new SettlementUnitProfessionCache();
        for (int i = 0; i < workers + soldiers; i++)
        {
            var unit = game.CreateEntity();
            unit.AddSettlement((Uid)1);
            unit.AddObjectType(i < workers ? EObjectType.Human : EObjectType.HumanWarrior);
            people.AddUnit(unit, i < workers ? EUnitProfessionType.Worker : EUnitProfessionType.Warrior);
        }
        var context = new SettlementBotContext(home);
        var child = context.AddReserve([new(EItemType.Wheat, 15)]);
        var meals = new FoodBufferBotProcessor(people, new Growing(), new LoomTimeProvider(new()));
        // The first evaluation, with an empty store, makes the food reserve ask for wheat. Without
        // it the wheat would go to the child, whose reserve is the only other one.
        meals.EvaluatePlans(context, []);
        context.ItemAdded(new(EItemType.Wheat, wheat));
        Assert.Equal(wheat, context.FoodReserve.GetReservedCount(EItemType.Wheat));
        // The second evaluation sees the filled reserve and may release wheat from it. The child
        // is satisfied only if at least 15 are let go.
        meals.EvaluatePlans(context, []);
        Assert.Equal(isChildFirst, child.IsSatisfied);
    }

    [Fact]
    public void Goods_of_a_removed_reserve_go_to_the_next_one()
    {
        var context = new SettlementBotContext(null!);
        context.ItemAdded(Wood(40));
        var tower = context.AddReserve([Wood(40)]);
        var hut = context.AddReserve([Wood(12)]);
        // The tower held all 40 logs, so the hut can get its 12 only from what the removal sets
        // free.
        context.RemoveReserve(tower);
        Assert.True(hut.IsSatisfied);
    }

    /// <summary>
    /// Expected values are rounded to three digits, hence the tolerance of 0.001. Added to
    /// warriors, the last row gives the zero vector, which must still lead to an ordinary number.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 0.690f)]
    [InlineData(-2, 0, 0, 0.5f)]
    [InlineData(0, 2, 2, 0.196f)]
    [InlineData(-1, 0, 0, 0.652f)]
    public void Plans_that_balance_a_settlement_are_worth_more(float warlike, float collector, float trader, float worth)
    {
        var aim = BehaviourParameters.One.Normalized;
        var warriors = new BehaviourParameters(1, 0, 0);
        var candidate = new BehaviourParameters(warlike, collector, trader);
        Assert.Equal(worth, BehaviourUtils.CalculateProfitability(aim, warriors, candidate), 0.001f);
    }

    sealed class Quarrel(float weight) : ADiplomaticEvent
    {
        public override float GetEventWeight() => weight;
    }

    [Fact]
    public void An_event_changes_the_attitude_of_one_side_only()
    {
        var diplomacy = new SettlementDiplomaticService(new(), new(), new());
        Uid a = (Uid)1, b = (Uid)2, c = (Uid)3;
        foreach (var settlement in (Uid[])[a, b, c]) diplomacy.Add(settlement);
        diplomacy.ApplyEvent(a, c, new Quarrel(0.5f));
        // Attitudes start at -1 and the weight of the event is added: -1 + 0.5 = -0.5. Only the
        // view that c has of a changes; a still sees c at -1.
        Assert.Equal([new(a, -0.5f), new(b, -1)], diplomacy.GetAttitudes(c));
        Assert.Equal([new(b, -1), new(c, -1)], diplomacy.GetAttitudes(a));
        diplomacy.Remove(b);
        Assert.Equal(c, Assert.Single(diplomacy.GetAttitudes(a)).Unit);
    }

    [Fact]
    public void Each_wish_of_a_village_is_asked()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var world = new LoneWorld(1);
        // The map substitute is needed only while the world is created. It is cleared before the
        // assertion, so a failure doesn't leave it to other tests.
        ResourceSubstitute.Clear();
        var asked = world.Get<IEnumerable<IPlanningSettlementBotProcessor>>().Select(wish => wish.GetType());
        // Reflection finds the processors that exist, the container those that are registered.
        // Whatever is in the first set only is named in the message.
        var written = typeof(SettlementBotInstaller).Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(IPlanningSettlementBotProcessor)) && !type.IsAbstract);
        string forgotten = string.Join(", ", written.Except(asked).Select(type => type.Name));
        Assert.True(forgotten == "",
            $"{forgotten} would never be asked. Add it to SettlementBotInstaller, at its place in the order of planning");
    }
}
