/*
 * Reports on families from a source generator and adds no source itself. A syntax step collects
 * the names of interfaces that carry the attribute, and these are combined with the compilation.
 * For each name that leads to a type, Check finds the enumeration in the attribute, lets concrete
 * classes claim its members through NamedBy, and reports double claims and members left over.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Loom.Generators;

/// <summary>
/// Finds members of an enumeration that have no class in their family, or two. A class stands for the member that it gives to its base or
/// returns as its Type.
/// </summary>
[Generator]
public sealed class FamilyGenerator : IIncrementalGenerator
{
    const string Attribute = "FamilyAttribute";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // The cheap test on syntax runs first, so the semantic model is asked only about
        // interfaces with some attribute. The step hands on names, not symbols: strings compare by
        // value between runs and don't keep an old compilation in memory.
        var contracts = context.SyntaxProvider.CreateSyntaxProvider(
            static (node, _) => node is InterfaceDeclarationSyntax { AttributeLists.Count: > 0 },
            static (found, stop) => found.SemanticModel.GetDeclaredSymbol(found.Node, stop) is INamedTypeSymbol type
                && type.GetAttributes().Any(a => a.AttributeClass?.Name == Attribute) ? type.ToDisplayString() : null)
            .Where(static name => name is not null).Collect();
        // The compilation changes with each edit, so the check runs again each time. It has to, as
        // a change to any class can fill or break a family.
        context.RegisterSourceOutput(context.CompilationProvider.Combine(contracts), static (output, source) =>
        {
            foreach (string? name in source.Right)
                if (source.Left.GetTypeByMetadataName(name!) is { } contract) Check(source.Left, contract, output);
        });
    }

    static void Check(Compilation compilation, INamedTypeSymbol contract, SourceProductionContext output)
    {
        // Only the name came through the pipeline, so the attribute is looked up again on the
        // symbol.
        var attribute = contract.GetAttributes().First(a => a.AttributeClass?.Name == Attribute);
        var members = (INamedTypeSymbol)attribute.ConstructorArguments[0].Value!;
        // From the name of a member to the first class that claimed it, in the order in which
        // TypesOf returns them.
        var found = new Dictionary<string, INamedTypeSymbol>();
        foreach (var type in TypesOf(compilation.Assembly.GlobalNamespace))
        {
            // Abstract classes are passed over, so a common base of the family claims no member.
            if (type is not { TypeKind: TypeKind.Class, IsAbstract: false }) continue;
            if (!type.AllInterfaces.Contains(contract, SymbolEqualityComparer.Default)) continue;
            foreach (string member in NamedBy(type, members.Name))
            {
                if (!found.TryGetValue(member, out var other)) found.Add(member, type);
                else report(Faults.TwoInFamily, type, member, other.Name, type.Name);
            }
        }
        // Members of an enumeration are constant fields; each one whose name nobody claimed is
        // reported at the interface.
        foreach (var member in members.GetMembers().OfType<IFieldSymbol>().Where(f => f.HasConstantValue && !found.ContainsKey(f.Name)))
            report(Faults.NoneInFamily, contract, member.Name, contract.Name);

        // The texts in Faults take the enumeration as {0}, so its name is put before the others.
        void report(DiagnosticDescriptor fault, ISymbol place, params string[] names) =>
            output.ReportDiagnostic(Diagnostic.Create(fault, place.Locations[0], [members.Name, .. names]));
    }

    /// <summary>
    /// Calls itself for each inner namespace; the types come lazily, while Check walks them.
    /// </summary>
    static IEnumerable<INamedTypeSymbol> TypesOf(INamespaceSymbol space) =>
        space.GetTypeMembers().Concat(space.GetNamespaceMembers().SelectMany(TypesOf));

    /// <summary>
    /// For a class declared as Fire() : Effect(Kind.Fire), the base list contains the access
    /// Kind.Fire, and with members being "Kind" the result is "Fire". A member access of another
    /// name, or one with a longer path before the dot, is left out.
    /// </summary>
    static IEnumerable<string> NamedBy(INamedTypeSymbol type, string members) => type.DeclaringSyntaxReferences
        .Select(reference => reference.GetSyntax()).OfType<TypeDeclarationSyntax>()
        .SelectMany(declaration => declaration.Members.Where(IsTelling).Cast<SyntaxNode>().Append(declaration.BaseList!))
        .SelectMany(node => node?.DescendantNodes() ?? []).OfType<MemberAccessExpressionSyntax>()
        .Where(access => access.Expression is IdentifierNameSyntax name && name.Identifier.Text == members)
        .Select(access => access.Name.Identifier.Text).Distinct();

    /// <summary>
    /// Other methods and properties may mention members of the enumeration freely without claiming
    /// them.
    /// </summary>
    static bool IsTelling(MemberDeclarationSyntax member) =>
        member is ConstructorDeclarationSyntax or PropertyDeclarationSyntax { Identifier.Text: "Type" };
}
