using Loom.Frames;
using Loom.Signals;
using R3;

namespace Tilewake.Persistence;

public readonly record struct SignalCoinChange(ENumeralEventType EventType, int Value);

public sealed class CoinProperty(SignalBus signalBus) : AIntPropertyWithEvent(signalBus, 0)
{
    protected override void InvokeEvent(SignalBus signalBus, ENumeralEventType type, int value) =>
        signalBus.Fire(new SignalCoinChange(type, value));
}

public interface IBalanceState
{
    INumeralPropertyWithEvent<int> Coins { get; }
    ReactiveProperty<int> Energy { get; }

    /// <summary>
    /// Spent coins whose purchase isn't on the disk yet. The file still counts them as the player's, so that they aren't lost if the game
    /// ends before the purchase is saved.
    /// </summary>
    int Reserved { get; set; }
}

public sealed class BalanceState : APersistentData<BalanceVo>, IBalanceState
{
    readonly IDisposable subscriptions;
    int reserved;

    public BalanceState(IDao<BalanceVo> dao, SignalBus signalBus, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop)
    {
        var saved = dao.Load(new(0, 0));
        Coins = new CoinProperty(signalBus);
        Coins.Set(Math.Max(0, saved.Points));
        Energy = new(Math.Max(0, saved.Energy));
        subscriptions = Coins.Changes.Merge(Energy).Subscribe(_ => SetDirty());
    }

    public INumeralPropertyWithEvent<int> Coins { get; }
    public ReactiveProperty<int> Energy { get; }

    public int Reserved
    {
        get => reserved;
        set
        {
            reserved = value;
            SetDirty();
        }
    }

    protected override BalanceVo ConvertToVo() => new(Coins.Value + reserved, Energy.Value);

    public override void Dispose()
    {
        subscriptions.Dispose();
        base.Dispose();
    }
}
