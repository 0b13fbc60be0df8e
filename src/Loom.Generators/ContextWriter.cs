/*
 * Writes the source text of three static or partial classes for one context. WriteCode emits them
 * in turn: the lookup with index constants, the matchers that refer to those constants, and the
 * context class, whose unique accessors find their entity through a matcher. The pieces are tied
 * together only by the names they write, so a changed name has to change in all the templates that
 * mention it.
 */
namespace Loom.Generators;

/// <summary>The component indices of a context, its matchers, and the context class with its unique components.</summary>
internal sealed class ContextWriter(ContextModel context) : CodeWriter
{
    string Entity => context.Name + "Entity";
    string Lookup => context.Name + "ComponentsLookup";

    protected override void WriteCode()
    {
        Code($"""
            namespace {context.Namespace};

            """);
        WriteLookup();
        WriteMatcher();
        WriteContext();
    }

    void WriteLookup()
    {
        Code($$"""
            public static class {{Lookup}}
            {
            """);
        foreach (var slot in context.Slots) Code($"    public const int {slot.Name} = {slot.Index};");
        // Both arrays follow the order of the slots, so a position equals the constant of the same
        // name only if the indices run from 0 without a gap. With 0, 1, 3 the total would be 3 and
        // the last constant would lie outside the arrays, which is why ContextModel.Build reports
        // gaps.
        string names = string.Join(", ", context.Slots.Select(s => $"\"{s.Name}\"")),
            types = string.Join(", ", context.Slots.Select(s => $"typeof({s.Type})"));
        Code($$"""
                public const int TotalComponents = {{context.Slots.Length}};
                public static readonly string[] componentNames = [{{names}}];
                public static readonly System.Type[] componentTypes = [{{types}}];
            }

            """);
    }

    void WriteMatcher()
    {
        Code($$"""
            public static class {{context.Name}}Matcher
            {
            """);
        // Each matcher is made on first use and then kept in its static field.
        foreach (var slot in context.Slots)
            Code($"""
                    static Matcher<{Entity}>? _matcher{slot.Name};
                    public static Matcher<{Entity}> {slot.Name} => _matcher{slot.Name} ??= AllOf({Lookup}.{slot.Name});
                """);
        // The set for AllOf is the argument right after the names. AnyOf puts a default in that
        // place, which moves its own set one argument further.
        foreach (var (kind, before) in new[] { ("AllOf", ""), ("AnyOf", "default, ") })
            Code($"""
                    public static Matcher<{Entity}> {kind}(params System.ReadOnlySpan<int> indices) =>
                        new({Lookup}.componentNames, {before}ComponentSet.Of(indices));
                    public static Matcher<{Entity}> {kind}(params System.ReadOnlySpan<Matcher<{Entity}>> matchers) =>
                        new({Lookup}.componentNames, {before}Matcher<{Entity}>.Merge(matchers));
                """);
        Code("""
            }

            """);
    }

    void WriteContext()
    {
        string info = $"new ContextInfo(\"{context.Name}\", {Lookup}.componentNames, {Lookup}.componentTypes)";
        Code($$"""
            public sealed partial class {{context.Name}}Context() : Context<{{Entity}}>({{Lookup}}.TotalComponents, 0, {{info}})
            {
            """);
        // The slot of a listener carries the component that raises the event, so without the test
        // for Listener a unique component would also get these accessors for its listener list.
        foreach (var slot in context.Slots.Where(s => s.Listener is null && s.Component.IsUnique))
        {
            // C# needs an @ only where a keyword serves as a name, and with Entity at the end the
            // name is no keyword any more.
            string holder = Small(slot.Name).TrimStart('@') + "Entity";
            Code($"    public {Entity}? {holder} => GetGroup({context.Name}Matcher.{slot.Name}).GetSingleEntity();");
            if (slot.Component.IsFlag) UniqueFlag(slot, holder);
            else UniqueValue(slot, holder);
        }
        Code("}");
    }

    /// <summary>
    /// The written setter does nothing if the flag already has the wanted state. After that check,
    /// false means that an entity exists, so the null-forgiving mark holds. Clearing the flag
    /// destroys the whole entity, along with any other components on it.
    /// </summary>
    void UniqueFlag(Slot slot, string holder) => Code($$"""
            public bool is{{slot.Name}}
            {
                get => {{holder}} is not null;
                set
                {
                    var entity = {{holder}};
                    if (value == entity is not null) return;
                    if (value) CreateEntity().is{{slot.Name}} = true;
                    else DestroyEntity(entity!);
                }
            }

        """);

    /// <summary>
    /// In the written code, Set throws if an entity already holds the component, while Replace
    /// changes that entity or falls back to Set. Remove destroys the whole entity and not just the
    /// component. The backslash and n in the message stay two characters in this raw string and
    /// become a line break only in the written code.
    /// </summary>
    void UniqueValue(Slot slot, string holder)
    {
        var fields = slot.Component.Fields;
        string needed = $"Needed({holder}, {Lookup}.{slot.Name})";
        Code($$"""
                public {{slot.Type}} {{Small(slot.Name)}} => {{needed}}.{{Small(slot.Name)}};
                public bool has{{slot.Name}} => {{holder}} is not null;
                public {{Entity}} Set{{slot.Name}}({{Parameters(fields)}})
                {
                    if (has{{slot.Name}}) throw new EntityException(
                        "Could not set {{slot.Name}}!\n" + name + " already has an entity with {{slot.Component.FullName}}!",
                        "You should check if the context already has a {{holder}} before setting it "
                        + "or use context.Replace{{slot.Name}}().");
                    var entity = CreateEntity();
                    entity.Add{{slot.Name}}({{Arguments(fields)}});
                    return entity;
                }
                public void Replace{{slot.Name}}({{Parameters(fields)}})
                {
                    if ({{holder}} is { } entity) entity.Replace{{slot.Name}}({{Arguments(fields)}});
                    else Set{{slot.Name}}({{Arguments(fields)}});
                }
                public void Remove{{slot.Name}}() => DestroyEntity({{needed}});

            """);
    }
}
