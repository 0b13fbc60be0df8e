/*
 * Checks that the proxy of an interface passes calls on to the real object and signals before and
 * after a method call. The test wraps a Bank in the proxy, and two listeners on the bus write what
 * they hear, with the balance at that moment, into one list that is compared at the end.
 */
using Loom.Signals;

namespace Loom.Tests.Signals;

public interface IVault
{
    int Coins { get; set; }
}

[Proxy]
public interface IBank : IVault
{
    string Name { get; }
    int Add(int coins, List<int>? notes);
    int Add(string coins);
    void Close();
    bool TryFind<T>(T key, out T? found) where T : class;
}

public sealed class ProxyTests
{
    sealed class Bank : IBank
    {
        public int Coins { get; set; } = 5;
        public string Name => "Stone";
        public int Add(int coins, List<int>? notes) => Coins += coins + (notes?.Sum() ?? 0);
        /// <summary>
        /// Calls the other overload on the object itself, past the proxy, so Add("3") is told as
        /// one call and not as two.
        /// </summary>
        public int Add(string coins) => Add(int.Parse(coins), null);
        public void Close() => Coins = 0;

        public bool TryFind<T>(T key, out T? found) where T : class
        {
            found = key;
            return true;
        }
    }

    [Fact]
    public void Every_call_is_told_before_and_after_it()
    {
        var bus = new SignalBus().Declare<SignalMethodBefore>(optional: true).Declare<SignalMethodAfter>(optional: true);
        var real = new Bank();
        var told = new List<string>();
        bus.Subscribe<SignalMethodBefore>(signal =>
            told.Add($"{signal.MethodMessage.MethodInfo.Name}({string.Join(", ", signal.MethodMessage.Args)}) {real.Coins}"));
        bus.Subscribe<SignalMethodAfter>(signal => told.Add($"{signal.ReturnMessage.ReturnValue ?? "-"} {real.Coins}"));

        IBank bank = new Proxies.BankProxy(real, new ProxyNotifier(bus));
        // Goes through the proxy's getter and setter and makes 6 of 5; property access leaves no
        // entry in the list.
        bank.Coins++;
        Assert.Equal(("Stone", 6, 9), (bank.Name, bank.Coins, bank.Add(1, [2])));
        Assert.Equal(12, bank.Add("3"));
        Assert.True(bank.TryFind("key", out string? found));
        bank.Close();
        Assert.Equal("key", found);
        Assert.Equal(["Add(1, System.Collections.Generic.List`1[System.Int32]) 6", "9 9", "Add(3) 9", "12 12", "TryFind(key, ) 12",
            "True 12", "Close() 12", "- 0"], told);
    }
}
