/*
 * Defines the compile errors as shared, unchanging descriptors, each built once through Error,
 * which gives them one category and severity. Those who report them fill the numbered places in a
 * text by position, so a change to the order of places in a text must be made at each report as
 * well.
 */
using Microsoft.CodeAnalysis;

namespace Loom.Generators;

/// <summary>What the generators and <see cref="FamilyAnalyzer"/> report as compile errors.</summary>
internal static class Faults
{
    /// <summary>
    /// Enabled by default and of severity Error, so a reported fault fails the build unless a
    /// project configures it otherwise.
    /// </summary>
    static DiagnosticDescriptor Error(string id, string title, string text) =>
        new(id, title, text, "Entities", DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <summary>
    /// Each id must stay unique, since it is what projects use to configure a fault. With Kind,
    /// Fire, A and B, TwoInFamily reads "Kind.Fire belongs to A already: give B a member of its
    /// own". A descriptor that FamilyAnalyzer reports must also be in its SupportedDiagnostics, or
    /// the compiler refuses the report.
    /// </summary>
    public static readonly DiagnosticDescriptor
        DoubleIndex = Error("LOOM001", "Component index used twice",
            "Index {0} of the context {1} is used by {2} and by {3}; the next free index is {4}"),
        Gap = Error("LOOM002", "Component index missing", "The context {0} has no component with index {1}; the next one is {2}"),
        DoubleName = Error("LOOM003", "Component name used twice", "The context {0} has two components named {1}"),
        StrayEvent = Error("LOOM004", "Event of a context without the component",
            "{0} raises an event in the context {1} but does not belong to it"),
        DoublePlace = Error("LOOM005", "Place among the events used twice",
            "Place {0} among the events of the context {1} is used by {2} and by {3}"),
        NoComponent = Error("LOOM006", "Not a component",
            "{0} belongs to a context: it must implement IComponent and keep its data in public fields"),
        FieldGap = Error("LOOM007", "Numbers of fields are wrong", "The fields of {0} must be numbered from 0 on, each number once"),
        NoneInFamily = Error("LOOM008", "No class for a member",
            "{0}.{1} has no class: write one that implements {2} and gives {0}.{1} to its base, beside those of its kind"),
        TwoInFamily = Error("LOOM009", "Two classes for a member", "{0}.{1} belongs to {2} already: give {3} a member of its own"),
        NoRoom = Error("LOOM010", "Too many components",
            "The context {0} has room for {1} components, and {2} is one too many: make one component of two that always come together, "
            + "or make both ComponentSet and ContextModel.Room larger");
}
