/*
 * Turns a class symbol of the compiler into plain records that compare by value, so that the
 * generator can tell whether a component has changed. Component.Read is the way in: it takes
 * contexts and events from the attributes, data from the public instance fields and the place for
 * fault reports from the symbol's location. Lists are wrapped in Items, since an ImmutableArray
 * compares by the array it wraps and would make records with equal content look different.
 */
using System.Collections;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Loom.Generators;

/// <summary>A list that is equal to another one with equal items, so that unchanged components cause no new code.</summary>
internal readonly struct Items<T>(ImmutableArray<T> items) : IEquatable<Items<T>>, IReadOnlyList<T>
{
    /// <summary>
    /// A default Items wraps no array. Count and GetEnumerator treat that as empty, but the indexer
    /// throws, so check Count before using it.
    /// </summary>
    readonly ImmutableArray<T> items = items;

    public int Count => items.IsDefault ? 0 : items.Length;
    public T this[int index] => items[index];
    public bool Equals(Items<T> other) => this.SequenceEqual(other);
    public override bool Equals(object? obj) => obj is Items<T> other && Equals(other);
    /// <summary>
    /// Starts from Count and folds in the items in order: for the ints 5 and 7, 2 * 397 ^ 5 is 799,
    /// then 799 * 397 ^ 7 is 317204. Overflow wraps around.
    /// </summary>
    public override int GetHashCode() => this.Aggregate(Count, (hash, item) => unchecked(hash * 397 ^ (item?.GetHashCode() ?? 0)));
    public IEnumerator<T> GetEnumerator() => (items.IsDefault ? [] : items).AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

internal enum KeyKind { None, Primary, Multiple }

/// <summary>
/// ReadEvent casts a number from the attribute straight to this type, so the order matters: 0 is
/// Added, 1 is Removed, 2 is Any.
/// </summary>
internal enum EventKind { Added, Removed, Any }

internal sealed record Field(string Name, string Type, KeyKind Key, Items<string> Contexts = default)
{
    /// <summary>
    /// An empty list of contexts means every context. ReadField fills the list only for a primary
    /// key, so a Multiple key counts everywhere.
    /// </summary>
    public bool IsKeyIn(string context) => Key != KeyKind.None && (Contexts.Count == 0 || Contexts.Contains(context));
}

internal sealed record Membership(string Context, string Namespace, int Index);

internal sealed record Event(string Context, int ListenerIndex, int Order, EventKind Kind);

/// <summary>Where a class stands in its file, as plain values that can be compared.</summary>
internal sealed record Place(string File, TextSpan Span, LinePositionSpan Lines)
{
    public static Place Of(ISymbol symbol)
    {
        // A partial class has several locations; the first one stands for all.
        var location = symbol.Locations[0];
        return new(location.SourceTree?.FilePath ?? "", location.SourceSpan, location.GetLineSpan().Span);
    }

    public Location ToLocation() => Location.Create(File, Span, Lines);
}

/// <summary>
/// A component class: all that the written code and the reported faults depend on, without any part of the compiler's own model.
/// </summary>
internal sealed record Component(
    string Name, string Type, string FullName, Items<Field> Fields, Items<Membership> Members, Items<Event> Events, Place Place)
{
    public bool IsSound { get; init; }
    public bool IsUnique { get; init; }
    public bool IsFlag => Fields.Count == 0;
    public bool IsShared => Members.Count > 1;
    public bool IsIn(string context) => Members.Any(member => member.Context == context);

    static readonly SymbolDisplayFormat TypeFormat = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    /// <summary>Nothing for a class that belongs to no context.</summary>
    public static Component? Read(INamedTypeSymbol type)
    {
        var attributes = type.GetAttributes();
        // An attribute counts if its direct base is called ContextAttribute and it has a single
        // int argument: GameAttribute with 3 gives context Game and index 3.
        var members = attributes.Select(ReadMembership).OfType<Membership>().ToImmutableArray();
        if (members.IsEmpty) return null;

        const string suffix = "Component";
        // GetMembers leaves out inherited members, so a public field of a base class does not
        // become part of the component.
        var parts = type.GetMembers().Where(m => m is { IsStatic: false, DeclaredAccessibility: Accessibility.Public }).ToArray();
        return new Component(
            type.Name.EndsWith(suffix) ? type.Name.Substring(0, type.Name.Length - suffix.Length) : type.Name,
            type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            type.ToDisplayString(),
            new([.. parts.OfType<IFieldSymbol>().Select(ReadField)]),
            new(members),
            new([.. attributes.Select(ReadEvent).OfType<Event>()]),
            Place.Of(type))
        {
            // Only fields are read, so a public instance property would be missing from the
            // written code; it makes the component unsound, which ContextModel.Build reports.
            IsSound = type.AllInterfaces.Any(i => i.Name == "IComponent") && !parts.OfType<IPropertySymbol>().Any(),
            IsUnique = attributes.Any(a => a.AttributeClass?.Name == "UniqueAttribute"),
        };
    }

    // Attributes are found by their names, since this project can't refer to those that declare them
    static Membership? ReadMembership(AttributeData attribute) =>
        attribute.AttributeClass is { BaseType.Name: "ContextAttribute" } kind
        && attribute.ConstructorArguments is { Length: 1 } values && values[0].Value is int index
            ? new(kind.Name.Substring(0, kind.Name.Length - "Attribute".Length), kind.ContainingNamespace.ToDisplayString(), index)
            : null;

    static Event? ReadEvent(AttributeData attribute)
    {
        // Anything but four arguments of the expected types gives null, which Read drops. An enum
        // argument arrives as its underlying number, hence the test for int.
        if (attribute.AttributeClass?.Name != "EventAttribute") return null;
        var values = attribute.ConstructorArguments.Select(argument => argument.Value).ToArray();
        return values.Length == 4 && values[0] is string context && values[1] is int index && values[2] is int order
            && values[3] is int kind
            ? new(context, index, order, (EventKind)kind)
            : null;
    }

    static Field ReadField(IFieldSymbol field)
    {
        // The first index attribute on the field decides; without one the key stays None.
        var read = new Field(field.Name, field.Type.ToDisplayString(TypeFormat), KeyKind.None);
        foreach (var attribute in field.GetAttributes())
            if (attribute.AttributeClass?.Name == "EntityIndexAttribute") return read with { Key = KeyKind.Multiple };
            else if (attribute.AttributeClass?.Name == "PrimaryEntityIndexAttribute")
                return read with
                {
                    Key = KeyKind.Primary,
                    Contexts = new([.. attribute.ConstructorArguments[0].Values.Select(context => (string)context.Value!)]),
                };
        return read;
    }
}
