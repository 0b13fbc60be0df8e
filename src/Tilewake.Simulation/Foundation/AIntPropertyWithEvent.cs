using Loom.Signals;
using R3;

namespace Tilewake.Foundation;

public enum ENumeralEventType { Add, Sub, Set }

public interface INumeralPropertyWithEvent<T>
{
    T Value { get; }
    void Set(T value);
    void AddForce(T value);

    /// <returns>An action that sends the signal for this change.</returns>
    Action Add(T value);

    void SubForce(T value);
    Action Sub(T value);
    bool UseForce(T value);
    bool Use(T value, out Action? report);

    /// <summary>The present value, then every new one.</summary>
    Observable<T> Changes { get; }
}

/// <summary>
/// A whole number that publishes each new value at once and reports the change as a signal, at once or when the caller wants it. It stops
/// at the largest and smallest number instead of wrapping around (saturation).
/// </summary>
public abstract class AIntPropertyWithEvent(SignalBus signalBus, int value) : INumeralPropertyWithEvent<int>
{
    readonly ReactiveProperty<int> property = new(value, null);

    public int Value => property.Value;
    public Observable<int> Changes => property;

    protected abstract void InvokeEvent(SignalBus signalBus, ENumeralEventType type, int value);

    public void Set(int value)
    {
        property.Value = value;
        InvokeEvent(signalBus, ENumeralEventType.Set, value);
    }

    public void AddForce(int value) => Add(value)();
    public void SubForce(int value) => Sub(value)();

    public Action Add(int value)
    {
        property.Value = Saturate((long)Value + value);
        return () => InvokeEvent(signalBus, ENumeralEventType.Add, value);
    }

    public Action Sub(int value)
    {
        property.Value = Saturate((long)Value - value);
        return () => InvokeEvent(signalBus, ENumeralEventType.Sub, value);
    }

    public bool UseForce(int value)
    {
        if (!Use(value, out var report)) return false;
        report!();
        return true;
    }

    public bool Use(int value, out Action? report)
    {
        report = Value >= value ? Sub(value) : null;
        return report is not null;
    }

    static int Saturate(long value) => (int)Math.Clamp(value, int.MinValue, int.MaxValue);
}
