using System.Reflection;

namespace Tilewake.Persistence;

/// <summary>One field of a save record that holds a component's value; each kind of record implements those it has.</summary>
public interface IProperty;

/// <summary>
/// Moves one component's value between an entity and its save record. Since its types can be interfaces (contravariance), one adapter
/// serves all kinds of entities and records that have this component.
/// </summary>
public interface IPropertyAccess<in TEntity, in TProperty>
{
    /// <summary>Loading: from the record into the entity.</summary>
    void SetObjectValue(TEntity entity, TProperty property);

    /// <summary>Saving: from the entity into a record that may still hold the values of another one.</summary>
    void SetPropertyValue(TEntity entity, TProperty property);

    /// <summary>Empties the field of the record.</summary>
    void Reset(TProperty property);
}

public sealed class PropertyAccess<TEntity, TProperty>(Action<TEntity, TProperty> load, Action<TEntity, TProperty> save)
    : IPropertyAccess<TEntity, TProperty> where TProperty : IProperty
{
    static readonly PropertyInfo field = typeof(TProperty).GetProperties().Single();

    public void SetObjectValue(TEntity entity, TProperty property) => load(entity, property);
    public void SetPropertyValue(TEntity entity, TProperty property) => save(entity, property);

    // Null stands for the default of any type, but texts are never null
    public void Reset(TProperty property) => field.SetValue(property, field.PropertyType == typeof(string) ? "" : null);
}
