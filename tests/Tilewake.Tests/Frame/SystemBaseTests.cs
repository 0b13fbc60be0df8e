/*
 * Pins down how the base classes of systems behave, each through a small nested subclass that
 * counts or records the calls it gets. A test changes time or entities by hand, drives the system
 * through Execute, a FrameLoop or a Bootstrap, and compares the record. The reactive tests share
 * the field game, but xUnit makes a new instance of the class for each test, so no entities carry
 * over.
 */
using Loom.Frames;

namespace Tilewake.Tests.Frame;

public sealed class SystemBaseTests
{
    // Not Contexts.sharedInstance.game, which all games use: the systems of these tests never stop collecting the entities of their context
    readonly GameContext game = new();

    sealed class Time : ITimeProvider
    {
        public float DeltaTime { get; set; }
        /// <summary>
        /// Implemented explicitly because a C# class may not declare a member with its own name.
        /// </summary>
        float ITimeProvider.Time => 0;
        public float UnscaledTime => 0;
        public float UnscaledDeltaTime => 0;
        public float FixedDeltaTime => 0;
    }

    sealed class Counter(ITimeProvider time, float interval) : IntervalExecuteSystem(time, interval)
    {
        public int Count;
        protected override void UpdateInterval() => Count++;
    }

    /// <summary>
    /// Six frames of 0.75 make 4.5 seconds and so 4 calls. The remainder must carry over: starting
    /// from zero after each call would give just 3. The row with 3.5 wants three calls within a
    /// single frame.
    /// </summary>
    [Theory]
    [InlineData(0.75f, 6, 4)]
    [InlineData(3.5f, 1, 3)]
    [InlineData(0.1f, 5, 0)]
    public void An_interval_system_works_once_for_each_second_that_has_passed(float delta, int frames, int expected)
    {
        var system = new Counter(new Time { DeltaTime = delta }, 1);
        system.Initialize();
        for (int i = 0; i < frames; i++) system.Execute();
        Assert.Equal(expected, system.Count);
    }

    [Fact]
    public void An_interval_of_no_time_is_refused() => Assert.Throws<ArgumentException>(() => new Counter(new Time(), 0));

    sealed class Late(FrameProviders frames) : AActiveAfterFrameExecuteSystem(frames)
    {
        public int Count;
        protected override void Execute() => Count++;
    }

    [Fact]
    public void A_system_that_waits_a_frame_waits_again_in_the_next_world()
    {
        var loop = new FrameLoop();
        var system = new Late(new FrameProviders(loop));
        loop.Add(FramePhase.Tick, ((IExecuteSystem)system).Execute);
        // This frame passes before Initialize and must not count as the wait. The check for 0
        // below covers it as well as the direct call.
        loop.Step();
        system.Initialize();
        ((IExecuteSystem)system).Execute();
        Assert.Equal(0, system.Count);
        loop.Step();
        Assert.Equal(1, system.Count);
        // The loop still calls the system after Dispose, but the wait has begun anew, so the count
        // stays at 1.
        system.Dispose();
        loop.Step();
        Assert.Equal(1, system.Count);
    }

    sealed class Progresses(GameContext game) : AGameComponentReplacedReactiveSystem<ProgressComponent, int>(game)
    {
        public readonly List<(int, int, int)> Calls = [];
        public Action<GameEntity>? Meanwhile;

        protected override int GetValue(ProgressComponent component) => component.Value;

        protected override void OnReplaced(GameEntity entity, int last, int next)
        {
            Calls.Add((entity.creationIndex, last, next));
            // Runs after the call is recorded, so a call that fails here still appears in Calls.
            Meanwhile?.Invoke(entity);
        }
    }

    [Fact]
    public void A_changed_value_is_told_once_with_what_it_was_before_the_frame()
    {
        var system = new Progresses(game);
        GameEntity a = game.CreateEntity(), b = game.CreateEntity(), c = game.CreateEntity(), d = game.CreateEntity();
        a.AddProgress(3);
        a.ReplaceProgress(7);
        b.AddProgress(1);
        c.AddProgress(5);
        game.DestroyEntity(c);
        // The two changes of a give one call, from 0 to 7, since a missing component counts as 0.
        // c is gone before the system runs and d has no progress yet, so neither appears. The
        // second Execute finds nothing new.
        system.Execute();
        system.Execute();
        Assert.Equal([(a.creationIndex, 0, 7), (b.creationIndex, 0, 1)], system.Calls);

        system.Calls.Clear();
        a.RemoveProgress();
        b.ReplaceProgress(2);
        d.AddProgress(4);
        // Fails during the call for a, after destroying b, whose turn is still to come. The next
        // Execute must go on with d, without repeating a or telling of b.
        system.Meanwhile = _ =>
        {
            system.Meanwhile = null;
            game.DestroyEntity(b);
            throw new InvalidOperationException();
        };
        Assert.Throws<InvalidOperationException>(system.Execute);
        system.Execute();
        Assert.Equal([(a.creationIndex, 7, 0), (d.creationIndex, 0, 4)], system.Calls);
    }

    sealed class Wounds(GameContext game) : FixedReactiveSystem<GameEntity>(game, GameMatcher.Damage)
    {
        public int Count;
        protected override bool Filter(GameEntity entity) => true;
        protected override void Execute(GameEntity entity) => Count++;
    }

    [Fact]
    public void Some_systems_work_with_the_fixed_steps_only()
    {
        var system = new Wounds(game);
        var bootstrap = new Bootstrap([game], [system], [], [], new FrameProviders(new FrameLoop()));
        game.CreateEntity().AddDamage(1);
        // Tick must leave the damage alone without losing it, so that FixedTick still finds it.
        bootstrap.Tick();
        Assert.Equal(0, system.Count);
        bootstrap.FixedTick();
        Assert.Equal(1, system.Count);
    }

    sealed class Shared(GameContext game) : ASingleCollectorSystem<GameEntity>(game)
    {
        protected override ComponentTrigger GetTrigger() =>
            new(GameComponentsLookup.Progress, EInvokeCondition.Added | EInvokeCondition.Replace);
    }

    [Fact]
    public void A_shared_collector_gives_each_system_the_same_entities_until_the_frame_ends()
    {
        var system = new Shared(game);
        // kept changes twice but is listed once. The other two lose their component or are
        // destroyed before the read, so they drop out.
        GameEntity kept = game.CreateEntity(), changed = game.CreateEntity(), destroyed = game.CreateEntity();
        foreach (var entity in (GameEntity[])[kept, changed, destroyed]) entity.AddProgress(1);
        kept.ReplaceProgress(2);
        changed.RemoveProgress();
        game.DestroyEntity(destroyed);
        for (int i = 0; i < 2; i++)
        {
            // A second reading while this one is open throws. The using closes it at the end of
            // each round, so the next round can read the same entities again.
            using var collected = system.Collected;
            Assert.Equal([kept], collected.Entities);
            Assert.Throws<InvalidOperationException>(() => system.Collected);
        }
        system.Cleanup();
        // Cleanup also releases the collector's hold on the entity; a hold left behind would show
        // as a retainCount above 1.
        Assert.Equal((0, 1), (system.Count, kept.retainCount));
    }
}
