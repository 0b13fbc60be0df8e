using System.Linq;

namespace Loom.Generators;

/// <summary>The component indices of a context, its matchers, and the context class with its unique components.</summary>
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
        string names = string.Join(", ", context.Slots.Select(s => $"\"{s.Name}\""));
        string types = string.Join(", ", context.Slots.Select(s => $"typeof({s.Type})"));
        Line($"    public static readonly string[] componentNames = [{names}];");
        Line($"    public static readonly System.Type[] componentTypes = [{types}];");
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
            Line($"    public static Matcher<{Entity}> {slot.Name} => {field} ??= AllOf({Lookup}.{slot.Name});");
        }
        foreach (var (kind, before) in new[] { ("AllOf", ""), ("AnyOf", "default, ") })
        {
            Line($"    public static Matcher<{Entity}> {kind}(params System.ReadOnlySpan<int> indices) =>");
            Line($"        new({Lookup}.componentNames, {before}ComponentSet.Of(indices));");
            Line($"    public static Matcher<{Entity}> {kind}(params System.ReadOnlySpan<Matcher<{Entity}>> matchers) =>");
            Line($"        new({Lookup}.componentNames, {before}Matcher<{Entity}>.Merge(matchers));");
        }
        Line("}");
        Line();
    }

    void WriteContext()
    {
        string info = $"new ContextInfo(\"{context.Name}\", {Lookup}.componentNames, {Lookup}.componentTypes)";
        Line($"public sealed partial class {context.Name}Context() : Context<{Entity}>({Lookup}.TotalComponents, 0, {info})");
        Line("{");
        foreach (var slot in context.Slots.Where(s => s.Listener is null && s.Component.IsUnique))
        {
            string holder = HolderName(slot);
            Line($"    public {Entity}? {holder} => GetGroup({context.Name}Matcher.{slot.Name}).GetSingleEntity();");
            if (slot.Component.IsFlag) UniqueFlag(slot, holder);
            else UniqueValue(slot, holder);
            Line();
        }
        Line("}");
    }

    static string HolderName(Slot slot) => Small(slot.Name).TrimStart('@') + "Entity";

    void UniqueFlag(Slot slot, string holder)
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
    }

    void UniqueValue(Slot slot, string holder)
    {
        var fields = slot.Component.Fields;
        string needed = $"Needed({holder}, {Lookup}.{slot.Name})";
        Line($"    public {slot.Type} {Small(slot.Name)} => {needed}.{Small(slot.Name)};");
        Line($"    public bool has{slot.Name} => {holder} is not null;");
        Line($"    public {Entity} Set{slot.Name}({Parameters(fields)})");
        Line("    {");
        Line($"        if (has{slot.Name}) throw new EntityException(");
        Line($"            \"Could not set {slot.Name}!\\n\" + name + \" already has an entity with {slot.Component.FullName}!\",");
        Line($"            \"You should check if the context already has a {holder} before setting it \"");
        Line($"            + \"or use context.Replace{slot.Name}().\");");
        Line("        var entity = CreateEntity();");
        Line($"        entity.Add{slot.Name}({Arguments(fields)});");
        Line("        return entity;");
        Line("    }");
        Line($"    public void Replace{slot.Name}({Parameters(fields)})");
        Line("    {");
        Line($"        if ({holder} is {{ }} entity) entity.Replace{slot.Name}({Arguments(fields)});");
        Line($"        else Set{slot.Name}({Arguments(fields)});");
        Line("    }");
        Line($"    public void Remove{slot.Name}() => DestroyEntity({needed});");
    }
}
