/*
 * Checks which work a Brain picks, when it switches and how it reports the end of a work. The
 * constructor gives a new entity two works, hunt with weight 10 and rest with weight 5, and a
 * clock that stands still until a test sets it, so a cooldown runs out just when the test says so.
 * Step runs the brain once and returns the calls that reached the works, in order, as one string
 * to compare.
 */
namespace Tilewake.Tests.Ai;

public sealed class BrainTests : IDisposable
{
    sealed class Time : ITimeProvider
    {
        float ITimeProvider.Time => Now;
        public float Now { get; set; }
        public float UnscaledTime => Now;
        public float DeltaTime => 0;
        public float UnscaledDeltaTime => 0;
        public float FixedDeltaTime => 0;
    }

    /// <summary>An action that logs its calls and returns the result that the test sets.</summary>
    sealed class Deed(EActionType type, float weight, List<string> log) : IAction
    {
        public ETaskStatus Ends = ETaskStatus.Continue;
        public float Weight = weight;
        public Action? Doing;

        public EActionType Type => type;
        public float Cooldown { get; init; } = 1;
        public float GetWeight(GameEntity entity) => Weight;

        bool Note(string what)
        {
            log.Add($"{what} {type}");
            return true;
        }

        public bool Begin(GameEntity entity) => Note("begin");
        public bool End(GameEntity entity) => Note("end");

        public ETaskStatus Execute(GameEntity entity)
        {
            Note("do");
            // Runs before Ends is read, so a test can still change the result or the weights here,
            // take the work off the brain, or throw.
            Doing?.Invoke();
            return Ends;
        }
    }

    readonly GameContext game = Contexts.sharedInstance.game;
    readonly GameEntity entity;
    readonly Time time = new();
    readonly List<string> log = [];
    readonly Brain brain;
    readonly Deed hunt, rest;

    public BrainTests()
    {
        entity = game.CreateEntity();
        entity.AddMemory([]);
        brain = new(entity, time);
        hunt = new(EActionType.ZombieHunting, 10, log);
        rest = new(EActionType.HerbivorousWandering, 5, log);
        // Rest goes in first though it weighs less, so a hunt that begins first shows that weight
        // counts and not the order of adding.
        brain.AddWork(rest);
        brain.AddWork(hunt);
    }

    /// <summary>
    /// The context is shared by the process, so an entity left in it would outlive this test.
    /// </summary>
    public void Dispose() => game.DestroyEntity(entity);

    string Step()
    {
        log.Clear();
        brain.Execute();
        return string.Join(", ", log).Replace("ZombieHunting", "hunt").Replace("HerbivorousWandering", "rest");
    }

    /// <summary>
    /// Rest outweighs hunt by 20 to 10 at once, but at time 0 no cooldown of 1 is over. At time 1
    /// the switch comes, and the memory is empty after it.
    /// </summary>
    [Fact]
    public void The_best_is_done_until_something_better_comes_up()
    {
        Assert.Equal("begin hunt, do hunt", Step());
        Assert.Equal("do hunt", Step());
        entity.memory.Value.Add(3);
        rest.Weight = 20;
        Assert.Equal("do hunt", Step());
        time.Now = 1;
        Assert.Equal("end hunt, begin rest, do rest", Step());
        Assert.Empty(entity.memory.Value);
    }

    /// <summary>
    /// The meal began with weight 130. In the first case that old weight would lose to 132, but the
    /// new 143 wins; in the second it would beat 120, but the new 100 loses.
    /// </summary>
    [Theory]
    [InlineData(143, 132, "do meal")]
    [InlineData(100, 120, "end meal, begin berries, do berries")]
    public void When_something_else_is_due_what_it_does_now_is_weighed_again_too(float mealWeight, float berriesWeight, string done)
    {
        var meal = new Deed(EActionType.SettlementEat, 130, log) { Cooldown = 5 };
        var berries = new Deed(EActionType.HerbivorousGameEntityEating, 120, log) { Cooldown = 3 };
        brain.AddWork(meal);
        brain.AddWork(berries);
        Step();
        // After 3 seconds only the cooldown of the berries is over, so only they are due to be weighed again
        meal.Weight = mealWeight;
        berries.Weight = berriesWeight;
        time.Now = 3;
        Assert.Equal(done, Step().Replace("SettlementEat", "meal").Replace("HerbivorousGameEntityEating", "berries"));
    }

    [Fact]
    public void After_a_meal_nothing_begins_that_only_weighed_much_while_it_was_hungry()
    {
        var meal = new Deed(EActionType.SettlementEat, 130, log);
        var berries = new Deed(EActionType.HerbivorousGameEntityEating, 120, log) { Cooldown = 5 };
        brain.AddWork(meal);
        brain.AddWork(berries);
        meal.Ends = ETaskStatus.Success;
        meal.Doing = () => meal.Weight = berries.Weight = 0;
        Assert.EndsWith("end SettlementEat", Step());
        // No cooldown is over yet. With their old weight of 120 the berries would come next, so
        // hunt with 10 shows that the works were weighed anew after the success.
        time.Now = 0.1f;
        Assert.Equal("begin hunt, do hunt", Step());
    }

    /// <summary>
    /// A failure leads on to the next best work within the same step, while a success ends the step
    /// and lets the failed hunt be tried again, though the clock has not moved.
    /// </summary>
    [Fact]
    public void A_failed_action_is_not_tried_again_while_the_next_best_one_runs()
    {
        hunt.Ends = ETaskStatus.Failure;
        Assert.Equal("begin hunt, do hunt, end hunt, begin rest, do rest", Step());
        Assert.Equal("do rest", Step());
        rest.Ends = ETaskStatus.Success;
        Assert.Equal("do rest, end rest", Step());
        Assert.StartsWith("begin hunt", Step());
    }

    [Fact]
    public void A_failed_action_is_tried_again_when_there_is_a_new_reason_for_it()
    {
        hunt.Ends = ETaskStatus.Failure;
        Step();
        // The weight is below 0 at time 1 and back at 10 at time 2, one cooldown apart, so that
        // the brain notices both changes.
        hunt.Weight = -1;
        time.Now = 1;
        Assert.Equal("do rest", Step());
        hunt.Weight = 10;
        time.Now = 2;
        Assert.StartsWith("end rest, begin hunt", Step());
    }

    [Fact]
    public void When_all_has_failed_it_rests_for_one_step()
    {
        hunt.Ends = rest.Ends = ETaskStatus.Failure;
        string all = Step();
        Assert.Equal("begin hunt, do hunt, end hunt, begin rest, do rest, end rest", all);
        Assert.Equal("", Step());
        Assert.Equal(all, Step());
    }

    [Fact]
    public void An_action_with_a_negative_weight_is_never_chosen()
    {
        hunt.Weight = -1;
        Assert.Equal("begin rest, do rest", Step());
    }

    [Fact]
    public void Stops_are_counted_and_end_the_work_at_once()
    {
        Step();
        // Cleared by hand because SetStop runs outside Step. The log then shows that the second
        // stop does not end the work again.
        log.Clear();
        brain.SetStop(true);
        brain.SetStop(true);
        Assert.Equal(["end ZombieHunting"], log);
        brain.SetStop(false);
        Assert.True(brain.IsStopped);
        brain.SetStop(false);
        Assert.Equal(("begin hunt, do hunt", false), (Step(), brain.IsStopped));
    }

    [Fact]
    public void A_work_may_take_itself_off_the_brain_and_is_told_how_it_ended()
    {
        var raid = new Deed(EActionType.AttackEnemySettlement, 50, log) { Ends = ETaskStatus.Failure };
        ETaskStatus? ended = null;
        using var listening = R3.ObservableSubscribeExtensions.Subscribe(brain.AddWork(raid).EndWork, status => ended = status);
        // The work is removed while its Execute still runs, which then returns Failure. Together
        // they must log one end.
        raid.Doing = () => brain.RemoveWork(raid.Type);
        Step();
        Assert.Equal(["begin AttackEnemySettlement", "do AttackEnemySettlement", "end AttackEnemySettlement"], log);
        Assert.NotNull(ended);
        Assert.Equal("begin hunt, do hunt", Step());
    }

    [Fact]
    public void When_a_failed_order_is_taken_back_the_next_best_action_follows()
    {
        var order = new Deed(EActionType.HarvestTree, 300, log) { Ends = ETaskStatus.Failure };
        // The removal happens inside the step, and hunt must still begin in that same step.
        using var listening = R3.ObservableSubscribeExtensions.Subscribe(brain.AddWork(order).EndWork, _ => brain.RemoveWork(order.Type));
        Assert.EndsWith("begin hunt, do hunt", Step());
    }

    [Fact]
    public void An_error_in_one_work_is_its_failure()
    {
        hunt.Doing = () => throw new InvalidOperationException("Nobody there");
        Assert.EndsWith("begin rest, do rest", Step());
    }
}
