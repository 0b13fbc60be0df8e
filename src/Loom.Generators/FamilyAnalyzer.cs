/*
 * Checks families once the whole compilation is known. The action gathers the types of the
 * assembly, picks the interfaces that carry the attribute and calls Check for each, which matches
 * concrete classes with the members of the enumeration named in the attribute. NamedBy reads that
 * match from the syntax of a class, not from running values. The first class to name a member
 * claims it in a dictionary; later claims are reported at the class, and members without a claim
 * at the interface.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Loom.Generators;

/// <summary>
/// An interface with <c>[Family]</c> must have exactly one class for each member of an enumeration: this reports missing and second ones. A
/// class stands for the member that it gives to its base or returns as its Type.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FamilyAnalyzer : DiagnosticAnalyzer
{
    const string Attribute = "FamilyAttribute";

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Faults.NoneInFamily, Faults.TwoInFamily];

    public override void Initialize(AnalysisContext context)
    {
        // Running at the same time as other actions is possible because the methods here are
        // static and share no fields that change.
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        // A missing class shows only when every type has been seen, so this can't be done symbol
        // by symbol.
        context.RegisterCompilationAction(static compilation =>
        {
            var types = TypesOf(compilation.Compilation.Assembly.GlobalNamespace).ToArray();
            // The attribute is known by its simple name, whatever its namespace, and its first
            // argument must be a typeof.
            foreach (var contract in types.Where(type => type.TypeKind == TypeKind.Interface))
                if (contract.GetAttributes().FirstOrDefault(a => a.AttributeClass?.Name == Attribute) is { } family)
                    Check(contract, (INamedTypeSymbol)family.ConstructorArguments[0].Value!, types, compilation);
        });
    }

    static void Check(INamedTypeSymbol contract, INamedTypeSymbol members, INamedTypeSymbol[] types, CompilationAnalysisContext output)
    {
        var found = new Dictionary<string, INamedTypeSymbol>();
        foreach (var type in types)
        {
            if (type is not { TypeKind: TypeKind.Class, IsAbstract: false }) continue;
            // AllInterfaces also holds inherited ones, so a class that gets the contract through
            // its base counts.
            if (!type.AllInterfaces.Contains(contract, SymbolEqualityComparer.Default)) continue;
            foreach (string member in NamedBy(type, members.Name))
            {
                // If A and then B name Kind.Fire, A keeps it and B is reported with Kind, Fire, A,
                // B.
                if (!found.TryGetValue(member, out var other)) found.Add(member, type);
                else report(Faults.TwoInFamily, type, member, other.Name, type.Name);
            }
        }
        // Names are compared, not numbers, so two members with equal values need a class each.
        foreach (var member in members.GetMembers().OfType<IFieldSymbol>().Where(f => f.HasConstantValue && !found.ContainsKey(f.Name)))
            report(Faults.NoneInFamily, contract, member.Name, contract.Name);

        // The name of the enumeration goes first because it is {0} in the texts of both faults.
        void report(DiagnosticDescriptor fault, ISymbol place, params string[] names) =>
            output.ReportDiagnostic(Diagnostic.Create(fault, place.Locations[0], [members.Name, .. names]));
    }

    /// <summary>
    /// Goes down through namespaces only; types nested in other types are not returned.
    /// </summary>
    static IEnumerable<INamedTypeSymbol> TypesOf(INamespaceSymbol space) =>
        space.GetTypeMembers().Concat(space.GetNamespaceMembers().SelectMany(TypesOf));

    /// <summary>
    /// Every partial declaration is read, and one without a base list adds a null that is skipped
    /// later. Only the form Kind.Fire counts, with a plain name before the dot. Distinct keeps a
    /// class that names its member twice from clashing with itself.
    /// </summary>
    static IEnumerable<string> NamedBy(INamedTypeSymbol type, string members) => type.DeclaringSyntaxReferences
        .Select(reference => reference.GetSyntax()).OfType<TypeDeclarationSyntax>()
        .SelectMany(declaration => declaration.Members.Where(IsTelling).Cast<SyntaxNode>().Append(declaration.BaseList!))
        .SelectMany(node => node?.DescendantNodes() ?? []).OfType<MemberAccessExpressionSyntax>()
        .Where(access => access.Expression is IdentifierNameSyntax name && name.Identifier.Text == members)
        .Select(access => access.Name.Identifier.Text).Distinct();

    /// <summary>
    /// A constructor counts as a whole, its body as well as the arguments to its base.
    /// </summary>
    static bool IsTelling(MemberDeclarationSyntax member) =>
        member is ConstructorDeclarationSyntax or PropertyDeclarationSyntax { Identifier.Text: "Type" };
}
