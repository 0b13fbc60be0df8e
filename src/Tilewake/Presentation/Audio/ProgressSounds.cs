using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Presentation;

/// <summary>Plays sounds when coins come or go and when a technology is learned.</summary>
public sealed class ProgressSounds(IMainAudioEngine audio, SignalBus signalBus, ITechnologiesState technologies) : IInitializable,
    IDisposable
{
    readonly CompositeDisposable subscriptions = [];

    public void Initialize()
    {
        // A spin that wins nothing also reports its coins
        signalBus.Subscribe<SignalCoinChange>(change =>
        {
            if (change.Value != 0) Play(AudioPack.COIN);
        }).AddTo(subscriptions);
        technologies.LearnedObservable.Subscribe(_ => Play(AudioPack.LEARNED)).AddTo(subscriptions);
        signalBus.Subscribe<SignalEraCompleted>(_ => Play(AudioPack.NEW_ERA)).AddTo(subscriptions);
    }

    void Play(string pack) => audio.Event(AudioEvent.OneShot(pack));

    public void Dispose() => subscriptions.Dispose();
}
