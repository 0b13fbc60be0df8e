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

public interface IBalanceState : IPersistentData
{
    INumeralPropertyWithEvent<int> Coins { get; }
    ReactiveProperty<int> Energy { get; }

    /// <summary>
    /// The learned technologies. They are saved in one file with the coins, so that whenever the game ends, the player has either a
    /// technology or its price. Null if the file is from an older version.
    /// </summary>
    IEnumerable<TechnologyId>? Technologies { get; set; }
}

public sealed class BalanceState : APersistentData<BalanceVo>, IBalanceState
{
    readonly IDisposable subscriptions;

    public BalanceState(IDao<BalanceVo> dao, SignalBus signalBus, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop)
    {
        var saved = dao.Load(new(0, 0));
        Coins = new CoinProperty(signalBus);
        Coins.Set(Math.Max(0, saved.Points));
        Energy = new(Math.Max(0, saved.Energy));
        Technologies = saved.Technologies;
        subscriptions = Coins.Changes.Merge(Energy).Subscribe(_ => SetDirty());
    }

    public INumeralPropertyWithEvent<int> Coins { get; }
    public ReactiveProperty<int> Energy { get; }

    public IEnumerable<TechnologyId>? Technologies
    {
        get;
        set
        {
            field = value;
            SetDirty();
        }
    }

    protected override BalanceVo ConvertToVo() => new(Coins.Value, Energy.Value, Technologies?.ToArray());

    public override void Dispose()
    {
        subscriptions.Dispose();
        base.Dispose();
    }
}
