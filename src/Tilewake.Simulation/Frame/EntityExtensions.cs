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

/// <summary>Entities are equal when their creation indexes are. Not in use.</summary>
public sealed class EntityEqualityComparer<TEntity> : IEqualityComparer<TEntity> where TEntity : IEntity
{
    public static readonly EntityEqualityComparer<TEntity> Instance = new();

    public bool Equals(TEntity? a, TEntity? b) => a?.creationIndex == b?.creationIndex;
    public int GetHashCode(TEntity entity) => entity.creationIndex;
}
