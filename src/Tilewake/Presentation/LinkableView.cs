namespace Tilewake.Presentation;

/// <summary>Goes back to the pool it came from, if it came from one, when it has let go of its entity.</summary>
public abstract class LinkableView<T> : ILinkable, IDespawnable where T : Entity
{
    Action? despawn;

    /// <summary>None between two of them.</summary>
    protected T? Entity { get; private set; }

    public void Link(IEntity entity, IContext context)
    {
        Entity = (T)entity;
        Listen(Entity);
    }

    public void Unlink()
    {
        if (Entity is not { } entity) return;
        // Whatever is destroyed has lost its listeners with its other components
        if (entity.isEnabled) Unlisten(entity);
        InternalClear(entity);
        Entity = null;
        despawn?.Invoke();
    }

    public void SetDespawn(Action despawn) => this.despawn = despawn;

    /// <summary>Shows the entity as it is, and hears of its changes from now on.</summary>
    protected abstract void Listen(T entity);

    protected abstract void Unlisten(T entity);

    /// <summary>Takes it off the screen.</summary>
    protected abstract void InternalClear(T entity);
}
