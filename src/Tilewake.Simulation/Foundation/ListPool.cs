namespace Tilewake.Foundation;

/// <summary>
/// Empty lists for use within one call: <c>using var tiles = ListPool&lt;MapEntity&gt;.Instance.Obtain();</c>
/// Disposing the handle gives handle and list back; disposing it again does nothing.
/// </summary>
public sealed class ListPool<T>
{
    public interface IReusable : IDisposable
    {
        List<T> List { get; }
    }

    sealed class Reusable(ListPool<T> pool) : IReusable
    {
        public List<T> Items = [];
        public bool InUse;

        public List<T> List => InUse ? Items : null!;

        public void Dispose()
        {
            if (!InUse) return;
            InUse = false;
            Items.Clear();
            pool.free.Push(this);
        }
    }

    public static readonly ListPool<T> Instance = new();

    readonly QuickerStack<Reusable> free = new();

    public IReusable Obtain()
    {
        var handle = free.Count > 0 ? free.Pop() : new Reusable(this);
        handle.InUse = true;
        return handle;
    }
}
