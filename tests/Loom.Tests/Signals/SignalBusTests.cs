/*
 * Checks how a signal bus delivers: by id, from a program's bus to a scene's bus, and while the
 * set of listeners changes during a signal. The tests use a bus that declares Rang without an id
 * and for two ids, and write what arrives into one list; xUnit makes a new instance per test, so
 * neither carries over.
 */
using Loom.Signals;

namespace Loom.Tests.Signals;

public sealed class SignalBusTests
{
    enum Layer { Low, High }

    readonly record struct Rang(int Times);

    readonly SignalBus bus = new SignalBus().Declare<Rang>().Declare<Rang>(Layer.Low).Declare<Rang>(Layer.High);
    readonly List<string> heard = [];

    void Listen(string name, Enum? id = null) => bus.Subscribe<Rang>(signal => heard.Add($"{name} {signal.Times}"), id);

    [Fact]
    public void Each_id_has_its_own_listeners()
    {
        Listen("all");
        Listen("low", Layer.Low);
        Listen("high", Layer.High);
        bus.Fire(new Rang(1));
        bus.Fire(new Rang(2), Layer.High);
        Assert.Equal(["all 1", "high 2"], heard);
    }

    [Fact]
    public void A_scene_hears_the_program_and_the_program_does_not_hear_the_scene()
    {
        var scene = new SignalBus(bus).Declare<string>();
        scene.Subscribe<Rang>(signal => heard.Add($"scene {signal.Times}"));
        bus.Fire(new Rang(1));
        scene.Fire(new Rang(2));
        Assert.Equal(["scene 1", "scene 2"], heard);
        // The string signal is declared on the scene alone, so firing it on the parent bus throws.
        Assert.Throws<InvalidOperationException>(() => bus.Fire("nobody declared this here"));
    }

    [Fact]
    public void Listeners_may_come_go_and_fail_while_a_signal_goes_round()
    {
        IDisposable? second = null;
        bus.Subscribe<Rang>(_ =>
        {
            // This ends a listener that has not had its turn yet and adds one that has to wait for
            // the next round, and the exception stops neither Fire nor "last".
            second!.Dispose();
            Listen("newcomer");
            throw new InvalidOperationException();
        });
        second = bus.Subscribe<Rang>(_ => heard.Add("gone"));
        Listen("last");
        bus.Fire(new Rang(1));
        Assert.Equal(["last 1"], heard);
        bus.Fire(new Rang(2));
        Assert.Equal(["last 1", "last 2", "newcomer 2"], heard);
    }

    [Fact]
    public void Firing_allocates_nothing()
    {
        int sum = 0;
        bus.Subscribe<Rang>(signal => sum += signal.Times, Layer.High);
        // One signal goes ahead of the measurement, so the costs of a first call are not counted;
        // it makes the sum 1001.
        bus.Fire(new Rang(1), Layer.High);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++) bus.Fire(new Rang(1), Layer.High);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(1001, sum);
    }
}
