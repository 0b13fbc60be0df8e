namespace Loom.Entities;

public interface IMatcher<TEntity> where TEntity : Entity
{
    ComponentSet All { get; }
    ComponentSet Any { get; }
    ComponentSet None { get; }
    bool Matches(TEntity entity);
}

/// <summary>Which components an entity must have all of, at least one of, and none of. Matchers of the same sets are equal and share one group.</summary>
public sealed class Matcher<TEntity> : IMatcher<TEntity>, IEquatable<Matcher<TEntity>> where TEntity : Entity
{
    Matcher(ComponentSet all, ComponentSet any, ComponentSet none) => (All, Any, None) = (all, any, none);

    public Matcher(int index, string[] componentNames) : this(ComponentSet.Of([index]), default, default) => this.componentNames = componentNames;

    public ComponentSet All { get; }
    public ComponentSet Any { get; }
    public ComponentSet None { get; }

    /// <summary>Names for the text form; without them it shows indices.</summary>
    public string[]? componentNames { get; set; }

    public static Matcher<TEntity> AllOf(params ReadOnlySpan<int> indices) => new(ComponentSet.Of(indices), default, default);
    public static Matcher<TEntity> AnyOf(params ReadOnlySpan<int> indices) => new(default, ComponentSet.Of(indices), default);

    public static Matcher<TEntity> AllOf(params ReadOnlySpan<IMatcher<TEntity>> matchers) => new(Merge(matchers), default, default);
    public static Matcher<TEntity> AnyOf(params ReadOnlySpan<IMatcher<TEntity>> matchers) => new(default, Merge(matchers), default);

    public Matcher<TEntity> AndAnyOf(params ReadOnlySpan<IMatcher<TEntity>> matchers) => new(All, Any | Merge(matchers), None) { componentNames = componentNames };
    public Matcher<TEntity> NoneOf(params ReadOnlySpan<IMatcher<TEntity>> matchers) => new(All, Any, None | Merge(matchers)) { componentNames = componentNames };
    public Matcher<TEntity> NoneOf(params ReadOnlySpan<int> indices) => new(All, Any, None | ComponentSet.Of(indices)) { componentNames = componentNames };

    static ComponentSet Merge(ReadOnlySpan<IMatcher<TEntity>> matchers)
    {
        var set = default(ComponentSet);
        foreach (var matcher in matchers) set |= matcher.All | matcher.Any;
        return set;
    }

    public bool Matches(TEntity entity)
    {
        var present = entity.Present;
        return present.Contains(All) && (Any.IsEmpty || present.Overlaps(Any)) && !present.Overlaps(None);
    }

    public bool Equals(Matcher<TEntity>? other) => other is not null && All == other.All && Any == other.Any && None == other.None;
    public override bool Equals(object? obj) => Equals(obj as Matcher<TEntity>);
    public override int GetHashCode() => HashCode.Combine(All, Any, None);

    public override string ToString()
    {
        string list(ComponentSet set) => string.Join(", ", Enumerable.Range(0, 128).Where(set.Has).Select(i => componentNames is { } names ? names[i] : i.ToString()));
        var parts = new[] { ("AllOf", All), ("AnyOf", Any), ("NoneOf", None) }.Where(p => !p.Item2.IsEmpty).Select(p => $"{p.Item1}({list(p.Item2)})");
        return string.Join(".", parts);
    }
}
