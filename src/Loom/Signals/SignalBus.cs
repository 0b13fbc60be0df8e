using System.Runtime.CompilerServices;
using Serilog;

namespace Loom.Signals;

/// <summary>
/// Carries records from the code that fires them to their listeners (publish and subscribe). A signal is declared before it is used, once
/// for each id where ids tell channels apart. A bus with a parent hands on what it does not know itself, so a scene sees the program's
/// signals and adds its own.
/// </summary>
public sealed class SignalBus(SignalBus? parent = null)
{
    readonly SignalBus? parent = parent;

    abstract class Channel;

    sealed class Channel<T>(bool needsListener) : Channel
    {
        readonly List<Action<T>?> listeners = [];
        int firing;
        bool warned;

        public IDisposable Add(Action<T> listener)
        {
            listeners.Add(listener);
            return new Subscription<T>(this, listener);
        }

        public void Remove(Action<T> listener)
        {
            int at = listeners.IndexOf(listener);
            if (at < 0) return;
            if (firing > 0) listeners[at] = null;
            else listeners.RemoveAt(at);
        }

        public void Fire(T signal)
        {
            if (listeners.Count == 0)
            {
                if (needsListener && !warned) Log.Warning("[SignalBus] Nobody hears {Signal}", typeof(T).Name);
                warned = true;
                return;
            }
            firing++;
            // A listener that subscribes during a signal gets only the next one
            for (int i = 0, count = listeners.Count; i < count; i++)
            {
                try { listeners[i]?.Invoke(signal); }
                catch (Exception e) { Log.Error(e, "[SignalBus] A listener of {Signal} failed", typeof(T).Name); }
            }
            if (--firing == 0) listeners.RemoveAll(l => l is null);
        }
    }

    sealed class Subscription<T>(Channel<T> channel, Action<T> listener) : IDisposable
    {
        Channel<T>? channel = channel;

        public void Dispose()
        {
            channel?.Remove(listener);
            channel = null;
        }
    }

    readonly Dictionary<(Type Signal, int? Id), Channel> channels = [];

    /// <param name="optional">Whether it may have no listener.</param>
    public SignalBus Declare<T>(Enum? id = null, bool optional = false)
    {
        channels.Add((typeof(T), Number(id)), new Channel<T>(!optional));
        return this;
    }

    public void Fire<T>(T signal) => Find<T>(null).Fire(signal);

    public void Fire<T, TId>(T signal, TId id) where TId : struct, Enum => Find<T>(Unsafe.BitCast<TId, int>(id)).Fire(signal);

    public IDisposable Subscribe<T>(Action<T> listener, Enum? id = null) => Find<T>(Number(id)).Add(listener);

    static int? Number(Enum? id) => id is null ? null : Convert.ToInt32(id);

    Channel<T> Find<T>(int? id)
    {
        for (var bus = this; bus is not null; bus = bus.parent)
            if (bus.channels.TryGetValue((typeof(T), id), out var channel)) return (Channel<T>)channel;
        throw new InvalidOperationException($"[SignalBus] {typeof(T).Name}{(id is null ? "" : $" of channel {id}")} is not declared");
    }
}
