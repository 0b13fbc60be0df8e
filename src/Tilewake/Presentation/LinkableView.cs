namespace Tilewake.Presentation;

/// <summary>A view that follows an entity from being linked to it until it is let go.</summary>
public interface ILinkable
{
    void Link(IEntity entity, IContext context);
    void Unlink();
}

public abstract class LinkableView<T> : ILinkable where T : Entity
{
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
    }

    /// <summary>Shows the entity as it is, and hears of its changes from now on.</summary>
    protected abstract void Listen(T entity);

    protected abstract void Unlisten(T entity);

    /// <summary>Takes it off the screen.</summary>
    protected abstract void InternalClear(T entity);
}
