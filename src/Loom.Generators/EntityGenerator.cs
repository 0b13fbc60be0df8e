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
                static (node, _) => node is ClassDeclarationSyntax { AttributeLists.Count: > 0 },
                static (found, stop) => Component.Read((INamedTypeSymbol)found.SemanticModel.GetDeclaredSymbol(found.Node, stop)!))
            .Where(static component => component is not null)
            .Collect();

        context.RegisterSourceOutput(components, static (output, found) =>
        {
            var contexts = ContextModel.Build(found.OfType<Component>(), output.ReportDiagnostic);
            foreach (var model in contexts)
            {
                output.AddSource($"{model.Name}Entity.g.cs", new EntityWriter(model).Write());
                output.AddSource($"{model.Name}Context.g.cs", new ContextWriter(model).Write());
                output.AddSource($"{model.Name}Events.g.cs", new EventWriter(model).Write());
            }
            if (contexts.Count > 0) output.AddSource("Contexts.g.cs", new RootWriter(contexts).Write());
        });
    }
}
