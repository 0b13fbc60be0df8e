namespace Tilewake.Presentation;

/// <summary>The view of an entity. When it is unlinked, it returns to its pool, if it has one.</summary>
public abstract class LinkableView<T> : ILinkable, IDespawnable where T : Entity
{
    Action? despawn;

    /// <summary>The entity that is shown; null while the view is idle.</summary>
    protected T? Entity { get; private set; }

    public void Link(IEntity entity, IContext context)
    {
        Entity = (T)entity;
        Listen(Entity);
    }

    public void Unlink()
    {
        if (Entity is not { } entity) return;
        // A destroyed entity has lost its listeners together with its other components
        if (entity.isEnabled) Unlisten(entity);
        InternalClear(entity);
        Entity = null;
        despawn?.Invoke();
    }

    public void SetDespawn(Action despawn) => this.despawn = despawn;

    /// <summary>Shows the entity as it is now and subscribes to its changes.</summary>
    protected abstract void Listen(T entity);

    protected abstract void Unlisten(T entity);

    /// <summary>Takes the entity off the screen.</summary>
    protected abstract void InternalClear(T entity);
}
