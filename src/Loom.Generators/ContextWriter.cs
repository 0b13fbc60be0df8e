using System.Linq;

namespace Loom.Generators;

/// <summary>The context class with its unique components and key look-ups, the component indices, and the matchers.</summary>
internal sealed class ContextWriter(ContextModel context) : CodeWriter
{
    string Entity => context.Name + "Entity";
    string Lookup => context.Name + "ComponentsLookup";

    protected override void WriteCode()
    {
        Line($"namespace {context.Namespace};");
        Line();
        WriteLookup();
        WriteMatcher();
        WriteContext();
    }

    void WriteLookup()
    {
        Line($"public static class {Lookup}");
        Line("{");
        foreach (var slot in context.Slots) Line($"    public const int {slot.Name} = {slot.Index};");
        Line($"    public const int TotalComponents = {context.Slots.Length};");
        Line($"    public static readonly string[] componentNames = [{string.Join(", ", context.Slots.Select(s => $"\"{s.Name}\""))}];");
        Line($"    public static readonly System.Type[] componentTypes = [{string.Join(", ", context.Slots.Select(s => $"typeof({s.Type})"))}];");
        Line("}");
        Line();
    }

    void WriteMatcher()
    {
        Line($"public static class {context.Name}Matcher");
        Line("{");
        foreach (var slot in context.Slots)
        {
            string field = $"_matcher{slot.Name}";
            Line($"    static Matcher<{Entity}>? {field};");
            Line($"    public static Matcher<{Entity}> {slot.Name} => {field} ??= new Matcher<{Entity}>({Lookup}.{slot.Name}, {Lookup}.componentNames);");
        }
        foreach (string kind in new[] { "AllOf", "AnyOf" })
        {
            Line($"    public static Matcher<{Entity}> {kind}(params System.ReadOnlySpan<int> indices) => Matcher<{Entity}>.{kind}(indices);");
            Line($"    public static Matcher<{Entity}> {kind}(params System.ReadOnlySpan<IMatcher<{Entity}>> matchers) => Matcher<{Entity}>.{kind}(matchers);");
        }
        Line("}");
        Line();
    }

    void WriteContext()
    {
        var keys = context.Slots.Where(s => s.Listener is null).SelectMany(s => s.Component.Fields.Where(f => f.Key != KeyKind.None).Select(f => (Slot: s, Field: f))).ToArray();
        Line($"public sealed partial class {context.Name}Context : Context<{Entity}>");
        Line("{");
        foreach (var (slot, field) in keys) Line($"    internal readonly {IndexType(field)} {Small(slot.Name)}Index;");
        Line();
        Line($"    public {context.Name}Context() : base({Lookup}.TotalComponents, 0, new ContextInfo(\"{context.Name}\", {Lookup}.componentNames, {Lookup}.componentTypes))");
        Line("    {");
        foreach (var (slot, field) in keys)
        {
            Line($"        AddEntityIndex({Small(slot.Name)}Index = new(\"{slot.Name}\", GetGroup({context.Name}Matcher.{slot.Name}), {Lookup}.{slot.Name},");
            Line($"            static (_, component) => (({slot.Type})component).{field.Name}));");
        }
        Line("    }");
        foreach (var slot in context.Slots.Where(s => s.Listener is null && s.Component.IsUnique)) Unique(slot);
        Line("}");
        Line();
    }

    string IndexType(Field field) => $"{(field.Key == KeyKind.Primary ? "PrimaryEntityIndex" : "EntityIndex")}<{Entity}, {field.Type}>";

    void Unique(Slot slot)
    {
        string holder = Small(slot.Name).TrimStart('@') + "Entity";
        var fields = slot.Component.Fields;
        Line();
        Line($"    public {Entity}? {holder} => GetGroup({context.Name}Matcher.{slot.Name}).GetSingleEntity();");
        if (slot.Component.IsFlag)
        {
            Line($"    public bool is{slot.Name}");
            Line("    {");
            Line($"        get => {holder} is not null;");
            Line("        set");
            Line("        {");
            Line($"            var entity = {holder};");
            Line("            if (value == entity is not null) return;");
            Line($"            if (value) CreateEntity().is{slot.Name} = true;");
            Line("            else DestroyEntity(entity!);");
            Line("        }");
            Line("    }");
            return;
        }
        Line($"    public {slot.Type} {Small(slot.Name)} => {holder}!.{Small(slot.Name)};");
        Line($"    public bool has{slot.Name} => {holder} is not null;");
        Line($"    public {Entity} Set{slot.Name}({Parameters(fields)})");
        Line("    {");
        Line($"        if (has{slot.Name}) throw new EntityException(\"Could not set {slot.Name}!\\n\" + name + \" already has an entity with {slot.Component.FullName}!\",");
        Line($"            \"You should check if the context already has a {holder} before setting it or use context.Replace{slot.Name}().\");");
        Line("        var entity = CreateEntity();");
        Line($"        entity.Add{slot.Name}({Arguments(fields)});");
        Line("        return entity;");
        Line("    }");
        Line($"    public void Replace{slot.Name}({Parameters(fields)})");
        Line("    {");
        Line($"        if ({holder} is {{ }} entity) entity.Replace{slot.Name}({Arguments(fields)});");
        Line($"        else Set{slot.Name}({Arguments(fields)});");
        Line("    }");
        Line($"    public void Remove{slot.Name}() => DestroyEntity({holder}!);");
    }
}
