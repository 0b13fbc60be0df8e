using Loom.Generators;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Loom.Tests.Entities;

public class GeneratorTests
{
    [Theory]
    [InlineData("[Farm(0)] class AComponent : IComponent; [Farm(0)] class BComponent : IComponent;", "LOOM001", "Index 0 of the context Farm is used by A and by B")]
    [InlineData("[Farm(0)] class AComponent : IComponent; [Farm(2)] class BComponent : IComponent;", "LOOM002", "no component with index 1")]
    [InlineData("[Farm(0), Event(\"Farm\", 0, 1)] class AComponent : IComponent;", "LOOM001", "AListener")]
    [InlineData("[Farm(0)] class A : IComponent; [Farm(1)] class AComponent : IComponent;", "LOOM003", "named A")]
    [InlineData("[Farm(0), Event(\"Barn\", 1, 1)] class AComponent : IComponent;", "LOOM004", "Barn")]
    public void Mistakes_in_the_component_classes_are_errors_at_their_place(string components, string id, string message)
    {
        string code = "using Loom.Entities; class FarmAttribute(int index) : ContextAttribute(\"Farm\", index);" + components;
        var references = AppDomain.CurrentDomain.GetAssemblies().Where(a => !a.IsDynamic && a.Location != "").Select(a => MetadataReference.CreateFromFile(a.Location));
        var compilation = CSharpCompilation.Create("Farm", [CSharpSyntaxTree.ParseText(code, path: "Farm.cs")], references);
        var result = CSharpGeneratorDriver.Create(new EntityGenerator()).RunGenerators(compilation).GetRunResult();
        var fault = Assert.Single(result.Diagnostics);
        Assert.Equal(id, fault.Id);
        Assert.Contains(message, fault.GetMessage());
        Assert.Equal("Farm.cs", fault.Location.GetLineSpan().Path);
    }
}
