/*
 * Checks the ways in which code is told of a change: one-time notices, event holders, a balance
 * that reports over a signal bus, single answers from a stream and linked actions. Listeners
 * append to heard, so one string shows who was called and in what order. xUnit makes a new
 * instance for each test, so heard and completable start out fresh.
 */
using Loom.Signals;
using R3;

namespace Tilewake.Tests.Foundation;

public class NoticeTests
{
    readonly Completable completable = new();
    string heard = "";

    [Fact]
    public void All_subscribers_are_called_once_even_if_one_throws()
    {
        completable.Subscribe(() => completable.Subscribe(() => heard += "c"));
        completable.Subscribe(() => throw new InvalidOperationException());
        // Invoke is itself a listener here, so a call from inside the round must not start the
        // others again.
        completable.Subscribe(completable.Invoke);
        completable.Subscribe(() => heard += "b");
        completable.Invoke();
        completable.Invoke();
        Assert.Equal("bc", heard);
    }

    [Fact]
    public void A_notice_that_is_used_again_at_once_keeps_its_new_listener()
    {
        completable.Subscribe(() =>
        {
            // Clear drops "old" before its turn. The listener added after it belongs to the next
            // round, so the first Invoke leaves heard empty.
            completable.Clear();
            completable.Subscribe(() => heard += "new");
        });
        completable.Subscribe(() => heard += "old");
        completable.Invoke();
        Assert.Equal("", heard);
        completable.Invoke();
        Assert.Equal("new", heard);
    }

    [Fact]
    public void A_failing_listener_keeps_nothing_from_the_others()
    {
        void hear(int value) => heard += value;
        var holder = new EventHolder<int>().Add(_ => throw new InvalidOperationException()).Add(hear);
        holder.Invoke(1);
        // Each use of hear may make a new delegate, but delegates with equal target and method are
        // equal, so Remove finds it. The throwing listener remains.
        holder.Remove(hear).Invoke(2);
        Assert.Equal("1", heard);
        Assert.True(holder.HasListeners);
    }

    sealed record Changed(ENumeralEventType Type, int Value);

    sealed class Coins(SignalBus bus, int value) : AIntPropertyWithEvent(bus, value)
    {
        protected override void InvokeEvent(SignalBus signalBus, ENumeralEventType type, int value) =>
            signalBus.Fire(new Changed(type, value));
    }

    [Fact]
    public void A_balance_publishes_at_once_and_reports_when_told()
    {
        var bus = new SignalBus().Declare<Changed>();
        List<Changed> reports = [];
        List<int> values = [];
        bus.Subscribe<Changed>(reports.Add);
        var coins = new Coins(bus, 2);
        // The subscriber gets the present value at once, which is why values starts with 2.
        using var subscription = coins.Changes.Subscribe(values.Add);

        // The new balance goes out right away, but the signal is fired only when the returned
        // action is called.
        var report = coins.Add(3);
        Assert.Empty(reports);
        report();
        Assert.True(coins.UseForce(5));
        // The balance is 0 by now, so the call fails and leaves no trace in values or reports.
        Assert.False(coins.UseForce(1));
        Assert.False(coins.Use(1, out var missing));
        Assert.Null(missing);
        coins.Set(int.MaxValue - 1);
        // The balance stops at int.MaxValue instead of wrapping, but the report names the full 100
        // asked for, not the 1 that fitted.
        coins.AddForce(100);

        Assert.Equal([2, 5, 0, int.MaxValue - 1, int.MaxValue], values);
        Assert.Equal(
            [new(ENumeralEventType.Add, 3), new(ENumeralEventType.Sub, 5), new(ENumeralEventType.Set, int.MaxValue - 1),
                new(ENumeralEventType.Add, 100)],
            reports);
    }

    [Fact]
    public void A_stream_answers_once_or_says_that_it_will_not()
    {
        using var answers = new Subject<int>();
        answers.ToSingle().Subscribe(value => heard += value, result => heard += result.IsSuccess ? "." : "!");
        answers.OnNext(1);
        // The first value has already completed the single, so this one is ignored.
        answers.OnNext(2);
        Assert.Equal("1.", heard);

        answers.ToSingle().Subscribe(value => heard += value, result => heard += result.IsSuccess ? "." : "!");
        // An error before any value ends the single as a failure, whereas an empty stream ends it
        // as a success without a value.
        answers.OnErrorResume(new InvalidOperationException());
        Assert.Equal("1.!", heard);

        Observable.Empty<int>().ToSingle().Subscribe(value => heard += value, result => heard += result.IsSuccess ? "." : "!");
        Assert.Equal("1.!.", heard);
    }

    sealed class Node(string name, Action<Node?> setRoot) : LinkedAction<Node>(setRoot)
    {
        /// <summary>
        /// Prints the chain from this node onwards, as the next node is turned into text in the
        /// same way.
        /// </summary>
        public override string ToString() => name + NextAction;
    }

    [Fact]
    public void A_chain_closes_where_a_node_leaves()
    {
        Node? root = null;
        void setRoot(Node? node) => root = node;
        Node a = new("a", setRoot), b = new("b", setRoot), c = new("c", setRoot), d = new("d", setRoot);
        root = a;
        a.SetLast(b);
        // SetLast goes to the end of the chain, so c lands behind b, and SetFirst puts d in front
        // of a and makes it the root.
        a.SetLast(c);
        c.SetFirst(d);
        Assert.Equal("dabc", root.ToString());
        b.Dispose();
        // d is the root, so its going must hand the root on to a. The second Dispose of b changes
        // nothing.
        d.Dispose();
        b.Dispose();
        Assert.Equal("ac", root.ToString());
        Assert.Same(a, c.PreviousAction);
        a.Dispose();
        c.Dispose();
        Assert.Null(root);
    }
}
