/*
 * Runs the source generators in memory on small pieces of source text and looks at what they
 * report. Compile puts Head before the text, parses both as Farm.cs and returns a compilation for
 * a generator driver. The tests of mistakes expect a single diagnostic with its id and line, so
 * one mistake must not bring others after it. The last test runs a driver twice and checks that an
 * unrelated class causes no new output.
 */
using Loom.Generators;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Loom.Tests.Entities;

public class GeneratorTests
{
    const string Head = "using Loom.Entities; class FarmAttribute(int index) : ContextAttribute(index);\n";

    static CSharpCompilation Compile(string components)
    {
        // Refers to the assemblies loaded in the test process that have a file to read; the
        // sources need Loom.Entities among them.
        var references = AppDomain.CurrentDomain.GetAssemblies().Where(a => !a.IsDynamic && a.Location != "")
            .Select(a => MetadataReference.CreateFromFile(a.Location));
        return CSharpCompilation.Create("Farm", [CSharpSyntaxTree.ParseText(Head + components, path: "Farm.cs")], references);
    }

    /// <summary>
    /// In Event the first number is the index of the listener component and the second its place in
    /// the order. So the third case gives index 0 to both Cow and CowListener, and the sixth puts
    /// two events at place 1.
    /// </summary>
    [Theory]
    [InlineData("[Farm(0)] class Cow : IComponent; [Farm(0)] class Pig : IComponent;", "LOOM001",
        "Index 0 of the context Farm is used by Cow and by Pig")]
    [InlineData("[Farm(0)] class Cow : IComponent; [Farm(2)] class Pig : IComponent;", "LOOM002", "no component with index 1")]
    [InlineData("[Farm(0), Event(\"Farm\", 0, 1)] class Cow : IComponent;", "LOOM001", "CowListener")]
    [InlineData("[Farm(0)] class Cow : IComponent; [Farm(1)] class CowComponent : IComponent;", "LOOM003", "named Cow")]
    [InlineData("[Farm(0), Event(\"Barn\", 1, 1)] class Cow : IComponent;", "LOOM004", "Barn")]
    [InlineData("[Farm(0), Event(\"Farm\", 1, 1), Event(\"Farm\", 2, 1, EventKind.Removed)] class Cow : IComponent;", "LOOM005", "Place 1")]
    [InlineData("[Farm(0)] class Cow;", "LOOM006", "Cow")]
    [InlineData("[Farm(0)] class Cow : IComponent { public int Milk { get; set; } }", "LOOM006", "public fields")]
    public void Mistakes_in_the_component_classes_are_errors_at_their_place(string components, string id, string message)
    {
        var result = CSharpGeneratorDriver.Create(new EntityGenerator()).RunGenerators(Compile(components)).GetRunResult();
        var fault = Assert.Single(result.Diagnostics);
        Assert.Equal(id, fault.Id);
        Assert.Contains(message, fault.GetMessage());
        Assert.Equal(("Farm.cs", 1), (fault.Location.GetLineSpan().Path, fault.Location.GetLineSpan().StartLinePosition.Line));
    }

    [Fact]
    public void A_component_too_many_is_an_error_at_its_place()
    {
        var cows = Enumerable.Range(0, ComponentSet.Size + 1).Select(i => $"[Farm({i})] class Cow{i} : IComponent;");
        var compilation = Compile(string.Join('\n', cows));
        var result = CSharpGeneratorDriver.Create(new EntityGenerator()).RunGenerators(compilation).GetRunResult();
        var fault = Assert.Single(result.Diagnostics);
        Assert.Equal(("LOOM010", 1 + ComponentSet.Size), (fault.Id, fault.Location.GetLineSpan().StartLinePosition.Line));
    }

    [Fact]
    public void A_gap_between_the_fields_of_a_record_is_an_error_at_its_place()
    {
        var compilation = Compile("""
            class ByteDataContextAttribute(string name) : System.Attribute; class ByteDataIndexAttribute(int index) : System.Attribute;
            [ByteDataContext("Cow")] partial class Cow { [ByteDataIndex(1)] public int Milk { get; set; } }
            """);
        var result = CSharpGeneratorDriver.Create(new ByteDataGenerator()).RunGenerators(compilation).GetRunResult();
        var fault = Assert.Single(result.Diagnostics);
        Assert.Equal(("LOOM007", 2), (fault.Id, fault.Location.GetLineSpan().StartLinePosition.Line));
    }

    [Fact]
    public void Changes_elsewhere_write_no_code_anew()
    {
        var compilation = Compile("[Farm(0), Event(\"Farm\", 1, 1)] class Cow : IComponent { [EntityIndex] public string? Name; }");
        var options = new GeneratorDriverOptions(default, trackIncrementalGeneratorSteps: true);
        var driver =
            CSharpGeneratorDriver.Create([new EntityGenerator().AsSourceGenerator()], driverOptions: options).RunGenerators(compilation);
        Assert.NotEmpty(driver.GetRunResult().GeneratedTrees);
        // A driver is immutable: the returned one must be kept, as it carries the cached results
        // of the run before.
        driver = driver.RunGenerators(compilation.AddSyntaxTrees(CSharpSyntaxTree.ParseText("class Farmer;")));
        var outputs =
            driver.GetRunResult().Results.Single().TrackedOutputSteps.SelectMany(step => step.Value).SelectMany(step => step.Outputs);
        Assert.All(outputs, output => Assert.Equal(IncrementalStepRunReason.Cached, output.Reason));
    }
}
