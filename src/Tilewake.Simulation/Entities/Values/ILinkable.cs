namespace Tilewake.Entities;

/// <summary>A view that follows an entity from Link to Unlink.</summary>
public interface ILinkable
{
    void Link(IEntity entity, IContext context);
    void Unlink();
}
