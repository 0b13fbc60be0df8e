/*
 * Checks the order in which EndOfFrameManager calls its listeners, and that a failure ends the
 * round. Every Guest writes its class name into a shared list, and Grumbler then throws.
 */
namespace Tilewake.Tests.Frame;

public class UpdateManagerTests
{
    interface IEager;

    class Guest(List<string> calls) : IEndOfFrame
    {
        public void EndOfFrame()
        {
            calls.Add(GetType().Name);
            if (GetType() == typeof(Grumbler)) throw new InvalidOperationException("no");
        }
    }

    sealed class Grumbler(List<string> calls) : Guest(calls);
    sealed class Early(List<string> calls) : Guest(calls), IEager;

    [Fact]
    public void Listeners_are_called_by_priority_until_one_fails()
    {
        var calls = new List<string>();
        IEndOfFrame[] guests = [new Grumbler(calls), new Guest(calls), new Early(calls)];
        // Without priorities the given order holds, so Grumbler comes first and the other two are
        // not reached.
        var fault = Assert.Throws<InvalidOperationException>(new EndOfFrameManager(guests, []).OnEndOfFrame);
        Assert.Equal("Error occurred while calling Grumbler.EndOfFrame", fault.Message);
        Assert.Equal("no", fault.InnerException!.Message);

        // A priority may name a class or an interface. Early gets -1 through IEager, Guest without
        // one falls between, and Grumbler comes last with 5.
        UpdatePriority late = new(typeof(Grumbler), 5), early = new(typeof(IEager), -1);
        Assert.Throws<InvalidOperationException>(new EndOfFrameManager(guests, [late, early, late]).OnEndOfFrame);
        Assert.Equal(["Grumbler", "Early", "Guest", "Grumbler"], calls);
        // Repeating the same priority was fine above, but here Grumbler matches both 5 and 1,
        // which the constructor refuses.
        Assert.Throws<InvalidOperationException>(() => new EndOfFrameManager(guests, [late, new(typeof(IEndOfFrame), 1)]));
    }
}
