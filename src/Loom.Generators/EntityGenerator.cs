using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Loom.Generators;

/// <summary>
/// Writes the typed entity code from the component classes: for each context its entity, context, matcher and lookup classes, its
/// listener interfaces and event systems, and the one <c>Contexts</c> root with the look-ups by key.
/// </summary>
[Generator]
public sealed class EntityGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var components = context.SyntaxProvider.CreateSyntaxProvider(
                static (node, _) => node is ClassDeclarationSyntax { AttributeLists.Count: > 0, BaseList: not null },
                static (found, stop) => found.SemanticModel.GetDeclaredSymbol((ClassDeclarationSyntax)found.Node, stop) is INamedTypeSymbol type
                    && type.AllInterfaces.Any(i => i.Name == "IComponent") ? Component.Read(type) : null)
            .Where(static component => component is not null)
            .Collect();

        context.RegisterSourceOutput(components, static (output, found) =>
        {
            var faults = new List<Diagnostic>();
            var contexts = ContextModel.Build(found.OfType<Component>(), faults);
            foreach (var fault in faults) output.ReportDiagnostic(fault);
            if (contexts.Count == 0) return;

            foreach (var model in contexts)
            {
                output.AddSource($"{model.Name}Entity.g.cs", new EntityWriter(model).Write());
                output.AddSource($"{model.Name}Context.g.cs", new ContextWriter(model).Write());
                output.AddSource($"{model.Name}Events.g.cs", new EventWriter(model).Write());
            }
            output.AddSource("Contexts.g.cs", new RootWriter(contexts).Write());
        });
    }
}
