/*
 * Wraps a multicast event so that listeners run in the order they were added, each in its own try
 * block, with exceptions logged instead of reaching the caller of Invoke. Add and Remove return
 * the holder, so calls can be chained.
 */
using Serilog;

namespace Tilewake.Foundation;

/// <summary>The listeners of one event. If one listener throws, the others are still called.</summary>
public sealed class EventHolder<T>
{
    public event Action<T>? OnEvent;

    public bool HasListeners => OnEvent is not null;

    public EventHolder<T> Add(Action<T> listener)
    {
        OnEvent += listener;
        return this;
    }

    public EventHolder<T> Remove(Action<T> listener)
    {
        OnEvent -= listener;
        return this;
    }

    public void Invoke(T value)
    {
        // Without listeners the event is null and the loop runs zero times. Delegates are
        // immutable, so a listener added or removed during the loop counts from the next Invoke.
        foreach (var listener in Delegate.EnumerateInvocationList(OnEvent))
        {
            try { listener(value); }
            catch (Exception e) { Log.Error(e, "[EventHolder] A listener failed"); }
        }
    }
}

/// <summary>Like <see cref="EventHolder{T}"/>, for events with two values. Not in use.</summary>
public sealed class EventHolder<T1, T2>
{
    public event Action<T1, T2>? OnEvent;

    public bool HasListeners => OnEvent is not null;

    public EventHolder<T1, T2> Add(Action<T1, T2> listener)
    {
        OnEvent += listener;
        return this;
    }

    public EventHolder<T1, T2> Remove(Action<T1, T2> listener)
    {
        OnEvent -= listener;
        return this;
    }

    public void Invoke(T1 first, T2 second)
    {
        // Walks the list as it stood at the start, as in the holder for one value.
        foreach (var listener in Delegate.EnumerateInvocationList(OnEvent))
        {
            try { listener(first, second); }
            catch (Exception e) { Log.Error(e, "[EventHolder] A listener failed"); }
        }
    }
}
