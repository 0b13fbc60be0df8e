using Microsoft.CodeAnalysis;

namespace Loom.Generators;

/// <summary>What can be wrong with component classes, records of files and families.</summary>
internal static class Faults
{
    const string Category = "Entities";

    public static readonly DiagnosticDescriptor DoubleIndex = new(
        "LOOM001", "Component index used twice", "Index {0} of the context {1} is used by {2} and by {3}; the next free index is {4}",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor Gap = new(
        "LOOM002", "Component index missing", "The context {0} has no component with index {1}; the next one is {2}",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor DoubleName = new(
        "LOOM003", "Component name used twice", "The context {0} has two components named {1}", Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor StrayEvent = new(
        "LOOM004", "Event of a context without the component", "{0} raises an event in the context {1} but does not belong to it",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor DoublePlace = new(
        "LOOM005", "Place among the events used twice", "Place {0} among the events of the context {1} is used by {2} and by {3}",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor NoComponent = new(
        "LOOM006", "Not a component", "{0} belongs to a context: it must implement IComponent and keep its data in public fields",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor FieldGap = new(
        "LOOM007", "Numbers of fields are wrong", "The fields of {0} must be numbered from 0 on, each number once",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor NoneInFamily = new(
        "LOOM008", "No class for a member",
        "{0}.{1} has no class: write one that implements {2} and gives {0}.{1} to its base, beside those of its kind",
        Category, DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor TwoInFamily = new(
        "LOOM009", "Two classes for a member", "{0}.{1} belongs to {2} already: give {3} a member of its own", Category,
        DiagnosticSeverity.Error, true);

    public static readonly DiagnosticDescriptor OldFiles = new(
        "LOOM010", "Older files would be unreadable", "{0}", Category, DiagnosticSeverity.Error, true);
}
