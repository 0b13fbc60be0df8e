using System.Collections.Generic;
using System.Linq;

namespace Loom.Generators;

/// <summary>The root of all contexts, the look-ups by key, and the interfaces of components that several contexts share.</summary>
internal sealed class RootWriter(List<ContextModel> contexts) : CodeWriter
{
    protected override void WriteCode()
    {
        Line($"namespace {contexts[0].Namespace};");
        Line();
        WriteRoot();
        WriteLookups();
        foreach (var component in contexts.SelectMany(c => c.Slots).Where(s => s.Listener is null && s.Component.IsShared)
                     .Select(s => s.Component).Distinct().OrderBy(c => c.Name, System.StringComparer.Ordinal)) WriteShared(component);
    }

    void WriteRoot()
    {
        var keys = Keys().Select(k => k.Slot.Name).Distinct().OrderBy(n => n, System.StringComparer.Ordinal);
        Line("/// <summary>All contexts of the game; there is one of it in a process.</summary>");
        Line("public sealed class Contexts : IContexts");
        Line("{");
        foreach (string key in keys) Line($"    public const string {key} = \"{key}\";");
        Line();
        Line("    static Contexts? shared;");
        Line("    public static Contexts sharedInstance { get => shared ??= new Contexts(); set => shared = value; }");
        Line();
        foreach (var context in contexts) Line($"    public {context.Name}Context {Small(context.Name)} {{ get; set; }} = new();");
        Line();
        Line($"    public IContext[] allContexts => [{string.Join(", ", contexts.Select(c => Small(c.Name)))}];");
        Line();
        Line("    public void Reset()");
        Line("    {");
        Line("        foreach (var context in allContexts) context.Reset();");
        Line("    }");
        Line("}");
        Line();
    }

    IEnumerable<(ContextModel Context, Slot Slot, Field Field)> Keys() =>
        from context in contexts
        from slot in context.Slots
        where slot.Listener is null
        from field in slot.Component.Fields
        where field.Key != KeyKind.None
        select (context, slot, field);

    void WriteLookups()
    {
        Line("public static class ContextsExtensions");
        Line("{");
        foreach (var (context, slot, field) in Keys())
        {
            string entity = context.Name + "Entity", index = $"context.{Small(slot.Name)}Index";
            Line(field.Key == KeyKind.Primary
                ? $"    public static {entity}? GetEntityWith{slot.Name}(this {context.Name}Context context, {field.Type} {field.Name}) => {index}.GetEntity({field.Name});"
                : $"    public static HashSet<{entity}> GetEntitiesWith{slot.Name}(this {context.Name}Context context, {field.Type} {field.Name}) => {index}.GetEntities({field.Name});");
        }
        Line("}");
        Line();
    }

    void WriteShared(Component component)
    {
        Line($"public interface I{component.Name}Entity : IEntity");
        Line("{");
        if (component.IsFlag) Line($"    bool is{component.Name} {{ get; set; }}");
        else
        {
            Line($"    {component.Type} {Small(component.Name)} {{ get; }}");
            Line($"    bool has{component.Name} {{ get; }}");
            Line($"    void Add{component.Name}({Parameters(component.Fields)});");
            Line($"    void Replace{component.Name}({Parameters(component.Fields)});");
            Line($"    void Remove{component.Name}();");
        }
        Line("}");
        Line();
    }
}
