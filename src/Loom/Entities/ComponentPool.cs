namespace Loom.Entities;

/// <summary>
/// A component in an array. As a struct it is stored without the type check that arrays of an interface make (array covariance).
/// </summary>
struct ComponentCell
{
    public IComponent? Component;
}

/// <summary>The spare component objects of one index; the last one put in comes out first.</summary>
sealed class ComponentPool
{
    ComponentCell[] cells = new ComponentCell[4];
    int count;

    public void Push(IComponent component)
    {
        if (count == cells.Length) Array.Resize(ref cells, count * 2);
        cells[count++].Component = component;
    }

    public IComponent? Pop()
    {
        if (count == 0) return null;
        ref var cell = ref cells[--count];
        var component = cell.Component;
        cell.Component = null;
        return component;
    }
}
