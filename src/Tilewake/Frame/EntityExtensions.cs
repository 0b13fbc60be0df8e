using R3;

namespace Tilewake.Frame;

public static class EntityExtensions
{
    /// <summary>Registers a listener now and takes it away when the result is disposed.</summary>
    public static IDisposable Listen<TListener>(TListener listener, Action<TListener> add, Action<TListener, bool> remove)
    {
        add(listener);
        return Disposable.Create(() => remove(listener, true));
    }
}
