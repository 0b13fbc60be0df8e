/*
 * Writes one partial entity class per context, with a block of members for each slot. WriteCode
 * picks the block: Flag for a component without fields, Valued for one with fields, and Listener
 * for the list of an event's listeners, which builds on Valued and adds overloads for a single
 * listener.
 */
namespace Loom.Generators;

/// <summary>The entity class of a context with the accessors of every component.</summary>
internal sealed class EntityWriter(ContextModel context) : CodeWriter
{
    protected override void WriteCode()
    {
        // Listener slots are left out, since the listener types of a shared component differ from
        // context to context.
        var shared = context.Slots.Where(s => s.Listener is null && s.Component.IsShared).Select(s => $"I{s.Name}Entity");
        // C# wants the base class ahead of the interfaces, so Entity is put in front after
        // sorting: Position and Asset give Entity, IAssetEntity, IPositionEntity.
        string bases = string.Join(", ", shared.OrderBy(n => n, StringComparer.Ordinal).Prepend("Entity"));
        Code($$"""
            namespace {{context.Namespace}};

            public sealed partial class {{context.Name}}Entity : {{bases}}
            {
            """);
        foreach (var slot in context.Slots)
        {
            string index = $"{context.Name}ComponentsLookup.{slot.Name}";
            // This test comes first because the slot's Component is the one that raises the event;
            // if that is a flag, its listener list still needs a value.
            if (slot.Listener is { } listener) Listener(slot, index, listener);
            else if (slot.Component.IsFlag) Flag(slot, index);
            else Valued(slot, index, slot.Component.Fields);
        }
        Code("}");
    }

    void Flag(Slot slot, string index)
    {
        // One static instance serves all entities of the context, which works because a flag has
        // no public fields to tell them apart.
        string field = FlagField(slot.Name);
        Code($$"""
                public static readonly {{slot.Type}} {{field}} = new();
                public bool is{{slot.Name}} { get => HasComponent({{index}}); set => SetFlag({{index}}, value, {{field}}); }

            """);
    }

    void Valued(Slot slot, string index, IReadOnlyCollection<Field> fields)
    {
        // Each assignment brings its own indentation and line break, as the template puts the
        // hand-over call directly behind the last one.
        string values = string.Concat(fields.Select(field => $"        component.{field.Name} = {Arguments([field])};\n"));
        Code($$"""
                public {{slot.Type}} {{Small(slot.Name)}} => ({{slot.Type}})GetComponent({{index}});
                public bool has{{slot.Name}} => HasComponent({{index}});
            """);
        foreach (string action in new[] { "Add", "Replace" })
            Code($$"""
                    public void {{action}}{{slot.Name}}({{Parameters(fields)}})
                    {
                        var component = CreateComponent<{{slot.Type}}>({{index}});
                {{values}}        {{action}}Component({{index}}, component);
                    }
                """);
        Code($$"""
                public void Remove{{slot.Name}}() => RemoveComponent({{index}});

            """);
    }

    void Listener(Slot slot, string index, EventName listener)
    {
        // The written Add and Remove for one listener change the existing list in place and then
        // pass that same list to Replace. When the last listener goes, the component goes too,
        // unless the caller asks to keep it with an empty list.
        Valued(slot, index, [new Field("value", $"List<{listener.Interface}>", KeyKind.None)]);
        Code($$"""
                public void Add{{slot.Name}}({{listener.Interface}} value)
                {
                    var listeners = has{{slot.Name}} ? {{Small(slot.Name)}}.value : new List<{{listener.Interface}}>(1);
                    listeners.Add(value);
                    Replace{{slot.Name}}(listeners);
                }
                public void Remove{{slot.Name}}({{listener.Interface}} value, bool removeComponentWhenEmpty = true)
                {
                    var listeners = {{Small(slot.Name)}}.value;
                    listeners.Remove(value);
                    if (removeComponentWhenEmpty && listeners.Count == 0) Remove{{slot.Name}}();
                    else Replace{{slot.Name}}(listeners);
                }

            """);
    }
}
