/*
 * Writes the code that ties all contexts together. The list of keys is made once, when the writer
 * is constructed, and drives the name constants, the registration of indices and the look-up
 * methods, so these three agree. WriteCode writes the root class first, then the look-ups, then
 * one interface for each shared component.
 */
namespace Loom.Generators;

/// <summary>The root of all contexts, the look-ups by key, and the interfaces of components that several contexts share.</summary>
internal sealed class RootWriter(List<ContextModel> contexts) : CodeWriter
{
    /// <summary>A field by whose value entities are found.</summary>
    sealed record Key(ContextModel Context, Slot Slot, Field Field)
    {
        public string Entity => Context.Name + "Entity";
        /// <summary>
        /// Used both where the index is created and where it is cast back, so the two types are the
        /// same. A primary key of type int in the context Game gives
        /// PrimaryEntityIndex&lt;GameEntity, int&gt;.
        /// </summary>
        public string Type => $"{(Field.Key == KeyKind.Primary ? "PrimaryEntityIndex" : "EntityIndex")}<{Entity}, {Field.Type}>";
    }

    /// <summary>
    /// Slots made for listeners hold no keys. A field may be a key in one context and not in
    /// another, so it is asked for each. The sorting fixes the order of the written code: kind of
    /// key, then name, then the place of the context among the component's own.
    /// </summary>
    readonly Key[] keys =
    [
        .. from context in contexts
           from slot in context.Slots
           where slot.Listener is null
           from field in slot.Component.Fields
           where field.IsKeyIn(context.Name)
           orderby field.Key, slot.Name, slot.Component.Members.Select(m => m.Context).ToList().IndexOf(context.Name)
           select new Key(context, slot, field),
    ];

    protected override void WriteCode()
    {
        // Everything goes into the namespace of the first context, so the list must not be empty.
        Code($"""
            namespace {contexts[0].Namespace};

            """);
        WriteRoot();
        WriteLookups();
        // A shared component turns up in a slot of each of its contexts, and Distinct leaves it
        // once. Ordinal sorting gives the same text whatever the culture of the machine.
        var shared = contexts.SelectMany(c => c.Slots).Where(s => s.Listener is null && s.Component.IsShared).Select(s => s.Component);
        foreach (var component in shared.Distinct().OrderBy(c => c.Name, System.StringComparer.Ordinal)) WriteShared(component);
    }

    void WriteRoot()
    {
        Code("""
            /// <summary>All contexts of the game; there is one of it in a process.</summary>
            public sealed class Contexts : IContexts
            {
            """);
        // A component that is a key in two contexts gives two keys with one name, but a constant
        // can be declared only once.
        foreach (string key in keys.Select(k => k.Slot.Name).Distinct()) Code($"    public const string {key} = \"{key}\";");
        Code("""

                static Contexts? shared;
                public static Contexts sharedInstance { get => shared ??= new Contexts(); set => shared = value; }

            """);
        // Initializers of properties run before the body of the constructor, so the contexts exist
        // when the written constructor adds the indices to them.
        foreach (var context in contexts) Code($"    public {context.Name}Context {Small(context.Name)} {{ get; set; }} = new();");
        Code($$"""

                public Contexts() => InitializeEntityIndices();

                public IContext[] allContexts => [{{string.Join(", ", contexts.Select(c => Small(c.Name)))}}];

                public void Reset()
                {
                    foreach (var context in allContexts) context.Reset();
                }

                public void InitializeEntityIndices()
                {
            """);
        foreach (var key in keys)
        {
            string context = Small(key.Context.Name), name = key.Slot.Name;
            // The index is stored under the constant with the component's name, by which the
            // look-ups fetch it. Its function gets the component in a general type and casts it to
            // read the key.
            Code($"""
                        {context}.AddEntityIndex(new {key.Type}({name}, {context}.GetGroup({key.Context.Name}Matcher.{name}),
                            static (_, component) => (({key.Slot.Type})component).{key.Field.Name}));
                """);
        }
        Code("""
                }
            }

            """);
    }

    void WriteLookups()
    {
        Code("""
            public static class ContextsExtensions
            {
            """);
        foreach (var key in keys)
        {
            // The function is both the start of the extension's name and the method called on the
            // index: GetEntity and Id give GetEntityWithId, which calls GetEntity.
            void lookup(string result, string function)
            {
                string name = key.Slot.Name, field = key.Field.Name;
                Code($"""
                        public static {result} {function}With{name}(this {key.Context.Name}Context context, {key.Field.Type} {field}) =>
                            (({key.Type})context.GetEntityIndex(Contexts.{name})).{function}({field});
                    """);
            }
            // A primary key leads to one entity or null; any other can fit several, so it gets two
            // methods that return collections.
            if (key.Field.Key == KeyKind.Primary) lookup($"{key.Entity}?", "GetEntity");
            else
            {
                lookup($"HashSet<{key.Entity}>", "GetEntities");
                lookup($"Holders<{key.Entity}>", "PeekEntities");
            }
        }
        Code("""
            }

            """);
    }

    /// <summary>
    /// A flag has no data, so one bool that can be set stands for adding and removing it. The inner
    /// text uses single braces for its holes, which is why the braces of { get; } are put in as
    /// strings.
    /// </summary>
    void WriteShared(Component component) => Code($$"""
        public interface I{{component.Name}}Entity : IEntity
        {
        {{(component.IsFlag ? $"    bool is{component.Name} {{ get; set; }}" : $"""
                {component.Type} {Small(component.Name)} {"{ get; }"}
                bool has{component.Name} {"{ get; }"}
                void Add{component.Name}({Parameters(component.Fields)});
                void Replace{component.Name}({Parameters(component.Fields)});
                void Remove{component.Name}();
            """)}}
        }

        """);
}
