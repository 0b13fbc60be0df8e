namespace Tilewake.Entities;

/// <summary>A view that follows an entity from being linked to it until it is let go.</summary>
public interface ILinkable
{
    void Link(IEntity entity, IContext context);
    void Unlink();
}
