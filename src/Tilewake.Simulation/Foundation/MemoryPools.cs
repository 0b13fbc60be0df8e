namespace Tilewake.Foundation;

public interface IPool<T>
{
    T Spawn();
    void Despawn(T item);
}

/// <summary>An object pool: a stack of free items, made in advance when the container starts and on demand afterwards.</summary>
public abstract class AQuickerMemoryPool<T>(int capacity = 10) : IPool<T>, IInitializable, IDisposable where T : class
{
    readonly QuickerStack<T> pool = new(capacity);
    readonly HashSet<T> free = new(ReferenceEqualityComparer.Instance);

    public virtual void Initialize()
    {
        for (int i = 0; i < capacity; i++)
        {
            var item = Make();
            free.Add(item);
            pool.Push(item);
        }
    }

    public virtual T Spawn()
    {
        var item = pool.Count > 0 ? pool.Pop() : Make();
        free.Remove(item);
        OnSpawned(item);
        return item;
    }

    /// <summary>An item that is free already stays where it is.</summary>
    public virtual void Despawn(T item)
    {
        if (!free.Add(item)) return;
        OnDespawned(item);
        pool.Push(item);
    }

    protected virtual void OnSpawned(T item) { }
    protected virtual void OnCreated(T item) { }
    protected virtual void OnDespawned(T item) { }
    protected abstract T AllocNew();
    public virtual void Dispose() { }

    T Make()
    {
        var item = AllocNew();
        OnCreated(item);
        return item;
    }
}

/// <summary>Not in use.</summary>
public class SimpleMemoryPool<T>(int capacity = 10) : AQuickerMemoryPool<T>(capacity) where T : class, new()
{
    protected override T AllocNew() => new();
}

/// <summary>One pool of T for the whole process. Not in use.</summary>
public sealed class StaticPool<T> : SimpleMemoryPool<T> where T : class, new()
{
    public static readonly StaticPool<T> Instance = new();
}

/// <summary>A view that returns to its pool by itself when it is done.</summary>
public interface IDespawnable
{
    void SetDespawn(Action despawn);
}

public interface ISpawnable
{
    void OnSpawn();
}

/// <summary>Views made by a factory; idle ones are kept, not destroyed.</summary>
[ExecutionOrder(-1000)]
public class ObjectViewPool<T>(Func<T> create, int capacity = 10) : AQuickerMemoryPool<T>(capacity) where T : class
{
    protected override T AllocNew() => create();
    protected override void OnCreated(T item) => (item as IDespawnable)?.SetDespawn(() => Despawn(item));
    protected override void OnSpawned(T item) => (item as ISpawnable)?.OnSpawn();
}
