namespace Loom.Entities;

/// <summary>A piece of an entity's data: public fields only, or none for a flag.</summary>
public interface IComponent;
