namespace Loom.Entities;

/// <summary>
/// Which components an entity must have all of, at least one of, and none of. Matchers of the same sets are equal and share one group.
/// </summary>
public sealed class Matcher<TEntity> : IEquatable<Matcher<TEntity>> where TEntity : Entity
{
    readonly string[] componentNames;
    readonly int hash;

    /// <param name="componentNames">The names of the context's components, for <see cref="ToString"/>.</param>
    public Matcher(string[] componentNames, ComponentSet all, ComponentSet any = default, ComponentSet none = default)
    {
        this.componentNames = componentNames;
        All = all;
        Any = any;
        None = none;
        hash = HashCode.Combine(all, any, none);
    }

    public ComponentSet All { get; }
    public ComponentSet Any { get; }
    public ComponentSet None { get; }

    public Matcher<TEntity> NoneOf(params ReadOnlySpan<int> indices) => new(componentNames, All, Any, None | ComponentSet.Of(indices));
    public Matcher<TEntity> NoneOf(params ReadOnlySpan<Matcher<TEntity>> matchers) => new(componentNames, All, Any, None | Merge(matchers));

    /// <summary>The components of several matchers, each of which asks for one.</summary>
    public static ComponentSet Merge(ReadOnlySpan<Matcher<TEntity>> matchers)
    {
        var set = default(ComponentSet);
        foreach (var matcher in matchers)
        {
            if (matcher.All.Count != 1 || !matcher.Any.IsEmpty || !matcher.None.IsEmpty)
                throw new EntityException($"Cannot combine {matcher}.", "Combine the matchers of single components.");
            set |= matcher.All;
        }
        return set;
    }

    public bool Names(int component) => All.Has(component) || Any.Has(component) || None.Has(component);

    public bool Matches(TEntity entity)
    {
        var present = entity.Present;
        return present.Contains(All) && !present.Overlaps(None) && (Any.IsEmpty || present.Overlaps(Any));
    }

    public bool Equals(Matcher<TEntity>? other) =>
        ReferenceEquals(this, other) || other is not null && All == other.All && Any == other.Any && None == other.None;

    public override bool Equals(object? obj) => Equals(obj as Matcher<TEntity>);
    public override int GetHashCode() => hash;

    public override string ToString()
    {
        string list(ComponentSet set) => string.Join(", ", componentNames.Where((_, index) => set.Has(index)));
        var parts = new[] { ("AllOf", All), ("AnyOf", Any), ("NoneOf", None) }.Where(part => !part.Item2.IsEmpty);
        return string.Join(".", parts.Select(part => $"{part.Item1}({list(part.Item2)})"));
    }
}
