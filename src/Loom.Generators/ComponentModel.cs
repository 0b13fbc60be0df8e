using System;
using System.Collections;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Loom.Generators;

/// <summary>A list that is equal to another one with equal items, so that unchanged components cause no new code.</summary>
internal readonly struct Items<T>(ImmutableArray<T> items) : IEquatable<Items<T>>, IReadOnlyList<T>
{
    readonly ImmutableArray<T> items = items;

    public int Count => items.IsDefault ? 0 : items.Length;
    public T this[int index] => items[index];
    public bool Equals(Items<T> other) => this.SequenceEqual(other);
    public override bool Equals(object? obj) => obj is Items<T> other && Equals(other);
    public override int GetHashCode() => this.Aggregate(Count, (hash, item) => unchecked(hash * 397 ^ (item?.GetHashCode() ?? 0)));
    public IEnumerator<T> GetEnumerator() => (items.IsDefault ? [] : items).AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

internal enum KeyKind { None, Primary, Multiple }

internal enum EventKind { Added, Removed, Any }

internal sealed record Field(string Name, string Type, KeyKind Key);

internal sealed record Membership(string Context, string Namespace, int Index);

internal sealed record Event(string Context, int ListenerIndex, int Order, EventKind Kind);

/// <summary>Where a component class stands, kept as plain values.</summary>
internal sealed record Place(string File, TextSpan Span, LinePositionSpan Lines)
{
    public Location ToLocation() => Location.Create(File, Span, Lines);
}

internal sealed record Component(string Name, string Type, string FullName, bool IsUnique, Items<Field> Fields, Items<Membership> Members, Items<Event> Events, Place Place)
{
    public bool IsFlag => Fields.Count == 0;
    public bool IsShared => Members.Count > 1;

    static readonly SymbolDisplayFormat TypeFormat = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    public static Component? Read(INamedTypeSymbol type)
    {
        var members = new List<Membership>();
        var events = new List<Event>();
        bool unique = false;
        foreach (var attribute in type.GetAttributes())
        {
            if (attribute.AttributeClass is not { } kind) continue;
            var values = attribute.ConstructorArguments.Select(a => a.Value).ToArray();
            if (kind.BaseType is { Name: "ContextAttribute" } && values.Length == 1 && values[0] is int index)
                members.Add(new(kind.Name.Substring(0, kind.Name.Length - "Attribute".Length), kind.ContainingNamespace.ToDisplayString(), index));
            else if (kind.Name == "EventAttribute" && values.Length == 4 && values[0] is string context && values[1] is int listener && values[2] is int order && values[3] is int eventKind)
                events.Add(new(context, listener, order, (EventKind)eventKind));
            else if (kind.Name == "UniqueAttribute") unique = true;
        }
        if (members.Count == 0) return null;

        var fields = type.GetMembers().OfType<IFieldSymbol>()
            .Where(f => f is { IsStatic: false, IsConst: false, DeclaredAccessibility: Accessibility.Public })
            .Select(f => new Field(f.Name, f.Type.ToDisplayString(TypeFormat), KeyOf(f)));
        var span = type.Locations[0];
        return new Component(
            type.Name.EndsWith("Component") ? type.Name.Substring(0, type.Name.Length - "Component".Length) : type.Name,
            type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            type.ToDisplayString(),
            unique,
            new([.. fields]), new([.. members]), new([.. events]),
            new(span.SourceTree?.FilePath ?? "", span.SourceSpan, span.GetLineSpan().Span));
    }

    static KeyKind KeyOf(IFieldSymbol field)
    {
        foreach (var attribute in field.GetAttributes())
        {
            if (attribute.AttributeClass?.Name == "PrimaryEntityIndexAttribute") return KeyKind.Primary;
            if (attribute.AttributeClass?.Name == "EntityIndexAttribute") return KeyKind.Multiple;
        }
        return KeyKind.None;
    }
}
